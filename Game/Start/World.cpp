/*
 * Builds the playable world from the entries of a Land. OnCreate takes them kind by kind, makes an
 * object for an entry under the world's own object, sets it on the ground and fills its component
 * from the entry's numbers and words. The lists and pointers gathered on the way, such as gates,
 * chest spawners and buildings, are what Init and Release later walk, so OnCreate has to come
 * first. Some steps also read what earlier ones made: pads look up gates, and storehouses look up
 * buildings. Stage triggers placed here report the hero's arrival to WorldManager.
 */
#include "Game/DivadaVadad/World.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Navigation/NavMesh.h"
#include "Engine/Physics/Layers.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Battle/EnemySpawner.h"
#include "Game/Building/Buildings.h"
#include "Game/Building/Storehouse.h"
#include "Game/DivadaVadad/ChestSpawner.h"
#include "Game/DivadaVadad/GiftChestSpawner.h"
#include "Game/DivadaVadad/HarvestableObject.h"
#include "Game/DivadaVadad/LandWatch.h"
#include "Game/DivadaVadad/ShortCutObject.h"
#include "Game/DivadaVadad/StageBlocker.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Quest/MainQuestObject.h"
#include "Game/Quest/NPC_Ziva.h"
#include "Game/Types/GameScene.h"
#include "Game/Types/Hero.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(World)
COMPONENT(LocationEnterTrigger)

const Land* World::GetLand() const { return GetComponent<LandRenderer>()->GetLand(); }
// Stages outside 1 to 6 borrow the mood of the nearest end: 0 gives that of stage 1, and 9 that of
// stage 6.
const std::string& World::MoodOf(int32_t stage) const { return GetLand()->MoodOf(Clamp(stage, 1, 6)); }
void World::Init() {
    // exchange sets the flag and hands back its old value, so a second Init without a Release
    // between them does nothing. The spawn container and the gift controller are used without a
    // test because OnCreate makes them even when the land lists no spawner or gift; the temple is
    // optional and is tested.
    if (std::exchange(_isInitialized, true)) return;
    _enemySpawnContainer->Init();
    if (_mainQuestObject) _mainQuestObject->Init();
    for (const Ref<ChestSpawner>& spawner : _chestSpawners) spawner->Init();
    _giftChestSpawnerController->Init();
}
void World::Release() {
    // Mirrors Init: without an Init before it this does nothing, and afterwards Init may run again
    // on the same objects.
    if (!std::exchange(_isInitialized, false)) return;
    _enemySpawnContainer->Release();
    if (_mainQuestObject) _mainQuestObject->Release();
    for (const Ref<ChestSpawner>& spawner : _chestSpawners) spawner->Release();
    _giftChestSpawnerController->Release();
}

void World::OnCreate() {
    if (!GetLand()) return;
    GetObject()->AddComponent<LandWatch>();
    _tf_Start = PutPoint("start");
    _tf_Home = PutPoint("home");
    _tf_Portal = PutPoint("portal");
    _tf_Center = PutPoint("center");
    _tf_MainNPC = PutPoint("mainnpc");
    // Gates come before pads, because PutPads searches _stageBlockers for the gate that unfolds a
    // pad. With the two swapped, the search would find nothing and those pads would stay folded.
    PutGates();
    PutPads();
    PutZones();
    PutSpawners();
    PutTemple();
    PutScenery();
    PutBuildings();
}

// ---- What the land's text names

Vector3 World::OnGround(Vector2 place) const { return {place.x, GetLand()->Height(place), place.y}; }

// A point that the land lacks is logged, yet an object of that name is still returned, without a
// position from the land. Callers therefore get something they can dereference.
SceneObject* World::PutPoint(std::string_view name) {
    const Land::Thing* thing = GetLand()->FindPoint(name);
    SceneObject* point = SceneObject::Create(std::string(name), GetObject());
    if (!thing) {
        Log::Error("The land has no point " + std::string(name));
        return point;
    }
    point->SetPosition(OnGround(thing->Place()));
    point->SetEulerAngles({0, thing->Face(0), 0});
    return point;
}

