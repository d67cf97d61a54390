/*
 * Works out from an effect's time which pieces exist at this moment and adds them to the view as
 * instances, halos and lights; no piece is kept from frame to frame. CollectPieces makes a Moment
 * of each effect, and Collector::Add walks its lines, going down into inner effects with Moments
 * of their own. AddPiece finds a piece's birth, flight and turning and hands it on as a band, a
 * model or a glow. Chance is a hash of seed, number and purpose, so a piece has the same luck in
 * each frame.
 */
#include "Engine/Rendering/Pieces.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/EffectText.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Rendering/View.h"
#include <algorithm>
#include <cstring>
#include <memory>

namespace Engine {

namespace {
constexpr float Forever = 1e9f;

// Always the same number from 0 to 1 for the same piece.
float Chance(uint32_t seed, uint32_t piece, uint32_t channel) {
    // Unsigned overflow wraps, which the mixing relies on. The last shift leaves 24 bits, which a
    // float holds exactly, so the result stays below 1.
    uint32_t h = seed * 0x9E3779B9u + piece * 0x85EBCA6Bu + channel * 0xC2B2AE35u;
    h = (h ^ h >> 15) * 0x2C1B3C6Du;
    h = (h ^ h >> 12) * 0x297A2D39u;
    return float((h ^ h >> 15) >> 8) / 16777216.f;
}

// A strip that the shader bends into rings and crescents: x runs along it, y is the corner of its cross-section.
std::unique_ptr<GpuMesh> MakeStrip(bool isFlat) {
    constexpr int steps = 24;
    static constexpr uint8_t heights[2][4] = {{0, 0, 255, 255}, {0, 148, 255, 148}}; // from the first colour to the second
    MeshFile file;
    for (int i = 0; i <= steps; ++i)
        for (int side = 0; side < 4; ++side) {
            MeshFile::Vertex corner{};
            corner.position[0] = int16_t(32767 * i / steps);
            corner.position[1] = int16_t(side);
            corner.color[0] = heights[!isFlat][side];
            corner.color[2] = isFlat ? 255 : 150;
            file.vertices.push_back(corner);
        }
    for (int i = 0; i < steps; ++i)
        for (int side = 0; side < 4; ++side) {
            // The remainder joins the fourth side to the first, which closes the strip around.
            auto corner = [&](int step, int at) { return uint16_t((i + step) * 4 + (side + at) % 4); };
            for (uint16_t index : {corner(0, 0), corner(0, 1), corner(1, 1), corner(0, 0), corner(1, 1), corner(1, 0)})
                file.triangles.push_back(index);
        }
    return std::make_unique<GpuMesh>(file);
}

// Pops to more than its size, settles, holds, shrinks to nothing.
float SizeAt(float age, float life, float pop, float shrink) {
    float size = 1;
    // With pop .2 it is .575 at age .1, 1.15 at .2 and back to 1 at .36.
    if (pop > 0) size = age < pop ? 1.15f * age / pop : 1.15f - .15f * std::min(1.f, (age - pop) / (pop * .8f));
    // Shrinking takes the last share of life: with life 2 and shrink .25 it starts at 1.5, leaves
    // three quarters of the size at 1.75 and nothing at 2.
    float x = life < Forever && shrink > 0 ? (age / life - (1 - shrink)) / shrink : 0;
    return x > 0 ? std::max(0.f, size * (1 - x * x)) : size;
}

// An effect at one moment, and the way back to where it was.
struct Moment {
    const EffectText& text;
    float time, end;
    uint32_t seed;
    Matrix place;
    float nearer, lies;
    Color given[3];
    const std::vector<std::pair<float, Matrix>>* trail = nullptr;
    // Set together with inside. It points at a Moment that the caller holds, so it is valid only
    // while the inner effect is being collected.
    const Moment* above = nullptr; // plays it, as this piece says
    const PieceText* inside = nullptr;

    Matrix PlaceAt(float then) const;
    Color ColorOf(const PieceText::Paint& paint) const { return paint.given < 0 ? paint.color : given[paint.given]; }
};

Matrix Inside(const PieceText& piece, const Matrix& place) {
    return place * Matrix::Place(piece.at, Quaternion::Euler(piece.turn), Vector3(1, 1, 1) * piece.size);
}

Matrix Moment::PlaceAt(float then) const {
    // Turns the inner time into the outer one and asks there: with wait .5 and time 2, .25 becomes
    // 1.
    if (above) return Inside(*inside, above->PlaceAt(inside->wait + then * inside->time));
    if (!trail || trail->empty()) return place;
    // The trail must be sorted by time. Before its start the first place counts, after its end the
    // last.
    auto after = std::ranges::lower_bound(*trail, then, {}, &std::pair<float, Matrix>::first);
    if (after == trail->begin()) return after->second;
    if (after == trail->end()) return trail->back().second;
    auto before = after - 1;
    Matrix found = after->second;
    // Only the position is blended; turning and size come from the later entry. Between entries at
    // 1 and 1.1, time 1.025 gives a quarter of the way.
    found.origin =
        before->second.origin + (after->second.origin - before->second.origin) * ((then - before->first) / (after->first - before->first));
    return found;
}

class Collector {
public:
    Collector(View& view, bool collectsLying) : _view(view), _collectsLying(collectsLying) {}

