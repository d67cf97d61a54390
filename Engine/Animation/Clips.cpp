/*
 * Reads the text of clips and animators into one library, finds entries in it by name or model,
 * and samples clips onto poses. The first lookup goes through Loaded, which lets StateTable::Read
 * cut the text into statements for a Reader; when all are read, FinishClip and FinishAnimator join
 * names to clips, states and trails. Each statement that fails is logged and skipped, and the rest
 * still counts. The results are pointers into the library's maps, whose entries keep their address
 * while others are added, but reading again replaces them all. Part names live apart from the
 * library and keep their numbers.
 */
#include "Engine/Animation/Clips.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Text/Statement.h"
#include <algorithm>
#include <stdexcept>

namespace Engine {

// ---- Names of parts

static std::vector<std::string>& AllParts() {
    // The root stands here from the start and so has number 0. Inside a function, the list is
    // ready whenever it is first asked for.
    static std::vector<std::string> names{"root"};
    return names;
}
// An unknown name is added, so this never fails. Lists sized by Count are too short for names that
// come later.
int PartNames::Find(std::string_view name) {
    auto& names = AllParts();
    auto it = std::find(names.begin(), names.end(), name);
    if (it == names.end()) it = names.emplace(it, name);
    return int(it - names.begin());
}
// The reference holds only until Find adds another name, since the list may then move.
const std::string& PartNames::Text(int name) { return AllParts()[size_t(name)]; }
int PartNames::Count() { return int(AllParts().size()); }

// ---- Sampling

static float Ease(char ease, float u) {
    // All curves lead from 0 at u = 0 to 1 at u = 1. Only '~' goes beyond on its way: about 1.1
    // near u = 0.58, then back to 1. The default starts and ends gently: 0.25 becomes about 0.16.
    switch (ease) {
    case '<': return u * u * u;
    case '>': return 1 - (1 - u) * (1 - u) * (1 - u);
    case '~': return 1 + 2.7f * (u - 1) * (u - 1) * (u - 1) + 1.7f * (u - 1) * (u - 1);
    case '-': return u;
    case '|': return u >= 1 ? 1.f : 0.f;
    default: return u * u * (3 - 2 * u);
    }
}

// Needs at least one key, which ReadTrack ensures. Before the first key its values hold, and after
// the last one the last values, unless a loop runs back. Only the first count values are sure to
// be set.
void Clip::Track::Sample(const Clip& clip, float time, std::array<float, 3>& values) const {
    const Key& last = keys.back();
    // The search is for a key strictly later than time, so a time exactly on a key belongs to the
    // stretch that begins there, and the division below never meets a stretch of length zero.
    auto next = std::find_if(keys.begin(), keys.end(), [time](const Key& key) { return time < key.time; });
    if (next == keys.begin()) {
        values = next->values;
        return;
    }
    // A loop runs back from its last key to the first.
    bool runsBack = next == keys.end() && clip.isLoop && keys.size() > 1 && last.time < clip.length - 1e-5f;
    if (next == keys.end() && !runsBack) {
        values = last.values;
        return;
    }
    const Key &from = *(next - 1), &to = runsBack ? keys.front() : *next;
    float end = runsBack ? clip.length : to.time;
    // The ease is that of the key at which the stretch ends.
    float u = Ease(to.ease, std::min((time - from.time) / (end - from.time), 1.f));
    for (size_t i = 0; i < count; ++i) values[i] = from.values[i] + (to.values[i] - from.values[i]) * u;
}

// Works on what lower layers left in the poses: turns and moves are added, sizes and opacity
// multiplied. Parts whose place is -1 are passed over.
void Clip::LayOver(std::span<PartPose> poses, std::span<const int> placeOfPart, float time) const {
    for (const Track& track : tracks) {
        int place = placeOfPart[size_t(track.part)];
        if (place < 0) continue;
        PartPose& pose = poses[size_t(place)];
        std::array<float, 3> values;
        track.Sample(*this, time, values);
        if (track.kind == Kind::Opacity) {
            pose.opacity *= values[0];
            continue;
        }
        if (track.isSquash) {
            // The sides grow as the height shrinks, so that the volume stays: height 0.64 gives
            // sides of 1.25, and 1.25 * 1.25 * 0.64 is 1. The lower bound avoids a division by
            // zero.
            float wide = 1 / std::sqrt(std::max(values[0], 1e-4f));
            values = {wide, values[0], wide};
        }
        Vector3& target = track.kind == Kind::Turn ? pose.turn : track.kind == Kind::Move ? pose.move : pose.size;
        // The first track of a kind clears all three axes, even if it sets just one. Over a turn
        // of (5, 20, 0) a pitch of 10 gives (10, 0, 0); the same track with "add" gives (15, 20,
        // 0).
        if (track.isFirst) target = track.kind == Kind::Size ? Vector3::One : Vector3::Zero;
        // Relies on x, y and z lying one after the other in Vector3.
        float* axis = &target.x + track.axis;
        for (size_t i = 0; i < (track.isSquash ? 3 : track.count); ++i)
            axis[i] = track.kind == Kind::Size ? axis[i] * values[i] : axis[i] + values[i];
    }
}

// ---- States

bool StateTable::Condition::Holds(std::span<const float> parameters) const {
    float is = parameters[size_t(parameter)];
    // The remaining test, '=', stands for a bare name and asks whether the parameter is other than
    // zero.
    return test == '>' ? is > value : test == '<' ? is < value : test == '!' ? is == 0 : is != 0;
}
int StateTable::Layer::Find(int32_t hash) const {
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].hash == hash) return int(i);
    return -1;
}
int StateTable::FindParameter(int32_t hash) const {
    for (size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].hash == hash) return int(i);
    return -1;
}
// Takes the number written in the text and gives the index in layers; the two may differ, as
// layers lie in the order of their first mention.
int StateTable::FindLayer(int number) const {
    for (size_t i = 0; i < layers.size(); ++i)
        if (layers[i].number == number) return int(i);
    return -1;
}

