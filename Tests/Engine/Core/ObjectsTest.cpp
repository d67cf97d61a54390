/*
 * Checks how scene objects and components live: the order of callbacks, references to destroyed
 * things, children that change during a walk, places under parents, and the change of scenes.
 * Tests build objects, let time pass with RunFrame and compare what came of it, often as the text
 * that Diarist adds to the shared diary. The fixture fixes the frame length and empties the diary
 * beforehand; afterwards it shuts down and demands that no object is left alive.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;

static std::string diary; // what the callbacks below noted

class Diarist : public Component {
public:
    void OnCreate() override { diary += "create "; }
    void OnEnable() override { diary += "enable "; }
    void Start() override { diary += "start "; }
    void Update() override { diary += "update "; }
    void LateUpdate() override { diary += "late "; }
    void OnDisable() override { diary += "disable "; }
    void OnDestroy() override { diary += "destroy "; }
};

// Stands outside the object classes, to show that a Ref can hold a bare interface as well. The
// protected destructor keeps anyone from deleting a component through it.
struct ISpeaker {
    virtual int Speak() = 0;

protected:
    ~ISpeaker() = default;
};
class Speaker : public Component, public ISpeaker {
public:
    int Speak() override { return 7; }
    Ref<Speaker> other;
};
class Thrower : public Component {
public:
    Ref<Speaker> speaker;
    void Update() override { speaker->Speak(); }
};

class ObjectsTest : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames(1 / 60.f);
        diary.clear();
    }
    void TearDown() override {
        Shutdown();
        EXPECT_EQ(Object::LivingCount(), 0u);
    }
};

TEST_F(ObjectsTest, CallbacksComeInTheirOrder) {
    auto* object = SceneObject::Create("thing");
    auto* diarist = object->AddComponent<Diarist>();
    // Creating and enabling happen within AddComponent; Start waits for the first frame.
    EXPECT_EQ(diary, "create enable ");
    RunFrame();
    EXPECT_EQ(diary, "create enable start update late ");
    diary.clear();
    object->SetActive(false);
    // The second call changes nothing and must not note another disable.
    object->SetActive(false);
    RunFrame();
    diarist->SetEnabled(false);
    // The object is on again but the component is still off, so nothing is noted: enabling needs
    // both.
    object->SetActive(true);
    EXPECT_EQ(diary, "disable ");
    diarist->SetEnabled(true);
    RunFrame();
    // Start isn't repeated when a component is switched on again.
    EXPECT_EQ(diary, "disable enable update late ");
    diary.clear();
    Destroy(object);
    EXPECT_EQ(diary, "");
    // Destroy alone calls nothing. The callbacks come with this frame, and without an update
    // before them.
    RunFrame();
    EXPECT_EQ(diary, "disable destroy ");
}

TEST_F(ObjectsTest, InactiveObjectsStartWhenFirstSwitchedOn) {
    auto* parent = SceneObject::Create("parent");
    parent->SetActive(false);
    SceneObject::Create("child", parent)->AddComponent<Diarist>();
    RunFrame();
    // A component under an inactive parent is created, but enabling and Start wait until the
    // parent is switched on.
    EXPECT_EQ(diary, "create ");
    parent->SetActive(true);
    RunFrame();
    EXPECT_EQ(diary, "create enable start update late ");
}

TEST_F(ObjectsTest, ADestroyedThingIsNoneAtOnceAndReadableUntilTheFrameEnds) {
    Ref<Speaker> empty, speaker = SceneObject::Create("speaker")->AddComponent<Speaker>();
    Ref<ISpeaker> voice = speaker.Get();
    // If a Ref owned its target, this one could keep the speaker alive past Shutdown and fail the
    // count in TearDown.
    speaker->other = speaker; // a ring
    EXPECT_TRUE(empty.IsNone() && !empty && speaker && voice);
    Destroy(speaker->GetObject());
    EXPECT_FALSE(speaker || voice);
    // IsNone is true for a reference that was never set, not for one whose target is gone; the
    // test as a bool is false for both.
    EXPECT_FALSE(speaker.IsNone());
    // Until the frame ends the arrow still reaches the destroyed speaker, while Get already hands
    // out null. After the frame the arrow throws.
    EXPECT_EQ(speaker->Speak(), 7);
    EXPECT_EQ(speaker.Get(), nullptr);
    RunFrame();
    EXPECT_THROW(speaker->Speak(), GoneError);
    EXPECT_THROW(empty->Speak(), GoneError);
}

TEST_F(ObjectsTest, AnErrorEndsOnlyItsCallback) {
    auto* object = SceneObject::Create("thing");
    object->AddComponent<Thrower>();
    object->AddComponent<Thrower>();
    object->AddComponent<Diarist>();
    // Both Throwers fail once in the single frame, hence 2. The Diarist added after them must
    // still get its callbacks.
    ExpectError("Thrower.Update: a call through a reference that was never set", 2);
    RunFrame();
    EXPECT_EQ(diary, "create enable start update late ");
}

TEST_F(ObjectsTest, ChildrenMayGoAndComeWhileTheyAreWalked) {
    auto *parent = SceneObject::Create("parent"), *other = SceneObject::Create("other");
    for (int i = 0; i < 6; ++i) SceneObject::Create(std::to_string(i), parent);
    std::string seen;
    for (SceneObject* child : parent->Children()) {
        seen += child->Name();
        if (child->Name() == "1") Destroy(parent->Find("2"));
        if (child->Name() == "3") child->SetParent(other);
        if (child->Name() == "4") Destroy(child);
        SceneObject::Create("new", parent);
    }
    // The walk keeps to the children that were there at its start: 2 is gone before its turn, and
    // the ones named new aren't visited.
    EXPECT_EQ(seen, "01345");
    // 0, 1 and 5 are left, and each of the five steps added a child: 3 + 5 = 8. Destroyed children
    // stop counting before the frame ends.
    EXPECT_EQ(parent->ChildCount(), 8u);
    for (SceneObject* child : parent->Children()) Destroy(child);
    SceneObject::Create("only", parent);
    EXPECT_EQ(parent->ChildCount(), 1u);
    EXPECT_EQ(parent->Find("only")->SiblingIndex(), 0);
    RunFrame();
    EXPECT_EQ(parent->ChildCount(), 1u);
    EXPECT_EQ(other->ChildCount(), 1u);
}

TEST_F(ObjectsTest, PlacesFollowTheirParents) {
    auto* parent = SceneObject::Create("parent");
    auto* child = SceneObject::Create("child", parent);
    child->SetLocalPosition({0, 0, 2});
    parent->SetPosition({10, 0, 0});
    parent->SetEulerAngles({0, 90, 0});
    parent->SetLocalScale(3);
    // The child sits 2 ahead, times the scale of 3 makes 6, and the turn by 90 degrees points that
    // along x: 10 + 6 = 16.
    EXPECT_LT(Distance(child->Position(), {16, 0, 0}), 1e-5f);
    EXPECT_LT(Distance(child->Forward(), Vector3::Right), 1e-5f);
    EXPECT_LT(Distance(parent->ToLocal(child->Position()), {0, 0, 2}), 1e-5f);
    Vector3 place = child->Position();
    // Without a second argument the child keeps its place in the world, so its local values take
    // over what the parent gave.
    child->SetParent(nullptr);
    EXPECT_LT(Distance(child->LocalPosition(), place), 1e-5f);
    EXPECT_LT(Distance(child->LocalScale(), {3, 3, 3}), 1e-5f);
    // With false the local numbers stay as they are and the place in the world changes instead.
    child->SetParent(parent, false);
    EXPECT_EQ(child->LocalPosition(), place);
}

TEST_F(ObjectsTest, ScenesReplaceAllButWhatIsKept) {
    // The first function says which names exist, the second builds the scene. An unknown name
    // makes Load return null at once.
    Scene::SetSource([](std::string_view name) { return name == "Meadow"; },
                     [](const std::string&) { return SceneObject::Create("tree") != nullptr; });
    Scene::Keep(SceneObject::Create("music"));
    SceneObject::Create("old");
    EXPECT_EQ(Scene::Load("Nowhere"), nullptr);
    bool isCalled = false;
    // The callback can still be set after Load has returned, because the change waits for the next
    // frame; until then the old scene stands.
    Scene::Load("Meadow")->onCompleted = [&] { isCalled = Scene::Find("tree") != nullptr; };
    EXPECT_TRUE(Scene::Find("old"));
    RunFrame();
    EXPECT_TRUE(isCalled && Scene::Find("music") && !Scene::Find("old"));
    EXPECT_EQ(Scene::Name(), "Meadow");
}
