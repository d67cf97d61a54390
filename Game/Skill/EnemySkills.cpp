/*
 * Builds the table that gives each key of a foe's skill an object, made from a few patterns and
 * the names of their marks, bullets and sounds. A timing event of the animation calls
 * OnTimingEvent, which acts at once or starts a coroutine. Such a coroutine keeps the places of
 * its cast in its own parameters and locals, because the object may be serving other casters
 * meanwhile. After a wait it asks whether the caster still lives before it uses him again.
 */
#include "Game/Skill/EnemySkills.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Math/Random.h"
#include "Engine/Navigation/NavAgent.h"
#include "Framework/Core/App.h"
#include "Game/Battle/Bullet.h"
#include "Game/Battle/Effect.h"
#include "Game/Battle/Enemy.h"
#include "Game/Common/SoundManager.h"
#include "Game/Common/TimeManager.h"
#include "Game/Statics/BulletData.h"
#include "Game/Types/SkillKeyType.h"

// The skills of elites, bosses and other strong foes. One object serves all foes that have the skill: counters of casts belong to all of
// them. What takes time runs by itself, marks its places first, and ends with the life of its caster.

namespace Vantrel {

namespace {

using Actor = Ref<ISkillActor>;

// The empty OnEnterEvent leaves the work to the timing events; a pattern overrides it only if it
// has something to do before the first of them.
class EnemySkill : public EnemySkillBase {
    void OnEnterEvent(E_SkillKeyType, ISkillActor*, IBattleTarget*) override {}

protected:
    // Tests the reference before the call, since after a wait the caster may be gone altogether
    // and not just dead.
    static bool IsAlive(const Actor& actor) { return actor && actor->IsAlive(); }
    static Vector3 Place(const Actor& actor) { return actor->Transform()->Position(); }
    static float Heading(const Actor& actor) { return std::atan2(actor->LookVector().x, actor->LookVector().z); }
    // The counterpart of Heading: radians counted from the z axis towards x. Angle 0 gives (0, 0,
    // 1), and Pi / 2 gives (1, 0, 0).
    static Vector3 Direction(float angle) { return {std::sin(angle), 0, std::cos(angle)}; }
    static Vector3 RandomPoint(const Vector3& center, float range) { // more of them near the middle
        float angle = Random::Range(0.f, 2 * Pi);
        // The distance is drawn evenly and not by area, so half of the points fall into the inner
        // half of the radius, a quarter of the ground.
        return center + Direction(angle) * Random::Range(0.f, range);
    }
    static bool IsHeads() { return Random::Range(0, 2) == 0; }
    static void PlaySound(const char* name) { SoundManager::PlaySfx(name, 0.3f); }
    void HitMelee(ISkillActor* actor) { CreateBullet(actor, "BasicMelee_HitBox"); }
};

// ---- One thing for each moment that its animation tells

class Plain : public EnemySkill {
public:
    // A bullet at any moment; with a wind-up that is moment 0, and the bullet moment 1.
    explicit Plain(const char* bullet, const char* windUp = nullptr) : _bullet(bullet), _windUp(windUp) {}

protected:
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int timingIndex) override {
        if (_windUp && timingIndex == 0) CreateEffect(actor, _windUp);
        if (!_windUp || timingIndex == 1) CreateBullet(actor, _bullet);
    }

private:
    const char *_bullet, *_windUp;
};

class Slime : public Plain {
public:
    Slime() : Plain("B_Slime_Elite_Skill") {}
    void OnTimingEvent(E_SkillKeyType id, ISkillActor* actor, int timingIndex) override {
        Plain::OnTimingEvent(id, actor, timingIndex);
        // Marks where the target stands at this moment; without a target the bullet has already
        // been fired all the same.
        if (IBattleTarget* target = actor->BattleTarget()) CreateEffect(actor, "FX_WarningCircle", target->Transform()->Position());
    }
};

// ---- With the caster's own body

class Leap : public EnemySkill { // onto its mark, and a slam
public:
    Leap(const char* mark, const char* slam) : _mark(mark), _slam(slam) {}
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int timingIndex) override {
        constexpr float farthest = 20;
        const IBattleTarget* target = actor->BattleTarget();
        // Checked at both moments, so a target that gets too far away between them cancels the
        // slam as well. Without a target the leap goes ahead.
        if (target && Distance(target->Transform()->Position(), Place(actor)) > farthest) return; // he has gone home through his door
        if (timingIndex == 0) App::Coroutine(CO_Press(actor, _mark));
        if (timingIndex != 1) return;
        CreateBullet(actor, _slam);
        App::Coroutine(CO_HopBack(actor));
    }

private:
    static Routine CO_Press(Actor actor, const char* mark) {
        PlaySound("HeavyJump");
        // The effect is created without a place, and where it ends up is the goal of the leap. No
        // mark means no leap.
        Effect* landing = CreateEffect(actor.Get(), mark);
        if (!landing) co_return;
        // Both ends are read once, so a target that steps aside does not bend the leap, and it
        // takes one second over any distance.
        Vector3 start = Place(actor), goal = landing->GetObject()->Position();
        for (float time = 0; time < 1; co_await NextFrame()) {
            if (!IsAlive(actor)) co_return;
            time += TimeManager::DeltaTime();
            actor->Transform()->SetPosition(Lerp(start, goal, time));
        }
    }
    // Who did not step aside would have it standing in him: it hops back, on land only, to where it strikes from. Towards its home, or
    // whoever follows would lead it away until it gives up and heals.
    static Routine CO_HopBack(Actor actor) {
        constexpr float speed = 6, longest = 0.5f; // its animation ends then
        // The hop needs BirthPos and the agent, so this pattern is for casters that are an Enemy.
        auto* foe = actor->Transform()->GetComponent<Enemy>();
        Vector3 back;
        co_await NextFrame(); // the slam strikes first: from beside him it would push him along, further with each leap
        for (float time = 0; time < longest && IsAlive(actor) && actor->BattleTarget(); co_await NextFrame()) {
            const IBattleTarget* target = actor->BattleTarget();
            const Vector3 middle = target->Transform()->Position(), place = Place(actor);
            const float gap = (place - middle).Flat().Length(), step = speed * TimeManager::DeltaTime();
            // Far enough once the gap between the middles covers both radii and the battle
            // distance: 0.5, 0.5 and 1 end the hop at 2.
            if (gap >= actor->ColRadius() + target->ColRadius() + actor->OriginStat()->BattleDistance()) co_return;
            // Chosen in the first step and then kept, apart from turns at an edge. Closer than 0.5
            // the line between the two says little, so the way leads from the target towards the
            // birth place.
            if (back.IsZero()) back = ((gap < 0.5f ? foe->BirthPos : place) - middle).Flat().Normalized();
            // The points can coincide and leave no direction; then it goes backwards from its
            // look.
            if (back.IsZero()) back = -actor->LookVector();
            foe->Agent()->Move(back * step);
            // place is still the position before the move. Less than half a step means that the
            // agent was held up, so the way turns by a quarter: (1, 0, 0) becomes (0, 0, -1). If
            // that is blocked too, the next frame turns it again. A frame without time has step 0
            // and turns nothing.
            if (Distance(place, Place(actor)) < step / 2) back = {back.z, 0, -back.x}; // there is an edge
            time += TimeManager::DeltaTime();
        }
    }
    const char *_mark, *_slam;
};