// Makes one object from the template named by part, then gives it the entry's place, facing, size
// and model. A missing template throws instead of returning null, which is why callers go straight
// on to GetComponent. An empty model means the entry's own; a template without a ModelRenderer
// keeps its looks.
SceneObject* World::Put(const Land::Thing& thing, std::string_view part, std::string name, const std::string& model) {
    SceneObject* object = ObjectUtil::Instantiate(Resources::LoadTemplate("DivadaVadad/World/" + std::string(part)), GetObject());
    if (!object) throw std::runtime_error("there is no template for the world's " + std::string(part));
    object->SetName(std::move(name));
    object->SetPosition(OnGround(thing.Place()));
    object->SetEulerAngles({0, thing.Face(), 0});
    object->SetLocalScale(thing.Size());
    if (auto* renderer = object->GetComponentInChildren<ModelRenderer>()) renderer->SetModel(model.empty() ? thing.Model() : model);
    return object;
}

void World::PutGates() {
    for (const Land::Thing* thing : GetLand()->Things("gate")) {
        int stage = int(thing->text.Number(0));
        // Looks only at gates placed before this one, as the new gate joins the list at the end of
        // the loop. Two entries for stage 3 thus become Gate_3 and then Gate_3_Home. The target
        // stage must be set on each gate before the next round, since this search reads it.
        bool isSecond = std::ranges::any_of(_stageBlockers, [&](const Ref<StageBlocker>& gate) { return gate->TargetStage() == stage; });
        auto* gate = Put(*thing, "Gate", Format(isSecond ? "Gate_{0}_Home" : "Gate_{0}", stage))->GetComponent<StageBlocker>();
        gate->SetTargetStage(stage);
        _stageBlockers.emplace_back(gate);
    }
}

void World::PutPads() {
    int number = 0;
    for (const Land::Thing* thing : GetLand()->Things("pad")) {
        std::string ladder(thing->text.Text("with")); // that unfolds it
        // The number grows only for pads without a ladder, because the other branch skips the
        // increment. A plain pad, a ladder's pad and another plain pad are named Pad_1, whatever
        // PadOf gives, and Pad_2.
        auto* pad =
            Put(*thing, "Pad", ladder.empty() ? Format("Pad_{0}", ++number) : Ladder::PadOf(ladder))->GetComponent<ShortCutObject>();
        Vector3 end = OnGround({thing->text.Number("to"), thing->text.Number("to", 0, 1)});
        pad->GetObject()->SetForward((end - pad->GetObject()->Position()).Flat()); // its arrow tells where
        pad->SetEndPoint(end);
        // A pad with neither a ladder nor a gate to wait for is usable from the start. The others
        // begin folded with their zone switched off, so that nobody can use them yet.
        if (ladder.empty() && !thing->text.Has("opens")) continue;
        pad->GetComponent<Animator>()->SetController("pad_folded"); // also when it has unfolded
        pad->Zone()->SetActive(false);
        if (!ladder.empty()) continue;
        // Each gate of that stage gets the pad, so where a stage has two gates both of them know
        // it. If the land has no gate for the stage, the pad stays folded as far as this code
        // goes.
        for (const Ref<StageBlocker>& gate : _stageBlockers) // folded until that gate has opened, so that no gate can be cheated
            if (gate->TargetStage() == int(thing->text.Number("opens"))) gate->AddUnlockAnim(pad->GetComponent<Animator>(), pad->Zone());
    }
    for (const Land::Thing* thing : GetLand()->Things("leap")) {
        // A leap needs four numbers here, two for each end of the far edge; with fewer, at()
        // throws and the build stops. The near edge comes from the entry's two places.
        const std::vector<float> to = thing->text.Numbers("to");
        auto* board = Put(*thing, "Leap", "Leap")->GetComponent<ShortCutLineObject>();
        board->SetEdges(OnGround(thing->Place()), OnGround(thing->Place(1)), OnGround({to.at(0), to.at(1)}),
                        OnGround({to.at(2), to.at(3)}));
    }
}

void World::PutZones() {
    for (const Land::Thing* thing : GetLand()->Things("trigger")) {
        SceneObject* zone = SceneObject::Create("Stage_" + std::string(thing->text.Arg(0)), GetObject());
        zone->SetPosition(OnGround(thing->Place()));
        zone->SetLayer(Layers::Find("Place"));
        auto* box = zone->AddComponent<BoxCollider>();
        // Arguments 3 and 4 are the extent along x and z, while the height is fixed at 4. Argument
        // 0 is the stage, and it serves both the object's name and the trigger.
        box->SetSize({thing->text.Number(3), 4, thing->text.Number(4)});
        zone->AddComponent<LocationEnterTrigger>()->SetTargetStageID(int(thing->text.Number(0)));
    }
}

