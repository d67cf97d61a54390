"""The shop, and gifts on the way."""
from balance import *
from rows import *


def shop():
    # What the phone's store sells stands in the code, with its price.
    store = re.findall(r'"\w+\.(con|non)\.usd\.(\w+)_([\d.]+)"', code("Framework/Telmar/IAP_v2/DataBase.cpp"))
    products = [name for _, name, _ in store]
    dollars = {name: float(money) for _, name, money in store}
    for kind, name, _ in store:
        add("IAPProduct", category={"con": "Consumable", "non": "Nonconsumable"}[kind], product_name=name)
    for category, (tab, title) in enumerate(
        [(1, "PACKS"), (1, "FOR THE ROAD"), (1, "PEACE AND QUIET"), (2, "WEAPON BOXES"), (3, "CRYSTALS"), (3, "GOLD"), (4, "MATERIALS")], 1
    ):
        # What comes for keys and gems stands in front of what costs money.
        add("ShopProductCategoryData", order=0 if title == "WEAPON BOXES" else category, tab_category=tab, title=title)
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
        add("IngameRVData", Group=1, Level=level, Currency_Type=GEM, Amount_Min=8, Amount_Max=14, Rand_Weight=40.0)
    for low, high, weights in GIFT_PLACES:
        add(
            "GiftChestSpawnData",
            MinLevel=low,
            MaxLevel=high,
            SpawnRate=700,
            RespawnTime=300,
            LifeTime=120,
            SpawnerIds=",".join(map(str, weights)),
            SpawnWeights=",".join(map(str, weights.values())),
        )