    void Add(const Moment& moment) {
        float end = !moment.text.isShot && moment.text.life > 0 ? moment.text.life : Forever;
        for (uint32_t line = 0; line < moment.text.pieces.size(); ++line) {
            const PieceText& piece = moment.text.pieces[line];
            // Each line gets a seed of its own, or the lines of one effect would scatter alike.
            uint32_t seed = moment.seed * 31 + line;
            if (piece.kind == PieceText::Kind::Shake) continue;
            // Comes before the test for lying, since an effect that stands may hold one that lies.
            if (piece.kind == PieceText::Kind::Effect) {
                AddInner(moment, piece, seed);
                continue;
            }
            if ((moment.lies > 0) != _collectsLying) continue;
            if (piece.every <= 0) {
                AddAll(moment, piece, seed, end, piece.wait, 0);
                continue;
            }
            float life = piece.life < 0 ? 1 : piece.life; // again and again while the effect lives
            // Skips rounds that are long past. At time 10 with wait 0, over .2, life 1 and every
            // .5 it begins at round 16 instead of 0.
            int round = std::max(0, TruncToInt((moment.time - piece.wait - piece.over - life * 1.5f) / piece.every));
            // In an effect that ends, a round comes only if it can live out: with end 2, over 0,
            // every .5 and life 1, rounds start at 0, .5 and 1, but not at 1.5.
            for (float born; (born = piece.wait + float(round) * piece.every) <= moment.time; ++round)
                if (end >= Forever || born + piece.over + life <= end + .001f) AddAll(moment, piece, seed, end, born, round);
        }
    }

private:
    void AddInner(const Moment& moment, const PieceText& piece, uint32_t seed) {
        const EffectText* text = EffectText::Find(piece.name);
        if (!text) return;
        float time = (moment.time - piece.wait) / piece.time;
        if (piece.every > 0 && time > 0) time = std::fmod(time, piece.every);
        // When the outer effect is stopped, a finite inner one goes at once unless it stays. An
        // endless one is still walked through, so that its staying pieces can live out.
        bool isOver = moment.time > moment.end && !piece.stays && text->life > 0;
        if (time < 0 || (text->life > 0 && time >= text->life) || piece.wait > moment.end || isOver) return;
        // One that stays is fixed where the outer effect was when it began, and outlives its stop.
        // Nearness adds up, while the greater lies wins, so what is within a lying effect lies
        // too.
        Moment inner{*text,
                     time,
                     piece.stays ? Forever : moment.end - piece.wait,
                     seed,
                     Inside(piece, piece.stays ? moment.PlaceAt(piece.wait) : moment.place),
                     moment.nearer + text->near,
                     std::max(moment.lies, text->lies)};
        for (int i = 0; i < 3; ++i) inner.given[i] = moment.ColorOf(piece.given[i]);
        // Only an effect that moves along with a known past needs the way back; for the others
        // place is enough.
        if (!piece.stays && (moment.trail || moment.above)) inner.above = &moment, inner.inside = &piece;
        Add(inner);
    }

    void AddAll(const Moment& moment, const PieceText& piece, uint32_t seed, float end, float born, int round) {
        // With count 4 and over .2 they are born 0, .05, .1 and .15 later. The numbers run on
        // through the rounds, so each round scatters differently.
        for (int i = 0; i < piece.count; ++i)
            AddPiece(moment, piece, seed, end, i, uint32_t(round * piece.count + i), born + piece.over * float(i) / float(piece.count));
    }

    // What chance gives to one piece: a share for each purpose.
    struct Luck {
        uint32_t seed, number;
        float vary;
        // Channels 1 to 10 are taken by AddPiece and its helpers. A new purpose needs a new
        // channel, or it would go in step with an old one.
        float Share(uint32_t channel) const { return Chance(seed, number, channel); }
        float Vary(uint32_t channel) const { return 1 + vary * (2 * Share(channel) - 1); }
    };

