"""The hero: his levels, abilities, special upgrades and costumes."""
from balance import *
from rows import *


def level_exp(level):
    if level == 2:
        return FIRST_LEVEL
    return 0 if level <= 1 else int(EXP_SCALE * level**EXP_CURVE + 0.5)


def strength_price(level):
    """What the next step of Strength costs somebody of that level."""
    strength = next(row for row in read("abilities") if row["title"] == "Strength")
    before, after = STRENGTHS[level // 10], STRENGTHS[min(level // 10 + 1, len(STRENGTHS) - 1)]
    return curve(float(strength["price"]), float(strength["rise"]), before + (after - before) * (level % 10) / 10 - 1)


def hero():
    for level in range(1, TOP_LEVEL + 1):
        add(
            "PlayerLevelData",
            Attack=nice(curve(HERO_ATTACK, HERO_ATTACK_GROWTH, level - 1)),
            Hp=nice(curve(HERO_HP, HERO_HP_GROWTH, level - 1)),
        )
        add("LevelUpData_Exp", RequireExp_Acc=level_exp(level))
        add("BalancingData_Currency", StandardGold=nice(gold_minute(level)), StandardGem=5)
    gold = 0
    for level in [3] + list(range(5, TOP_LEVEL + 1, 5)):
        big = level % 10 == 0
        step = strength_price(level) * (1.2 if big else 0.6)  # it buys one
        gold = max(gold_minute(level) * (3 if big else 2), step, gold * 1.1)  # and no gift is smaller than the one before
        gifts = [(GOLD, nice(gold)), (GEM, int(8 + 1.75 * level + 0.5))]
        if big:  # the key to a good box
            gifts.append((2002, level // 10) if level < 40 else (2003, level // 10 - 3))
        elif level >= 15:
            gifts.append((SCROLL, 5 + level))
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
            elif "x" in row["grow"]:
                first_gain, share = (float(n) for n in row["grow"][1:].split("x"))
                amount = int(effect + first_gain * (1 - share**step) / (1 - share) + 0.5)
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
            gold = SPECIAL_GOLD * float(row["share"]) * SPECIAL_GROWTH**level * SPECIAL_GRADE ** (grade - 1)
            add(
                "SpecialUpgradeLevelData",
                GradeLevel=grade,
                Level=level,
                UpgradeLevel=level,
                OptionType=option,
                RateAmount=(level + 1) * int(row["gain"]) if level else 0,  # the first step, for which he built the Workshop, is felt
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
            id=int(row["id"]),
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