class TornadoTrail : public EnemySkill { // a tornado that hurts wherever it has been
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int timingIndex) override {
        if (timingIndex == 0) {
            CreateEffect(actor, "FX_Golem_Elite_Skill");
            PlaySound("Tornado_Heavy");
        } else if (timingIndex == 1)
            App::Coroutine(CO_Tornado(actor, CreateBullet(actor, "B_Golem_Elite_Skill")));
    }
    // Takes a Ref because the tornado may vanish during a wait. If it could not be created, the
    // loop ends before the first hit box.
    static Routine CO_Tornado(Actor actor, Ref<Bullet> tornado) {
        while (tornado && tornado->IsAlive()) {
            // Fired by the tornado and not by the caster, so each hit box starts from where the
            // tornado is now, every 0.4 seconds.
            tornado->CreateBullet("B_Golem_Elite_Skill_HitBox");
            co_await Seconds(0.4f);
            if (!IsAlive(actor)) co_return;
        }
    }
};

class Breath : public EnemySkill {
    enum ETimingIndexType { None = 0, StartBreath = 1, SpawnBullet = 2, DespawnBullet = 3, EndBreath = 4 };
    // Clears the breath of an earlier cast that was broken off before its EndBreath moment.
    void OnEnterEvent(E_SkillKeyType, ISkillActor*, IBattleTarget*) override { ReturnBreathFx(); }
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int timingIndex) override {
        // The assignment is part of the test: without an effect there is nothing to attach to the
        // head.
        if (timingIndex == StartBreath && (_breathFx = CreateEffect(actor, "FX_Dragon_Skill"))) {
            SceneObject* head = actor->GetFxAttachTransform();
            _breathFx->GetObject()->SetParent(head);
            _breathFx->GetObject()->SetForward(actor->LookVector());
        }
        // Goes straight to the caster with a key only, so its strength is the default of Shot and
        // not the share that CreateBullet works out.
        if (timingIndex == SpawnBullet) actor->CreateBullet({"B_Dragon_Hidden_Breath"});
        if (timingIndex == EndBreath) ReturnBreathFx();
    }
    void ReturnBreathFx() {
        // The effect may have ended by itself, so it is asked first; the reference is dropped
        // either way.
        if (_breathFx && _breathFx->IsAlive()) _breathFx->Die();
        _breathFx = nullptr;
    }
    Ref<Effect> _breathFx;
};