// Foes, where they live, and the rounds of those who walk or fly them.
void World::PutSpawners() {
    _enemySpawnContainer = GetObject()->AddComponent<class EnemySpawnContainer>();
    std::map<std::string, EnemyAutoTargetGroup*> hunts; // places of one name in a stage belong together
    for (const Land::Thing* thing : GetLand()->Things("spawner")) {
        std::string group(thing->text.Arg(0)), enemy(thing->text.Arg(1));
        auto* spawner = Put(*thing, "Spawner", group)->GetComponent<EnemySpawner>();
        spawner->Plan({group, enemy, thing->text.Number("range"), int32_t(thing->text.Number("count")), thing->text.Has("shown"),
                       PatrolPath(RoundOf(*thing, "patrol", "walk")), RoundOf(*thing, "fly", "fly")});
        _enemySpawnContainer->Add(spawner);
        if (!thing->text.Has("hunt")) continue;
        // A reference to the map's slot, so that the group made by the first spawner is stored for
        // those that follow. The stage is part of the key: "den" in stage 2 becomes 2_den and
        // shares no group with 3_den.
        EnemyAutoTargetGroup*& hunt = hunts[Format("{0}_{1}", thing->stage, thing->text.Text("hunt"))];
        if (!hunt) hunt = SceneObject::Create("Hunt", GetObject())->AddComponent<EnemyAutoTargetGroup>();
        hunt->Add(spawner);
    }
}
// Collects the points of the ways that carry the name given in the spawner's option, within the
// spawner's own stage. Several ways of one name are joined in the order the land lists them. A
// spawner without the option gets an empty round.
std::vector<Vector3> World::RoundOf(const Land::Thing& spawner, std::string_view option, std::string_view word) const {
    std::vector<Vector3> points;
    if (!spawner.text.Has(option)) return points;
    for (const Land::Thing* way : GetLand()->Things(word, spawner.stage)) {
        if (way->text.Arg(0) != spawner.text.Text(option)) continue;
        bool isInAir = word == "fly"; // it begins with its height
        // Coordinates follow the name in pairs, and in the air they follow the name and the
        // height. The bound needs both halves of a pair, so a way with the arguments den, 1, 2, 3
        // gives the point (1, 2) and drops the lone 3.
        for (size_t i = isInAir ? 2 : 1; i + 1 < way->text.args.size(); i += 2) {
            Vector3& point = points.emplace_back(OnGround({way->text.Number(i), way->text.Number(i + 1)}));
            // Height counts from the ground or from the sea, whichever is higher, so that a flier
            // does not dip under water. With the sea at 0 and a height of 5, ground at -3 gives 5
            // and ground at 2 gives 7.
            if (isInAir) point.y = std::max(point.y, GetLand()->Sea()) + way->text.Number(1);
        }
    }
    return points;
}

void World::PutTemple() {
    for (const Land::Thing* thing : GetLand()->Things("temple"))
        _mainQuestObject = Put(*thing, "Temple", "Temple", "temple")->GetComponent<class MainQuestObject>();
    // Pillars belong to the temple, so a land without one gets none. Should the land list several
    // temples, the last one placed is the one that receives the pillars.
    if (!_mainQuestObject) return;
    for (const Land::Thing* thing : GetLand()->Things("pillar")) {
        auto* pillar = Put(*thing, "Pillar", "Pillar", "pillar")->GetComponent<MainQuestPillar>();
        pillar->SetTargetMainQuestIndex(int32_t(thing->text.Number(0)));
        _mainQuestObject->AddPillar(pillar);
    }
}

