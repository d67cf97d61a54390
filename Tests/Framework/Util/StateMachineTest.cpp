/*
 * Drives a state machine from empty to released and reads the order of its callbacks from a diary.
 * Init prepares the states, ChangeState finishes the old one and starts the new, Update runs the
 * current one, and Release empties the set. Wrong calls log an error and leave the machine as it
 * was.
 */
#include "Engine/Core/SceneObject.h"
#include "Framework/Util/SimpleFSM/SimpleStateMachine.h"
#include "Tests/Expect.h"
#include <gtest/gtest.h>

using namespace Engine;
using namespace Quorvel;

ENUM(E_Mode, Sleep = 0, Walk = 1, Run = 2, Fly = 3, Swim = 4)

static std::string diary;

class Mode : public SimpleState<E_Mode> {
public:
    Mode(E_Mode key, E_Mode next) : _key(key), _next(next) {}
    E_Mode StateKey() const override { return _key; }

protected:
    void _Init(const Any& param) override { diary += "init" + std::to_string(param.As<int>()) + " "; }
    void _Release() override { diary += "release "; }
    void _Start(E_Mode prev, const Any& param) override {
        diary += ToText(prev) + ">" + ToText(_key) + param.As<std::string>() + " ";
        // A state may ask for the next one while it is still starting. Equal keys mean it stays.
        if (_next != _key) ChangeState(_next, "!");
    }
    void _Finish(E_Mode next) override { diary += ToText(_key) + "<" + ToText(next) + " "; }
    void _Update() override { diary += ToText(_key) + " "; }

private:
    E_Mode _key, _next;
};
class Moody : public Component {};

TEST(StateMachineTest, ChangesInOrder) {
    auto told = [] { return std::exchange(diary, ""); };
    SimpleStateMachine<E_Mode> machine;
    auto states = std::make_shared<SimpleStateMachine<E_Mode>::StateSet>();
    (*states)[E_Mode::Walk] = std::make_shared<Mode>(E_Mode::Walk, E_Mode::Walk);
    (*states)[E_Mode::Run] = std::make_shared<Mode>(E_Mode::Run, E_Mode::Walk); // too tired
    (*states)[E_Mode::Fly] = nullptr;
    Component* owner = SceneObject::Create("walker")->AddComponent<Moody>();

    // Expected twice: for the change before Init and for the one after Release.
    ExpectError("사용할 상태가 하나도 없습니다", 2);
    ExpectError("coroutineOwner 가 없습니다");
    ExpectError("변경할 상태를 찾을 수 없습니다. 변경할 상태: Swim");
    ExpectError("변경할 상태가 정상이 아닙니다. 변경할 상태: Fly");
    machine.ChangeState(E_Mode::Walk);
    machine.Init(states, nullptr);
    machine.Init(states, owner, 7);
    // Each state is released before it is initialised. The null entry for Fly is passed over, and
    // the Init without an owner reached no state at all.
    EXPECT_EQ(told(), "release init7 release init7 ");
    machine.Update();
    // Sleep is merely the zero value of the enum; no state is registered under it.
    EXPECT_TRUE(!machine.CurrentState() && machine.CurrentStateKey() == E_Mode::Sleep);

    machine.ChangeState(E_Mode::Walk, "?");
    // Changing to the current state is a full restart, with a finish and a start.
    machine.ChangeState(E_Mode::Walk);
    machine.ChangeState(E_Mode::Swim);
    machine.ChangeState(E_Mode::Fly);
    machine.Update();
    // Swim is absent and Fly is null; both are refused, so Walk is still the one that updates.
    EXPECT_EQ(told(), "Sleep>Walk? Walk<Walk Walk>Walk Walk ");
    machine.ChangeState(E_Mode::Run);
    EXPECT_EQ(told(), "Walk<Run Walk>Run Run<Walk Run>Walk! ");
    machine.Release();
    // The current state gets no finish call on release. The set is shared rather than copied, so
    // the caller finds it empty too.
    EXPECT_EQ(told(), "release release ");
    EXPECT_TRUE(states->IsEmpty() && !machine.IsInited());
    machine.ChangeState(E_Mode::Walk);
}
