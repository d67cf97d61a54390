"""The numbers that the game's curves follow. Single things and texts stand in content/."""

# ---- the pace: a common foe of each land; content/enemies.txt holds multiples of it
FOE_HP = [22, 86, 335, 1300, 15000, 100000]
FOE_ATTACK = [1.5, 3.75, 9.4, 23.4, 120, 350]
FOE_GOLD = [3, 9.3, 29, 89, 520, 1070]
FOE_EXP = [1, 2.2, 4.8, 13, 65, 175]

# ---- the hero
TOP_LEVEL = 60
HERO_ATTACK, HERO_ATTACK_GROWTH = 10, 1.085  # at level 1; factor a level
HERO_HP, HERO_HP_GROWTH = 100, 1.075
EXP_SCALE, EXP_CURVE = 0.3, 3.8  # experience of level n: scale x (n to the power of curve)
FIRST_LEVEL = 7  # of level 2: more than the first blobs give, which would fill the bar to its brim; the bonfire's reward goes beyond it
HP_ABILITY, HP_ABILITY_GROWTH = 12, 1.075  # first step of the health ability; each further step is larger by the factor
STRENGTHS = [1, 25, 37, 50, 58, 64, 70]  # the level of Strength that players have at level 1, 10, 20 ... 60
SOUL_EVERY = 10  # every tenth step of Strength and Health also asks for souls

# ---- weapons
WEAPON_DPS = [10, 18, 32, 62, 130, 255, 470, 900]  # by rarity, at level 1: a step has to be felt while others fight beside it
LEVEL_SHARE = 0.1  # a weapon level adds this share of its first damage
MAX_LEVELS = [10, 15, 20, 25, 30, 40, 50, 60]  # by rarity
UPGRADE_GOLD, UPGRADE_GOLD_GROWTH = 60, 1.14  # price of a weapon's first level; factor a level
SKILL_TIER = 1.35  # a skill's next tier does this much more

# ---- smithy: draws that a level needs in all, and the odds (Normal to Exotic) in hundredths of a percent
SMITHY_DRAWS = [0, 8, 25, 60, 115, 180, 230, 420, 600, 1000]
SMITHY_ODDS = [
    [8000, 2000],
    [6000, 3400, 600],
    [5000, 3900, 1100],
    [4800, 3800, 1300, 100],
    [3600, 4200, 1900, 300],
    [2400, 4400, 2600, 600],
    [1400, 4000, 3400, 1100, 100],
    [900, 3800, 3900, 1250, 150],
    [300, 3200, 4400, 1850, 250],
    [0, 2300, 4700, 2500, 450, 50],
]
SMITHY_SURE = [(0, 1), (1, 3), (2, 3), (1, 4), (2, 4), (4, 4), (1, 5), (2, 5), (4, 5), (1, 6)]  # so many of a rarity are certain
CHEST_ODDS = {21: [7000, 2600, 400], 22: [0, 6700, 3000, 300], 23: [0, 0, 7000, 2700, 300], 24: [0, 0, 5500, 3600, 800, 100]}
BOX_ODDS = {31: [0, 8200, 1700, 100], 32: [0, 0, 8200, 1700, 100], 33: [0, 0, 6200, 3000, 700, 100]}

# ---- buildings: price of the first improvement (gold, wood, stone) and its factor a level
HOME_LEVELS = 10
BONFIRE_PRICE, SMITHY_PRICE = (1000, 15, 15), (700, 10, 10)
PRICE_GROWTH, GOODS_GROWTH = 2.7, 1.6
BONFIRE_BONUS = 0  # attack and health that the fire's window promises a level. No code grants it yet, so it promises nothing.
STORE, STORE_GROWTH, STORE_HOURS = 40, 1.7, 4
STOREHOUSES = {  # id of the building: table of its levels, its look, what grows around it, the kind that it stores, price
    4: ("BuildingLumberMillData", "LumberMill", "Trees", 10, (1600, 30, 0)),
    5: ("BuildingStoneHouseData", "Quarry", "Rocks", 20, (2200, 0, 30)),
}

# ---- special upgrades
SPECIAL_GOLD, SPECIAL_GROWTH, SPECIAL_GRADE, GRADE_GOLD, GRADE_GROWTH = 20000, 1.09, 1.5, 200000, 2.5
GRADE_GIFTS = [("1 Damage", 0), ("1 Damage", 60), ("5 Health", 100), ("12 Skill Damage", 150), ("1 Damage", 150)]

# ---- gifts of the road: minutes of fighting that an offer is worth, by level
SHOP_GOLD_MINUTES, VIDEO_GOLD_MINUTES, GIFT_GOLD_MINUTES = (2, 8, 30), 0.7, 1.2
KILLS_A_MINUTE = 12
# Where gift chests lie for whom: first and last level, places in the lands with their weights. A line begins above the level at which
# players open the gate to its last land: the fourth at 10, the fifth at 21 or 22, the sixth at 40.
GIFT_PLACES = [
    (1, 12, {1001: 1, 1002: 1, 1008: 1, 1009: 1, 1003: 2, 1010: 2, 1011: 2, 1004: 4, 1012: 4}),
    (13, 22, {1004: 1, 1012: 1, 1013: 1, 1014: 1, 1005: 3, 1015: 3, 1016: 3}),
    (23, 41, {1005: 1, 1015: 1, 1016: 1, 1017: 1, 1006: 2, 1018: 2, 1019: 2, 1020: 2}),
    (42, TOP_LEVEL, {1006: 1, 1018: 1, 1019: 1, 1020: 1, 1007: 2, 1021: 2, 1022: 2, 1023: 2}),
]