// ---- Reading

namespace {

using Words = std::span<const std::string_view>;

// The maps matter here: Reader and the states of the tables keep pointers to clips, which stay
// good while more are added.
struct ClipSet {
    std::map<std::string, Clip, std::less<>> clips;
    std::vector<Trail> trails;
};
struct Library {
    std::map<std::string, ClipSet, std::less<>> sets;
    std::map<std::string, StateTable, std::less<>> animators;
    // The order of the text, which the map sorted by name loses. FindForModel needs it, as the
    // first match wins.
    std::vector<const StateTable*> inOrder;
    bool isRead = false;
};
Library library;
// Must stand after library, as globals of a file are made in the order they are written.
[[maybe_unused]] const bool isEmptied = [] {
    AtShutdown([] { library = {}; });
    return true;
}();

// Like the other helpers of the Reader it throws invalid_argument, the one kind that
// StateTable::Read catches for each statement.
float Number(std::string_view word) {
    float number;
    if (!ParseNumber(word, number)) throw std::invalid_argument(std::string(word) + " is no number");
    return number;
}
// Also guards words that have to be there: Find gives words.size() for a missing one, so asking
// for the word after it ends here with an error.
std::string_view At(Words words, size_t index) {
    if (index >= words.size()) throw std::invalid_argument("it ends too early");
    return words[index];
}
// Puts single spaces between the words, whatever stood there in the text.
std::string Join(Words words) {
    std::string text;
    for (std::string_view word : words) text.append(text.empty() ? "" : " ").append(word);
    return text;
}
size_t Find(Words words, std::string_view word) { return size_t(std::find(words.begin(), words.end(), word) - words.begin()); }

struct Channel {
    const char* name;
    Clip::Kind kind;
    uint8_t axis, count;
};
// Axis is the first one written and count how many follow: "turn" sets x, y and z from three
// values, "roll" only z from one. "squash" reads one value, which LayOver makes into three.
constexpr Channel Channels[] = {
    {"turn", Clip::Kind::Turn, 0, 3},   {"move", Clip::Kind::Move, 0, 3},    {"size", Clip::Kind::Size, 0, 3},
    {"pitch", Clip::Kind::Turn, 0, 1},  {"yaw", Clip::Kind::Turn, 1, 1},     {"roll", Clip::Kind::Turn, 2, 1},
    {"side", Clip::Kind::Move, 0, 1},   {"up", Clip::Kind::Move, 1, 1},      {"ahead", Clip::Kind::Move, 2, 1},
    {"squash", Clip::Kind::Size, 0, 1}, {"fade", Clip::Kind::Opacity, 0, 1},
};

// Remembers between statements what the next ones belong to. Only a new "set" leads out of an
// animator again.
struct Reader {
    ClipSet* set = nullptr;
    Clip* clip = nullptr;
    StateTable* animator = nullptr;
    size_t layer = 0;     // of the animator
    bool hasSets = false; // of its own
    std::vector<std::pair<float, char>> keys;

