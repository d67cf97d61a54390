/*
 * Builds objects and assets from small XML texts and checks their fields, the messages about
 * mistakes, what is freed, and scenes. The types at the top exist for these tests; their FIELDS
 * lists tell the loader which names it may fill. The fixture writes the texts below a temporary
 * root, loads Thing.xml as a template and hands out a copy, while messages about it gather in log.
 * After each test the engine is shut down and no object may be left alive.
 */
#include "Engine/Resources/Template.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Resources.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>

using namespace Engine;

// The gap after 0 makes the value of Angry differ from its place in the list. Templates write the
// name, not the number.
ENUM(E_Mood, Calm, Angry = 5)

class Bulb;
class Badge : public Asset {
public:
    std::string title;
    // Written as the path of another asset, which is loaded along with this one.
    Ref<Badge> next;
    std::vector<float> steps;
    FIELDS(Badge, Asset, title, next, steps)
};
SETTINGS(Badge)

struct Row {
    // When a row is made from an object named after the list, this is that object, and BLB_Small
    // is the child of that name. A row written as an element gets its values from attributes.
    Ref<SceneObject> GO_Self;
    Ref<Bulb> BLB_Small;
    int amount = 0;
    FIELDS(Row, void, GO_Self, BLB_Small, amount)
};
class Bulb : public Component {
public:
    void OnCreate() override { created += Name() + " "; }
    // Shared by all Bulbs and not emptied between tests, so the test that compares it stands
    // before the others that make Bulbs.
    static inline std::string created;

private:
    // Templates write "power", without the underscore, but messages name the field as it is
    // declared here.
    float _power = 1;
    E_Mood mood = E_Mood::Calm;
    Color color;
    std::string text;
    Ref<Bulb> other;
    Ref<SceneObject> spare;
    Ref<Badge> badge;
    Curve curve;
    std::vector<Ref<Bulb>> all;
    // rows is filled from child elements called rows, LIST_CLS_Row from child objects of that
    // name, one row for each.
    std::vector<Row> rows, LIST_CLS_Row;
    // No attribute is needed: an object of this name below the lamp is found by itself.
    Ref<Bulb> BLB_Small;
    FIELDS(Bulb, void, _power, mood, color, text, other, spare, badge, curve, all, rows, LIST_CLS_Row, BLB_Small)
};
COMPONENT(Bulb)
class BigLamp : public Bulb {
public:
    Vector2 size;
    FIELDS(BigLamp, Bulb, size)
};
COMPONENT(BigLamp)
class Socket : public Component {
    Ref<Bulb> _bulb;
    // Needed turns an empty reference into a message when the template is loaded; other references
    // may stay empty.
    FIELDS(Socket, void, Needed(_bulb))
};
COMPONENT(Socket)

class TemplateTest : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames(1 / 60.f);
        // Nothing is shown, but OnLine still passes the lines on to Note.
        Log::SetShown(LogLevel::None);
        Log::OnLine().Add(this, &TemplateTest::Note);
        Resources::AddRoot(_root);
    }
    void TearDown() override {
        Log::OnLine().Remove(this, &TemplateTest::Note);
        Shutdown();
        // An object that something still holds after Shutdown, such as a leaked copy, shows up
        // here.
        EXPECT_EQ(Object::LivingCount(), 0u);
        std::filesystem::remove_all(_root);
    }
    // Cuts off what stands before the file name, so that the temporary folder doesn't matter. A
    // heard line has to name Thing.xml: otherwise find gives npos and substr throws.
    void Note(const LogLine& line) { log += line.text.substr(line.text.find("Thing.xml")) + "\n"; }
    void Write(const std::string& path, const std::string& text) {
        std::filesystem::create_directories(std::filesystem::path(_root + path).parent_path());
        // The stream is a temporary and closes at the end of this statement, so the file is
        // complete before it is loaded.
        std::ofstream(_root + path) << text;
    }
    // Gives a copy, as a game would use it, or null if the text can't be parsed. The template
    // stays loaded, so whoever places a second text has to unload it first.
    SceneObject* Place(const std::string& text) {
        Write("Thing.xml", text);
        SceneObject* root = Resources::LoadTemplate("Thing");
        return root ? Copy(root) : nullptr;
    }
    std::string log;

private:
    std::string _root = testing::TempDir() + "Templates" + std::to_string(getpid()) + "/";
};

