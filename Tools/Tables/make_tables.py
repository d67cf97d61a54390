#!/usr/bin/env python3
"""Writes every design table of the game into Assets/text/statics/.

Change a number below, or a line in content/, and run it again. Names, texts and single things stand in content/;
everything that follows a curve is computed here. Then run ./test, which proves the tables, and simulate.py.
"""
import json
import math
import os

# ---- the pace: what one stage has more than the one before
HP_STEP, ATTACK_STEP, GOLD_STEP, EXP_STEP = 3.9, 2.5, 3.1, 2.2
FOE_HP, FOE_ATTACK, FOE_GOLD, FOE_EXP = 22, 1.5, 3, 1  # a common foe of stage 1; content/enemies.txt holds multiples of it

# ---- the hero
TOP_LEVEL = 60
HERO_ATTACK, HERO_ATTACK_GROWTH = 10, 1.085  # at level 1; factor a level
HERO_HP, HERO_HP_GROWTH = 100, 1.075
EXP_SCALE, EXP_CURVE = 0.3, 3.8  # experience of level n: scale x (n to the power of curve)
HP_ABILITY, HP_ABILITY_GROWTH = 12, 1.075  # first step of the health ability; each further step is larger by the factor
SOUL_EVERY = 10  # every tenth step of Strength and Health also asks for souls

# ---- weapons
WEAPON_DPS, RARITY_STEP = 10, 1.8  # normal weapon at level 1; factor a rarity
LEVEL_SHARE = 0.08  # a weapon level adds this share of its first damage
MAX_LEVELS = [10, 15, 20, 25, 30, 40, 50, 60]  # by rarity
UPGRADE_GOLD, UPGRADE_GOLD_GROWTH = 60, 1.2  # price of a weapon's first level; factor a level
SKILL_TIER = 1.35  # a skill's next tier does this much more

# ---- smithy: draws that a level needs in all, and the odds (Normal to Exotic) in hundredths of a percent
SMITHY_DRAWS = [0, 8, 25, 60, 120, 200, 360, 580, 820, 1200]
SMITHY_ODDS = [
    [8000, 2000],
    [7000, 2600, 400],
    [6000, 3200, 800],
    [4800, 3800, 1300, 100],
    [3600, 4200, 1900, 300],
    [2400, 4400, 2600, 600],
    [1400, 4000, 3400, 1100, 100],
    [900, 3800, 3900, 1250, 150],
    [300, 3200, 4400, 1850, 250],
    [0, 2300, 4700, 2500, 450, 50],
]
SMITHY_SURE = [(0, 1), (1, 3), (2, 3), (1, 4), (2, 4), (4, 4), (1, 5), (2, 5), (4, 5), (1, 6)]  # so many of a rarity are certain
CHEST_ODDS = {21: [7000, 2600, 400], 22: [3000, 5000, 1800, 200], 23: [0, 3500, 4800, 1500, 200], 24: [0, 0, 5500, 3600, 800, 100]}
BOX_ODDS = {31: [3000, 5500, 1400, 100], 32: [0, 3000, 5400, 1500, 100], 33: [0, 0, 6200, 3000, 700, 100]}

# ---- buildings: price of the first improvement (gold, wood, stone) and its factor a level
HOME_LEVELS = 10
BONFIRE_PRICE, MILL_PRICE, QUARRY_PRICE, SMITHY_PRICE = (1000, 30, 30), (2500, 60, 0), (2500, 0, 60), (700, 20, 20)
PRICE_GROWTH, GOODS_GROWTH = 2.7, 1.6
BONFIRE_BONUS = 0  # attack and health that the fire's window promises a level. No code grants it yet, so it promises nothing.
STORE, STORE_GROWTH, STORE_HOURS = 40, 1.7, 4

# ---- special upgrades
SPECIAL_GOLD, SPECIAL_GROWTH, GRADE_GOLD, GRADE_GROWTH = 40000, 1.08, 400000, 2.5
GRADE_GIFTS = [("1 Damage", 0), ("1 Damage", 60), ("5 Health", 100), ("12 Skill damage", 150), ("1 Damage", 150)]

# ---- gifts of the road: minutes of fighting that an offer is worth, by level
SHOP_GOLD_MINUTES, VIDEO_GOLD_MINUTES, GIFT_GOLD_MINUTES = (8, 30, 110), 5, 3
KILLS_A_MINUTE = 12