// ---- Patterns on the ground around the caster, besides a blow at every cast. Some come at every second or third cast only.

class Ring : public EnemySkill {
public:
    // Times are in seconds: delay runs from the blow to the marks, wait from the marks to the
    // bullets. distance is how far from the caster they appear. openerSound may be null for a
    // silent blow.
    struct Plan {
        const char *mark, *bullet, *sound, *openerSound;
        float delay, wait, distance;
        bool isTurnedByChance, flies; // outwards
    };
    explicit Ring(const Plan& plan) : _plan(plan) {}
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int) override {
        HitMelee(actor);
        if (_plan.openerSound) PlaySound(_plan.openerSound);
        // The counter starts at 0, so the first cast strikes. Set to 2, it falls to 1 at the next
        // cast and to 0 at the one after, which strikes again.
        if (--_castsToWait > 0) return;
        // For those that fly it is 3 or 2, so their next strike comes at the third or the second
        // cast.
        _castsToWait = _plan.flies ? 3 - Random::Range(0, 2) : 2;
        App::Coroutine(Co_Strike(actor));
    }

private:
    Routine Co_Strike(Actor actor) {
        if (_plan.delay > 0) {
            co_await Seconds(_plan.delay);
            if (!IsAlive(actor)) co_return;
        }
        // The three ways lie about a third of a circle apart. Heads turns them all by half of
        // that, into the gaps of the other layout.
        float heading = Heading(actor) + (_plan.isTurnedByChance && IsHeads() ? 1.0461504f : 0);
        // Read after the delay and kept over the wait, so the bullets strike on their marks even
        // if the caster moves or turns meanwhile.
        Vector3 center = Place(actor), ways[] = {Direction(heading), Direction(heading + 2.092301f), Direction(heading + 4.187743f)};
        // Without a value the look stays the caster's own; those that fly get the way outwards,
        // for mark and bullet alike.
        auto look = [this](const Vector3& way) { return _plan.flies ? std::optional(way) : std::nullopt; };
        for (const Vector3& way : ways) CreateEffect(actor.Get(), _plan.mark, center + way * _plan.distance, look(way));
        co_await Seconds(_plan.wait);
        if (!IsAlive(actor)) co_return;
        for (const Vector3& way : ways) CreateBullet(actor.Get(), _plan.bullet, center + way * _plan.distance, look(way));
        PlaySound(_plan.sound);
    }
    Plan _plan;
    int _castsToWait = 0;
};