    void AddPiece(const Moment& moment, const PieceText& piece, uint32_t seed, float end, int index, uint32_t number, float born) {
        float age = moment.time - born;
        // After a stop nothing is born, and of the living only the pieces that stay remain.
        if (age < 0 || born > moment.end || (moment.time > moment.end && !piece.stays)) return;
        Luck luck{seed, number, piece.vary};
        // Without a life of its own a piece lasts as long as the effect. Variation then only
        // shortens it: .2 leaves 80 to 100 percent.
        float life = piece.life >= 0 ? piece.life : end < Forever ? end - born : Forever;
        if (life < Forever) life *= 1 - piece.vary * luck.Share(1);
        if (age >= life) return;
        float share = life < Forever ? age / life : std::fmod(age / 1.5f, 1.f);
        float along = piece.count > 1 ? float(index) / float(piece.count - 1) : 0;

        Matrix place = piece.stays ? moment.PlaceAt(born) : moment.place;
        Birth birth = FindBirth(piece, luck, index, along, age);
        Flight flight = Fly(piece, birth, birth.axes * (piece.fly * luck.Vary(5)), age);
        Matrix there = Turn(piece, luck, place, birth, flight);

        // The pop takes at most 30 percent of the life, so short-lived pieces still reach full
        // size. Ease runs ahead of share: .5 gives .75.
        float size = SizeAt(age, life, std::min(piece.pop, life * .3f), piece.shrink), ease = 1 - (1 - share) * (1 - share);
        if (piece.beat != 0) size *= 1 + piece.beat * std::sin(2 * Pi * (moment.time / piece.beatTime + float(number) * .13f));
        switch (piece.kind) {
        case PieceText::Kind::Halo:
        case PieceText::Kind::Light: {
            // The view's z points away from the eye, so taking nearer off along it brings the glow
            // closer.
            auto add = piece.kind == PieceText::Kind::Halo ? &View::AddShine : &View::AddLight;
            (_view.*add)(there.origin - _view.place.z * moment.nearer, piece.numbers[0] * size * ScaleOf(place),
                         PaintAt(moment, piece, share).first, piece.numbers[1]);
            break;
        }
        case PieceText::Kind::Hoop:
        case PieceText::Kind::Arc: AddBand(moment, piece, there, age, share, size, ease); break;
        // Taper runs along the row: with taper .5, three pieces get the factors 1, .75 and .5
        // before chance.
        default: AddSolid(moment, piece, there, share, size, ease, luck.Vary(10) * (1 + (piece.taper - 1) * along)); break;
        }
    }
    // The cube root of the volume: axes of length 2 give 8 and so 2. Mirrored places have a
    // negative volume, hence the absolute value.
    static float ScaleOf(const Matrix& place) { return std::cbrt(std::fabs(place.Determinant())); }

    struct Birth {
        Vector3 at;
        Quaternion axes; // z points away from the middle
    };
    static Birth FindBirth(const PieceText& piece, const Luck& luck, int index, float along, float age) {
        float yaw = 0, pitch = 0, radius = piece.radius;
        switch (piece.birth) {
        case PieceText::Birth::Middle: break;
        case PieceText::Birth::Ring: {
            // A whole turn divides by the count, or the last piece would lie on the first: four
            // get 0, 90, 180 and 270 degrees. From 0 to 90 they get 0, 30, 60 and 90, and a lone
            // piece gets the middle.
            bool isWhole = std::fmod(std::fabs(piece.to - piece.from), 360.f) < .01f;
            yaw = piece.from + (piece.to - piece.from) * (isWhole ? float(index) / float(piece.count) : piece.count > 1 ? along : .5f);
            break;
        }
        case PieceText::Birth::Fan: yaw = piece.from * (2 * luck.Share(3) - 1); break;
        case PieceText::Birth::Disc:
            // The root spreads them evenly over the area; without it they would crowd in the
            // middle.
            radius *= std::sqrt(luck.Share(2));
            yaw = 360 * (float(index) + luck.Share(3)) / float(piece.count);
            break;
        case PieceText::Birth::Cloud:
            radius *= std::pow(luck.Share(2), .33f);
            yaw = 360 * (float(index) + luck.Share(3)) / float(piece.count);
            // The arcsine evens out the heights, or pieces would crowd at the poles.
            pitch = -Rad2Deg * std::asin(2 * luck.Share(4) - 1);
            break;
        }
        // An arc's orbit goes into its angles in AddBand and would count twice here.
        if (piece.kind != PieceText::Kind::Arc) yaw += piece.orbit * age;
        Quaternion axes = Quaternion::Euler(pitch, yaw, 0);
        return {piece.at + piece.line * along + axes * Vector3(0, 0, radius), axes};
    }