TEST_F(TemplateTest, FillsFieldsAndPlacesOtherTemplates) {
    Write("Parts/Pair.xml", R"(<Bulb power="3" other="Inner"><Bulb name="Inner" text="inner"/></Bulb>)");
    Write("Badges/Gold.xml", R"(<Badge title="Gold" next="Badges/Silver" steps="1, 2.5"/>)");
    Write("Badges/Silver.xml", R"(<Badge title="Silver"/>)");
    SceneObject* thing = Place(R"(
<BigLamp size="3 4" mood="Angry" color="#FF0000" badge="Badges/Gold" spare="Parts/Pair" other="A/Inner" all="A, Far" text="a\nb">
    <rows amount="1"/>
    <rows amount="2" BLB_Small="Far"/>
    <Bulb power="9"/>
    <Bulb name="A" template="Parts/Pair" position="1 2 3" Inner.power="7" Inner.active="false"><Object name="Added"/><Bulb text="filled"/></Bulb>
    <Object name="LIST_CLS_Row"><Bulb name="BLB_Small" text="first"/></Object>
    <Object name="LIST_CLS_Row"><Bulb name="BLB_Small" text="second"/></Object>
    <Object name="Box"><Bulb name="Far" curve="0:0 0.5:2:0 1:1" other="A"/><Bulb name="BLB_Small" text="third"/></Object>
</BigLamp>)");
    EXPECT_EQ(log, "");
    // Thing comes twice because the Bulb without a name became a second component of the same
    // object. A comes once: the Bulb inside it fills the one its template brought. The templates
    // themselves, and the one in spare, create nothing.
    EXPECT_EQ(Bulb::created, "Thing Thing A Inner BLB_Small BLB_Small Far BLB_Small ");

    // Reaches private fields through the type's field table: fields gives the table and sets
    // place, and In turns both into an address. It looks at the first component, which is the
    // BigLamp on thing. The casts below aren't checked, so they must match the declared type.
    auto field = [](SceneObject* object, std::string_view name) -> std::pair<const FieldType*, void*> {
        void* place;
        auto* found = object->Components()[0]->GetType().fields(object->Components()[0], place)->Find(name);
        return {found->type, found->In(place)};
    };
    auto number = [&](SceneObject* object, std::string_view name) { return *static_cast<float*>(field(object, name).second); };
    auto text = [&](SceneObject* object, std::string_view name) { return *static_cast<std::string*>(field(object, name).second); };
    auto lamp = [&](SceneObject* object, std::string_view name) { return static_cast<Ref<Bulb>*>(field(object, name).second)->Get(); };

    SceneObject *a = thing->Find("A"), *inner = a->Find("Inner"), *far = thing->Find("Box/Far");
    EXPECT_EQ(thing->Name(), "Thing");
    EXPECT_EQ(thing->GetComponent<BigLamp>()->size, (Vector2{3, 4}));
    EXPECT_EQ(text(thing, "text"), "a\nb");
    EXPECT_EQ(thing->GetComponents<Bulb>().size(), 2u);
    EXPECT_EQ(a->LocalPosition(), Vector3(1, 2, 3));
    EXPECT_TRUE(a->Find("Added"));
    // 3 comes from Parts/Pair. Inner.power="7" reaches through to the child and replaces its value
    // in this placement.
    EXPECT_EQ(number(a, "power"), 3);
    EXPECT_EQ(text(a, "text"), "filled");
    EXPECT_EQ(a->GetComponents<Bulb>().size(), 1u);
    EXPECT_EQ(number(inner, "power"), 7);
    EXPECT_FALSE(inner->IsActive());
    EXPECT_EQ(lamp(a, "other"), inner->GetComponent<Bulb>()); // the copy's own
    EXPECT_EQ(lamp(thing, "other"), inner->GetComponent<Bulb>());
    EXPECT_EQ(lamp(far, "other"), a->GetComponent<Bulb>());
    EXPECT_EQ(text(lamp(thing, "BLB_Small")->GetObject(), "text"), "third"); // the others belong to their rows
    auto& all = *static_cast<std::vector<Ref<Bulb>>*>(field(thing, "all").second);
    // Far lies inside Box but is found by its bare name.
    EXPECT_TRUE(all.size() == 2 && all[1] == far->GetComponent<Bulb>());
    auto& rows = *static_cast<std::vector<Row>*>(field(thing, "rows").second);
    EXPECT_TRUE(rows.size() == 2 && rows[1].amount == 2 && rows[1].BLB_Small == far->GetComponent<Bulb>());
    auto& found = *static_cast<std::vector<Row>*>(field(thing, "LIST_CLS_Row").second);
    ASSERT_EQ(found.size(), 2u);
    // GO_Self is the object called LIST_CLS_Row itself, hence its parent is the lamp.
    EXPECT_EQ(found[1].GO_Self->Parent(), thing);
    EXPECT_EQ(text(found[1].BLB_Small->GetObject(), "text"), "second");
    auto& badge = *static_cast<Ref<Badge>*>(field(thing, "badge").second);
    EXPECT_EQ(badge->next->title, "Silver");
    EXPECT_EQ(badge->next->Name(), "Silver");
    EXPECT_EQ(badge->steps, (std::vector<float>{1, 2.5f}));
    // 0.5:2:0 puts a key with the value 2 at 0.5, where the curve must meet it exactly.
    EXPECT_EQ(static_cast<Curve*>(field(far, "curve").second)->Evaluate(0.5f), 2);
    // A path in an object reference gives the template itself and no copy.
    EXPECT_EQ(*static_cast<Ref<SceneObject>*>(field(thing, "spare").second), Resources::LoadTemplate("Parts/Pair"));
}

