/*
 * Checks contacts between colliders and the searches among them: who hears what and in which
 * frame, changes made from within a callback, forms that follow their object, overlaps and rays. A
 * Witness writes what it hears into the shared diary, and Frame empties that, runs one frame and
 * returns what was added. Layers decide who can meet at all, so the fixture reads a table of its
 * own first. The last test moves many bodies at random and compares the contacts told so far with
 * a look at every pair.
 */
#include "Engine/Core/Frame.h"
#include "Engine/Core/Scene.h"
#include "Engine/Core/Time.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include <gtest/gtest.h>

using namespace Engine;

static std::string diary; // "hero+zone": the hero heard that he met the zone

namespace {
class Witness : public Component {
public:
    std::function<void(Collider*)> onBegin;
    // Counted apart from the diary, so that a frame in which a contact merely lasts leaves the
    // diary empty.
    int stays = 0;
    void OnContactBegin(Collider* other) override {
        diary += Name() + "+" + other->Name() + " ";
        if (onBegin) onBegin(other);
    }
    void OnContactStay(Collider*) override { ++stays; }
    void OnContactEnd(Collider* other) override { diary += Name() + "-" + other->Name() + " "; }
};
} // namespace

class ContactsTest : public testing::Test {
protected:
    void SetUp() override {
        Time::UseFixedFrames(1 / 60.f);
        // One layer a line, with those it meets. Naming a pair on one side is enough: Place names
        // nobody, yet a zone hears the hero. Enemies meet each other only because Enemy names
        // itself.
        Layers::Read("Default\nPlayer meets Place Blow\nEnemy meets Blow Enemy\nGround\nPlace\nBlow");
        diary.clear();
        RunFrame();
    }
    void TearDown() override {
        Shutdown();
        EXPECT_EQ(Object::LivingCount(), 0u);
    }
    static SceneObject* Ball(const char* name, const char* layer, Vector3 at, float radius = 1, SceneObject* parent = nullptr) {
        SceneObject* object = SceneObject::Create(name, parent);
        // Sets the place in the world, whatever the parent.
        object->SetPosition(at);
        object->SetLayer(Layers::Find(layer));
        object->AddComponent<Witness>();
        object->AddComponent<SphereCollider>()->SetRadius(radius);
        return object;
    }
    static std::string Frame() {
        diary.clear();
        RunFrame();
        return diary;
    }
};

TEST_F(ContactsTest, BothHearOfBeginningAndEnd) {
    Ball("zone", "Place", {});
    SceneObject* hero = Ball("hero", "Player", {3, 0, 0});
    // Lies exactly on the hero but its layer meets nobody, so neither hears anything.
    Ball("tree", "Default", {3, 0, 0});
    EXPECT_EQ(Frame(), "");
    // The radii add up to 2: at a distance of 3 they are apart, at 1.9 they touch.
    hero->SetPosition({1.9f, 0, 0});
    EXPECT_EQ(Frame(), "zone+hero hero+zone ");
    EXPECT_EQ(Frame(), "");
    // Two frames have passed in contact, but the one in which it begins doesn't count as a stay.
    EXPECT_EQ(hero->GetComponent<Witness>()->stays, 1);
    hero->SetPosition({50, 0, 0});
    EXPECT_EQ(Frame(), "zone-hero hero-zone ");
}

TEST_F(ContactsTest, WhatIsSwitchedOnAroundSomebodyBeginsAndWhoIsSwitchedOffHearsNoMore) {
    SceneObject* hero = Ball("hero", "Player", {});
    SceneObject* zone = Ball("zone", "Place", {});
    Frame();
    auto* volume = zone->GetComponent<SphereCollider>();
    volume->SetEnabled(false);
    // The zone's Witness is still active, yet with its collider off it isn't told of the end.
    EXPECT_EQ(Frame(), "hero-zone ");
    volume->SetEnabled(true);
    // Whoever has been switched on longer hears first, so the order turns round when the hero is
    // switched off and on below.
    EXPECT_EQ(Frame(), "hero+zone zone+hero ");
    hero->SetActive(false);
    EXPECT_EQ(Frame(), "zone-hero ");
    hero->SetActive(true);
    EXPECT_EQ(Frame(), "zone+hero hero+zone ");
    hero->SetActive(false); // off and on again within a frame: the contact begins anew
    hero->SetActive(true);
    // The hero was off when the old contact ended, so the zone alone hears of the end; the new
    // beginning reaches both.
    EXPECT_EQ(Frame(), "zone-hero zone+hero hero+zone ");
    Destroy(zone);
    // A destroyed partner brings no end, unlike one that is switched off. Whoever undoes things in
    // OnContactEnd can't count on it here.
    EXPECT_EQ(Frame(), "");
    EXPECT_EQ(Frame(), "");
}