class TwoLines : public EnemySkill { // of tornadoes, fanning out ahead
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int) override {
        HitMelee(actor);
        if (--_castsToWait > 0) return;
        _castsToWait = 3;
        App::Coroutine(CO_Tornado(actor));
    }
    Routine CO_Tornado(Actor actor) {
        // One line on each side of the look, both fixed now: turning later does not bend them.
        Vector3 start = Place(actor), left = Direction(Heading(actor) + SPREAD), right = Direction(Heading(actor) - SPREAD);
        for (int i = 1; i <= 6; ++i) {
            // Pairs appear at 1.95, 3.9 and so on up to 11.7 from the start. Each tornado has a
            // coroutine of its own because its wait outlasts the gap between pairs: the last pair
            // is marked after about 0.75 seconds, the first strikes at 1.5.
            for (const Vector3& way : {left, right}) App::Coroutine(CO_Tornado_Single(actor, start + way * (1.95f * float(i)), way));
            co_await Seconds(0.15f);
            if (!IsAlive(actor)) co_return;
        }
    }
    // place and way are taken by value, since the loop that passes them moves on while this waits.
    Routine CO_Tornado_Single(Actor actor, Vector3 place, Vector3 way) {
        // No mark, no tornado: nothing strikes here without a warning.
        if (!CreateEffect(actor.Get(), "FX_Elf_Elite_Skill", place, way)) co_return;
        co_await Seconds(1.5f);
        if (!IsAlive(actor)) co_return;
        CreateBullet(actor.Get(), "B_Elf_Elite_Skill", place, way);
        PlaySound("Tornado_Small");
    }
    static constexpr float SPREAD = 0.5215044f;
    int _castsToWait = 0;
};

// ---- From above, on marked places around the hero

class Meteors : public EnemySkill {
public:
    explicit Meteors(const char* meteor) : _meteor(meteor) {}
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int) override {
        HitMelee(actor);
        if (--_castsToWait > 0) return;
        _castsToWait = 3;
        App::Coroutine(CO_CreateMeteor(actor));
    }

protected:
    void Drop(ISkillActor* actor, const Vector3& place, bool isMarked = true) {
        const BulletData* shot = DataBase::Get<BulletData>(_meteor);
        // Follows the falling bullet to the one named as its DeadBullet, whose scale sizes the
        // circle: ScaleMult 2 gives a circle of scale 2. If either has no data, the circle keeps
        // its own size and the meteor still falls.
        const BulletData* blow = shot ? DataBase::Get<BulletData>(shot->DeadBullet) : nullptr;
        Effect* mark = isMarked ? CreateEffect(actor, "FX_WarningCircle", place) : nullptr;
        if (mark && blow) mark->GetObject()->SetLocalScale(blow->ScaleMult); // as wide as what falls there
        // Only the goal is given; the start is left to the caster.
        if (Bullet* meteor = CreateBullet(actor, _meteor)) meteor->SetTargetPos(place);
    }

