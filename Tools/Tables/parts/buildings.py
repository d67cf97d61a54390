"""Buildings, their levels, and the stages."""
from balance import *
from rows import *


def buildings():
    def step(first, level, kinds=(GOLD, WOOD, ROCK)):
        parts = [
            (kind, price(amount * (PRICE_GROWTH if kind == GOLD else GOODS_GROWTH) ** (level - 1)))
            for kind, amount in zip(kinds, first)
            if amount
        ]
        return {"UpgradeCostTypes": ",".join(str(k) for k, _ in parts), "UpgradeCostAmounts": ",".join(str(a) for _, a in parts)}

    def fire(table, level):
        """The bonfire's level that lets a storehouse come to this one: from the third on each opens two levels of one of them, in turns."""
        if level < 3:
            return level
        return (level - 1) // 2 * 2 + 1 if table == "BuildingLumberMillData" else level // 2 * 2

    for row in read("buildings"):
        parts = [(GOLD, price(float(row["minutes"]) * minute(int(row["stage"])))), (WOOD, int(row["wood"])), (ROCK, int(row["stone"]))]
        add(
            "BuildingData",
            row["key"],
            id=int(row["id"]),
            Name=row["name"],
            Use=row["use"],
            Icon="Icon_" + row["key"],
            BuildCostType=",".join(str(kind) for kind, amount in parts if amount),
            BuildCostAmount=",".join(str(amount) for _, amount in parts if amount),
        )
    for level in range(1, HOME_LEVELS + 1):
        look = (level + 4) // 3  # four looks for ten levels, the second one with the first upgrade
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
        for table, name, nature, _, first in STOREHOUSES.values():
            add(
                table,
                PrefabName="%s_%d" % (name, look),
                BuildingCargo=nice(STORE * STORE_GROWTH ** (level - 1)),
                WorkerCargo=3 + level,
                WorkerCount=2 + level // 3,
                FillMaxTime=STORE_HOURS * 3600,
                LimitBonfireLevel=fire(table, level),
                NaturePrefabName="%s_%d" % (nature, look),
                **step(first, level)
            )
    # One level only: chest slots are bought with gems, and a second level would sell nothing.
    add("BuildingChestStoreData", PrefabName="ChestHouse_1", LimitBonfireLevel=1, UnlockCount=1, **step(BONFIRE_PRICE, 1))
    for level in range(1, 6):
        add("ChestSlotUnlockCostData", CostType=GEM, CostAmount=[0, 20, 90, 120, 500][level - 1], BuildingName="ChestHouse_%d" % level)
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
