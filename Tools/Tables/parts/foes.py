"""Foes and where they come from."""
from balance import *
from rows import *


def foes():
    # type, then attitude when hit, near, in sight; anger in seconds, action and sight range, knock-back, gold pieces
    kinds = {
        "calm": (0, 3, 1, 1, 5, 2, 4, 1.0, 2),
        "wary": (0, 3, 3, 2, 6, 2.5, 5, 1.0, 2),
        "angry": (0, 3, 3, 3, 6, 4, 6, 1.0, 2),
        "shy": (0, 4, 1, 2, 5, 4, 6, 1.0, 2),
        "elite": (1, 3, 3, 2, -1, 4, 7, 0.3, 12),
        "boss": (2, 3, 3, 2, -1, 5, 9, 0.0, 30),
        "unique": (3, 3, 3, 2, 8, 3, 6, 0.5, 8),
        "fly": (4, 1, 1, 1, -1, 0, 0, 0.0, 2),
        "gold": (5, 4, 1, 1, 5, 0, 0, 0.0, 15),
        "special": (5, 3, 3, 2, -1, 5, 9, 0.0, 25),
    }
    skills = {row["key"] for row in read("enemy_skills")}
    for row in sorted(read("enemies"), key=lambda r: int(r["id"])):
        for skill in row["skills"].split(","):
            if skill not in skills:
                raise SystemExit("enemies.txt: %s has the skill %s, which enemy_skills.txt lacks" % (row["key"], skill))
        kind, hurt, near, sight, anger, act, see, push, pieces = kinds[row["kind"]]
        stage, drops = int(row["stage"]), [[int(n) for n in p] for p in pairs(row["items"])]
        drops += [[NONE, 0, 0]] * (2 - len(drops))
        gold = max(1, nice(FOE_GOLD[stage - 1] * float(row["gold"])))
        pieces = min(pieces, gold)
        heavy = pieces // 3 if kind else 0  # heaps and stacks make large drops readable
        reach, speed = float(row["reach"]), float(row["speed"])
        add(
            "EnemyData",
            row["key"],
            id=int(row["id"]),
            Name=row["name"],
            Level=int(GATES[stage - 1] + {1: 0.7, 2: 1, 3: 0.5, 5: 0.7}.get(kind, 0.2) * (GATES[stage] - GATES[stage - 1])),
            Rarity={1: 3, 2: 5, 3: 2, 5: 4}.get(kind, 1),
            EnemyType=kind,
            UnitSize=int(row["size"]),
            ThemeId=stage,
            MaxHp=nice(FOE_HP[stage - 1] * float(row["hp"])),
            MaxHp_DPSMult=float(row["dps"]),
            AttackPower=nice(FOE_ATTACK[stage - 1] * float(row["atk"])),
            AttackSpeed=float(row["rate"]),
            AttackRange=reach + 0.5,
            SightRange=see,
            ActionRange=act,
            BattleDistance=reach,
            MoveSpeed=speed,
            RetreatSpeed=speed if kind in (4, 5) else speed * 1.8,
            AngryTime=anger,
            FleeTime=5,
            knockBackApply=push,
            ActionAttitude=near,
            SightAttitude=sight,
            DamagedAttitude=hurt,
            FlockCount=1,
            IsCollection=True,
            DropGoldAmount=gold,
            DropGoldPieceCount=pieces,
            DropGoldT2_Count=heavy,
            DropGoldT3_Count=heavy // 2,
            DropAccountExpAmount=nice(FOE_EXP[stage - 1] * float(row["exp"])),
            DropItemType=drops[0][0],
            DropItemType2=drops[1][0],
            DropItemAmount=drops[0][1],
            DropItemAmount2=drops[1][1],
            DropItemPieceCount=drops[0][2],
            DropItemPieceCount2=drops[1][2],
            DeadFX="FX_Dead",
            SkillList=row["skills"],
            KillOnboardingEvent="",
            PoolCapacity=2 if kind else 6,
        )
    lone = {row["key"] for row in read("enemies") if row["kind"] not in ("calm", "wary", "angry", "shy", "fly", "unique")}
    asked = {row["param"] for row in read("quests") if row["group"] == "1"}
    for row in read("spawns"):
        add(
            "EnemySpawnGroupData",
            row["key"],
            id=int(row["id"]),
            RespawnCoolTime=float(row["wait"]),
            ShowRespawnCoolTime=row["enemy"] in lone & asked,  # whoever is asked for a great one sees when it comes back
            SpawnRange=3.0,
            RetreatRange=float(row["range"]),
            IsPatrol=row["patrol"] == "yes",
        )