private:
    Routine CO_CreateMeteor(Actor actor) {
        co_await Seconds(0.6f);
        if (!IsAlive(actor)) co_return;
        std::vector<Vector3> places;
        // The places are drawn together, around where the target stands after the 0.6 seconds.
        // Running on during the drops does not move them, and without a target none fall.
        if (IBattleTarget* target = actor->BattleTarget())
            for (int i = 0; i < 3; ++i) places.push_back(RandomPoint(target->Transform()->Position(), 3));
        for (const Vector3& place : places) {
            Drop(actor.Get(), place);
            co_await Seconds(0.1f);
            if (!IsAlive(actor)) co_return;
        }
    }
    const char* _meteor;
    int _castsToWait = 0;
};

class Volley : public Meteors { // all at once, at every cast
public:
    Volley() : Meteors("B_SkullGoblin_Elite_Skill") {}
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int) override {
        IBattleTarget* target = actor->BattleTarget();
        SceneObject* center = target ? target->Transform() : actor->Transform();
        // target also serves as the flag for marks: without one, the five fall unmarked around the
        // caster. There is no wait here, so it needs neither a coroutine nor the counter.
        for (int i = 0; i < 5; ++i) Drop(actor, RandomPoint(center->Position(), 4), target);
    }
};

class IcePike : public EnemySkill {
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int) override {
        HitMelee(actor);
        PlaySound("HeavyBash");
        if (--_castsToWait > 0) return;
        // Gives 3, 2 or 1, and 1 means that the very next cast strikes again.
        _castsToWait = 3 - Random::Range(0, 3);
        App::Coroutine(CO_IcePike(actor));
    }
    Routine CO_IcePike(Actor actor) {
        co_await Seconds(0.5f);
        if (!IsAlive(actor)) co_return;
        IBattleTarget* target = actor->BattleTarget();
        // Aims at the target as it stands after the half second, or at the caster's own
        // surroundings if there is none. Mark and pike share this place, so the 1.4 seconds
        // between them are the time to step out.
        Vector3 place = RandomPoint(target ? target->Transform()->Position() : Place(actor), 2);
        CreateEffect(actor.Get(), "FX_IceSkeleton_Boss_Skill", place);
        co_await Seconds(1.4f);
        if (IsAlive(actor)) CreateBullet(actor.Get(), "B_IceSkeleton_Boss_Skill", place);
    }
    int _castsToWait = 0;
};

class Shower : public EnemySkill { // of a boss: around the hero, and around itself
public:
    Shower(const char* mark, const char* strike, int aroundItself) : _mark(mark), _strike(strike), _aroundItself(aroundItself) {}
    void OnTimingEvent(E_SkillKeyType, ISkillActor* actor, int) override {
        HitMelee(actor);
        App::Coroutine(CO_CreateMeteor(actor));
    }

private:
    Routine CO_CreateMeteor(Actor actor) {
        std::vector<Vector3> places;
        if (IBattleTarget* target = actor->BattleTarget())
            for (int i = 0; i < 2; ++i) places.push_back(RandomPoint(target->Transform()->Position(), 1.5f));
        // These come after those of the hero and also without a target, so the boss then strikes
        // around itself only.
        for (int i = 0; i < _aroundItself; ++i) places.push_back(RandomPoint(Place(actor), 2.5f));
        for (const Vector3& place : places) {
            // Not awaited, so the strikes overlap: three places are marked at 0, 0.4 and 0.8
            // seconds and struck at 1.4, 1.8 and 2.2. If the caster dies, this loop stops marking
            // and each pending strike calls itself off.
            App::Coroutine(CO_CreateMeteor_Each(actor, place));
            co_await Seconds(0.4f);
            if (!IsAlive(actor)) co_return;
        }
    }
    Routine CO_CreateMeteor_Each(Actor actor, Vector3 place) {
        CreateEffect(actor.Get(), _mark, place);
        co_await Seconds(1.4f);
        if (IsAlive(actor)) CreateBullet(actor.Get(), _strike, place);
    }
    const char *_mark, *_strike;
    int _aroundItself;
};

} // namespace

