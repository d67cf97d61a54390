/*
 * A small playground for movement, fighting and the look of models, effects, sounds and moods.
 * Yard fills the land and hands the walker to each chaser, after which the chasers watch him by
 * themselves. The walker knows nothing of them: he only counts his blows, and a chaser that sees
 * the count change decides whether it was hit. The board stands apart from this and works on one
 * exhibit. Effects are started by PlayEffect and removed by Co_End, which the caller has to start.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Animation/Clips.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Time.h"
#include "Engine/Input/Input.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/NavAgent.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Rendering/Mood.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Rendering/Sprites.h"
#include "Framework/UI/v2/UIBase.h"
#include <algorithm>

using namespace Engine;

// Turns by at most the given degrees, so callers pass a speed times the frame time: 900 a second
// is 15 in a frame of 1/60. Height is ignored, and a way without a flat part leaves the rotation
// alone, since it names no direction.
static void Face(SceneObject* object, const Vector3& way, float degrees) {
    if (!way.Flat().IsZero()) object->SetRotation(RotateTowards(object->Rotation(), Quaternion::LookRotation(way.Flat()), degrees));
}

// The name serves for both the object and the effect. The object stays in the scene until the
// caller has it destroyed.
static ParticleSystem* PlayEffect(const std::string& name, const Vector3& at, const Quaternion& rotation) {
    SceneObject* object = SceneObject::Create(name);
    object->SetPosition(at);
    object->SetRotation(rotation);
    auto* effect = object->AddComponent<ParticleSystem>();
    effect->SetEffect(name);
    return effect;
}

// The Ref is taken by value because the routine reads it again after the wait, when the caller's
// variable may be gone.
static Routine Co_End(Ref<SceneObject> object, float seconds) {
    co_await Seconds(seconds);
    Destroy(object);
}

// The figure that the thumb walks and the camera follows.
class YardWalker : public Component {
public:
    void Start() override {
        _animator = GetComponent<Animator>();
        _animator->SetBool("InBattle", true);
        // Layer 1 holds the sword pose, while Update drives the legs on layer 0 and Strike uses
        // layer 2, so he can walk and strike at once.
        _animator->Play("Idle_Sword", 1);
        // Made as a child of the hand's anchor, so it follows the hand without further code.
        SceneObject* sword = SceneObject::Create("Sword", GetComponent<ModelRenderer>()->Anchor("handR"));
        sword->SetLocalScale(1.1f);
        sword->AddComponent<ModelRenderer>()->SetModel("Sword_3");
    }
    void Update() override {
        Vector3 way = Way();
        if (!way.IsZero()) {
            // The way has length 1 or 0, so he goes 5 units a second, and no faster on a diagonal.
            GetComponent<NavAgent>()->Move(way * (5 * Time::DeltaTime()));
            Face(GetObject(), way, 900 * Time::DeltaTime());
        }
        // Play is called every frame, so it is given the time the state has reached; otherwise the
        // clip would begin anew each frame. A change of state starts at 0.
        _animator->Play(way.IsZero() ? "Idle" : "Move", 0,
                        _animator->IsIn(way.IsZero() ? "Idle" : "Move") ? _animator->NormalizedTime() : 0);
        if (Input::IsPressed(Key::Space) || WasTapped()) Strike();
    }
    // Runs after the updates, so the camera follows where he stands in this frame. It keeps its
    // own rotation and is set 28 units back along its view from a point slightly above and ahead
    // of him.
    void LateUpdate() override {
        SceneObject* camera = _camera->GetObject();
        camera->SetPosition(GetObject()->Position() + Vector3(0, .8f, 1) - camera->Forward() * 28);
    }
    // Only ever grows. Each chaser compares it with the count it saw last.
    int Blows() const { return _blows; }

private:
    // Judged by where the touch began: a drag from a button never walks him, and one from the land
    // goes on even over the canvas.
    static bool IsFree(const Touch& touch) { return !Touches::IsOverCanvas(touch.start); }
    // Opposite keys cancel out. A drag longer than 20 replaces the keys, and the last such touch
    // wins. Only its direction counts: a drag of {30, 40} gives (0.6, 0, 0.8).
    static Vector3 Way() {
        Vector3 way(float(Input::IsHeld(Key::Right)) - float(Input::IsHeld(Key::Left)), 0,
                    float(Input::IsHeld(Key::Up)) - float(Input::IsHeld(Key::Down)));
        for (const Touch& touch : Input::Touches())
            if (Vector2 drag = touch.position - touch.start; touch.IsDown() && drag.Length() > 20 && IsFree(touch))
                way = {drag.x, 0, drag.y};
        return way.Normalized();
    }
    // Uses the same limit of 20 as Way, so a touch that walks him when lifted is not also a blow.
    // Only the start and the end are compared, not the path between.
    static bool WasTapped() {
        return std::ranges::any_of(Input::Touches(), [](const Touch& touch) {
            return touch.phase == Touch::Phase::Ended && (touch.position - touch.start).Length() < 20 && IsFree(touch);
        });
    }
    // The slash is not attached to him, so it stays where he struck.
    void Strike() {
        _animator->Play("BA_Sword", 2);
        auto* slash = PlayEffect("FX_SwordSlash", GetObject()->Position() + Vector3(0, .95f, 0), GetObject()->Rotation());
        StartRoutine(Co_End(slash->GetObject(), 1));
        ++_blows;
    }

    Ref<Camera> _camera;
    Ref<Animator> _animator;
    int _blows = 0;
    FIELDS(YardWalker, void, _camera)
};
COMPONENT(YardWalker)

// Runs after the walker when he is near, and is thrown back by his blows.
class YardChaser : public Component {
public:
    // Must be called before the first Update, which uses the walker unchecked.
    void Init(YardWalker* walker) { _walker = walker; }
    void Update() override {
        auto* agent = GetComponent<NavAgent>();
        auto* animator = GetComponent<Animator>();
        // Points from the chaser to the walker.
        Vector3 away = _walker->GetObject()->Position() - GetObject()->Position();
        // A hit needs a new blow, a distance under 2.6 and a chaser in the half that the walker
        // faces. If he looks along +z with the chaser 2 ahead, away is (0, 0, -2) and the product
        // is -1, so it is hit.
        bool isHit = _walker->Blows() != _blows && away.Length() < 2.6f && Dot(away.Normalized(), _walker->GetObject()->Forward()) < 0;
        // Taken over even on a miss, or an old blow would land once the chaser came close.
        _blows = _walker->Blows();
        if (isHit) {
            // Away points at the walker, so the minus throws the chaser from him, at 7 units a
            // second.
            _flight = away.Flat().Normalized() * -7;
            StartRoutine(Co_Flash());
            auto* hit = PlayEffect("Hit_GreatSword", GetObject()->Position() + Vector3(0, .6f, 0), {});
            StartRoutine(Co_End(hit->GetObject(), 1));
        }
        // While thrown it neither chases nor turns. At 60 frames a second each frame keeps 0.9 of
        // the speed, so 7 falls below .5 in about 0.4 seconds.
        if (_flight.Length() > .5f) {
            agent->ResetPath();
            agent->Move(_flight * Time::DeltaTime());
            _flight = _flight * (1 - 6 * Time::DeltaTime());
            return;
        }
        // Beyond 9 it loses interest, and within 1.5 it stops so as not to push into him; it still
        // turns to him either way.
        bool isChasing = away.Length() < 9 && away.Length() > 1.5f;
        if (isChasing)
            agent->SetDestination(_walker->GetObject()->Position());
        else
            agent->ResetPath();
        const char* state = isChasing ? "Move" : "Idle";
        // Started only on a change, since a new fade each frame would hold the clip at its
        // beginning.
        if (!animator->IsIn(state)) animator->CrossFade(state, .1f, 0);
        Face(GetObject(), away, 360 * Time::DeltaTime());
    }

private:
    // The material is made at the first hit and then shared by all chasers. Setting nullptr
    // afterwards takes it off again.
    Routine Co_Flash() {
        static Ref<Material> white;
        if (!white) {
            white = Make<Material>();
            white->Cover = {1, .96f, .85f, 1};
            white->Glow = 1;
            Resources::Add("Material", "Yard/Hit", white.Get());
        }
        GetComponent<ModelRenderer>()->SetSharedMaterial(white.Get());
        co_await Seconds(.05f);
        GetComponent<ModelRenderer>()->SetSharedMaterial(nullptr);
    }
    Ref<YardWalker> _walker;
    // Speed of the throw in units a second. What is left below .5 is ignored until the next hit
    // replaces it.
    Vector3 _flight;
    // The walker's count when last seen, not blows of its own.
    int _blows = 0;
};
COMPONENT(YardChaser)

// Puts on the land what its text names, and twenty chasers.
class Yard : public Component {
public:
    void Start() override {
        // Loaded first, so that the mesh is there when the chasers get their agents.
        NavMesh::Load("World/Yard");
        const Land* land = GetComponent<LandRenderer>()->GetLand();
        for (const Land::Thing* pad : land->Things("pad")) {
            SceneObject* object = Put(pad->Model(), OnGround(pad->Place()));
            object->AddComponent<Animator>();
            // The text gives the target as two numbers, x and z; the height comes from the land.
            _pads.push_back({object, OnGround({pad->text.Number("to"), pad->text.Number("to", 0, 1)})});
        }
        for (const Land::Thing* gate : land->Things("gate")) {
            SceneObject* object = Put(gate->Model(), OnGround(gate->Place()));
            object->SetLocalEulerAngles({0, gate->Face(), 0});
            object->SetLocalScale(gate->Size());
            object->AddComponent<Animator>();
            _gates.push_back(object);
        }
        // They stand between x 34 and 42, turned up to 60 degrees either side of 180. At 1.6 to
        // 2.6 units a second they are slower than the walker's 5, so he can outrun them.
        for (int i = 0; i < _chasers; ++i) {
            SceneObject* chaser = Put("CH1_Slime_2", Vector3(34 + Random::Range(0.f, 8.f), 0, Random::Range(-5.f, 5.f)));
            chaser->SetLocalEulerAngles({0, Random::Range(120.f, 240.f), 0});
            chaser->AddComponent<Animator>();
            auto* agent = chaser->AddComponent<NavAgent>();
            agent->SetSpeed(Random::Range(1.6f, 2.6f));
            chaser->AddComponent<BlobShadow>()->Radius = .85f;
            chaser->AddComponent<YardChaser>()->Init(_walker.Get());
        }
    }
    void Update() override {
        Vector3 at = _walker->GetObject()->Position();
        // The flag keeps a pad from starting a second jump while one is under way.
        for (const Pad& pad : _pads)
            if (!_isJumping && (at - pad.object->Position()).Length() < 1) StartRoutine(Co_Jump(pad.object, pad.to));
        // The old value is fed back in, so a gate stays open once he has come within 4 units.
        for (const Ref<SceneObject>& gate : _gates)
            gate->GetComponent<Animator>()->SetBool("Opening", (at - gate->Position()).Length() < 4 ||
                                                                   gate->GetComponent<Animator>()->GetBool("Opening"));
    }

private:
    struct Pad {
        Ref<SceneObject> object;
        Vector3 to;
    };
    // The model's name also names the object, which becomes a child of the yard.
    SceneObject* Put(const std::string& model, const Vector3& at) {
        SceneObject* object = SceneObject::Create(model, GetObject());
        object->SetPosition(at);
        object->AddComponent<ModelRenderer>()->SetModel(model);
        return object;
    }
    Vector3 OnGround(Vector2 place) { return {place.x, GetComponent<LandRenderer>()->GetLand()->Height(place), place.y}; }

    // A flight of one second. The height added to the straight line is 20 * t * (1 - t): nothing
    // at both ends and 5 in the middle. The agent is off meanwhile, so that it does not hold him
    // to the ground.
    Routine Co_Jump(Ref<SceneObject> pad, Vector3 to) {
        _isJumping = true;
        pad->GetComponent<Animator>()->Play("Jump");
        auto* agent = _walker->GetComponent<NavAgent>();
        agent->SetEnabled(false);
        Vector3 from = _walker->GetObject()->Position();
        for (float t = 0; t < 1; t += Time::DeltaTime()) {
            _walker->GetObject()->SetPosition(Lerp(from, to, t) + Vector3(0, 20 * t * (1 - t), 0));
            co_await NextFrame();
        }
        // The loop ends as soon as t reaches 1, without placing him there, so this sets the exact
        // landing before the agent takes over.
        _walker->GetObject()->SetPosition(to);
        agent->SetEnabled(true);
        _isJumping = false;
    }

    Ref<YardWalker> _walker;
    std::vector<Pad> _pads;
    std::vector<Ref<SceneObject>> _gates;
    int _chasers = 20;
    bool _isJumping = false;
    FIELDS(Yard, void, _walker, _chasers)
};
COMPONENT(Yard)

// Calls up every model with its motions, every effect, sound and mood.
class YardBoard : public Quorvel::UIBase {
public:
    void Start() override {
        std::vector<std::string> sounds = Resources::List("Sound", ".ogg");
        // The order is fixed: Show reaches Motion as row 1 and Start reaches Mood as row 4. The
        // names must match the objects under "Rows". Motion stays empty until a model is shown.
        _rows = {
            {"Model", Model::Names()}, {"Motion", {}}, {"Effect", ParticleSystem::Names()}, {"Sound", sounds}, {"Mood", Mood::Names()}};
        // Begins at the mood in force, so the first step leads to its neighbour.
        _rows[4].at = int(std::ranges::find(Mood::Names(), Mood::CurrentName()) - Mood::Names().begin());
        for (Row& row : _rows) Label(row);
    }
    void OnButtonEvent(Button* button) override {
        if (button->Name() == "BTN_Fold") {
            SceneObject* rows = GetObject()->Find("Rows");
            rows->SetActive(!rows->IsActive());
            return;
        }
        // The button's parent tells the row, so it must bear the name of one.
        Row& row = *std::ranges::find(_rows, button->GetObject()->Parent()->Name(), &Row::name);
        if (row.entries.empty()) return;
        int step = button->Name() == "BTN_On" ? 1 : button->Name() == "BTN_Back" ? -1 : 0, count = int(row.entries.size());
        // Adding count keeps the sum from going negative: back from 0 among 5 gives (0 - 1 + 5) %
        // 5 = 4. The empty row was turned away above, as % 0 is not defined. Any other button
        // steps by 0 and shows the same entry again.
        row.at = (row.at + step + count) % count;
        Label(row);
        Show(row.name, row.entries[size_t(row.at)]);
    }

private:
    struct Row {
        std::string name;
        std::vector<std::string> entries;
        int at = 0;
    };
    // Shows only what follows the last slash. Without one, rfind gives npos, and npos + 1 wraps to
    // 0, which keeps the whole name.
    void Label(const Row& row) {
        std::string entry = row.entries.empty() ? "-" : row.entries[size_t(row.at)];
        GetObject()
            ->Find("Rows/" + row.name + "/BTN_Show/Label")
            ->GetComponent<Text>()
            ->SetText(row.name + ": " + entry.substr(entry.rfind('/') + 1));
    }
    void Show(const std::string& kind, const std::string& entry) {
        if (kind == "Model") {
            _exhibit->SetModel(entry);
            _exhibit->GetComponent<Animator>()->Rebind();
            // Filled anew for each model, starting at 0. The arguments point into the Model row,
            // which is not touched here. Without a state table the row stays empty, and states
            // without a clip are left out.
            Row& motions = _rows[1];
            motions = {"Motion", {}};
            if (const StateTable* table = StateTable::FindForModel(entry))
                for (const StateTable::Layer& layer : table->layers)
                    for (const StateTable::State& state : layer.states)
                        if (state.clip) motions.entries.push_back(state.name);
            Label(motions);
        } else if (kind == "Motion")
            _exhibit->GetComponent<Animator>()->Play(entry);
        else if (kind == "Effect") {
            auto* effect = PlayEffect(entry, _exhibit->GetObject()->Position() + Vector3(0, .08f, 0), _exhibit->GetObject()->Rotation());
            // An effect that gives no life above 0 is removed after 3 seconds.
            StartRoutine(Co_End(effect->GetObject(), effect->Life() > 0 ? effect->Life() : 3));
        } else if (kind == "Sound") {
            GetComponent<AudioSource>()->SetClip(Resources::Load<AudioClip>(entry));
            GetComponent<AudioSource>()->Play();
        } else
            Mood::Set(entry, 1.5f);
    }

    std::vector<Row> _rows;
    Ref<ModelRenderer> _exhibit;
    FIELDS(YardBoard, void, _exhibit)
};
COMPONENT(YardBoard)