    struct Flight {
        Vector3 at;
        Vector3 speed; // for those who point where they fly
        float moved;   // seconds, without those for which it has lain on the ground
    };
    static Flight Fly(const PieceText& piece, const Birth& birth, const Vector3& speed, float age) {
        float drag = piece.drag, fall = piece.fall;
        // The way flown under drag, as seconds at full speed: with drag 2, one second counts as
        // .43.
        auto way = [drag](float time) { return drag > 0 ? (1 - std::exp(-drag * time)) / drag : time; };
        const Vector3& start = birth.at;
        Vector3 now;
        if (piece.facing == PieceText::Facing::Aim) {
            float left = std::exp(-drag * age);
            // For a piece that falls, drag works only sideways, here and in the way below.
            now = {speed.x * left, speed.y * (fall != 0 ? 1 : left) - fall * age, speed.z * left};
        }
        if (piece.hasFloor && fall > 0) {
            // When it meets the floor: dropped from 5 above it with fall 10, after 1 second. The
            // max keeps a start below the floor from asking for the root of a negative number.
            float hit = (speed.y + std::sqrt(std::max(0.f, speed.y * speed.y + 2 * fall * (start.y - piece.floor)))) / fall;
            if (age > hit) { // one bounce, then it lies
                // An impact at speed 10 with bounce .3 and fall 10 goes up at 3, so the hop lasts
                // .6 seconds. After that past stands still, and with it the piece and its spin.
                float up = piece.bounce * (fall * hit - speed.y), past = std::min(age - hit, 2 * up / fall);
                Vector3 at = start + Vector3(speed.x, 0, speed.z) * (way(hit) + .5f * past);
                at.y = piece.floor + up * past - fall * past * past / 2;
                return {at, now, hit + past};
            }
        }
        return {start + Vector3(speed.x * way(age), speed.y * (fall != 0 ? age : way(age)) - fall * age * age / 2, speed.z * way(age)), now,
                age};
    }

    Matrix Turn(const PieceText& piece, const Luck& luck, const Matrix& place, const Birth& birth, const Flight& flight) const {
        Vector3 degrees = piece.turn + piece.spin * (flight.moved * luck.Vary(6));
        if (piece.turnsByChance) degrees += Vector3(luck.Share(7), luck.Share(8), luck.Share(9)) * 360;
        Quaternion turn = Quaternion::Euler(degrees);
        if (piece.facing == PieceText::Facing::Eye || piece.facing == PieceText::Facing::World) {
            // These two ignore how the effect is turned: its place gives only position and size.
            Matrix eye = _view.place;
            eye.origin = {};
            Matrix there = (piece.facing == PieceText::Facing::Eye ? eye : Matrix()) * Matrix::Rotation(turn) *
                           Matrix::Scaling(Vector3(1, 1, 1) * ScaleOf(place));
            there.origin = place.Point(flight.at);
            return there;
        }
        Quaternion axes = birth.axes;
        if (piece.facing == PieceText::Facing::Aim) {
            const Vector3& to = flight.speed;
            // Tips the piece's y axis into its flight. The lower bound keeps a piece at rest from
            // dividing by zero.
            float tilt = Rad2Deg * std::acos(Clamp(to.y / std::max(to.Length(), 1e-6f), -1.f, 1.f));
            axes = Quaternion::Euler(tilt, Rad2Deg * std::atan2(to.x, to.z), 0);
        }
        return place * Matrix::Translation(flight.at) * Matrix::Rotation(axes * turn);
    }

    void AddBand(const Moment& moment, const PieceText& piece, const Matrix& place, float age, float share, float size, float ease) {
        static InContext<GpuMesh> hoop, crescent;
        bool isHoop = piece.kind == PieceText::Kind::Hoop;
        const float* n = piece.numbers;
        float band[4] = {0, 0, 0, 2 * Pi};
        if (isHoop) {
            // Fast at first, then slow: at half its life it has gone 82 percent of the way from
            // the first radius to the second.
            band[0] = n[0] + (n[1] - n[0]) * (1 - std::pow(1 - share, 2.5f));
            band[1] = std::min(n[2] * size, band[0]);
        } else { // opens along its way, then thins from behind
            // An arc shows at least 15 percent of its sweep. From 45 percent of its life on, the
            // rear end follows, up to 70 percent of the sweep.
            float opened = piece.open > 0 ? std::max(std::min(1.f, age / piece.open), .15f) : 1,
                  left = std::max(0.f, (share - .45f) / .55f) * .7f;
            band[0] = n[0] * (1 + (piece.grow.x - 1) * ease);
            band[1] = n[1] * size;
            band[2] = (n[2] + (n[3] - n[2]) * left + piece.orbit * age) * Deg2Rad;
            band[3] = (n[2] + (n[3] - n[2]) * opened + piece.orbit * age) * Deg2Rad;
        }
        // Leaving before Add keeps bands that are too thin to see out of the view.
        if (band[1] < .004f) return;
        Instance& instance = _view.Add(View::Kind::Piece, (isHoop ? hoop : crescent).Get([isHoop] { return MakeStrip(isHoop); }));
        instance.SetPlace(place * Matrix::Scaling({1, piece.high / .06f * std::min(1.f, size), 1}));
        std::ranges::copy(band, instance.band);
        Paint(moment, piece, share, instance);
    }