    void Read(Words words) {
        std::string_view word = words[0];
        if (word == "set") {
            // Naming a set again goes on with the one that exists.
            set = &library.sets[std::string(At(words, 1))];
            clip = nullptr, animator = nullptr;
        } else if (word == "animator")
            BeginAnimator(words);
        else if (animator)
            ReadAnimator(words);
        else if (!set)
            throw std::invalid_argument("it stands before the first set");
        else if (word == "follow")
            ReadTrail(words);
        else if (word == "clip")
            BeginClip(words);
        else if (clip)
            ReadClip(words);
        else
            throw std::invalid_argument("it stands before the first clip");
    }

    // For example: follow lid tip 0 0.3 0 max 40 lift 0.1. The words tip and max must be there,
    // lift may be missing.
    void ReadTrail(Words words) {
        Trail trail{PartNames::Find(At(words, 1)), {}};
        size_t tip = Find(words, "tip"), most = Find(words, "max"), lift = Find(words, "lift");
        trail.tip = {Number(At(words, tip + 1)), Number(At(words, tip + 2)), Number(At(words, tip + 3))};
        trail.degrees = Number(At(words, most + 1));
        if (lift < words.size()) trail.lift = Number(At(words, lift + 1));
        set->trails.push_back(trail);
    }

    // ---- Clips

    const Clip& FindClip(std::string_view name) const {
        size_t dot = name.find('.');
        auto* from = set;
        if (dot != name.npos) {
            auto it = library.sets.find(name.substr(0, dot));
            from = it == library.sets.end() ? nullptr : &it->second;
            name = name.substr(dot + 1);
        }
        if (from)
            if (auto it = from->clips.find(name); it != from->clips.end()) return it->second;
        throw std::invalid_argument("there is no clip " + std::string(name));
    }

    void BeginClip(Words words) {
        Clip fresh;
        fresh.name = At(words, 1);
        // The smallest length keeps divisions by it away from zero, such as the stretch in
        // TakeOver.
        fresh.length = std::max(Number(At(words, 2)), 0.001f);
        fresh.isLoop = Find(words, "loop") < words.size();
        if (size_t like = Find(words, "like"); like < words.size())
            TakeOver(fresh, FindClip(At(words, like + 1)), Find(words, "mirror") < words.size());
        if (set->clips.contains(fresh.name)) throw std::invalid_argument("the clip stands twice in its set");
        // Key times hold for one clip only, so each clip needs its own "keys" line before tracks
        // that change over time.
        keys.clear();
        clip = &(set->clips[fresh.name] = fresh);
    }

    // Swaps a capital L or R at the end of the name; names without one, such as those of middle
    // parts, stay the same.
    static int Opposite(int part) {
        std::string name = PartNames::Text(part);
        if (name.ends_with('L'))
            name.back() = 'R';
        else if (name.ends_with('R'))
            name.back() = 'L';
        return PartNames::Find(name);
    }