// What only stands there, until somebody gives it a life of its own.
void World::PutScenery() {
    for (const Land::Thing* thing : GetLand()->Things("harvest")) {
        // The template follows from a word within the model's name, tested in order: a name with
        // both rock and grass in it counts as Rock, and one with neither becomes a Tree.
        auto is = [&](const char* word) { return thing->Model().find(word) != std::string::npos; };
        auto* work = Put(*thing, is("rock") ? "Rock" : is("grass") ? "Grass" : "Tree", thing->Model())->GetComponent<HarvestableObject>();
        if (thing->text.Has("for")) work->SetRefillDuration(8);
        if (thing->text.Has("gives")) work->SetAmount(int(thing->text.Number("gives")));
    }
    for (const Land::Thing* thing : GetLand()->Things("box")) {
        E_StackableItemType goods{};
        // An unknown name is logged but does not stop the build; the box is placed all the same.
        if (!TryParse(thing->text.Arg(0), goods))
            Log::Error("The land's box asks for goods that there are not: " + std::string(thing->text.Arg(0)));
        Put(*thing, "Box", "Box")->GetComponent<FieldItemPlace>()->SetPrice(goods, int32_t(thing->text.Number(1)));
    }
    for (const Land::Thing* thing : GetLand()->Things("dagger")) Put(*thing, "FieldWeapon", thing->Model());
    for (const Land::Thing* thing : GetLand()->Things("chest"))
        _chestSpawners.emplace_back(Put(*thing, "ChestSpawner", std::string(thing->text.Arg(0)))->GetComponent<ChestSpawner>());
    _giftChestSpawnerController = GetObject()->AddComponent<GiftChestSpawnerController>();
    for (const Land::Thing* thing : GetLand()->Things("gift")) {
        SceneObject* place = SceneObject::Create("Gift_" + std::string(thing->text.Arg(0)), GetObject());
        place->SetPosition(OnGround(thing->Place()));
        _giftChestSpawnerController->AddSpawner(int32_t(thing->text.Number(0)), place, thing->text.Number("range"));
    }
    for (const Land::Thing* thing : GetLand()->Things("npc"))
        Put(*thing, "Giver", thing->Model())->GetComponent<NPC>()->SetNpcId(int32_t(thing->text.Number(0)));
    PutTutorial();
}

void World::PutTutorial() {
    // Turns a word of the land into a tutorial step. A wrong word is logged together with the kind
    // of entry it came from, and building goes on.
    auto toStep = [](const Land::Thing& thing, std::string_view name) {
        E_TutoProgress step{};
        if (!TryParse(name, step)) Log::Error(Format("The land's {0} waits for a step that there is not: {1}", thing.text.word, name));
        return step;
    };
    for (const Land::Thing* thing : GetLand()->Things("ziva"))
        Put(*thing, "Ziva", thing->Model())->GetComponent<NPC_Ziva>()->SetStep(toStep(*thing, thing->text.Text("step")));
    for (const Land::Thing* thing : GetLand()->Things("lock"))
        Put(*thing, "LockArea", "Lock", "Barrier")->GetComponent<OnBoardingLockArea>()->SetUp(toStep(*thing, thing->text.Arg(0)));
    for (const Land::Thing* thing : GetLand()->Things("arrow")) {
        using enum E_ArrowTrackingType;
        // Only "both" and "follow" are told apart; any other word here makes the arrow Fixed.
        std::string_view way = thing->text.Arg(3);
        Put(*thing, "GuideArrow", "Arrow", "GuideMark")
            ->GetComponent<OnBoardingFieldArrow>()
            ->SetUp(toStep(*thing, thing->text.Arg(0)), way == "both"     ? Both
                                                        : way == "follow" ? FollowPlayer
                                                                          : Fixed);
    }
}

// ---- Buildings

