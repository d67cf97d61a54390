"""Weapons, and the draws that bring them."""
from balance import *
from rows import *


def weapons():
    ids = members("Game/Types/SkillKeyType.h", "E_SkillKeyType")
    rarities = [name for name, number in members("Game/Types/WeaponTypes.h", "E_Rarity").items() if number]
    names = {row["category"]: row for row in read("weapon_names")}
    for row in read("weapons"):
        number_of(row["category"], names, "weapon_names.txt")
        number_of(row["skill"], ids, "Game/Types/SkillKeyType.h")
    options = [
        (1, "Damage", 3, 8),
        (2, "Lucky Force", 5, 15),
        (3, "Healing Hits", 0.2, 0.6),
        (4, "Skill Speed", 1, 3),
        (5, "Health", 3, 8),
        (6, "Recovery", 5, 15),
        (8, "Quick Feet", 1, 3),
        (9, "Lucky Blows", 0.5, 1.5),
        (10, "Quick Wrist", 1, 3),
        (11, "Cargo", 4, 12),
        (12, "Skill Damage", 4, 12),
    ]
    for number, row in enumerate(read("weapons"), 1):
        ranged = row["ranged"] == "yes"
        for rarity, label in enumerate(rarities, 1):
            own_skill = 2000 + number * 100 + rarity - 1  # from Fine on, if there is one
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
                MoveType=2 if ranged else 1,
                NextTierID=number * 1000 + rarity + 1 if rarity < 8 else 0,
                LevelUpBonusGroup=number,
                UpgradeGroup=1,
                SkillID_BA=ids[row["skill"]],
                SkillID_PSV=own_skill if own_skill in ids.values() else 1,
                AtkRange=float(row["range"]),
                AtkSpeed=float(row["speed"]),
                SplashAtkCount=1.0,  # each foe takes the whole blow, as from his hand
                IsRanged=ranged,
            )
        gift, size = row["gift"].split()
        option = next(o for o in options if o[0] == int(gift))
        for rarity in range(1, 9):
            add(
                "WeaponLevelUpBonusGroup",
                GroupID=number,
                Rarity=rarity,
                OptionType=option[0],
                PropertyName=option[1],
                Amount=round(float(size) / 100 * (0.5 + rarity / 8), 3),
            )
    for option, name, low, high in options:
        add("WeaponBonusOptionData", OptionType=option, PropertyName=name, MinValue=low, MaxValue=high)
    for rarity in range(1, 9):
        dps = WEAPON_DPS[rarity - 1]
        add(
            "BalancingData_Rarity",
            Rarity=rarity,
            MaxLevel=MAX_LEVELS[rarity - 1],
            WeaponDPSAdd=dps,
            WeaponDPSMult=0,
            WeaponDPS_LevelUpAdd=round(dps * LEVEL_SHARE, 2),
            BonusOptionCount=[0, 1, 1, 2, 3, 3, 3, 3][rarity - 1],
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
        [(GOLD, 100, 1, 17), (GEM, 100, 11, -1), (GEM, 200, 16, -1), (GEM, 250, 20, -1), (GEM, 500, 36, -1)], 1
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