    // All of another clip, stretched to the new length.
    static void TakeOver(Clip& clip, const Clip& other, bool isMirrored) {
        // From length 2 to length 1 this is 0.5, and a key at 1.5 moves to 0.75.
        float stretch = clip.length / other.length;
        clip.isLoop |= other.isLoop;
        clip.tracks = other.tracks;
        clip.events = other.events;
        clip.tools = other.tools;
        clip.burst = other.burst < 0 ? -1 : other.burst * stretch;
        // End events get the new length itself. Multiplied, they could land just before it by
        // rounding, and FindEndEvent would no longer count them.
        for (Clip::Event& event : clip.events) event.time = event.time >= other.length ? clip.length : event.time * stretch;
        for (Clip::Track& track : clip.tracks) {
            if (isMirrored) track.part = Opposite(track.part);
            for (Clip::Key& key : track.keys) {
                key.time *= stretch;
                for (size_t i = 0; i < track.count; ++i) {
                    size_t axis = track.axis + i;
                    // Mirrored left to right, the x of moves and the y and z of turns change sign:
                    // a turn of 10 20 30 becomes 10 -20 -30. Sizes and opacity stay.
                    bool isFlipped = track.kind == Clip::Kind::Turn ? axis > 0 : track.kind == Clip::Kind::Move && axis == 0;
                    if (isMirrored && isFlipped) key.values[i] = -key.values[i];
                }
            }
        }
    }

    // A last sign names the ease: "0.5>" is 0.5 with '>', and "end~" the clip's length with '~'.
    // Without a sign the ease is 0, the default curve.
    std::pair<float, char> ReadTime(std::string_view word) const {
        char ease = 0;
        if (std::string_view("<>~|-").find(word.back()) != std::string_view::npos) ease = word.back(), word.remove_suffix(1);
        return {word == "end" ? clip->length : Number(word), ease};
    }

    void ReadClip(Words words) {
        std::string_view word = words[0];
        if (word == "keys") {
            // Holds for the tracks that follow, until the next "keys" line; tracks already read
            // keep their times.
            keys.clear();
            for (std::string_view time : words.subspan(1)) keys.push_back(ReadTime(time));
        } else if (word == "hit")
            AddEvent(Number(At(words, 1)), "SendTimingActionEvent", words.subspan(2));
        else if (word == "event")
            AddEvent(ReadTime(At(words, 1)).first, At(words, 2), words.subspan(3));
        else if (word == "end")
            AddEvent(clip->length, At(words, 1), words.subspan(2));
        else if (word == "quiet")
            clip->events.clear();
        else if (word == "burst")
            clip->burst = Number(At(words, 1));
        else if (word == "hold")
            clip->tools.push_back({PartNames::Find(At(words, 1)), std::string(At(words, 2))});
        else
            ReadTrack(words);
    }

    void AddEvent(float time, std::string_view name, Words argument) {
        // The list stays sorted by time, and events of the same time keep the order in which they
        // were written.
        auto place =
            std::upper_bound(clip->events.begin(), clip->events.end(), time, [](float t, const Clip::Event& e) { return t < e.time; });
        clip->events.insert(place, {time, {std::string(name), Join(argument)}});
    }

    // Any line that starts with no other word of a clip comes here, as a part, a channel and
    // values, with "add" before them if it shall not replace the lower layers.
    void ReadTrack(Words words) {
        bool isAdded = words[0] == "add";
        if (isAdded) words = words.subspan(1);
        auto channel = std::find_if(std::begin(Channels), std::end(Channels), [&](const Channel& c) { return c.name == At(words, 1); });
        if (channel == std::end(Channels)) throw std::invalid_argument("there is no channel " + std::string(words[1]));
        Clip::Track track{PartNames::Find(words[0]), channel->name, channel->kind, channel->axis, channel->count};
        track.isSquash = track.channel == "squash";
        track.isAdded = isAdded;
        Words values = words.subspan(2);
        size_t count = channel->count;
        // As many values as the channel takes means one key that holds for the whole clip.
        // Otherwise each key needs its full share: three keys need 9 values for "turn" and 3 for
        // "pitch".
        bool isConstant = values.size() == count;
        if (!isConstant && values.size() != count * keys.size()) throw std::invalid_argument("the values don't fit the keys");
        for (size_t k = 0; k < (isConstant ? 1 : keys.size()); ++k) {
            // A dot as a key's first value leaves that key out of this track, which then runs on
            // to its next one. The places of the other values must still be filled, or the count
            // above fails.
            if (values[k * count] == ".") continue;
            Clip::Key key{isConstant ? 0 : keys[k].first, isConstant ? '\0' : keys[k].second, {}};
            for (size_t i = 0; i < count; ++i) key.values[i] = Number(values[k * count + i]);
            track.keys.push_back(key);
        }
        if (track.keys.empty()) throw std::invalid_argument("it has no values");
        // A later track replaces an earlier one of the same part and channel, so a clip made
        // "like" another can change single channels. Channels are compared by name: "turn" and
        // "pitch" stay side by side.
        std::erase_if(clip->tracks, [&](const Clip::Track& old) { return old.part == track.part && old.channel == track.channel; });
        clip->tracks.push_back(std::move(track));
    }

