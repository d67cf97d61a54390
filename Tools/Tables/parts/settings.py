"""Settings, and the states that developers can jump to."""
from balance import *
from rows import *


def settings():
    bosses = ",".join(row["boss"] for row in read("stages") if row["boss"])
    enemies = {row["key"]: row["id"] for row in tables["EnemyData"]}
    table = "ConfigData"
    for line in open(os.path.join(HERE, "content", "config.txt"), encoding="utf-8"):
        if line.strip() == "remote":
            table = "RemoteConfig"
        elif "|" in line and not line.startswith("#"):
            key, value = [cell.strip() for cell in line.split("|")]
            if value.startswith("{enemy:"):
                value = str(enemies[value[7:-1]])
            add(table, key, value=value.replace("{bosses}", bosses))
    presets = [
        ("After the first gate", 5, 6, 1, 2, 2),
        ("After the third gate", 13, 30, 1, 15, 4),
        ("Before the last boss", 55, 80, 4, 50, 7),
    ]
    for desc, level, power, grade, weapon, rarity in presets:
        row = dict(
            Desc=desc,
            LV_Player=level,
            LV_Power=power,
            LV_Cargo=min(power, 45),
            LV_MoveSpeed=min(power // 4, 20),
            LV_Hp=power,
            LV_Crit_Rate=power // 4,
            LV_AttackSpeed=power // 4,
            LV_Crit_Damage=power // 4,
            LV_HPRegen=power // 2,
            LV_DoubleAttack_Rate=power // 8,
            LV_TripleAttack_Rate=power // 10,
            Lv_Sp_Grade=grade,
        )
        caps = {int(r["option"]): [0] + [int(c) for c in r["caps"].split(",")] for r in read("special")}
        for name, option in dict(
            Power=1,
            Cargo=11,
            MoveSpeed=8,
            Hp=5,
            HPRegen=6,
            Crit_Rate=0,
            DoubleAttack_Rate=0,
            TripleAttack_Rate=0,
            LifeSteal=3,
            SkillCooldown=4,
            SkillDamage=12,
        ).items():
            row["Lv_Sp_" + name] = caps[option][grade - 1] if option else 0
        slots = 1 if level < 8 else 3 if level < 20 else 6
        for slot in range(1, 7):
            row["WeaponLevel_%d" % slot] = weapon if slot <= slots else 0
        for slot in range(1, 7):
            row["WeaponRarity_%d" % slot] = rarity if slot <= slots else 0
        add("MilestonePresetData", **row)
