/*
 * Reads the views file line by line and builds the one view this component is set to. A "view"
 * line sets camera, mood and surroundings through Look. The "put" and "play" lines after it add
 * posed figures and effects frozen at one moment. Heights come from the land, so the file gives
 * places on the ground by two numbers. Nothing is updated after Start, which keeps the picture
 * still.
 */
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Land.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Rendering/Mood.h"
#include "Engine/Rendering/ParticleSystem.h"
#include "Engine/Rendering/Sprites.h"
#include "Engine/Resources/Resources.h"
#include <sstream>

using namespace Engine;

// A place of the world as a player would see it, with figures in the middle of a fight: Tests/Assets/Scenes/Views.txt. It is there to
// compare pictures, before and after a change.
class StagedView : public Component {
public:
    void Start() override {
        std::string text;
        Resources::ReadFile(Resources::FindFile("Scenes/Views", {".txt"}), text);
        std::istringstream lines(text);
        bool isOurs = false;
        Statement statement;
        for (std::string line; std::getline(lines, line);) {
            if (!ReadStatement(line, Grammar, statement, 1)) continue;
            // Each "view" line switches this on or off, so lines count for the view above them.
            // Unknown words are therefore reported only inside our own view.
            if (statement.word == "view") isOurs = statement.Arg(0) == _view;
            if (!isOurs) continue;
            if (statement.word == "view")
                Look(statement);
            else if (statement.word == "put")
                Put(statement);
            else if (statement.word == "play")
                Play(statement);
            else
                Log::Error("Scenes/Views: cannot read " + line);
        }
    }

private:
    // Says how many values belong to an option word. A number is never an option. "hold" takes an
    // anchor and a model, and the three pose words take a part and three numbers.
    static int Grammar(std::string_view word) {
        float number;
        if (ParseNumber(word, number)) return NoOption;
        if (word == "hold") return 2;
        return word == "pose" || word == "move" || word == "scale" ? 4 : AllThatFollow;
    }

    void Look(const Statement& view) {
        Vector3 middle(view.Number("at"), view.Number("at", 0, 1), view.Number("at", 0, 2));
        auto* camera = SceneObject::Create("Camera", GetObject())->AddComponent<Camera>();
        Quaternion turn = Quaternion::Euler(view.Number("pitch", 50), 0, 0);
        // Steps back from the middle along the line of sight. With pitch 50 and radius 28 the
        // camera is about 21.4 above the middle and 18 behind it.
        camera->GetObject()->SetPosition(middle - turn * Vector3(0, 0, view.Number("radius", 28)));
        camera->GetObject()->SetRotation(turn);
        Land* land = _land->GetLand();
        const Land::Area* area = land->AreaAt({middle.x, middle.z});
        // Outside every area the mood of stage 1 is used.
        Mood::Set(land->MoodOf(area ? area->stage : 1));
        // Things up to 24 from the middle are shown. One whose model does not exist is left out
        // silently, as the result of Show is not looked at.
        for (const Land::Thing& thing : land->Things()) // with all that players build
            if (thing.Word() != "put" && thing.Word() != "row" && !thing.Model().empty() &&
                (thing.Place() - Vector2{middle.x, middle.z}).Length() < 24)
                Show(thing.Model(), thing.Place(), thing.text);
    }

    ModelRenderer* Show(const std::string& model, Vector2 place, const Statement& text) {
        // The caller decides what a missing model means: Put reports it, Look does not.
        if (!Model::Has(model)) return nullptr;
        SceneObject* object = SceneObject::Create(model, GetObject());
        // Where the land lies below the sea, the thing stands on the water's surface.
        object->SetPosition({place.x, std::max(_land->GetLand()->Height(place), _land->GetLand()->Sea()) + text.Number("up"), place.y});
        object->SetEulerAngles({text.Number("tip"), text.Number("face", 180), text.Number("tip", 0, 1)});
        object->SetLocalScale(text.Number("size", 1));
        auto* renderer = object->AddComponent<ModelRenderer>();
        renderer->SetModel(model);
        return renderer;
    }

    void Put(const Statement& text) {
        ModelRenderer* renderer = Show(text.args[0], {text.Number(1), text.Number(2)}, text);
        if (!renderer) return Log::Error("There is no model " + text.args[0]);
        Pose& pose = renderer->GetPose();
        // The pose needs a place for each part of the model before single parts are written by
        // index.
        pose.parts.resize(renderer->GetModel()->Parts().size());
        for (const Statement::Option& option : text.options) {
            if (option.name == "hold") {
                SceneObject* held = SceneObject::Create(option.values[1], renderer->Anchor(option.values[0]));
                held->SetLocalScale(1.1f);
                held->AddComponent<ModelRenderer>()->SetModel(option.values[1]);
            }
            // Options that do not have four values, such as "hold" or those read by Show, get -1
            // and are passed over. So is a part the model does not have.
            int part = option.values.size() == 4 ? renderer->GetModel()->FindPart(option.values[0]) : -1;
            if (part < 0) continue;
            Vector3 value;
            ParseNumber(option.values[1], value.x), ParseNumber(option.values[2], value.y), ParseNumber(option.values[3], value.z);
            if (option.name == "pose") pose.parts[size_t(part)].turn = Quaternion::Euler(value);
            if (option.name == "move") pose.parts[size_t(part)].move = value;
            if (option.name == "scale") pose.parts[size_t(part)].size = value;
        }
        // The parts were changed through a reference, so the renderer has to be told.
        renderer->PoseChanged();
        if (!renderer->GetModel()->IsCharacter() || text.Has("up")) return;
        SceneObject* shadow = SceneObject::Create("Shadow", renderer->GetObject());
        Vector3 place = shadow->Position();
        // The shadow is a child of the figure and would be at its height. It is put on the land
        // below instead, which is lower when the figure stands on water.
        shadow->SetPosition({place.x, _land->GetLand()->Height({place.x, place.z}), place.z});
        shadow->AddComponent<BlobShadow>()->Radius = renderer->GetModel()->Radius() * 1.15f;
    }

    void Play(const Statement& text) { // an effect, so many seconds after its start
        SceneObject* object = SceneObject::Create(text.args[0], GetObject());
        Vector2 place{text.Number(1), text.Number(2)};
        object->SetPosition({place.x, _land->GetLand()->Height(place) + text.Number("up"), place.y});
        object->SetEulerAngles({0, text.Number("face"), 0});
        auto* effect = object->AddComponent<ParticleSystem>();
        effect->SetEffect(text.args[0]);
        // The effect's own clock stands still, so the moment shown depends on Simulate alone and
        // not on when the picture is taken.
        effect->SetSimulationSpeed(0);
        effect->Simulate(text.Number("time", .08f));
    }

    std::string _view;
    // Must be set in the scene, since the land is used without asking whether it is there.
    Ref<LandRenderer> _land;
    FIELDS(StagedView, void, _view, _land)
};
COMPONENT(StagedView)