    // ---- Animators

    void BeginAnimator(Words words) {
        std::string name(At(words, 1));
        StateTable fresh;
        if (size_t like = Find(words, "like"); like < words.size()) {
            auto it = library.animators.find(At(words, like + 1));
            if (it == library.animators.end()) throw std::invalid_argument("there is no animator " + std::string(words[like + 1]));
            fresh = it->second;
            // The copy takes over sets, parameters, layers and states, but not the models, which
            // remain with the animator that names them.
            fresh.models.clear();
        }
        fresh.name = name;
        animator = &(library.animators[name] = fresh);
        library.inOrder.push_back(animator);
        layer = 0;
        hasSets = false;
    }

    void ReadAnimator(Words words) {
        std::string_view word = words[0];
        if (word == "from") {
            // Allowed once for each animator. The list replaces the sets that came with "like", so
            // the same states can play other clips.
            if (std::exchange(hasSets, true)) throw std::invalid_argument("the animator has its sets already");
            animator->sets.assign(words.begin() + 1, words.end());
        } else if (word == "for")
            animator->models.insert(animator->models.end(), words.begin() + 1, words.end());
        else if (word == "keep")
            animator->keepsState = true;
        else if (word == "float" || word == "int" || word == "bool")
            animator->parameters.push_back({std::string(At(words, 1)), Animator::Hash(words[1]), words.size() > 2 ? Number(words[2]) : 0});
        else if (word == "layer") {
            int number = int(Number(At(words, 1)));
            if (animator->FindLayer(number) < 0) animator->layers.emplace_back().number = number;
            // Kept as an index and not as a pointer, since adding a layer may move the others. A
            // number that exists already, perhaps from "like", is continued.
            layer = size_t(animator->FindLayer(number));
            if (size_t quiet = Find(words, "quiet"); quiet < words.size()) ReadQuiet(words.subspan(quiet + 1));
        } else if (word == "state")
            ReadState(words);
        else
            throw std::invalid_argument("it is no word of an animator");
    }

    // "moving" asks for a value other than zero, "!moving" for zero, and "pace>0.5" compares. The
    // parameter must be declared before, as its index is looked up here.
    StateTable::Condition ReadCondition(std::string_view word) const {
        StateTable::Condition condition{-1, '='};
        if (word.starts_with('!')) condition.test = '!', word.remove_prefix(1);
        if (size_t sign = word.find_first_of("<>"); sign != word.npos) {
            condition.test = word[sign];
            condition.value = Number(word.substr(sign + 1));
            word = word.substr(0, sign);
        }
        condition.parameter = animator->FindParameter(Animator::Hash(word));
        if (condition.parameter < 0) throw std::invalid_argument("there is no parameter " + std::string(word));
        return condition;
    }

    void ReadQuiet(Words words) {
        StateTable::Layer& own = animator->layers[layer];
        // A new list replaces the conditions that came with "like".
        own.quiet.clear();
        for (std::string_view word : words) {
            // A word such as "1.Idle" names a layer by its number and a state in it. The first
            // digit tells it from conditions, which may hold a dot as well, as in "pace>0.5".
            if (size_t dot = word.find('.'); dot != word.npos && word[0] >= '0' && word[0] <= '9') {
                own.quietLayer = int(Number(word.substr(0, dot)));
                own.quietState = word.substr(dot + 1);
            } else
                own.quiet.push_back(ReadCondition(word));
        }
    }