void World::PutBuildings() {
    for (const Land::Thing* thing : GetLand()->Things("building")) PutBuilding(*thing, thing->Face(0));
    // Has to follow the loop above, since the fire is itself one of the buildings. The point is
    // made only when a fire was found, so a land without one logs no error about its home chest.
    if (auto* fire = GetObject()->GetComponentInChildren<BonFire>()) fire->PutHomeChest(PutPoint("homechest"));
    for (const Ref<BuildingBase>& building : _buildings) {
        auto* house = dynamic_cast<Storehouse*>(building.Get());
        if (!house) continue;
        // Gathers the places that entries of one kind list for this house, matched by its name.
        // Finding none throws, which is what makes front() valid for the worker below.
        auto places = [&](const char* word) { // of its pile, its workers, and their work
            std::vector<Vector3> found;
            for (const Land::Thing* thing : GetLand()->Things(word))
                for (size_t i = 1; thing->text.Arg(0) == house->Name() && i + 1 < thing->text.args.size(); i += 2)
                    found.push_back(OnGround({thing->text.Number(i), thing->text.Number(i + 1)}));
            if (found.empty()) throw std::runtime_error(Format("the land has no {0} for the storehouse {1}", word, house->Name()));
            return found;
        };
        house->SetUp(places("store"), places("worker").front(), places("task"));
    }
    for (const char* word : {"ladder", "stairs"})
        for (const Land::Thing* thing : GetLand()->Things(word)) {
            Vector3 foot = OnGround(thing->Place()), end = OnGround(thing->Place(1));
            Vector3 back = foot - end; // the sign faces those who come
            // atan2 with x first gives the turn away from the z axis. With the foot at z 0 and the
            // end at z 5, back points to z -5 and the angle is 180 degrees, so the sign looks down
            // the way. PutBuilding may return null; the cast then yields null as well and SetUp is
            // skipped.
            if (auto* ladder = dynamic_cast<Ladder*>(PutBuilding(*thing, std::atan2(back.x, back.z) * Rad2Deg))) ladder->SetUp(foot, end);
        }
}
// Makes a building from the template of its key and fits its model and zones to the land. Without
// a usable template it logs, returns null and leaves _buildings as it was, so callers must allow
// for null.
BuildingBase* World::PutBuilding(const Land::Thing& thing, float face) {
    std::string key(thing.text.Arg(0));
    auto* building = ObjectUtil::LoadAndInstantiate<BuildingBase>("Building/" + key, GetObject());
    if (!building || !building->Core()) {
        Log::Error("There is no template for the building " + key);
        return nullptr;
    }
    building->GetObject()->SetName(key);
    building->GetObject()->SetPosition(OnGround(thing.Place()));
    building->GetObject()->SetEulerAngles({0, face, 0});
    building->SetId(int32_t(thing.text.Number(1)));

    const BuildingCore& core = *building->Core();
    for (const Ref<SceneObject>& plot : {core.ModelPurchaseBuilt, core.BuildEffect}) // the second dissolves when the house stands
        plot->GetComponent<ModelRenderer>()->SetModel(thing.Plot());
    // Where its zones lie, unless it says otherwise itself: right, front, radius. One pays for a way at its foot.
    auto rule = GetLand()->Things("zones");
    auto put = [&](const char* name, SceneObject* zone) {
        // The entry's own numbers win over the land's common rule. The three numbers 2, 3 and 1.5
        // put the zone at (2, 0.05, 3) with radius 1.5. Any other count is logged and the zone
        // stays as its template has it. The check comes before the fixed place for ladders and
        // stairs, so these need three numbers too.
        auto place = (thing.text.Has(name) || rule.empty() ? thing : *rule.front()).text.Numbers(name);
        if (place.size() != 3) return Log::Error(Format("the building {0} has no zone to {1}", key, name));
        if (thing.Word() != "building") place = {0, 1.8f, 1.1f};
        zone->SetLocalPosition({place[0], 0.05f, place[1]});
        zone->GetComponent<SphereCollider>()->SetRadius(place[2]);
    };
    SceneObject* pay = core.PurchasePlace->GetObject();
    put("pay", pay);
    auto* reach = pay->GetComponent<SphereCollider>(); // whoever covers its near edge to the eye stands a little before it
    // The inverse rotation turns a world direction into the zone's own, so the shift goes to world
    // -z however the house faces; that needs the facing set earlier. Moving the centre by 0.3 and
    // adding 0.3 to the radius keeps the far edge in place: radius 1.1 reached from -1.1 to 1.1,
    // and now reaches from -1.7 to 1.1. It must follow put, which would overwrite the radius.
    reach->SetCenter(pay->Rotation().Inverse() * Vector3(0, 0, -0.3f));
    reach->SetRadius(reach->Radius() + 0.3f);
    put("upgrade", core.UpgradeRange->GetObject());
    put("use", core.BuildingRange->GetObject());
    core.FixedArrow->SetLocalPosition(core.PurchasePlace->GetObject()->LocalPosition());
    SceneObject* sign = core.UpgradePanel->GetObject()->Parent(); // over the house, and never far from the hero
    // Needs the upgrade zone in place first. The sign goes to 60 percent of the zone's offset and
    // keeps its own height on top: a zone at (0, 0.05, 3) and a sign 4 high give (0, 4.03, 1.8).
    sign->SetLocalPosition(core.UpgradeRange->GetObject()->LocalPosition() * 0.6f + Vector3::Up * sign->LocalPosition().y);
    _buildings.emplace_back(building);
    return building;
}

// ---- Which stage the hero is in

bool LocationEnterTrigger::CheckStage() const {
    if (_targetStageID == -1) Log::Error("[LocationNameToastView] _targetStageID 가 세팅되지 않았습니다. (gameObject.name=" + Name() + ")");
    return _targetStageID != -1;
}
void LocationEnterTrigger::OnContactBegin(Collider* other) {
    // Contacts before the scene is ready are dropped, so that bodies set down during loading
    // change no stage. The stage is tested before the hero, so a trigger without one is reported
    // whoever touches it.
    if (GameScene::IsReady() && CheckStage() && Hero::Is(other->GetObject())) WorldManager::EnterStage(_targetStageID);
}

} // namespace Vantrel