// A key needs an entry here, or BattleSkillManager finds no object and drops its events.
EnemySkillSet MakeEnemySkills() {
    using enum E_SkillKeyType;
    EnemySkillSet all;
    // The type is deduced from the argument, so the object on the heap is of the full class and
    // not cut down to its base. Each key gets its own: two keys with Meteors do not share a
    // counter of casts. Adding a key twice keeps the later one.
    auto add = [&]<class Skill>(E_SkillKeyType id, Skill skill) { all[id] = std::make_unique<Skill>(std::move(skill)); };
    for (E_SkillKeyType id : {SK_BA_MeleeEnemy, SK_BA_MeleeEnemyBoss, SK_BA_SkillEnemyBoss}) add(id, Plain("BasicMelee_HitBox"));
    add(SK_BA_RangedEnemy, Plain("B_Basic_Range_Skill"));
    add(SK_CH1_Slime_Elite, Slime());
    // With these times the marks appear half a second after the blow and the bullets two seconds
    // later, 2.5 away from the caster.
    add(SK_CH1_Wood_Elite, Ring({"FX_Wood_Elite_Skill", "B_Wood_Elite_Skill", "EarthPunch", "HeavyBash", 0.5f, 2, 2.5f, false, false}));
    // Leap, Ring and Shower take the mark before the bullet, but Plain takes the bullet first and
    // the wind-up second. All are plain strings, so the compiler does not notice a swap.
    add(SK_CH2_Mimic_Elite, Leap("FX_Mimic_Elite_Skill", "B_Mimic_Elite_Skill"));
    add(SK_CH2_Spider_Elite, Meteors("B_Spider_Boss_Skill"));
    add(SK_CH2_Golem_Elite, TornadoTrail());
    add(SK_CH2_Dragon_Melee, Breath());
    add(SK_CH2_Spider_Unique, Plain("B_Spider_Unique_Skill"));
    add(SK_CH3_Wood_Elite,
        Ring({"FX_Wood_Elite_02_Skill", "B_Wood_Elite02_Skill", "Tornado_Small", "HeavyBash", 0, 0.8f, 2.5f, true, false}));
    add(SK_CH3_Skeleton_Elite, Plain("B_Skeleton_Boss_Skill", "FX_Skeleton_Boss_Skill"));
    // The number is how many places lie around the boss, besides two at the hero: three in all
    // here, four for SK_CH5_Devil_Boss.
    add(SK_CH3_Golem_Boss, Shower("FX_Gargoyle_Skill", "B_Gargoyle_Skill", 1));
    add(SK_CH3_Ghost_Unique, Plain("B_Ghost_Unique_Skill"));
    add(SK_CH4_SnowMan_Elite, Plain("B_Snowman_Boss_Skill", "FX_Golem_Elite_Skill"));
    add(SK_CH4_IceSkeleton_Elite, IcePike());
    // The only ring that flies: its bullets look outwards, and its pause between strikes varies.
    add(SK_CH4_WolfMan_Elite, Ring({"FX_WolfMan_Elite_Skill", "B_WolfMan_Elite_Skill", "Tornado_Small", nullptr, 0, 1, 1.5f, true, true}));
    add(SK_CH4_Witch, Plain("B_Witch_Skill"));
    add(SK_CH5_HellDog_Elite, Leap("FX_HellDog_Elite_Skill", "B_HellDog_Elite_Skill"));
    add(SK_CH5_SkullGoblin_Elite, Volley());
    add(SK_CH5_PigKing_Elite, Plain("B_PigKing_Boss_Skill", "FX_PigKing_Boss_Skill"));
    add(SK_CH5_Devil_Boss, Shower("FX_Devil_Skill", "B_Devil_Skill", 2));
    add(SK_CH5_Chicken_Elite, Meteors("B_Chicken_Elite_Skill"));
    add(SK_CH5_Flower_Elite, Meteors("B_Flower_Elite_Skill"));
    add(SK_CH5_Elf_Elite, TwoLines());
    return all;
}

} // namespace Vantrel
