/*
 * Checks the helpers that create objects and load assets, and a flag that a coroutine can wait
 * for. Failures are expected as logged errors with a null result, so the calls go on after them.
 * The flag is tested on a fixed clock of 0.25 seconds a frame, its routine running on a host
 * component.
 */
#include "Framework/Util/ObjectUtil.h"
#include "Engine/Core/Frame.h"
#include "Framework/Util/CachedAsset.h"
#include "Framework/Util/PassFlag.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

class Guest : public Component {
public:
    // Records whether the object already had a parent at this moment; a copy must be created first
    // and attached afterwards.
    void OnCreate() override { hadParent = GetObject()->Parent() != nullptr; }
    bool hadParent = true;
};
class Host : public Component {};

TEST(ObjectUtilTest, CopiesFirstAndPlacesThen) {
    SceneObject *prefab = SceneObject::Create("guest"), *parent = SceneObject::Create("parent");
    prefab->AddComponent<Guest>();
    prefab->SetLocalPosition({5, 5, 5});
    parent->SetPosition({1, 0, 0});
    Guest* guest = ObjectUtil::Instantiate<Guest>(prefab, parent);
    EXPECT_FALSE(guest->hadParent);
    EXPECT_EQ(guest->GetObject()->Parent(), parent);
    // The prefab's own position (5, 5, 5) is dropped: without a given position the copy sits at
    // its parent's origin.
    EXPECT_EQ(guest->GetObject()->LocalPosition(), Vector3());
    EXPECT_EQ(ObjectUtil::Instantiate(guest, parent, {0, 2, 0}, {3, 3, 3})->GetObject()->Position(), Vector3(1, 2, 0));

    ExpectError("해당 컴포넌트를 찾을 수 없습니다. type: Host");
    ExpectError("프리팹을 찾을 수 없습니다.");
    ExpectError("오브젝트 생성에 실패했습니다. type: Host");
    EXPECT_EQ(ObjectUtil::Instantiate<Host>(prefab, parent), nullptr);
    // The third child is the copy in which no Host was found: the call returns null but leaves
    // that copy under the parent.
    EXPECT_EQ(parent->ChildCount(), 3u);
    EXPECT_EQ(ObjectUtil::Instantiate<Host>(static_cast<SceneObject*>(nullptr), parent), nullptr);
    EXPECT_EQ(ObjectUtil::LoadAndInstantiate<Host>("Nowhere", parent), nullptr);
    ObjectUtil::SafeDestroy(guest);
    // Destroying twice must be harmless; the count falls by one, from 3 to 2.
    ObjectUtil::SafeDestroy(guest);
    EXPECT_EQ(parent->ChildCount(), 2u);
}

TEST(ObjectUtilTest, FindsPrefabsByNumberAndKeepsAssets) {
    auto* gold = Make<TextAsset>();
    Resources::Add("TextAsset", "Icons/Gold", gold);
    CachedAsset<TextAsset> icons("Icons");
    EXPECT_EQ(icons.Get("Gold"), gold);
    // The cache is keyed by the short name passed to Get, while the folder is put in front for
    // loading and in the error below.
    EXPECT_TRUE(icons.IsCached("Gold") && !icons.IsCached("Icons/Gold"));
    EXPECT_TRUE(icons.Remove("Gold") && !icons.Remove("Gold"));
    EXPECT_FALSE(gold->Exists());
    ExpectError("Get : Icons/Gold는 존재하지 않는 Asset 입니다.");
    icons.Caching("Gold");

    ExpectError("pathFormat 이 지정되지 않은 리소스를 로드하려 합니다. type: Guest");
    ExpectError("매개변수가 정상적이지 않습니다.");
    ExpectError("프리팹 로드에 실패했습니다. type: Guest,  path: Units/Unit_7");
    auto& loader = PrefabLoader::Instance();
    // Three calls fail in turn: no path is known for the type, then one type comes with no path,
    // and at last "{0}" becomes 7 but nothing lies at Units/Unit_7.
    loader.GetPrefab<Guest>(7);
    loader.AddResourcePathes({"Guest"}, {});
    loader.AddResourcePathes({"Guest"}, {"Units/Unit_{0}"});
    loader.GetPrefab<Guest>(7);
}

TEST(PassFlagTest, EndsWithItsOutcomeOrInTime) {
    Time::UseFixedFrames(0.25f);
    Host* host = SceneObject::Create("host")->AddComponent<Host>();
    PassFlag flag;
    auto wait = host->StartRoutine(flag.Wait(0.9f));
    // Three frames make 0.75 seconds, short of 0.9; the fourth makes 1.0 and ends the wait as a
    // timeout.
    for (int i = 0; i < 3; ++i) RunFrame();
    EXPECT_TRUE(wait.IsRunning());
    RunFrame();
    EXPECT_EQ(flag.Result(), PassFlag::EResult::Timeout);
    flag.Reset();
    wait = host->StartRoutine(flag.Wait());
    RunFrame();
    EXPECT_TRUE(wait.IsRunning());
    // The waiting routine notices the outcome when it next steps, hence the frame before the
    // check.
    flag.SetPassed(true);
    RunFrame();
    EXPECT_TRUE(!wait.IsRunning() && flag.IsPassed());
}