    // After the name come options in pairs, except "if", which takes a condition and a state:
    // state Run clip Jog if !moving Idle fade 0.2. Exits keep the order in which they were
    // written.
    void ReadState(Words words) {
        if (layer >= animator->layers.size()) throw std::invalid_argument("it stands before the first layer");
        StateTable::State state;
        // Without a "clip" option the state plays the clip of its own name.
        state.name = state.clipName = At(words, 1);
        state.hash = Animator::Hash(state.name);
        for (size_t i = 2; i < words.size();) {
            std::string_view word = words[i], value = At(words, i + 1);
            i += 2;
            if (word == "clip")
                state.clipName = value == "none" ? "" : value;
            else if (word == "speed") {
                state.speed = animator->FindParameter(Animator::Hash(value));
                if (state.speed < 0) throw std::invalid_argument("there is no parameter " + std::string(value));
            } else if (word == "then")
                state.exits.push_back({{}, std::string(value)});
            else if (word == "if")
                state.exits.push_back({ReadCondition(value), std::string(At(words, i++))});
            else if (word == "fade" && !state.exits.empty())
                state.exits.back().fade = Number(value);
            else
                throw std::invalid_argument("there is no option " + std::string(word));
        }
        auto& states = animator->layers[layer].states;
        if (int old = animator->layers[layer].Find(state.hash); old >= 0)
            states[size_t(old)] = state;
        else
            states.push_back(state);
    }
};

// ---- Joining what was read

void FinishClip(Clip& clip) {
    std::vector<std::pair<int, Clip::Kind>> replaced;
    for (Clip::Track& track : clip.tracks) {
        std::pair<int, Clip::Kind> what{track.part, track.kind};
        track.isFirst = !track.isAdded && std::find(replaced.begin(), replaced.end(), what) == replaced.end();
        if (track.isFirst) replaced.push_back(what);
    }
}

void FindTrails(StateTable& table, const ClipSet& set) { // its own lines go before those of its sets, and earlier sets before later ones
    for (const Trail& trail : set.trails)
        if (std::ranges::find(table.trails, trail.part, &Trail::part) == table.trails.end()) table.trails.push_back(trail);
}
const Clip* FindClip(const std::vector<const ClipSet*>& sets, const std::string& name) {
    // The earlier set wins, so a set named first can replace single clips of those after it.
    for (const ClipSet* set : sets)
        if (auto clip = set->clips.find(name); clip != set->clips.end()) return &clip->second;
    return nullptr;
}
// The word with which most clips of a layer end: whoever waits for the end of one hears it.
std::string FindEndEvent(const StateTable::Layer& layer) {
    std::map<std::string, int> ends;
    for (const StateTable::State& state : layer.states)
        if (state.clip)
            for (const Clip::Event& event : state.clip->events)
                if (event.time >= state.clip->length && event.event.argument.empty()) ++ends[event.event.name];
    // If two words are equally frequent, the first in the alphabet is taken, as the map is sorted.
    auto most = std::ranges::max_element(ends, {}, &std::pair<const std::string, int>::second);
    return most == ends.end() ? "" : most->first;
}

// Runs once everything is read, so an animator may name sets that stand further down in the text.
// Faults are logged and the table stays usable without the missing pieces.
void FinishAnimator(StateTable& table) {
    auto fault = [&](const std::string& text) { Log::Error("Animation/Clips: animator " + table.name + ": " + text); };
    std::vector<const ClipSet*> sets;
    for (const std::string& name : table.sets) {
        if (auto set = library.sets.find(name); set != library.sets.end())
            sets.push_back(&set->second);
        else
            fault("there is no set " + name);
    }
    for (const ClipSet* set : sets) FindTrails(table, *set);
    for (StateTable::Layer& layer : table.layers) {
        for (StateTable::State& state : layer.states) {
            if (!state.clip && !state.clipName.empty()) state.clip = FindClip(sets, state.clipName);
            if (!state.clip && !state.clipName.empty()) fault("state " + state.name + " has no clip " + state.clipName);
            for (StateTable::Exit& exit : state.exits) {
                // Exits lead only to states of the same layer.
                exit.state = layer.Find(Animator::Hash(exit.stateName));
                if (exit.state < 0) fault("state " + state.name + " leads to " + exit.stateName + ", which is none");
            }
            // Whoever follows an exit can thus use its state as an index without asking again.
            std::erase_if(state.exits, [](const StateTable::Exit& exit) { return exit.state < 0; });
        }
        // Has to come after the loop above, since it counts the events of the clips found there.
        layer.endEvent = FindEndEvent(layer);
    }
}

Library& Loaded() {
    if (!library.isRead) {
        if (auto* asset = Resources::Load<TextAsset>("Animation/Clips"))
            StateTable::Read(asset->text);
        else
            Log::Error("the text Animation/Clips is missing");
        // Set even if the text is missing, so that the error comes once and not with each lookup.
        library.isRead = true;
    }
    return library;
}

} // namespace