    void AddSolid(const Moment& moment, const PieceText& piece, const Matrix& place, float share, float size, float ease, float factor) {
        Vector3 grown = Vector3(1, 1, 1) + (piece.grow - Vector3(1, 1, 1)) * ease;
        Vector3 all = piece.stretch * grown * Vector3(piece.rises ? 1 : size, size, piece.rises ? 1 : size) * (piece.numbers[0] * factor);
        Model* model = std::min({all.x, all.y, all.z}) < .004f ? nullptr : piece.FindModel();
        if (!model) return;
        GpuMesh& mesh = model->Mesh();
        Instance& instance = _view.Add(View::Kind::Piece, mesh);
        instance.SetPlace(place * Matrix::Scaling(all * mesh.Step()));
        Paint(moment, piece, share, instance);
    }

    // Each colour holds, and turns into the next quickly.
    std::pair<Color, Color> PaintAt(const Moment& moment, const PieceText& piece, float share) {
        // Needs at least one paint. The bound below 1 keeps the index in range; with three paints,
        // share .25 gives .5, halfway from the first to the second.
        float at = Clamp(share, 0.f, .9999f) * float(piece.paints.size() - 1);
        const PieceText::Paints& now = piece.paints[size_t(at)];
        const PieceText::Paints& next = piece.paints[std::min(size_t(at) + 1, piece.paints.size() - 1)];
        // Below .35 of a section this is negative and above .65 it is more than 1; there Lerp
        // holds one colour.
        float t = (at - std::floor(at) - .35f) / .3f;
        return {Lerp(moment.ColorOf(now.below), moment.ColorOf(next.below), t),
                Lerp(moment.ColorOf(now.above), moment.ColorOf(next.above), t)};
    }

    void Paint(const Moment& moment, const PieceText& piece, float share, Instance& instance) {
        instance.nearer = moment.lies > 0 ? -moment.lies : moment.nearer;
        // The Renderer makes its passes for lying pieces only when this is set.
        if (moment.lies > 0) _view.hasLyingPieces = true;
        if (piece.paints.empty()) return; // a model keeps its own colours
        auto [below, above] = PaintAt(moment, piece, share);
        auto set = [](const Color& color, uint8_t* bytes) {
            uint32_t packed = color.ToBytes();
            std::memcpy(bytes, &packed, 4);
        };
        set(below, instance.tint);
        set(above, instance.cover);
        instance.glow = piece.glow;
    }

    View& _view;
    bool _collectsLying;
};
} // namespace

static void CollectPieces(View& view, bool lying) {
    constexpr float reach = 9; // nothing flies further
    Collector collector(view, lying);
    auto add = [&](const EffectPlay& play, float time, const Matrix& place) {
        if (play.text->pieces.empty() || !view.Touches(place.origin, reach)) return;
        Moment moment{*play.text, time, play.end, play.seed, place, play.text->near, play.text->lies};
        if (play.text->isShot) moment.trail = &play.trail;
        collector.Add(moment);
    };
    for (const ParticleSystem* system : Living<ParticleSystem>()) {
        if (!system->IsActiveAndEnabled() || !system->Playing() || !(view.layers >> system->GetObject()->Layer() & 1)) continue;
        if (system->Life() > 0 && system->Time() >= system->Life()) continue;
        add(*system->Playing(), system->Time(), PlaceOf(system->GetObject()));
    }
    // A rest's clock runs on from the moment its shot was gone, at that shot's speed, while its
    // place stays the last one of the trail.
    for (const ParticleSystem::Rest& rest : ParticleSystem::Rests())
        if (view.layers >> rest.layer & 1)
            add(rest.play, rest.play.time + float(Time::Now() - rest.since) * rest.speed, rest.play.trail.back().second);
}
void CollectPieces(View& view) {
    for (bool lying : {true, false}) CollectPieces(view, lying); // they are drawn in this order, without depth
}

} // namespace Engine