TEST_F(ContactsTest, HearersMayMakePoolAndDestroy) {
    SceneObject* blow = Ball("blow", "Blow", {});
    // Foes 3 apart with radius 1.4 don't touch each other, as 2.8 is less than 3. The blow of
    // radius 1 reaches 2.4 and so meets one foe at a time.
    for (int i = 0; i < 5; ++i) Ball("foe", "Enemy", {float(i) * 3, 0, 0}, 1.4f);
    int hits = 0;
    blow->GetComponent<Witness>()->onBegin = [&](Collider* other) { // ends at its first hit, and its pool hands it out again at once
        ++hits;
        Destroy(other->GetObject());
        blow->SetActive(false);
        blow->SetPosition({float(hits) * 3, 0, 0});
        // A new object with a collider, made while contacts are being told, so whatever list is
        // being walked must bear growing.
        Ball("spark", "Default", {});
        blow->SetActive(true);
    };
    for (int frame = 1; frame <= 5; ++frame) {
        Frame();
        // The blow already lies on the next foe when it is switched on again, but that contact has
        // to wait for the next frame: one hit a frame.
        EXPECT_EQ(hits, frame);
    }
    // The blow is now at 15, past the last foe at 12.
    Frame();
    EXPECT_EQ(hits, 5);
}

TEST_F(ContactsTest, FormsFollowTheirObject) {
    struct Case {
        const char* what;
        Vector3 place, turn, scale;
        bool meets;
    };
    // The box reaches 1 and the hero's radius is 1, so 2.1 misses by 0.1. Turned by 45 degrees the
    // corner reaches 1.41, and 2.41 is enough; scaled by 1.2 it is 2.2, and a negative scale must
    // count the same. Off the corner both axes overlap, but the corner at (1, 1) is 0.9 * 1.41 =
    // 1.27 away.
    const Case cases[] = {
        {"beside the box", {2.1f, 0, 0}, {}, {1, 1, 1}, false},
        {"turned, its corner reaches farther", {2.1f, 0, 0}, {0, 45, 0}, {1, 1, 1}, true},
        {"wider", {2.1f, 0, 0}, {}, {1.2f, 1, 1}, true},
        {"mirrored", {2.1f, 0, 0}, {}, {-1.2f, 1, 1}, true},
        {"off its corner", {1.9f, 0, 1.9f}, {}, {1, 1, 1}, false},
    };
    // Turn and scale are set on the parent, so the box has to take its form from the whole chain
    // and not from its own values.
    SceneObject* parent = SceneObject::Create("zone");
    SceneObject* box = SceneObject::Create("box", parent);
    box->SetLayer(Layers::Find("Place"));
    box->AddComponent<BoxCollider>()->SetSize({2, 2, 2});
    for (const Case& c : cases) {
        SceneObject* hero = Ball("hero", "Player", c.place);
        parent->SetLocalEulerAngles(c.turn);
        parent->SetLocalScale(c.scale);
        // The box has no Witness, so the hero's note is the only one. A new hero for each case
        // makes every contact a beginning.
        EXPECT_EQ(Frame(), c.meets ? "hero+box " : "") << c.what;
        Destroy(hero);
    }
}

