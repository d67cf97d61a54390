/*
 * Turns the current states of an animator into what is seen. FindPoses lays the clips of all
 * layers over a resting pose, and ShowPose hands the result to the model's Pose or, without a
 * renderer, to the widgets below the object. On a model, trailing parts or the pieces of a burst
 * then change that pose further. _places, filled at first use, leads from part numbers to entries
 * of the pose list, and _shown keeps the last result, so that an unchanged pose costs no update.
 * The static lists are scratch shared by all animators, so posing has to stay on one thread.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Clips.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/ModelRenderer.h"
#include <algorithm>

namespace Engine {

// ---- Layers over each other

static Vector3 MixTurns(const Vector3& a, const Vector3& b, float share) {
    // Equal turns come back untouched: the way through quaternions and back could alter the
    // numbers, and PoseModel compares poses exactly.
    return a == b ? a : Slerp(Quaternion::Euler(a), Quaternion::Euler(b), share).ToEuler();
}
// A share of 0 gives from, 1 leaves poses as they are. Both lists must have the same length.
static void Mix(std::vector<PartPose>& poses, const std::vector<PartPose>& from, float share) {
    for (size_t i = 0; i < poses.size(); ++i) {
        PartPose &to = poses[i], old = from[i];
        if (to == old) continue;
        to = {MixTurns(old.turn, to.turn, share), Lerp(old.move, to.move, share), Lerp(old.size, to.size, share),
              Lerp(old.opacity, to.opacity, share)};
    }
}

void Animator::FindPoses(std::vector<PartPose>& poses) const {
    static std::vector<PartPose> below, fading;
    for (size_t i = 0; i < _layers.size(); ++i) {
        const Layer& layer = _layers[i];
        const auto& states = _table->layers[i].states;
        const Clip* clip = states[size_t(layer.state)].clip;
        const Clip* old = layer.fadingState < 0 ? nullptr : states[size_t(layer.fadingState)].clip;
        if ((!clip && !old) || layer.weight <= 0) continue;
        if (layer.weight < 1) below = poses;
        // Old and new state both start from what the lower layers gave, and are mixed afterwards.
        // With fade 0.1 of fadeLength 0.4 the share is 0.25: a quarter new, three quarters old. A
        // state without a clip adds nothing, so fading to it uncovers the layers below.
        if (layer.fadingState >= 0) fading = poses;
        // From the burst on, the clip stands still at that moment, and Scatter moves the pieces
        // from there.
        if (clip) clip->LayOver(poses, _places, clip->burst >= 0 ? std::min(layer.time, clip->burst) : layer.time);
        if (layer.fadingState >= 0) {
            if (old) old->LayOver(fading, _places, layer.fadingTime);
            Mix(poses, fading, layer.fade / layer.fadeLength);
        }
        if (layer.weight < 1) Mix(poses, below, layer.weight);
    }
}

void Animator::ShowPose(float seconds) {
    if (!Bind()) return;
    if (_renderer)
        PoseModel(*_renderer, seconds);
    else
        PoseWidgets();
}

// ---- Widgets

void Animator::PoseWidgets() {
    // An empty _places means that nothing was looked up yet. Widgets are searched for the parts
    // that clips of any state move, not just the current one, so a change of state needs no new
    // search.
    if (_places.empty()) {
        _places.assign(size_t(PartNames::Count()), -1);
        _widgets.clear();
        _shown.clear();
        auto add = [&](int part) {
            if (_places[size_t(part)] >= 0) return;
            SceneObject* object = part == PartNames::Root ? GetObject() : GetObject()->FindAnywhere(PartNames::Text(part));
            IPosable* widget = object ? object->GetComponent<IPosable>() : nullptr;
            if (!widget) return;
            _places[size_t(part)] = int(_widgets.size());
            _widgets.push_back(widget);
            _shown.emplace_back();
        };
        for (const auto& layer : _table->layers)
            for (const auto& state : layer.states)
                if (state.clip)
                    for (const auto& track : state.clip->tracks) add(track.part);
    }
    static std::vector<PartPose> poses;
    poses.assign(_widgets.size(), {});
    FindPoses(poses);
    // _shown began as resting poses, so a widget is left alone until a clip really moves it.
    for (size_t i = 0; i < poses.size(); ++i)
        if (poses[i] != _shown[i] && _widgets[i]) _widgets[i]->SetPose(_shown[i] = poses[i]);
}

// ---- Models

void Animator::FindParts() {
    _places.assign(size_t(PartNames::Count()), -1);
    _places[PartNames::Root] = 0;
    // Entry 0 is the whole figure, so part p of the model lies at p + 1.
    for (int name = 1; name < PartNames::Count(); ++name)
        if (int part = _model->FindPart(PartNames::Text(name)); part >= 0) _places[size_t(name)] = part + 1;
    _shown.assign(_model->Parts().size() + 1, {});
    _shownFrame = -1;
}

void Animator::PoseModel(ModelRenderer& renderer, float seconds) {
    // While the model is unseen _shownFrame falls behind, by which Trail later knows to start its
    // ghosts anew.
    if (!_model || !renderer.IsSeen()) return;
    if (_places.empty()) FindParts();
    size_t count = _shown.size();
    static std::vector<PartPose> poses;
    poses.assign(count, {});
    FindPoses(poses);
    bool isBurst = std::any_of(_layers.begin(), _layers.end(), [this](const Layer& layer) {
        const Clip* clip = ClipOf(layer);
        return clip && clip->burst >= 0 && layer.time > clip->burst;
    });
    // Trails and bursts go on even if the clips give the same pose: a ghost still swings after its
    // part has stopped, and pieces still fly.
    if (poses == _shown && _table->trails.empty() && !isBurst) return; // a weapon in its hand, a closed gate

    std::swap(_shown, poses);
    Pose& pose = renderer.GetPose();
    auto put = [](Pose::Part& part, const PartPose& from) { part = {from.move, Quaternion::Euler(from.turn), from.size}; };
    put(pose.root, _shown[0]);
    pose.parts.resize(count - 1);
    for (size_t i = 1; i < count; ++i) put(pose.parts[i - 1], _shown[i]);
    if (isBurst)
        Scatter(renderer, seconds);
    else if (!_table->trails.empty())
        Trail(renderer, seconds);
    renderer.PoseChanged();
}

static std::vector<Matrix> places; // of the parts of the figure at hand

// Lids and tails stay behind, swing over once and come to rest: a ghost of the part's tip is drawn after the tip itself.
void Animator::Trail(ModelRenderer& renderer, float seconds) {
    // Pull is 18 squared and Damping 18, half of the 36 at which a spring stops swinging over. It
    // therefore passes its goal by about a sixth and settles. Small steps keep this steady at any
    // frame rate: a frame of 1/60 s takes two.
    constexpr float Step = 1 / 120.f, Pull = 324, Damping = 18;
    Pose& pose = renderer.GetPose();
    pose.Place(*_model, places);
    int frame = Time::FrameCount();
    // After a pause or a long frame the ghosts start at rest on their goals, instead of shooting
    // across from an old place. This also limits the loop below to about 30 steps.
    bool isNew = _ghosts.size() != _table->trails.size() * 2 || frame - _shownFrame > 1 || seconds > 0.25f;
    _shownFrame = frame;
    _ghosts.resize(_table->trails.size() * 2);
    for (size_t i = 0; i < _table->trails.size(); ++i) {
        const Engine::Trail& trail = _table->trails[i];
        // Gives -2 if the model has no such part and -1 for the root; neither can trail.
        int index = _places[size_t(trail.part)] - 1;
        if (index < 0) continue;
        const Model::Part& part = _model->Parts()[size_t(index)];
        Matrix host = part.parent < 0 ? Matrix::Place(pose.root.move, pose.root.turn, pose.root.size) : places[size_t(part.parent)];
        Vector3 goal = host.Point(part.at + trail.tip), &ghost = _ghosts[i * 2], &speed = _ghosts[i * 2 + 1];
        if (isNew) ghost = goal, speed = {};
        for (float left = seconds; left > 0 && !isNew; left -= Step) {
            float step = std::min(left, Step);
            speed += ((goal - ghost) * Pull - speed * Damping) * step;
            ghost += speed * step;
        }
        Vector3 seen = host.Inverse().Point(ghost) - part.at;
        Quaternion turn = RotateTowards({}, Quaternion::FromTo(trail.tip, seen), trail.degrees);
        // The ghost waits at the limit as well, or the part would snap from one limit to the other when a wide swing ends.
        if (Angle(turn, Quaternion::FromTo(trail.tip, seen)) > 0.1f) {
            ghost = host.Point(part.at + turn * trail.tip.Normalized() * seen.Length());
            speed = {};
        }
        Pose::Part& own = pose.parts[size_t(index)];
        own.turn = turn * own.turn;
        if (trail.lift > 0) own.move.y += Clamp(seen.Length() - trail.tip.Length(), 0.f, trail.lift);
    }
}

// All pieces fly away from the figure's middle axis, tumble, bounce once and lie.
void Animator::Scatter(ModelRenderer& renderer, float) {
    // Each place is worked out directly from the time since the burst, not from the frame before,
    // so the seconds aren't needed and skipped frames do no harm.
    constexpr float Floor = 0.3f, Up = 4, Gravity = 20, Bounce = 2.8f;
    float time = 0;
    for (const Layer& layer : _layers)
        if (const Clip* clip = ClipOf(layer); clip && clip->burst >= 0) time = std::max(time, layer.time - clip->burst);
    Pose& pose = renderer.GetPose();
    pose.Place(*_model, places);
    for (size_t i = 0; i < pose.parts.size(); ++i) {
        if (!_model->Parts()[i].hasSolids) continue;
        const Matrix& start = places[i];
        // Multiples of 0.618 without their whole part spread well and are the same in each frame:
        // parts 1, 2 and 3 get 0.618, 0.236 and 0.854.
        float chance = Repeat(float(i) * 0.618f, 1), speed = 2 + 1.5f * chance;
        Vector3 at = start.origin;
        float heading = std::hypot(at.x, at.z) > 0.1f ? std::atan2(at.x, at.z) : chance * 2 * Pi;
        // The moment when the throw comes down to Floor. From 1 above it: (4 + sqrt(16 + 40)) /
        // 20, about 0.57 s.
        float fall = (Up + std::sqrt(Up * Up + 2 * Gravity * std::max(0.f, at.y - Floor))) / Gravity;
        float height = at.y + Up * time - Gravity / 2 * time * time, gone = time, spin = time;
        if (time >= fall) {
            // The hop lasts 0.28 s and rises about 0.2. After that hop no longer grows, so height,
            // way and spin all stand still.
            float hop = std::min(time - fall, 2 * Bounce / Gravity);
            height = Floor + Bounce * hop - Gravity / 2 * hop * hop;
            gone = fall + 0.5f * hop;
            spin = fall + 0.6f * hop;
        }
        Quaternion tumble = Quaternion::Euler(300 * spin * (chance > 0.5f ? 1.f : -1.f), 0, 200 * spin * (chance - 0.5f));
        Pose::Part& part = pose.parts[i];
        // The values below come from places and already contain the parents, so the part must not
        // follow its parent as well.
        part.isFree = true;
        part.move = {at.x + std::sin(heading) * speed * gone, std::max(Floor, height), at.z + std::cos(heading) * speed * gone};
        part.turn = tumble * Quaternion::LookRotation(start.z, start.y);
        part.size = {start.x.Length(), start.y.Length(), start.z.Length()};
    }
}

// An axe for chopping, a pick for mining: they hang from the part itself, since the game hides what hangs from the hand's own anchor.
void Animator::ShowTools() {
    if (!_model) return;
    if (_places.empty()) FindParts();
    constexpr float ToolSize = 1.1f;
    auto isNeeded = [this](const Tool& tool) {
        return std::any_of(_layers.begin(), _layers.end(), [&](const Layer& layer) {
            const Clip* clip = ClipOf(layer);
            return clip && std::any_of(clip->tools.begin(), clip->tools.end(),
                                       [&](const Clip::Tool& t) { return t.part == tool.part && t.model == tool.model; });
        });
    };
    // Tools that are not needed are only hidden, and shown again when a clip asks for them.
    for (Tool& tool : _tools)
        if (tool.object && tool.object->IsActive() != isNeeded(tool)) tool.object->SetActive(!tool.object->IsActive());
    for (const Layer& layer : _layers) {
        const Clip* clip = ClipOf(layer);
        if (!clip) continue;
        for (const Clip::Tool& wanted : clip->tools) {
            auto isIt = [&](const Tool& tool) { return tool.object && tool.part == wanted.part && tool.model == wanted.model; };
            // The last question goes to the disk, and each frame comes by here.
            if (_places[size_t(wanted.part)] < 1 || std::ranges::any_of(_tools, isIt) || !Model::Has(wanted.model)) continue;
            SceneObject* hand = SceneObject::Create("Tool", GetObject());
            auto* anchor = hand->AddComponent<PartAnchor>();
            anchor->Part = PartNames::Text(wanted.part);
            anchor->Follow(*_renderer);
            SceneObject* object = SceneObject::Create(wanted.model, hand);
            object->SetLocalScale(ToolSize);
            object->SetLayer(GetObject()->Layer());
            object->AddComponent<ModelRenderer>()->SetModel(wanted.model);
            _tools.push_back({hand, wanted.part, wanted.model});
        }
    }
}

} // namespace Engine
