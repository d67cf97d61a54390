"""Skills, what they throw, and how that looks and sounds."""
from balance import *
from rows import *


def skill_ids():
    """Every skill with its number: that of the code's list, where each stands."""
    header = "Game/Types/SkillKeyType.h"
    ids = members(header, "E_SkillKeyType")
    for row in read("enemy_skills"):
        if number_of(row["key"], ids, header) != int(row["id"]):
            raise SystemExit("%s is %s in enemy_skills.txt and %d in %s" % (row["key"], row["id"], ids[row["key"]], header))
    return ids


def skills():
    ids = skill_ids()
    names = {number: key for key, number in ids.items()}
    rows = {}

    def skill(number, name, desc, anim, count, rate, category, rarity, cool, reach, total, basic, ranged, crit="", variations=1):
        rows[number] = dict(
            SkillKeyType=number,
            Name=name,
            Desc=desc.replace("{damagepercent}", "<color=#FFA900>{damagepercent}</color>"),
            IconSprite=names[number],
            AnimName=anim,
            AnimName_Crit=crit,
            Anim_Variation=variations,
            BulletCount=count,
            SkillRate=rate,
            Category=category,
            Rarity=rarity,
            CoolTime=cool,
            MoveSpeedMult=1.0,
            SkillRange=reach,
            TotalDPSMult=total,
            IsBasicAttack=basic,
            IsRanged=ranged,
        )

    skill(1, "No Skill", "Just a good swing.", "", 1, 1, 0, 0, 0.0, 0.0, 0.0, False, False)
    for number, row in enumerate(read("weapons"), 1):
        skill(
            ids[row["skill"]],
            row["category"] + " Swing",
            "What it is for.",
            "BA_" + row["category"],
            1,
            1,
            number,
            1,
            0.0,
            float(row["range"]) + 0.3,
            1.0,
            True,
            row["ranged"] == "yes",
            crit="BA_%s_Crit" % row["category"],
            variations=3,
        )
    ranged = [row["ranged"] == "yes" for row in read("weapons")]
    for row in read("skills"):
        for tier, number in enumerate(int(n) for n in row["ids"].split(",")):
            kind = number // 100 - 20
            skill(
                number,
                row["name"] + ["", " II", " III"][tier],
                row["desc"],
                row["clip"],
                int(row["hits"]),
                1,
                kind,
                number % 100 + 1,
                float(row["cool"]),
                float(row["range"]),
                round(float(row["total"]) * SKILL_TIER**tier, 2),
                False,
                ranged[kind - 1],
            )
    for row in read("enemy_skills"):
        skill(
            ids[row["key"]],
            row["name"],
            row["desc"],
            row["anim"],
            1,
            int(row["rate"]),
            0,
            1,
            float(row["cool"]),
            float(row["range"]),
            float(row["total"]),
            ids[row["key"]] < 200,
            row["ranged"] == "yes",
        )
    for number in sorted(rows):
        add("SkillData", names[number], id=number, **rows[number])


def bullets_effects_sounds():
    # fire type, camp, aim, anchor, rotation, penetration, basic, attached, ground; anchors: 1 root, 3 muzzle, 5 centre
    moves = {
        "tool": (0, 0, -1, 1, True, True, False, True, False),
        "basic": (0, 2, -1, 1, True, True, True, True, False),
        "basicpoint": (0, 2, -1, 1, False, True, True, False, False),
        "basicshot": (1, 2, -1, 3, True, False, True, False, False),
        "swing": (0, 2, -1, 1, True, True, False, True, False),
        "point": (0, 2, -1, 1, True, True, False, False, False),
        "fly": (1, 2, -1, 5, True, True, False, False, False),
        "shot": (1, 2, -1, 3, True, False, False, False, False),
        "burst": (0, 2, -1, 1, False, True, False, False, True),
        "foe": (0, 2, -1, 1, True, True, False, True, False),
        "foepoint": (0, 2, -1, 1, True, True, False, False, False),
        "foefly": (1, 2, -1, 5, True, True, False, False, False),
        "foeshot": (1, 2, -1, 3, True, False, False, False, False),
        "foearc": (2, 2, 4, 3, True, True, False, False, False),
        "foeburst": (0, 2, -1, 1, False, True, False, False, True),
    }
    for row in read("bullets"):
        fire, camp, aim, anchor, turn, through, basic, attach, ground = moves[row["move"]]
        add(
            "BulletData",
            row["key"],
            Prefab=row["key"],
            Speed=float(row["speed"]),
            LifeTime=float(row["life"]),
            DamageMult=float(row["mult"]),
            KnockBack=float(row["push"]),
            KnockBackJumpAmount=round(float(row["push"]) * 0.4, 2),
            IsCircularKnockBack=False,
            Stun=float(row["stun"]),
            FireType=fire,
            TargetCamp=camp,
            AimingTargetType=aim,
            AnchorPoint=anchor,
            IsHoming=False,
            IsGround=ground,
            IsAttach=attach,
            IsInheriRotation=turn,
            IsInheriScale=False,
            ScaleMult=float(row["size"]),
            Penetration=through,
            IsHealBullet=False,
            IsBasicAttack=basic,
            Haptic=row["move"] in ("basic", "swing"),
            StartFx=row["start"],
            HitFx=row["hit"],
            StartSfx=row["startsfx"],
            HitSfx=row["hitsfx"],
            HitBullet="",
            DeadBullet=row["then"],
            PoolCapacity=4,
        )
    for row in read("effects"):
        for key in row["keys"].split():
            add(
                "EffectData",
                key,
                Prefab=key,
                LifeTime=float(row["life"]),
                PoolType=int(row["pool"]),
                PoolCapacity=int(row["capacity"]),
                AnchorPoint=int(row["anchor"]),
                IsAttach=row["attach"] == "yes",
                IsInheriRotation=row["turn"] == "yes",
                IsInheriScale=False,
                ScaleMult=1.0,
                RandOffsetXZ=float(row["spread"]),
                RandOffsetY=float(row["spread"]),
            )
    for line in open(os.path.join(HERE, "content", "sounds.txt"), encoding="utf-8"):
        for key in [] if line.startswith("#") else line.split():
            add("SoundData", key)
