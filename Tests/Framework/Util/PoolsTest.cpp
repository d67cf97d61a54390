/*
 * Follows pooled objects through their life by the words they write into a diary: made, handed
 * out, given back, ended. The fixture supplies one original and one parent, and each test builds
 * its own pool from them. Capacity limits how many objects a pool may have, Count is how many it
 * has, and InactiveCount is how many of those wait inside. Objects destroyed behind the pool's
 * back and callbacks that throw are covered too.
 */
#include "Engine/Core/Frame.h"
#include "Framework/Util/Repository/ObjectPool.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

static std::string diary;

class Pebble : public Component, public IPoolObject {
public:
    void SetOwnPool(IPoolBase* pool) override {
        diary += pool ? "own " : "free ";
        _ownPool = pool;
    }
    IPoolBase* OwnPool() override { return _ownPool; }
    void OnGenerate() override { diary += "generate "; }
    void OnGet() override { diary += "get "; }
    void OnReturn() override {
        diary += "return ";
        // Throws after writing its word, to play an object that fails on its way back.
        if (isStuck) throw std::runtime_error("a pebble is stuck");
    }
    void OnTerminate() override { diary += "terminate "; }
    bool isStuck = false;

private:
    IPoolBase* _ownPool = nullptr;
};
COMPONENT(Pebble)

class PoolTest : public testing::Test {
protected:
    Pebble* origin = SceneObject::Create("Pebble")->AddComponent<Pebble>();
    SceneObject* parent = SceneObject::Create("Pebbles");
    // Hands over the diary and empties it, so a check sees just the calls since the one before.
    std::string Told() { return std::exchange(diary, ""); }
};

TEST_F(PoolTest, TellsItsObjectsWhatHappens) {
    ObjectPool<Pebble> pool(origin, parent, 1);
    EXPECT_EQ(Told(), "own generate return ");
    Ref<Pebble> first = pool.GetInactives()[0];
    EXPECT_TRUE(first->Name() == "Pebble" && first->GetObject()->Parent() == parent && !first->GetObject()->IsActive());
    EXPECT_EQ(pool.Get(), first.Get());
    // A full pool gives null; asking with true makes one more object and raises the capacity from
    // 1 to 2.
    EXPECT_EQ(pool.Get(), nullptr);
    EXPECT_EQ(Told(), "get ");
    Pebble* second = pool.Get(true);
    EXPECT_TRUE(second->GetObject()->IsActive());
    EXPECT_EQ(pool.Capacity(), 2);
    EXPECT_EQ(Told(), "own generate get ");
    second->OwnPool()->Return(second);
    // A second return of the same object is ignored, so "return" is written once.
    pool.Return(second);
    EXPECT_EQ(Told(), "return ");
    // An object still handed out is returned before it is ended; the one inside, ended by Clear
    // below, skips that step.
    pool.Terminate(first.Get());
    EXPECT_EQ(Told(), "return terminate free ");
    EXPECT_FALSE(first);
    pool.Clear();
    EXPECT_EQ(Told(), "terminate free ");
    EXPECT_EQ(pool.Count(), 0);
}

TEST_F(PoolTest, HandsOutTheLatestAndNothingThatIsDestroyed) {
    ObjectPool<Pebble> pool(origin, parent, 3);
    Pebble *a = pool.Get(), *b = pool.Get(), *c = pool.Get();
    pool.Return(a);
    pool.Return(b);
    EXPECT_EQ(pool.Get(), b);
    pool.Return(b);
    // Destroyed while waiting on top, so Get must pass over it and give the next, a.
    Destroy(b->GetObject());
    RunFrame();
    EXPECT_EQ(pool.Get(), a);
    Destroy(c->GetObject()); // handed out, and never given back
    RunFrame();
    // With a out and b and c destroyed, two of the three places are free again; two calls fill
    // them and the third gets null.
    EXPECT_NE(pool.Get(), nullptr);
    EXPECT_NE(pool.Get(), nullptr);
    EXPECT_EQ(pool.Get(), nullptr);
    a->isStuck = true;
    // The exception comes through, but the stuck object is no longer counted as handed out, so the
    // second ReturnAll succeeds with the other two.
    EXPECT_THROW(pool.ReturnAll(), std::runtime_error);
    pool.ReturnAll(); // one is lost, the others are not
    EXPECT_EQ(pool.InactiveCount(), 2);
}

TEST_F(PoolTest, GrowsAndShrinks) {
    ObjectPool<Pebble> pool(origin, parent, 8);
    pool.Resize(10);
    // There is room for two more, yet without force none are made. Forced, all five are: the count
    // goes from 8 to 13 and the capacity from 10 to 15.
    pool.Prepare(5);
    EXPECT_EQ(pool.Count(), 8);
    pool.Prepare(5, true);
    EXPECT_EQ(pool.Capacity(), 15);
    EXPECT_EQ(pool.Count(), 13);
    for (int i = 0; i < 4; ++i) pool.Get();
    // Four are in use, so 3 is refused and the capacity stays at 15; 5 is accepted and leaves one
    // inside.
    pool.Resize(3);
    EXPECT_EQ(pool.Capacity(), 15);
    pool.Resize(5);
    EXPECT_EQ(pool.InactiveCount(), 1);
    EXPECT_THROW(pool.Resize(-1), std::out_of_range);
}

TEST_F(PoolTest, LivesWithAFailingGenerator) {
    ObjectPool<Pebble> pool(origin, [](Pebble*) -> Pebble* { throw std::runtime_error("out of pebbles"); }, 0);
    ExpectError("out of pebbles");
    EXPECT_EQ(pool.Get(true), nullptr);
    EXPECT_EQ(pool.Count(), 0);
    EXPECT_THROW(ObjectPool<Pebble>(origin, PoolBase<Pebble>::Generator(), 1), std::invalid_argument);
}