TEST_F(ContactsTest, SearchesSeeWhatIsThereNowInAStableOrder) {
    std::vector<SceneObject*> foes;
    for (int i = 0; i < 30; ++i) foes.push_back(Ball(("foe" + std::to_string(i)).c_str(), "Enemy", {100, 0, 0}, 0.5f));
    Frame();
    // No frame follows, so the search has to look at present places. Going backwards moves foe0
    // last, yet it must be found first.
    for (int i = 29; i >= 0; --i) foes[size_t(i)]->SetPosition({float(i) * 0.01f, 0, 0}); // moved since the last pass
    Collider* found[20];
    // All 30 are in reach, but the array holds 20: the search fills it and stops there.
    ASSERT_EQ(Physics::OverlapSphere({}, 1, Layers::Mask("Enemy", "Player"), found), 20);
    EXPECT_EQ(found[0]->Name(), "foe0");
    EXPECT_EQ(found[19]->Name(), "foe19");
    Destroy(foes[0]);
    foes[1]->SetActive(false);
    // Without an array all are returned. The destroyed and the inactive foe are left out at once:
    // 30 - 2 = 28.
    EXPECT_EQ(Physics::OverlapSphere({}, 1, Layers::Mask("Enemy")).size(), 28u);
    EXPECT_EQ(Physics::OverlapSphere({}, 1, Layers::Mask("Player")).size(), 0u);
}

TEST_F(ContactsTest, RaysStopAtTheNearest) {
    SceneObject* gate = SceneObject::Create("gate");
    gate->SetPosition({0, 0, 10});
    gate->SetLayer(Layers::Find("Ground"));
    gate->AddComponent<BoxCollider>()->SetSize({4, 4, 2});
    Ball("rock", "Ground", {0, 0, 5});
    RayHit hit;
    uint32_t ground = Layers::Mask("Ground");
    // The direction has length 2, yet the distance is measured in units of the world: the rock's
    // front is at 5 - 1 = 4.
    ASSERT_TRUE(Physics::Raycast({}, {0, 0, 2}, 20, ground, &hit));
    EXPECT_EQ(hit.collider->Name(), "rock");
    EXPECT_FLOAT_EQ(hit.distance, 4);
    EXPECT_EQ(hit.normal, Vector3(0, 0, -1));
    // A ray that starts inside a collider doesn't meet it, so the next hit is the front of the
    // gate at 10 - 1 = 9.
    ASSERT_TRUE(Physics::Raycast({0, 0, 5}, {0, 0, 1}, 20, ground, &hit)); // from inside the rock
    EXPECT_EQ(hit.point, Vector3(0, 0, 9));
    EXPECT_FALSE(Physics::Raycast({}, {0, 0, 1}, 3.9f, ground));
    EXPECT_FALSE(Physics::Raycast({}, {1, 0, 0}, 100, ground));
    EXPECT_FALSE(Physics::Raycast({}, {0, 0, 1}, 100, Layers::Mask("Player")));
}

// Against the simplest way to say it: every pair, every frame.
TEST_F(ContactsTest, AgreesWithLookingAtEveryPair) {
    Random::SetSeed(5);
    std::vector<SceneObject*> bodies;
    for (int i = 0; i < 120; ++i) {
        auto* body = Ball("b", "Enemy", {Random::Range(-15.f, 15.f), Random::Range(-2.f, 2.f), Random::Range(-15.f, 15.f)},
                          Random::Range(0.2f, 2.f));
        // Every third body becomes a turned box, so that spheres and boxes meet in all pairings.
        if (i % 3 == 0) {
            Destroy(body->GetComponent<SphereCollider>());
            body->AddComponent<BoxCollider>()->SetSize({Random::Range(0.5f, 3.f), 1, Random::Range(0.5f, 6.f)});
            body->SetLocalRotation(Random::Rotation());
        }
        bodies.push_back(body);
    }
    int touching = 0;
    for (int frame = 0; frame < 60; ++frame) {
        // Mostly small steps of 0.2, but in frames 0, 20 and 40 a leap of 9, which ends and begins
        // many contacts at once.
        for (SceneObject* body : bodies) body->SetPosition(body->Position() + Random::Rotation() * Vector3(0, 0, frame % 20 ? 0.2f : 9));
        // A running sum of beginnings less ends, so one lost or doubled message spoils all later
        // frames. It relies on the name b holding neither sign.
        for (char sign : Frame()) touching += sign == '+' ? 1 : sign == '-' ? -1 : 0;
        int expected = 0;
        for (SceneObject* a : bodies)
            for (SceneObject* b : bodies) {
                Collider::Form first, second;
                a->GetComponent<Collider>()->GetForm(first);
                b->GetComponent<Collider>()->GetForm(second);
                // Pairs are counted both ways round, as both partners write a note for each
                // contact.
                expected += a != b && Meet(first, second);
            }
        ASSERT_EQ(touching, expected) << "in frame " << frame;
    }
}
