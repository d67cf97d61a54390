/*
 * Turns the text Effects/Effects into EffectText objects once, at the first Find or Names, and
 * keeps them for the rest of the run. The Reader goes through it line by line: a head opens an
 * effect or a shot under its names, and the lines after it add pieces to the open one, with
 * colours looked up in Models/Palette. Mistakes it notices are logged with their line, and reading
 * goes on. A piece keeps only the name of its model, which FindModel loads when first asked.
 */
#include "Engine/Rendering/EffectText.h"
#include "Engine/Core/Log.h"
#include "Engine/Text/Statement.h"
#include <algorithm>
#include <deque>
#include <map>
#include <sstream>

namespace Engine {

namespace {
using Palette = std::map<std::string, Color, std::less<>>;

std::string ReadText(std::string_view path) {
    std::string text;
    if (!Resources::ReadFile(Resources::FindFile(path, {".txt"}), text)) Log::Error(std::string(path) + " is missing.");
    return text;
}

Palette ReadPalette() {
    Palette palette;
    std::istringstream stream(ReadText("Models/Palette"));
    for (std::string line; std::getline(stream, line);)
        if (auto words = SplitWords(line); words.size() == 3 && words[0] == "colour")
            Color::Parse(words[2], palette[std::string(words[1])]);
    return palette;
}

constexpr std::string_view Given[] = {"c1", "c2", "c3"};

// A word that is no number begins an option, and its numbers follow.
int PieceGrammar(std::string_view word) {
    float number;
    if (ParseNumber(word, number)) return NoOption;
    // c1 to c3 take exactly the one word after them, since that is a colour and would otherwise
    // begin an option itself; the others take the numbers up to the next word.
    return std::ranges::find(Given, word) != std::end(Given) ? 1 : AllThatFollow;
}
int HeadGrammar(std::string_view word) {
    return word == "life" || word == "near" || word == "lies" || word == "reach" ? AllThatFollow : NoOption;
}

class Reader {
public:
    std::map<std::string, const EffectText*, std::less<>> byName;
    std::vector<std::string> names;

    Reader() {
        std::istringstream stream(ReadText("Effects/Effects"));
        // _line is raised in the loop's head, so that the empty lines, which are skipped by
        // continue, count too.
        for (std::string line; std::getline(stream, line); ++_line) {
            auto words = SplitWords(line);
            if (words.empty()) continue;
            if (words[0] == "shape" || words[0] == "model") {
                // With nothing open, the lines below are passed over until the next effect or
                // shot.
                _open = nullptr; // the build has carved them
            } else if (words[0] == "effect" || words[0] == "shot") {
                // A first piece may stand on the head's own line, behind the colon. ReadHead has
                // to come before it, since ReadPiece adds to _open.
                size_t colon = line.find(':');
                ReadHead(line.substr(0, colon));
                if (colon != line.npos) ReadPiece(line.substr(colon + 1));
            } else if (_open)
                ReadPiece(line);
        }
    }

private:
    void Complain(const std::string& what) { Log::Error("Effects/Effects, line " + std::to_string(_line) + ": " + what); }

    void ReadHead(const std::string& line) {
        Statement text;
        ReadStatement(line, HeadGrammar, text);
        _open = &_effects.emplace_back();
        _open->isShot = text.word == "shot";
        _open->life = text.Number("life");
        _open->near = text.Number("near");
        _open->lies = text.Number("lies");
        _open->reach = {text.Number("reach"), text.Number("reach", 0, 1)};
        for (const std::string& name : text.args) {
            // Several names may share one effect. A name that is taken keeps its first effect, as
            // emplace changes nothing then.
            if (!byName.emplace(name, _open).second) Complain("there is an effect " + name + " already.");
            names.push_back(name);
        }
    }

    PieceText::Paint PaintOf(std::string_view name) {
        // No colour is looked up for these, only their place is kept: c2 gives white with given 1.
        for (int i = 0; i < 3; ++i)
            if (name == Given[i]) return {Color::White, i};
        PieceText::Paint paint;
        // The palette is asked first, so its names win over what Color::Parse knows.
        if (auto known = _palette.find(name); known != _palette.end())
            paint.color = known->second;
        else if (!Color::Parse(name, paint.color))
            Complain("unknown colour " + std::string(name));
        return paint;
    }

    // below/above>below/above ...
    void ReadPaints(std::string_view words, PieceText& piece) {
        while (!words.empty()) {
            std::string_view both = words.substr(0, words.find('>'));
            // From red/blue>gold the first round takes red/blue and removes 9 characters. Then
            // gold is left, without a slash, so it serves below and above; min removes its 4
            // characters instead of 5, which would be past the end.
            words.remove_prefix(std::min(both.size() + 1, words.size()));
            size_t slash = both.find('/');
            piece.paints.push_back({PaintOf(both.substr(0, slash)), PaintOf(slash == both.npos ? both : both.substr(slash + 1))});
        }
    }

    static void Read(const Statement& text, std::string_view option, Vector3& value) {
        std::vector<float> n = text.Numbers(option);
        // One number fills all three axes, two leave z at 0, and none leaves the value as it was:
        // 2 gives 2 2 2, and 1 3 gives 1 3 0.
        if (n.size() == 1) value = {n[0], n[0], n[0]};
        if (n.size() > 1) value = {n[0], n[1], n.size() > 2 ? n[2] : 0};
    }