HERE = os.path.dirname(os.path.abspath(__file__))
EVENTS = {
    "Build": 2,
    "Kill": 3,
    "Upgrade": 5,
    "Weapon_Get": 6,
    "Build_SpecificBuilding": 7,
    "Kill_SpecificEnemy": 8,
    "Collect_SpecificObject": 9,
    "GetTreasureBox": 10,
    "Kill_Elite": 13,
    "Weapon_Equip": 14,
    "OpenTreasureBox": 15,
    "EmptyCargo": 18,
    "UnlockWeaponSlot": 19,
    "Smithy_Gacha": 21,
    "Chest_SlotOpen": 22,
    "SubWeapon_Equip": 23,
    "Level_Reached": 24,
    "Upgrade_Reached": 26,
    "Weapon_Recycle": 27,
    "Weapon_LevelUp": 28,
    "Weapon_Level_Reached": 29,
    "Weapon_Merge": 31,
    "Weapon_BatchMerge": 32,
    "Build_SpecificBuilding_LevelUp": 1000,
    "Guide_AcquireTutoDagger": 2001,
    "AcquireGiftChest": 3001,
    "UpgradeSpecialStat": 4000,
    "PurchaseShopFirstChest": 4200,
    "PurchaseShopNovisChest": 4201,
    "PurchaseShopExpertChest": 4202,
    "PurchaseShopWarriorChest": 4203,
}
RARITIES = ["Normal", "Fine", "Rare", "Epic", "Legendary", "Ancient", "Mythic", "Exotic"]
CATEGORIES = ["Dagger", "Sword", "MorningStar", "CrossBow", "Gun", "Wand"]
GOLD, GEM, WOOD, ROCK, SCROLL, NONE = 0, 1, 10, 20, 301, -1
tables, keyed = {}, set()


# ---- tools


def read(name):
    """The rows of content/NAME.txt as dictionaries; texts stay texts."""
    rows, head = [], None
    for line in open(os.path.join(HERE, "content", name + ".txt"), encoding="utf-8"):
        if line.startswith("#") or "|" not in line:
            continue
        cells = [cell.strip() for cell in line.rstrip("\n").split("|")]
        if head is None:
            head = cells
        else:
            assert len(cells) == len(head), "%s.txt: %d cells instead of %d in: %s" % (name, len(cells), len(head), line.strip())
            rows.append(dict(zip(head, cells)))
    return rows


def nice(value):
    """Rounds to a number that reads well: two digits, three from 1000 on."""
    if value < 20:
        return int(value + 0.5)
    unit = 10 ** (int(math.log10(value)) - (1 if value < 1000 else 2))
    return int(value / unit + 0.5) * unit


def pairs(text):
    """ "0 20, 10 5" or "0 20 ; 10 5" as lists of words."""
    return [part.split() for part in text.replace(";", ",").split(",") if part.strip()]


def price(value):
    """A price that reads well."""
    return int(value / 5 + 0.5) * 5 if 20 <= value < 100 else nice(value)


def add(table, _key=None, **row):
    """Adds a row; ids count up unless given."""
    rows = tables.setdefault(table, [])
    if _key:
        keyed.add(table)
        row = dict({"id": row.pop("id", len(rows) + 1), "key": _key}, **row)
    else:
        row = dict({"id": row.pop("id", len(rows) + 1)}, **row)
    rows.append(row)


def cost(text):
    """ "1 400" as kind and amount; "minutes 5 3" as the gold of five minutes in stage 3."""
    words = text.split()
    return (GOLD, nice(float(words[1]) * minute(int(words[2])))) if words[0] == "minutes" else (int(words[0]), int(words[1]))


def curve(first, growth, n):
    return first * growth**n


# ---- heroes, abilities, levels


def level_exp(level):
    return 0 if level <= 1 else int(EXP_SCALE * level**EXP_CURVE + 0.5)


def stage_of_level(level):
    """The stage in which players reach a level, with fractions: the gates open at these levels."""
    gates = [1, 4, 7, 11, 18, 30, 55]
    for i in range(6):
        if level <= gates[i + 1]:
            return 1 + i + (level - gates[i]) / (gates[i + 1] - gates[i])
    return 7


def minute(stage):
    """Gold that a minute of fighting earns in a stage; prices are told in such minutes."""
    return KILLS_A_MINUTE * 1.3 * FOE_GOLD * GOLD_STEP ** (stage - 1)


def gold_minute(level):
    return minute(min(stage_of_level(level), 6.5))