TEST_F(TemplateTest, SaysWhereAMistakeIsAndGoesOn) {
    // Text that is no valid XML makes no object. With the other mistakes the faulty part is
    // reported and the rest is still made, so isMade stays true.
    struct Case {
        const char *text, *log;
        bool isMade;
    } cases[] = {
        {"<Bulb>\n<Bulb name='A'>\n</Bulb", "Thing.xml:3: Error parsing end element tag\n", false},
        {"", "Thing.xml:1: No document element found\n", false},
        {"<Bulb>\n <Lantern name='A'/></Bulb>", "Thing.xml:2: there is no component \"Lantern\"\n", true},
        {"<Bulb pow='3'/>", "Thing.xml:1: Bulb has no field \"pow\"\n", true},
        {"<Bulb power='3x' text='ok'/>", "Thing.xml:1: _power can't be \"3x\"\n", true},
        {"<Bulb mood='Happy'/>", "Thing.xml:1: mood can't be \"Happy\"\n", true},
        {"<Bulb other='B'/>", "Thing.xml:1: other: there is no Bulb \"B\"\n", true},
        {"<Bulb badge='Badges/Tin'/>", "Thing.xml:1: badge: there is no Badge \"Badges/Tin\"\n", true},
        {"<Bulb>\n\n<Bulb name='A' template='Nowhere'/></Bulb>", "Thing.xml:3: there is no template \"Nowhere\"\n", true},
        {"<Bulb><Bulb name='A' template='Thing'/></Bulb>",
         "Thing.xml: the template contains itself\nThing.xml:1: there is no template \"Thing\"\n", true},
        {"<Bulb><rows amuont='1'/></Bulb>", "Thing.xml:1: Row has no field \"amuont\"\n", true},
        {"<Bulb active='yes'/>", "Thing.xml:1: active can't be \"yes\"\n", true},
        {"<Socket/>", "Thing.xml:1: Socket needs \"bulb\"\n", true},
        {"<Socket bulb='B'><Bulb name='B'/></Socket>", "", true},
        {"<Bulb Inner.power='1'/>", "Thing.xml:1: there is no object \"Inner\" in Thing\n", true},
    };
    for (auto& c : cases) {
        log.clear();
        EXPECT_EQ(Place(c.text) != nullptr, c.isMade) << c.text;
        EXPECT_EQ(log, c.log) << c.text;
        // A loaded template is kept, so the next case would get this one's text again.
        if (c.isMade) Resources::Unload(Resources::LoadTemplate("Thing"));
    }
    EXPECT_EQ(Resources::LoadTemplate("Nothing"), nullptr);
}

TEST_F(TemplateTest, FreesWhatNobodyHolds) {
    Write("Badges/Gold.xml", R"(<Badge title="Gold"/>)");
    Write("Badges/Iron.xml", R"(<Badge title="Iron"/>)");
    Write("A.xml", R"(<Bulb badge="Badges/Gold" other="Inner"><Bulb name="Inner" other="A"/></Bulb>)");
    Write("B.xml", R"(<Bulb spare="A"/>)");
    Ref<Bulb> held = Resources::Load<Bulb>("B");
    Ref<Badge> iron = Resources::Load<Badge>("Badges/Iron");
    EXPECT_EQ(Resources::Load<Badge>("Badges/Iron"), iron.Get());
    Resources::UnloadUnused();
    RunFrame();
    // B, A, Gold and Iron: held keeps B, whose spare keeps A, whose badge keeps Gold.
    EXPECT_EQ(Resources::Count(), 4u);
    held = nullptr;
    Resources::UnloadUnused();
    RunFrame();
    // A and its Inner refer to each other, which must not keep them alive once B is gone. Iron is
    // left.
    EXPECT_EQ(Resources::Count(), 1u);
    Resources::Unload(iron.Get());
    // Unload doesn't ask who holds the asset; the reference turns empty instead of dangling.
    EXPECT_FALSE(iron);
    EXPECT_TRUE(Resources::Load<Badge>("Badges/Iron"));
}

TEST_F(TemplateTest, ScenesAreTemplatesToo) {
    Write("Scenes/Orchard.xml", R"(<Scene><Bulb name="A" other="B"/><Bulb name="B"/></Scene>)");
    EXPECT_FALSE(Scene::Load("Garden"));
    ASSERT_TRUE(Scene::Load("Orchard"));
    RunFrame();
    EXPECT_TRUE(Scene::Find("A") && Scene::Find("B"));
    // The Scene element is no object of its own: its children stand at the top, and names among
    // them are resolved as in a template.
    EXPECT_FALSE(Scene::Find("Orchard"));
    RunFrame();
    EXPECT_EQ(Scene::Find("A")->GetComponent<Bulb>()->Exists(), true);
}