    void ReadPiece(const std::string& line) {
        static constexpr std::pair<std::string_view, float PieceText::*> numbers[] = {
            {"wait", &PieceText::wait},   {"over", &PieceText::over}, {"every", &PieceText::every}, {"life", &PieceText::life},
            {"time", &PieceText::time},   {"size", &PieceText::size}, {"drag", &PieceText::drag},   {"fall", &PieceText::fall},
            {"floor", &PieceText::floor}, {"pop", &PieceText::pop},   {"orbit", &PieceText::orbit}, {"shrink", &PieceText::shrink},
            {"taper", &PieceText::taper}, {"beat", &PieceText::beat}, {"vary", &PieceText::vary},   {"glow", &PieceText::glow},
            {"high", &PieceText::high},   {"open", &PieceText::open}};
        static constexpr std::pair<std::string_view, Vector3 PieceText::*> vectors[] = {
            {"at", &PieceText::at},     {"line", &PieceText::line}, {"fly", &PieceText::fly},        {"turn", &PieceText::turn},
            {"spin", &PieceText::spin}, {"grow", &PieceText::grow}, {"stretch", &PieceText::stretch}};
        static constexpr std::pair<std::string_view, PieceText::Birth> births[] = {{"ring", PieceText::Birth::Ring},
                                                                                   {"fan", PieceText::Birth::Fan},
                                                                                   {"disc", PieceText::Birth::Disc},
                                                                                   {"cloud", PieceText::Birth::Cloud}};
        static constexpr std::pair<std::string_view, PieceText::Facing> facings[] = {
            {"aim", PieceText::Facing::Aim}, {"face", PieceText::Facing::Eye}, {"upright", PieceText::Facing::World}};
        static constexpr std::pair<std::string_view, PieceText::Kind> kinds[] = {
            {"use", PieceText::Kind::Model},  {"hoop", PieceText::Kind::Hoop},   {"arc", PieceText::Kind::Arc},
            {"halo", PieceText::Kind::Halo},  {"light", PieceText::Kind::Light}, {"play", PieceText::Kind::Effect},
            {"shake", PieceText::Kind::Shake}};

        Statement text;
        ReadStatement(line, PieceGrammar, text, 1);
        PieceText& piece = _open->pieces.emplace_back();
        for (auto& [word, kind] : kinds)
            if (word == text.word) piece.kind = kind;
        // The first argument is a name or the colours, except for shake, whose numbers begin at
        // once. So hoop red 2 .5 gives the numbers 2 and .5.
        size_t next = piece.kind == PieceText::Kind::Shake ? 0 : 1;
        if (piece.kind == PieceText::Kind::Model || piece.kind == PieceText::Kind::Effect)
            piece.name = text.Arg(0);
        else if (next)
            ReadPaints(text.Arg(0), piece);
        // Here the word itself names the model: box gives Piece.box.
        if (piece.kind == PieceText::Kind::Solid) piece.name = "Piece." + text.word;
        piece.numbers[0] = 1;
        for (size_t i = 0; i < 4 && next < text.args.size(); ++i) piece.numbers[i] = text.Number(next++);

        // Counts the options that were understood. One that no table has is not counted, and one
        // that stands twice counts once, so in both cases the sum at the end falls short of the
        // options on the line.
        size_t known = 0;
        for (auto& [word, number] : numbers)
            if (text.Has(word)) piece.*number = text.Number(word), ++known;
        for (auto& [word, vector] : vectors)
            if (text.Has(word)) Read(text, word, piece.*vector), ++known;
        for (auto& [word, birth] : births)
            if (text.Has(word)) {
                piece.birth = birth, ++known;
                piece.radius = text.Number(word);
                piece.from = text.Number(word, 0, 1);
                // So ring 2 alone gives radius 2, from 0 to 360.
                piece.to = text.Number(word, 360, 2);
            }
        for (auto& [word, facing] : facings)
            if (text.Has(word)) piece.facing = facing, ++known;
        for (int i = 0; i < 3; ++i) {
            // Unless the line says otherwise, each given colour is handed on in its own place; c1
            // c2 puts the second in place of the first.
            piece.given[i].given = i;
            if (text.Has(Given[i])) piece.given[i] = PaintOf(text.Text(Given[i])), ++known;
        }
        piece.count = int(text.Number("n", 1));
        piece.hasFloor = text.Has("floor");
        // floor and beat were counted with the numbers above; here only their second number is
        // read, or its default.
        piece.bounce = text.Number("floor", .35f, 1);
        piece.beatTime = text.Number("beat", 1, 1);
        piece.stays = text.Has("stay");
        piece.turnsByChance = text.Has("any");
        piece.rises = text.Has("rise");
        for (std::string_view word : {"n", "stay", "any", "rise"}) known += text.Has(word);
        if (known != text.options.size()) Complain("there is an option that no piece has, or one stands twice.");
    }

    Palette _palette = ReadPalette();
    // A deque, because its elements stay where they are when it grows at the end: byName and _open
    // point at them.
    std::deque<EffectText> _effects;
    EffectText* _open = nullptr;
    int _line = 1;
};

const Reader& GetReader() {
    static const Reader reader;
    return reader;
}
} // namespace

Model* PieceText::FindModel() const {
    // A load that gives nothing is tried again at the next call.
    if (!_model) _model = Model::Load(name);
    return _model.Get();
}

const EffectText* EffectText::Find(std::string_view name) {
    // An unknown name gives null without a log line, so the caller has to check.
    auto found = GetReader().byName.find(name);
    return found == GetReader().byName.end() ? nullptr : found->second;
}

const std::vector<std::string>& EffectText::Names() { return GetReader().names; }

} // namespace Engine