def hero():
    for level in range(1, TOP_LEVEL + 1):
        add(
            "PlayerLevelData",
            Attack=nice(curve(HERO_ATTACK, HERO_ATTACK_GROWTH, level - 1)),
            Hp=nice(curve(HERO_HP, HERO_HP_GROWTH, level - 1)),
        )
        add("LevelUpData_Exp", RequireExp_Acc=level_exp(level))
        add("BalancingData_Currency", StandardGold=nice(gold_minute(level)), StandardGem=5)
    for level in [3] + list(range(5, TOP_LEVEL + 1, 5)):
        big = level % 10 == 0
        gifts = [(GOLD, nice(gold_minute(level) * (3 if big else 2))), (GEM, 20 + 2 * level if big else 10 + level)]
        gifts += [(SCROLL, 5 + level)] if level >= 15 else []
        for kind, amount in gifts:
            add("LevelUpRewardData", level=level, reward_type=kind, amount=amount, multiplier=2, isBigReward=big)
    add("LevelUpRVData", Level=5, Currency_Type=GEM, Amount=10)


def abilities():
    souls = [201, 202, 203, 204, 205]
    for row in read("abilities"):
        ability, first, last = int(row["id"]), int(row["first"]), int(row["last"])
        add("AbilityListElementInfo", id=ability, Title=row["title"], Desc=row["desc"], IconName=row["icon"])
        lock = [int(x) for x in row["lock"].split()] or [0, 0]
        effect = float(row["effect"])
        for level in range(first, last + 1):
            step, soul = level - first, level % SOUL_EVERY == 0 and level >= 2 * SOUL_EVERY and row["soul"]
            if row["grow"] == "Hp":
                amount = nice(HP_ABILITY * (HP_ABILITY_GROWTH**step - 1) / (HP_ABILITY_GROWTH - 1))
            elif row["grow"][0] == "x":
                amount = nice(effect * float(row["grow"][1:]) ** step)
            else:
                amount = int(effect + float(row["grow"][1:]) * step + 0.5)
            if tables.get("AbilityLevelUpCostInfo") and step:
                previous = tables["AbilityLevelUpCostInfo"][-1]["EffectAmount"]
                amount = max(amount, previous + 1)  # every step shows a gain
            tier = min(max(level // SOUL_EVERY - 2, 0), 4)
            add(
                "AbilityLevelUpCostInfo",
                AbilityType=ability,
                CurLevel=level,
                EffectAmount=amount,
                Cost1_Type=GOLD,
                Cost1_Amount=price(curve(float(row["price"]), float(row["rise"]), step)),
                Cost2_Type=souls[tier] if soul else NONE,
                Cost2_Amount=2 if soul else 0,
                Cost3_Type=NONE,
                Cost3_Amount=0,
                LockCondType=lock[0],
                LockCondLevel=lock[1],
            )


def special_upgrades():
    for row in read("special"):
        option, caps, soul = int(row["option"]), [int(c) for c in row["caps"].split(",")], int(row["soul"])
        add(
            "SpecialUpgradeTypeData",
            OptionType=option,
            Title=row["title"],
            Description=row["desc"],
            IconName=row["icon"],
            MaxLevelDatas=row["caps"],
        )
        for level in range(caps[-1] + 1):
            grade = next((g + 1 for g, cap in enumerate(caps) if level < cap), 5)
            gold = SPECIAL_GOLD * float(row["share"]) * SPECIAL_GROWTH**level * 1.5 ** (grade - 1)
            add(
                "SpecialUpgradeLevelData",
                GradeLevel=grade,
                Level=level,
                UpgradeLevel=level,
                OptionType=option,
                RateAmount=level * int(row["gain"]),
                Cost1_Type=GOLD,
                Cost1_Amount=price(gold),
                Cost2_Type=soul,
                Cost2_Amount=1 + level // 6,
                Cost3_Type=NONE,
                Cost3_Amount=0,
            )
    for grade, (gift, amount) in enumerate(GRADE_GIFTS, 1):
        option, name = gift.split(" ", 1)
        add(
            "SpecialUpgradeGradeData",
            UpgradeType1=int(option),
            UpgradeAmount1=amount,
            UpgradeName1=name,
            UpgradeType2=5,
            UpgradeAmount2=0,
            UpgradeName2="Health",
            Cost1_Type=GOLD,
            Cost1_Amount=nice(curve(GRADE_GOLD, GRADE_GROWTH, grade - 1)) if grade < 5 else 0,
            Cost2_Type=200 + grade,
            Cost2_Amount=10 * grade if grade < 5 else 0,
            CenterFx="" if grade < 3 else "Fx_Grade%d_Center" % grade,
            GroundFx="" if grade < 2 else "Fx_Grade%d_Ground" % grade,
            MainWeaponFx="" if grade < 4 else "Fx_Grade%d_Weapon" % grade,
            SubWeaponFx="" if grade < 5 else "Fx_Grade5_Sub",
        )


# ---- weapons and draws


def weapons():
    ids = skill_ids()
    names = {row["category"]: row for row in read("weapon_names")}
    options = [
        (1, "Damage", 3, 8),
        (2, "Lucky Force", 5, 15),
        (3, "Healing hits", 0.2, 0.6),
        (4, "Skill speed", 1, 3),
        (5, "Health", 3, 8),
        (6, "Recovery", 5, 15),
        (8, "Quick Feet", 1, 3),
        (9, "Lucky Blows", 0.5, 1.5),
        (10, "Quick Wrist", 1, 3),
        (11, "Cargo", 4, 12),
        (12, "Skill damage", 4, 12),
    ]
    group_gifts = [1, 5, 2, 9, 10, 12]  # what each category's weapons give on the way up
    for number, row in enumerate(read("weapons"), 1):
        for rarity, label in enumerate(RARITIES, 1):
            add(
                "WeaponData",
                id=number * 1000 + rarity,
                Name=names[row["category"]][label],
                IconSprite="%s_%d" % (row["category"], rarity),
                Prefab="%s_%d" % (row["category"], rarity),
                Prefab_AltHand="%s_%d_Alt" % (row["category"], rarity) if row["althand"] else "",
                FireBullet=row["bullet"],
                FireFX=row["firefx"],
                FireSFX=row["firesfx"],
                StartFX=row["startfx"],
                HitFX=row["hitfx"],
                Rarity=rarity,
                Category=number,
                MoveType=2 if number >= 4 else 1,
                NextTierID=number * 1000 + rarity + 1 if rarity < 8 else 0,
                LevelUpBonusGroup=number,
                UpgradeGroup=1,
                SkillID_BA=ids[row["skill"]],
                SkillID_PSV=1 if rarity == 1 else 2000 + number * 100 + rarity - 1,
                AtkRange=float(row["range"]),
                AtkSpeed=float(row["speed"]),
                SplashAtkCount=float(row["splash"]),
                IsRanged=number >= 4,
            )
        for rarity in range(1, 9):
            option = next(o for o in options if o[0] == group_gifts[number - 1])
            add(
                "WeaponLevelUpBonusGroup",
                GroupID=number,
                Rarity=rarity,
                OptionType=option[0],
                PropertyName=option[1],
                Amount=round(option[3] / 100 * (0.5 + rarity / 8), 3),
            )
    for option, name, low, high in options:
        add("WeaponBonusOptionData", OptionType=option, PropertyName=name, MinValue=low, MaxValue=high)
    for rarity in range(1, 9):
        dps = nice(curve(WEAPON_DPS, RARITY_STEP, rarity - 1))
        add(
            "BalancingData_Rarity",
            Rarity=rarity,
            MaxLevel=MAX_LEVELS[rarity - 1],
            WeaponDPSAdd=dps,
            WeaponDPSMult=0,
            WeaponDPS_LevelUpAdd=round(dps * LEVEL_SHARE, 2),
            BonusOptionCount=[0, 1, 1, 2, 2, 3, 3, 3][rarity - 1],
            SellType1=GOLD,
            SellAmount1=nice(20 * 3 ** (rarity - 1)),
            SellScrollType=SCROLL,
            SellScrollAmount=nice(2 ** (rarity - 1)),
        )
        add("WeaponRandomDPSRange", MaxCount=10, SingleRange=0.1, TotalRange=0.1)
    for level in range(1, MAX_LEVELS[-1] + 1):
        add("WeaponLevelDPSData", DPS=level)
        add("WeaponLevelUpGoldCostData", CostItemType=GOLD, RequireAmount=price(curve(UPGRADE_GOLD, UPGRADE_GOLD_GROWTH, level - 1)))
        add("WeaponLevelUpScrollCostData", CostItemType=SCROLL, RequireAmount=1 + level // 4 + level * level // 300)
    for slot, (kind, amount, level, quest) in enumerate(
        [(GOLD, 100, 1, 17), (GEM, 100, 11, -1), (GEM, 250, 18, -1), (GEM, 500, 27, -1), (GEM, 800, 38, -1)], 1
    ):
        add("SubWeaponUnlockCostData", id=slot, RequireType=kind, RequireCost=amount, RequireLevel=level, RequireQuestId=quest)


def draws():
    def rates(group, odds):
        for rarity, rate in enumerate(odds, 1):
            if rate:
                add("GachaRateData", Group=group, Rarity=rarity, Rate=rate)

    def reward(group, bundle, kind, param, low, high, rate=100):
        add(
            "RewardGroupData",
            Group=group,
            BundleGroup=bundle,
            Rate=rate,
            RewardType=kind,
            RewardParam=param,
            RewardCount_Min=low,
            RewardCount_Max=high,
        )

    for level, odds in enumerate(SMITHY_ODDS, 1):
        sure, rarity = SMITHY_SURE[level - 1]
        rates(level, odds)
        reward(1000 + level, 1, 4, level, 1, 2)
        add(
            "LevelUpData_Smithy",
            RequireExp_Acc=SMITHY_DRAWS[level - 1],
            GachaRateGroup=level,
            RewardGroup=1000 + level,
            Insure_Count=sure,
            Insure_Rarity=rarity,
            CostType=GEM,
            CostValue=10,
        )
    for group, odds in sorted({**CHEST_ODDS, **BOX_ODDS}.items()):
        rates(group, odds)
    for row in read("chests"):
        number = int(row["id"])
        add(
            "ChestData",
            Name=row["name"],
            PrefabName=row["prefab"],
            RevealTimeSec=int(row["open"]),
            RewardGroupId=number,
            RateGroupId=int(row["rates"]),
        )
        reward(number, 1, 4, int(row["rates"]), 1, 2)
        for bundle, kind in enumerate(["gems", "scrolls"], 2):
            low, high = row[kind].split("-")
            reward(number, bundle, 1, GEM if kind == "gems" else SCROLL, int(low), int(high))
        if row["extra"]:
            kind, amount = row["extra"].split()
            reward(number, 4, 1, int(kind), *[int(n) for n in amount.split("-")])
    for box, (group, kind, rate, epic, legend) in enumerate([(10003, 2, 33, 10, 40), (10002, 1, 32, 20, 0), (10001, 0, 31, 0, 0)], 1):
        reward(group, 1, 4, rate, 1, 2)
        add("WeaponBoxData", box_type=kind, gacha_rate_group_id=group, pity_count_epic=epic, pity_count_legendary=legend)
    add("GachaForceData", GachaType=1, GachaType_Next=1, RewardType=2, RewardParam=1001, RewardCount=1)


# ---- skills, bullets, effects, sounds


def skill_ids():
    """Every skill key with its number; weapon skills are numbered in the order of the weapons' rarities."""
    enemy = [
        101,
        102,
        103,
        104,
        1101,
        1102,
        1103,
        1201,
        1202,
        1203,
        1204,
        1301,
        1302,
        1303,
        1304,
        1401,
        1402,
        1403,
        1404,
        1501,
        1502,
        1503,
        1504,
        1601,
        1602,
        1603,
    ]
    ids = {"SK_None": 1, "SK_BA_Sword": 2, "SK_BA_Dagger": 3, "SK_BA_MorningStar": 4, "SK_BA_Gun": 5, "SK_BA_CrossBow": 6, "SK_BA_Wand": 7}
    ids.update({row["key"]: number for row, number in zip(read("enemy_skills"), enemy)})
    keys = {
        "2101": "Stings",
        "2102": "NailDrop",
        "2103": "Spinner",
        "2201": "RoundBash",
        "2202": "Tentacle",
        "2203": "SwordDrop",
        "2301": "TripleGroundExpl",
        "2302": "Logrolling",
        "2303": "CactusTremble",
        "2401": "PiercingArrow",
        "2402": "BatFire",
        "2404": "SkullFire",
        "2501": "ShotGun",
        "2502": "MagmaFire",
        "2504": "DragonBreath",
        "2601": "BigFireBall",
        "2602": "IcyRoad",
        "2604": "ElectricField",
    }
    for row in read("skills"):
        for tier, number in enumerate(row["ids"].split(","), 1):
            ids["SK_" + keys[row["ids"][:4]] + ("" if tier == 1 else "_%d" % tier)] = int(number)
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
            number >= 4,
            crit="BA_%s_Crit" % row["category"],
            variations=3,
        )
    for row in read("skills"):
        for tier, number in enumerate(int(n) for n in row["ids"].split(",")):
            skill(
                number,
                row["name"] + ["", " II", " III"][tier],
                row["desc"],
                row["clip"],
                int(row["hits"]),
                1,
                number // 100 - 20,
                number % 100 + 1,
                float(row["cool"]),
                float(row["range"]),
                round(float(row["total"]) * SKILL_TIER**tier, 2),
                False,
                number >= 2400,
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
            ScaleMult=1.0,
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


# ---- foes


def foes():
    # type, then attitude when hit, near, in sight; anger in seconds, action and sight range, knock-back, gold pieces
    kinds = {
        "calm": (0, 3, 1, 1, 5, 2, 4, 1.0, 2),
        "wary": (0, 3, 3, 2, 6, 2.5, 5, 1.0, 2),
        "angry": (0, 3, 3, 3, 6, 4, 6, 1.0, 2),
        "elite": (1, 3, 3, 2, -1, 4, 7, 0.3, 12),
        "boss": (2, 3, 3, 2, -1, 5, 9, 0.0, 30),
        "unique": (3, 3, 3, 2, 8, 3, 6, 0.5, 8),
        "fly": (4, 1, 1, 1, -1, 0, 0, 0.0, 2),
        "gold": (5, 4, 1, 1, 5, 0, 0, 0.0, 15),
        "special": (5, 3, 3, 2, -1, 5, 9, 0.0, 25),
    }
    for row in read("enemies"):
        kind, hurt, near, sight, anger, act, see, push, pieces = kinds[row["kind"]]
        stage, drops = int(row["stage"]), [[int(n) for n in p] for p in pairs(row["items"])]
        drops += [[NONE, 0, 0]] * (2 - len(drops))
        gold = max(1, nice(FOE_GOLD * GOLD_STEP ** (stage - 1) * float(row["gold"])))
        pieces = min(pieces, gold)
        heavy = pieces // 3 if kind else 0  # heaps and stacks make large drops readable
        reach, speed = float(row["reach"]), float(row["speed"])
        add(
            "EnemyData",
            row["key"],
            id=int(row["id"]),
            Name=row["name"],
            Level=[1, 5, 8, 13, 20, 32][stage - 1] + {1: 2, 2: 4, 3: 1, 5: 3}.get(kind, 0),
            Rarity={1: 3, 2: 5, 3: 2, 5: 4}.get(kind, 1),
            EnemyType=kind,
            UnitSize=int(row["size"]),
            ThemeId=stage,
            MaxHp=nice(FOE_HP * HP_STEP ** (stage - 1) * float(row["hp"])),
            MaxHp_DPSMult=float(row["dps"]),
            AttackPower=nice(FOE_ATTACK * ATTACK_STEP ** (stage - 1) * float(row["atk"])),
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
            DropAccountExpAmount=nice(FOE_EXP * EXP_STEP ** (stage - 1) * float(row["exp"])),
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
    for row in read("spawns"):
        add(
            "EnemySpawnGroupData",
            row["key"],
            id=int(row["id"]),
            RespawnCoolTime=float(row["wait"]),
            ShowRespawnCoolTime=row["key"].endswith("_Boss"),
            SpawnRange=3.0,
            RetreatRange=float(row["range"]),
            IsPatrol=row["patrol"] == "yes",
        )


# ---- the world: buildings, chests, stages, quests


def buildings():
    def step(first, level, kinds=(GOLD, WOOD, ROCK)):
        parts = [
            (kind, price(amount * (PRICE_GROWTH if kind == GOLD else GOODS_GROWTH) ** (level - 1)))
            for kind, amount in zip(kinds, first)
            if amount
        ]
        return {"UpgradeCostTypes": ",".join(str(k) for k, _ in parts), "UpgradeCostAmounts": ",".join(str(a) for _, a in parts)}

    for row in read("buildings"):
        parts = [(GOLD, price(float(row["minutes"]) * minute(int(row["stage"])))), (WOOD, int(row["wood"])), (ROCK, int(row["stone"]))]
        add(
            "BuildingData",
            row["key"],
            id=int(row["id"]),
            Name=row["name"],
            Icon="Icon_" + row["key"],
            BuildCostType=",".join(str(kind) for kind, amount in parts if amount),
            BuildCostAmount=",".join(str(amount) for _, amount in parts if amount),
        )
    for level in range(1, HOME_LEVELS + 1):
        look = (level + 2) // 3  # four looks for ten levels
        add(
            "BuildingBonFireData",
            PrefabName="Bonfire_%d" % look,
            IncreaseRateAttack=BONFIRE_BONUS * level,
            IncreaseRateHp=BONFIRE_BONUS * level,
            **step(BONFIRE_PRICE, level)
        )
        add(
            "BuildingSmithyData",
            PrefabName="Smithy_%d" % look,
            GachaRateGroup=level,
            RequireExp_Acc=SMITHY_DRAWS[level - 1],
            **step(SMITHY_PRICE, level)
        )
        for table, name, nature, first in (
            ("BuildingLumberMillData", "LumberMill", "Trees", MILL_PRICE),
            ("BuildingStoneHouseData", "Quarry", "Rocks", QUARRY_PRICE),
        ):
            add(
                table,
                PrefabName="%s_%d" % (name, look),
                BuildingCargo=nice(STORE * STORE_GROWTH ** (level - 1)),
                WorkerCargo=3 + level,
                WorkerCount=2 + level // 3,
                FillMaxTime=STORE_HOURS * 3600,
                LimitBonfireLevel=level,
                NaturePrefabName="%s_%d" % (nature, look),
                **step(first, level)
            )
    # One level only: chest slots are bought with gems, and a second level would sell nothing.
    add("BuildingChestStoreData", PrefabName="ChestHouse_1", LimitBonfireLevel=1, UnlockCount=1, **step(BONFIRE_PRICE, 1))
    for level in range(1, 6):
        add("ChestSlotUnlockCostData", CostType=GEM, CostAmount=[0, 20, 150, 500, 1500][level - 1], BuildingName="ChestHouse_%d" % level)
    opener = 0
    for row in read("stages"):
        add("StageData", id=int(row["id"]), Name=row["name"], UnlockCondEnemyID=opener)
        opener = next((foe["id"] for foe in tables["EnemyData"] if foe["key"] == row["boss"]), 0)
        if row["chests"]:
            add(
                "ChestSpawnerData",
                "Chest_Stage" + row["id"],
                id=100 + int(row["id"]),
                RespawnCoolTimeSec=int(row["wait"]),
                ChestRespawnOrder=row["chests"],
            )


def quests():
    names = {row["key"]: row["id"] for table in ("EnemyData", "BuildingData") for row in tables[table]}
    for row in sorted(read("quests"), key=lambda r: int(r["id"])):
        stage, (what, amount) = int(row["stage"]), row["reward"].split()
        scale = {"gold": FOE_GOLD * GOLD_STEP ** (stage - 1), "exp": FOE_EXP * EXP_STEP ** (stage - 1)}.get(what, 1)
        add(
            "QuestData",
            id=int(row["id"]),
            GroupId=int(row["group"]),
            Quest_Type={"0": 3, "1": 1, "2": 2}[row["group"]],
            Condition_Type=EVENTS[row["event"]],
            Condition_Param=names.get(row["param"]) or int(row["param"]),
            Condition_Value=int(row["count"]),
            Accumulate=row["all"] == "yes",
            ImmediatelyComplete=row["now"] == "yes",
            Reward_Type=3 if what == "exp" else 1,
            Reward_Param={"gold": GOLD, "exp": 2}.get(what) if what in ("gold", "exp") else int(what),
            Reward_Value=max(1, nice(int(amount) * scale)),
            Title=row["title"],
            Desc=row["desc"],
            StartOnboarding=row["start"],
            CondFinishedOnboarding=row["done"],
        )
    add("NpcData", Name="The Gatekeeper", QuestGroupId=0)
    add("NpcData", Name="Miss Thimble", QuestGroupId=2)


def items_and_costumes():
    for row in read("items"):
        add(
            "StackableItemData",
            Type=int(row["kind"]),
            Name=row["name"],
            Desc=row["desc"],
            PackageIcon=row["key"],
            IsScroll=300 < int(row["kind"]) < 309,
        )
    for row in read("costumes"):
        kind, amount = cost(row["price"])
        add(
            "CostumeData",
            Name=row["name"],
            Prefab=row["prefab"],
            IconSprite=row["prefab"],
            Rarity=int(row["rarity"]),
            OptionType=int(row["option"]),
            OptionValue=float(row["value"]),
            OptionName=row["label"] and row["label"] + " ",
            Cost_Type=kind,
            Cost_Amount=amount,
            SkillID_BA=3,
            SkillID_PSV=1,
        )


# ---- shop, gifts, settings


def shop():
    products = [
        "lgpack1",
        "lgpack12",
        "lgpack13",
        "lgpack2",
        "lgpack22",
        "lgpack23",
        "starterpack",
        "noads2",
        "gem1",
        "gem2",
        "gem3",
        "gem4",
        "gem5",
    ]
    dollars = dict(zip(products, [29.99] * 6 + [1.99, 4.99, 1.99, 5.99, 19.99, 49.99, 99.99]))
    for name in products:
        add("IAPProduct", category="Consumable" if name.startswith("gem") else "Nonconsumable", product_name=name)
    for category, (tab, title) in enumerate(
        [(1, "PACKS"), (1, "FOR THE ROAD"), (1, "PEACE AND QUIET"), (2, "WEAPON BOXES"), (3, "CRYSTALS"), (4, "GOLD"), (4, "FOR THE SMITH")], 1
    ):
        add("ShopProductCategoryData", order=category, tab_category=tab, title=title)
    worth = {3: 1, 1: 0.3, 301: 0.5, 2001: 10, 2002: 40, 2003: 90}  # in crystals, by the shop's own prices
    order = {}
    for row in read("shop"):
        number = int(row["id"])
        order[row["category"]] = order.get(row["category"], 0) + 1
        value, paid = 0, 0
        for priority, parts in enumerate(pairs(row["costs"]), 1):
            if parts[0] in ("free", "ads"):
                values = (2, {"free": 1, "ads": 2}[parts[0]], 0, int(parts[1]))
            elif parts[0].startswith("cash"):
                values, paid = (2, 3, products.index(parts[1]) + 1, -1 if parts[0] == "cash*" else 1), dollars[parts[1]]
            else:
                values = (1, int(parts[0]), int(parts[1]), 0)
            add(
                "ShopProductCostData",
                group_id=number,
                cost_type=values[0],
                cost_param=values[1],
                cost_value=values[2],
                max_purchase_count=values[3],
                priority=priority,
            )
        for parts in pairs(row["rewards"]):
            if parts[0] == "noads":
                values = (4, 0, 1, 0)
            elif parts[0] in ("box", "weapon"):
                values = ({"weapon": 2, "box": 3}[parts[0]], int(parts[1]), int((parts + ["1"])[2]), 0)
                value += 500 if parts[0] == "weapon" else 0
            elif parts[1] == "level":
                values = (1, int(parts[0]), 0, int(parts[2]))
            else:
                values = (1, int(parts[0]), int(parts[1]), 0)
                value += worth.get(int(parts[0]), 0) * int(parts[1])
            add(
                "ShopProductRewardData",
                group_id=number,
                reward_type=values[0],
                item_id=values[1],
                amount=values[2],
                dynamic_reward=values[3],
            )
        extra = (
            int(value / (paid * 47.5) * 10 - 10) * 10 if row["category"] in "12" else 0
        )  # over the same money in loose crystals (950 for 19.99)
        add(
            "ShopProductData",
            id=number,
            category_id=int(row["category"]),
            cost_group_id=number,
            reward_group_id=number,
            order_in_category=order[row["category"]],
            extra_value_percentage=extra,
            enable=True,
            title=row["title"],
            description=row["desc"],
            icon=row["icon"],
            prefab=row["prefab"],
        )
    tables["ShopProductData"].sort(key=lambda r: r["id"])


def gifts():
    for level in range(1, TOP_LEVEL + 1):
        gold = gold_minute(level)
        add(
            "ShopDynamicReward",
            level=level,
            stackable_type=GOLD,
            **{"amount%d" % i: nice(gold * m) for i, m in enumerate(SHOP_GOLD_MINUTES, 1)}
        )
        add(
            "GiftChestData",
            level=level,
            currency_type=GOLD,
            amount=nice(gold * GIFT_GOLD_MINUTES),
            rv_amount=2 * nice(gold * GIFT_GOLD_MINUTES),
        )
        add("GiftChestData", level=level, currency_type=GEM, amount=5 + level // 5, rv_amount=2 * (5 + level // 5))
        add(
            "IngameRVData",
            Group=1,
            Level=level,
            Currency_Type=GOLD,
            Amount_Min=nice(gold * VIDEO_GOLD_MINUTES),
            Amount_Max=nice(gold * VIDEO_GOLD_MINUTES * 1.4),
            Rand_Weight=60.0,
        )
        add("IngameRVData", Group=1, Level=level, Currency_Type=GEM, Amount_Min=10, Amount_Max=20, Rand_Weight=40.0)
    for low, high, points in (
        (1, 7, "1001,1002,1003"),
        (8, 12, "1002,1003,1004"),
        (13, 20, "1003,1004,1005"),
        (21, 33, "1004,1005,1006"),
        (34, TOP_LEVEL, "1005,1006,1007"),
    ):
        add(
            "GiftChestSpawnData",
            MinLevel=low,
            MaxLevel=high,
            SpawnRate=700,
            RespawnTime=240,
            LifeTime=120,
            SpawnerIds=points,
            SpawnWeights="1,2,3",
        )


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


def write():
    folder = os.path.join(HERE, "..", "..", "Assets", "text", "statics")
    os.makedirs(folder, exist_ok=True)
    names = sorted(tables)
    for name in names:
        head = {"key": 1} if name in ("ConfigData", "RemoteConfig") else {"id": 1, "key": 1} if name in keyed else {"id": 1}
        lines = [json.dumps(row, ensure_ascii=False) for row in [head] + tables[name]]
        with open(os.path.join(folder, name + "_1.json"), "w", encoding="utf-8") as file:
            file.write("[\n" + ",\n".join(lines) + "\n]\n")
    with open(os.path.join(folder, "versions.json"), "w", encoding="utf-8") as file:
        file.write("{\n" + ",\n".join('"%s": 1' % name for name in names) + "\n}\n")
    print("%d tables, %d rows" % (len(names), sum(len(rows) for rows in tables.values())))


def main():
    for part in (
        hero,
        abilities,
        special_upgrades,
        weapons,
        draws,
        skills,
        bullets_effects_sounds,
        foes,
        buildings,
        quests,
        items_and_costumes,
        shop,
        gifts,
        settings,
    ):
        part()
    write()


if __name__ == "__main__":
    main()