void StateTable::Read(std::string_view text) {
    // Clips and tables handed out before are gone after this, so nobody may keep pointers to them
    // across a new reading.
    library = {};
    // Set before anything is read, so that a text given directly is not replaced by the resource
    // at the next lookup.
    library.isRead = true;
    Reader reader;
    for (int line = 1; !text.empty(); ++line) {
        // The last line may end without a line break; both bounds keep the cut inside the text.
        size_t end = std::min(text.find('\n'), text.size());
        std::vector<std::string_view> words = SplitWords(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
        for (auto first = words.begin(); first != words.end();) {
            // A word ";" separates several statements on one line. Empty ones are passed over, so
            // Reader::Read can rely on a first word.
            auto last = std::find(first, words.end(), ";");
            try {
                if (first != last) reader.Read({first, last});
            } catch (const std::invalid_argument& error) {
                Log::Error("Animation/Clips:" + std::to_string(line) + ": " + Join({first, last}) + ": " + error.what());
            }
            first = last == words.end() ? last : last + 1;
        }
    }
    for (auto& [name, set] : library.sets)
        for (auto& [clipName, clip] : set.clips) FinishClip(clip);
    for (auto& [name, table] : library.animators) FinishAnimator(table);
}

const StateTable* StateTable::Find(std::string_view name) {
    auto& animators = Loaded().animators;
    auto it = animators.find(name);
    return it == animators.end() ? nullptr : &it->second;
}

static bool Fits(std::string_view pattern, std::string_view name) {
    size_t star = pattern.find('*');
    if (star == pattern.npos) return false; // exact names were looked at before
    std::string_view start = pattern.substr(0, star), end = pattern.substr(star + 1);
    // The star may stand for nothing, but start and end must not share letters: "ab*ba" fits
    // "abba" and not "aba".
    return name.size() >= start.size() + end.size() && name.starts_with(start) && name.ends_with(end);
}
// Exact names of all animators go before any pattern, so a model named further down beats a
// fitting "*" further up. Among equals the first in the text wins. Null if nothing fits.
const StateTable* StateTable::FindForModel(std::string_view model) {
    auto& all = Loaded().inOrder;
    for (const StateTable* table : all)
        if (std::find(table->models.begin(), table->models.end(), model) != table->models.end()) return table;
    for (const StateTable* table : all)
        for (const std::string& pattern : table->models)
            if (Fits(pattern, model)) return table;
    return nullptr;
}

const Clip* StateTable::FindClip(std::string_view name) {
    size_t dot = name.find('.');
    auto& sets = Loaded().sets;
    auto set = sets.find(name.substr(0, dot));
    // Without a dot the whole name was looked up as a set, so this has to return before dot + 1 is
    // used.
    if (set == sets.end() || dot == name.npos) return nullptr;
    auto clip = set->second.clips.find(name.substr(dot + 1));
    return clip == set->second.clips.end() ? nullptr : &clip->second;
}

} // namespace Engine
