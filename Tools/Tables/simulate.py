#!/usr/bin/env python3
"""Plays the game's economy as a free player of average skill and prints the timeline.

It reads the tables that the game ships and uses the game's own formulas: damage and health of foes, levels, cargo, prices, merging, draws,
chests on the wall clock. The player buys nothing, watches no video, minds most circles and likes to shop early.
Arguments: a number chooses the luck, -v adds what each stage paid and how its giant looked.
"""
import json
import math
import os
import random
import sys

sys.dont_write_bytecode = True

from balance import STOREHOUSES

# ---- the player
UPTIME, HURT = 0.7, 0.75  # share of the time on target; share of their damage that common foes land on the hero
HURT_ONE, HURT_GIANT = 0.75, 0.56  # the same of a foe that stands alone, and of a giant, two of three of whose circles he minds
BLOW, NEXT_FOE, NEXT_GROUP = 0.35, 0.5, 3.5  # seconds: least for a kill, to the next foe, to the next group
MENU, TAP, CAMERA = 3.0, 1.2, 2.0  # opening a window, one purchase in it, looking where the quest points
LEARN = 9.0  # reading a new quest and finding one's way; less with every quest
WALK = [0, 9, 30, 17, 16, 21, 39]  # seconds from home to the hunting grounds of a stage at 5 units a second
GATHER = 0.6   # trees and stones by hand, a second
FIRST_SITTING, SITTING, BREAK = 45 * 60, 30 * 60, 5 * 3600
BATS, ELITES = 0.4, 0.15  # share of the flying gems, and of the waiting elites after each group, that are taken along
TRIP = 240  # seconds of hunting that the pockets should hold

GOLD, GEM, EXP, WOOD, ROCK, SCROLL = 0, 1, 2, 10, 20, 301
KEYS = {2001: 31, 2002: 32, 2003: 33}  # a key and the odds of its box
BOXES = {4200: 2001, 4201: 2001, 4202: 2002, 4203: 2003}  # shop quests and their keys
NORMAL, ELITE, BOSS, UNIQUE, FLY, RARE = range(6)
HERE = os.path.dirname(os.path.abspath(__file__))


def load(name):
    with open(os.path.join(HERE, "..", "..", "Assets", "text", "statics", name + ".json"), encoding="utf-8") as file:
        return json.load(file)


T = {name: load(name + "_1")[1:] for name in load("versions")}
BY = {name: {row["id"]: row for row in rows if "id" in row} for name, rows in T.items()}
FOE, SKILL, WEAPON, RARITY = BY["EnemyData"], BY["SkillData"], BY["WeaponData"], BY["BalancingData_Rarity"]
ABILITY = {(r["AbilityType"], r["CurLevel"]): r for r in T["AbilityLevelUpCostInfo"]}
SPECIAL = {(r["OptionType"], r["UpgradeLevel"]): r for r in T["SpecialUpgradeLevelData"]}
CONFIG = {r["key"]: r["value"] for r in T["ConfigData"]}
LEVELS = {1: "BuildingBonFireData", 3: "BuildingSmithyData", **{id: house[0] for id, house in STOREHOUSES.items()}}


def read_groups():
    """Per enemy: how many stand in the world, seconds until they return, size of a group."""
    groups, ids = {}, {foe["key"]: foe["id"] for foe in T["EnemyData"]}
    for line in open(os.path.join(HERE, "content", "spawns.txt"), encoding="utf-8"):
        cells = [cell.strip() for cell in line.split("|")]
        if cells[0].isdigit():
            foe, size = ids[cells[2]], int(cells[3])
            groups[foe] = (groups.get(foe, (0,))[0] + size * int(cells[4]), float(cells[5]), size)
    return groups


GROUPS = read_groups()


def price_list(kinds, amounts):
    return [(int(kind), int(amount)) for kind, amount in zip(kinds.split(","), amounts.split(","))]


def row_price(row):
    return [(row["Cost%d_Type" % i], row["Cost%d_Amount" % i]) for i in (1, 2, 3) if "Cost%d_Type" % i in row]


class Player:
    def __init__(self, seed):
        self.random = random.Random(seed)
        self.play = self.wall = 0.0
        self.sitting_ends = FIRST_SITTING
        self.log, self.news = [], []
        self.own = {kind["Type"]: 0 for kind in T["StackableItemData"]}
        self.cargo = self.exp = 0
        self.level = self.stage = self.slots = self.chest_slots = self.grade = 1
        self.ability = {a: min(level for b, level in ABILITY if b == a) for a, _ in ABILITY}
        self.special = {row["OptionType"]: 0 for row in T["SpecialUpgradeTypeData"]}
        self.weapons, self.slot_level, self.seen = {}, [1] * 6, {1}
        self.costume = self.worn = BY["CostumeData"][1]
        self.built, self.counts, self.quest = {}, {}, 0
        self.forced = [int(part) for part in CONFIG["WeaponGacha_ForceResult"].split(",")]
        self.chests, self.field, self.ready, self.harvest = [], {}, {}, {}
        self.next_gift, self.next_free, self.next_soul, self.next_portal = math.inf, 0, {}, 0
        self.reserve, self.saving = 0, False  # gold and gems kept for a quest
        self.errand, self.errand_from = 0, None
        self.kills = self.deaths = self.draws = self.earned = self.trips = 0
        self.mark = (0, 0, 0, 0, 0)
        self.stats()

    # ---- time

    def spend(self, seconds):
        self.play += seconds
        self.wall += seconds
        if self.play > self.sitting_ends:  # the app is closed for some hours; helpers and chests go on
            self.wall += BREAK
            self.sitting_ends = self.play + SITTING
            for mill, (_, _, _, kind, _) in STOREHOUSES.items():
                if mill in self.built:
                    row = BY[LEVELS[mill]][self.built[mill]]
                    self.own[kind] += int(row["BuildingCargo"] * min(1, BREAK / row["FillMaxTime"]))

    def note(self, text, new=True):
        self.log.append((self.play, text, self.level, self.total))
        if new:
            self.news.append(self.play)

    def count(self, event, param, amount):
        self.counts[event, param] = self.counts.get((event, param), 0) + amount

    def counted(self, event, param):
        return self.counts.get((event, param), 0)

    # ---- strength

    def effect(self, ability):
        return ABILITY[ability, self.ability[ability]]["EffectAmount"]

    def option(self, number):
        """One bonus as a fraction: from weapons (their average roll), weapon levels, costume and special upgrades."""
        value = self.costume["OptionValue"] if self.costume["OptionType"] == number else 0
        value += SPECIAL[number, self.special[number]]["RateAmount"] / 1000 if number in self.special else 0
        value += sum(
            row["UpgradeAmount1"] / 1000
            for row in T["SpecialUpgradeGradeData"]
            if row["id"] <= self.grade and row["UpgradeType1"] == number
        )
        rolls = T["WeaponBonusOptionData"]
        roll = next((row for row in rolls if row["OptionType"] == number), None)
        for weapon, level in zip(self.held, self.slot_level):
            row = WEAPON[weapon]
            if roll:
                value += RARITY[row["Rarity"]]["BonusOptionCount"] / len(rolls) * (roll["MinValue"] + roll["MaxValue"]) / 200
            value += sum(
                gift["Amount"]
                for gift in T["WeaponLevelUpBonusGroup"]
                if gift["GroupID"] == row["LevelUpBonusGroup"]
                and gift["OptionType"] == number
                and level >= RARITY[gift["Rarity"]]["MaxLevel"]
            )
        return value

    def weapon_dps(self, weapon, level):
        row = RARITY[WEAPON[weapon]["Rarity"]]
        return int(row["WeaponDPSMult"] + row["WeaponDPSAdd"] + row["WeaponDPS_LevelUpAdd"] * (min(level, row["MaxLevel"]) - 1))

    def stats(self):
        """Recalculates everything a fight needs; the answer weighs damage, health and speed."""
        every = [weapon for weapon, number in self.weapons.items() for _ in range(number)]
        self.held = sorted(every, key=lambda weapon: (-WEAPON[weapon]["Rarity"], weapon % 7))[: self.slots]
        bonus = {number: self.option(number) for number in range(1, 13)}
        base = BY["PlayerLevelData"][self.level]
        self.hp = (base["Hp"] + self.effect(4)) * (1 + bonus[5])
        self.regen = self.effect(10) * (1 + bonus[6])
        self.speed = self.effect(3) * (1 + bonus[8]) / 10
        self.room = self.effect(2) * (1 + bonus[11])
        crit = (self.effect(9) / 1000 + bonus[2] - 1) * (self.effect(5) / 1000 + bonus[9]) + 1
        factor = crit + self.effect(8) / 1000 - 1 + bonus[10] + (self.effect(11) + self.effect(12)) / 1000
        self.basic = self.skills = skills = 0
        for weapon, level in zip(self.held or [0], self.slot_level):
            dps = (base["Attack"] + self.effect(1) + (self.weapon_dps(weapon, level) if weapon else 0)) * (1 + bonus[1])
            skill = SKILL[WEAPON[weapon]["SkillID_PSV"]] if weapon else SKILL[1]
            self.basic += factor * dps
            self.skills += crit * dps * skill["TotalDPSMult"]
            if skill["CoolTime"]:
                skills += crit * dps * skill["TotalDPSMult"] / (skill["CoolTime"] * (1 - min(bonus[4], 0.5)) + 1) * (1 + bonus[12])
        self.total = self.basic + skills
        return math.log(self.total) + 0.55 * math.log(self.hp + 15 * self.regen) + 0.12 * math.log(self.speed)

    def add_exp(self, amount):
        self.exp += amount
        steps = T["LevelUpData_Exp"]
        while self.level < len(steps) and self.exp > steps[self.level]["RequireExp_Acc"]:
            self.level += 1
            self.counts[24, 0] = self.level
            for gift in T["LevelUpRewardData"]:
                if gift["level"] == self.level:
                    self.own[gift["reward_type"]] += gift["amount"]
            self.stats()
            self.hp_left = self.hp

    # ---- fighting

    def health(self, foe):
        """Some foes add seconds of the hero's own damage."""
        return foe["MaxHp"] + (0.95 * (foe["MaxHp_DPSMult"] * self.basic + 0.5 * self.skills) if foe["MaxHp_DPSMult"] else 0)

    def group(self, foe, number):
        """Seconds and wounds of a fight against so many common foes."""
        seconds = (max(self.health(foe) / (self.total * UPTIME), BLOW) + NEXT_FOE) * number
        return seconds, seconds * max(foe["AttackPower"] * (number + 1) / 2 * HURT - self.regen, 0)

    def duel(self, foe):
        """The same against a foe that stands alone; two skills hurt more than one."""
        seconds = self.health(foe) / (self.total * UPTIME) + 2
        return seconds, seconds * max(foe["AttackPower"] * (HURT_GIANT if foe["EnemyType"] == BOSS else HURT_ONE) - self.regen, 0)

    def gain(self, foe, share=1.0):
        self.kills += share
        self.cargo += foe["DropGoldAmount"] * share
        for kind, amount in ((foe["DropItemType"], foe["DropItemAmount"]), (foe["DropItemType2"], foe["DropItemAmount2"])):
            if kind >= 0:
                self.own[kind] += amount * share
                self.count(9, kind, amount * share)
        self.add_exp(foe["DropAccountExpAmount"] * share)
        self.count(3, 0, share)
        self.count(8, foe["id"], share)
        self.count(13, 0, share * (foe["EnemyType"] in (ELITE, BOSS)))

    def hunt(self, foe, limit=99):
        """Beats one group of common foes."""
        number = min(GROUPS[foe["id"]][2], limit)
        seconds, wounds = self.group(foe, number)
        self.spend(seconds + NEXT_GROUP)
        self.hp_left = min(self.hp, self.hp_left + NEXT_GROUP * self.regen) - wounds
        if self.hp_left <= 0:
            return self.fall(foe)
        for _ in range(number):
            self.gain(foe)
        return True

    def beat(self, foe, careful=False):
        """Tries a foe that stands alone; the average player is a little too brave."""
        seconds, wounds = self.duel(foe)
        if self.wall < self.ready.get(foe["id"], 0) or seconds > 150 or wounds > self.hp * (0.7 if careful else 1.08):
            return False
        self.spend(seconds + 2)
        if wounds > self.hp * 0.98:
            self.ready[foe["id"]] = self.wall + 60
            return self.fall(foe)
        self.hp_left = max(self.hp_left - wounds, 0.3 * self.hp)
        self.ready[foe["id"]] = self.wall + GROUPS[foe["id"]][1]
        self.gain(foe)
        return True

    def fall(self, foe):
        self.deaths += 1
        self.cargo *= 0.5  # half of what was spilled is found again
        self.spend(8 + WALK[foe["ThemeId"]])
        self.hp_left = self.hp
        return False

    def best_prey(self):
        """The common foe that pays best without killing, with the way home and back in mind; and its gold a second."""
        best = (0, FOE[101], 1)
        for foe in T["EnemyData"]:
            if foe["EnemyType"] == NORMAL and foe["ThemeId"] <= self.stage:
                number = GROUPS[foe["id"]][2]
                seconds, wounds = self.group(foe, number)
                pack = foe["DropGoldAmount"] * number
                pay = pack / (seconds + NEXT_GROUP)
                walking = 2 * self.way(foe["ThemeId"]) / max(self.room / pack, 1)
                if wounds < 0.6 * self.hp:
                    best = max(best, (pack / (seconds + NEXT_GROUP + walking), foe, pay), key=lambda entry: entry[0])
        return best[1], best[2]

    def way(self, stage):
        return WALK[stage] * 5 / self.speed

    def farm(self):
        """One round of hunting, from home and back."""
        prey, _ = self.best_prey()
        here = [foe for foe in T["EnemyData"] if foe["ThemeId"] == prey["ThemeId"]]
        weaker = [foe for foe in here if foe["EnemyType"] == NORMAL and foe["id"] <= prey["id"]]
        self.trips += 1
        self.spend(self.way(prey["ThemeId"]))
        start = self.play
        while self.cargo < self.room and self.play - start < 420 and self.hp_left > 0.35 * self.hp:
            before = self.play
            if not self.hunt(prey if self.random.random() < 0.6 else self.random.choice(weaker)):
                return
            for foe in here:
                number, wait, _ = GROUPS[foe["id"]]
                if foe["EnemyType"] == FLY:
                    self.gain(foe, number * BATS * (self.play - before) / wait)
                elif foe["EnemyType"] in (ELITE, UNIQUE, RARE) and self.random.random() < ELITES:
                    self.beat(foe, careful=True)
        self.go_home(prey["ThemeId"])
        if self.random.random() < 0.3:
            self.soul_trip()
        if self.random.random() < 0.1:
            self.errand_trip()

    def visit(self, foes):
        """Goes back to an old stage for some of its people."""
        self.spend(self.way(foes[0]["ThemeId"]) * 1.4)
        for foe in foes:
            self.hunt(foe) if foe["EnemyType"] == NORMAL else self.beat(foe, careful=True)
        self.go_home(foes[0]["ThemeId"])

    def soul_trip(self):
        """Old giants have the souls that the next steps ask for; they fall quickly by now."""
        wanted = {kind for price, _ in self.offers() for kind, amount in price if 201 <= kind <= 205 and self.own[kind] < amount}
        for kind in sorted(wanted):
            foes = [
                foe
                for foe in T["EnemyData"]
                if foe["DropItemType"] == kind
                and self.wall > self.ready.get(foe["id"], 0)
                and (foe["EnemyType"] == ELITE and foe["ThemeId"] <= self.stage or foe["EnemyType"] == BOSS and foe["ThemeId"] < self.stage)
            ]
            if len(foes) > 1 and self.wall > self.next_soul.get(kind, 0):
                self.next_soul[kind] = self.wall + 900
                return self.visit(foes)

    # ---- home

    def go_home(self, stage):
        if 7 in self.built and self.wall > self.next_portal:
            self.next_portal = self.wall + int(CONFIG["HomePortalCoolTimeSec"])
            self.spend(3)
        else:
            self.spend(self.way(stage))
        self.own[GOLD] += self.cargo
        self.earned += self.cargo
        self.cargo, self.hp_left = 0, self.hp
        self.count(18, 0, 1)
        self.fetch_goods()
        self.errands()
        self.tend_chests()
        self.gifts()
        if self.quest >= 13:
            self.smithy()
        if self.quest >= 6:
            self.grow()

    def fetch_goods(self):
        for mill, (_, _, _, kind, _) in STOREHOUSES.items():
            if mill in self.built:
                row = BY[LEVELS[mill]][self.built[mill]]
                amount = int(
                    min(
                        row["BuildingCargo"], (self.play - self.harvest.get(mill, self.play)) * row["WorkerCount"] * row["WorkerCargo"] / 45
                    )
                )
                self.harvest[mill] = self.play
                self.own[kind] += amount
                self.count(9, kind, amount)
                self.spend(2 if amount else 0)

    def errands(self):
        """Miss Thimble's list goes on by itself; what is done is claimed at home."""
        errands = [quest for quest in T["QuestData"] if quest["GroupId"] == 2]
        while self.errand < len(errands):
            quest = errands[self.errand]
            done = self.counted(quest["Condition_Type"], quest["Condition_Param"])
            self.errand_from = done if self.errand_from is None else self.errand_from
            if done - self.errand_from < quest["Condition_Value"]:
                break
            self.own[quest["Reward_Param"]] += quest["Reward_Value"]
            self.errand, self.errand_from = self.errand + 1, None
            self.note("errand: %s" % quest["Title"])
            self.spend(TAP)

    def errand_trip(self):
        errands = [quest for quest in T["QuestData"] if quest["GroupId"] == 2][self.errand :]
        foe = FOE.get(errands[0]["Condition_Param"]) if errands and errands[0]["Condition_Type"] == 8 else None
        if foe and foe["ThemeId"] < self.stage and foe["EnemyType"] != FLY:
            self.visit([foe] * 5)

    def tend_chests(self):
        """Takes the gifts of open chests and carries a new one home."""
        for chest in [chest for chest in self.chests if chest[1] <= self.wall]:
            self.chests.remove(chest)
            self.open_chest(chest[0])
        point = T["ChestSpawnerData"][self.stage - 1]
        order = [int(kind) for kind in point["ChestRespawnOrder"].split(",")]
        if self.quest > 8 and len(self.chests) < self.chest_slots and self.wall >= self.field.get(point["id"], 0):
            self.carry_chest(order[int(self.counted(10, 0)) % len(order)])
            self.field[point["id"]] = self.wall + point["RespawnCoolTimeSec"]
            self.spend(5)  # it lay on the way

    def carry_chest(self, kind, seconds=None):
        self.chests.append((kind, self.wall + (seconds or BY["ChestData"][kind]["RevealTimeSec"])))
        self.count(10, 0, 1)

    def open_chest(self, kind):
        guided = bool(self.forced)  # while the smith's first results last, a chest holds one of them and nothing else
        for row in T["RewardGroupData"]:
            if row["Group"] == BY["ChestData"][kind]["RewardGroupId"] and row["RewardType"] == 4:
                self.get_weapon(row["RewardParam"])
            elif row["Group"] == BY["ChestData"][kind]["RewardGroupId"] and not guided:
                self.own[row["RewardParam"]] += self.random.randrange(row["RewardCount_Min"], row["RewardCount_Max"])
        self.count(15, 0, 1)
        self.spend(3)

    def gifts(self):
        """The free box and gold of the day, boxes for keys, gift chests in the field."""
        if self.quest > 16:
            if self.wall > self.next_free:
                self.next_free = self.wall + 86400
                self.get_weapon(KEYS[2001])
                self.own[GOLD] += BY["ShopDynamicReward"][self.level]["amount1"]
                self.spend(5)
            for key, odds in KEYS.items():
                while self.own[key] >= 1:
                    self.own[key] -= 1
                    self.get_weapon(odds)
                    self.spend(2)
        if self.wall > self.next_gift:
            self.next_gift = self.wall + BY["GiftChestSpawnData"][1]["RespawnTime"] * 1000 / BY["GiftChestSpawnData"][1]["SpawnRate"]
            for row in T["GiftChestData"]:
                self.own[row["currency_type"]] += row["amount"] if row["level"] == self.level else 0
            self.spend(8)

    # ---- weapons

    def get_weapon(self, odds=None, weapon=None):
        if weapon is None and self.forced:
            weapon = self.forced.pop(0)
        if weapon is None:
            rows = [row for row in T["GachaRateData"] if row["Group"] == odds]
            rarity = self.random.choices([row["Rarity"] for row in rows], [row["Rate"] for row in rows])[0]
            weapon = self.random.choice([row["id"] for row in T["WeaponData"] if row["Rarity"] == rarity])
        self.weapons[weapon] = self.weapons.get(weapon, 0) + 1
        rarity = WEAPON[weapon]["Rarity"]
        if rarity not in self.seen:
            self.seen.add(rarity)
            self.note(
                "first %s weapon: %s"
                % (["Fine", "Rare", "Epic", "Legendary", "Ancient", "Mythic", "Exotic"][rarity - 2], WEAPON[weapon]["Name"])
            )

    def draw(self):
        self.own[GEM] -= int(CONFIG["WeaponGachaCost"])
        self.get_weapon(BY["LevelUpData_Smithy"][self.built[3]]["GachaRateGroup"])
        self.draws += 1
        self.count(21, 0, 1)
        self.spend(TAP)

    def merge(self):
        """Three of a kind become one of the next, until nothing is left to merge."""
        while True:
            weapon = next((weapon for weapon, number in sorted(self.weapons.items()) if number >= 3 and WEAPON[weapon]["Rarity"] < 8), None)
            if weapon is None:
                break
            self.weapons[weapon] -= 3
            self.get_weapon(weapon=WEAPON[weapon]["NextTierID"])
            self.count(31, 0, 1)
            self.count(31, WEAPON[weapon]["Rarity"] + 1, 1)
            self.spend(0.4 if self.quest >= 45 else 3)
        self.weapons = {weapon: number for weapon, number in self.weapons.items() if number}

    def smithy(self):
        """Weapon slots first, then draws, merges and the smith's next level."""
        slot = BY["SubWeaponUnlockCostData"].get(self.slots)
        price = [(slot["RequireType"], slot["RequireCost"])] if slot and self.quest >= 18 and self.level >= slot["RequireLevel"] else None
        if price and self.can_pay(price):
            self.pay(price)
            self.slots += 1
            self.counts[19, 0] = self.slots
            self.count(23, 0, 1)
            self.note("weapon slot %d" % self.slots)
            price = None
        shelf = BY["ChestSlotUnlockCostData"].get(self.chest_slots + 1)
        if self.quest > 25 and shelf and self.own[GEM] > 3 * shelf["CostAmount"]:
            self.open_shelf()
        keep = price[0][1] if price and price[0][0] == GEM else 0
        while self.own[GEM] >= keep + 10 and not self.saving:
            self.draw()
        if self.quest >= 21:
            self.merge()
        if self.quest >= 35:
            self.improve(3)

    def open_shelf(self):
        self.chest_slots += 1
        self.own[GEM] -= BY["ChestSlotUnlockCostData"][self.chest_slots]["CostAmount"]
        self.counts[22, 0] = self.chest_slots

    # ---- spending gold

    def can_pay(self, prices):
        return all(self.own[kind] >= amount for kind, amount in prices if kind >= 0)

    def pay(self, prices):
        for kind, amount in prices:
            if kind >= 0:
                self.own[kind] -= amount

    def locked(self, ability):
        row = ABILITY[ability, self.ability[ability]]
        return (
            (ability, self.ability[ability] + 1) not in ABILITY
            or row["LockCondType"]
            and self.ability[row["LockCondType"]] < row["LockCondLevel"]
        )

    def offers(self):
        """Everything that makes the hero stronger, with its price."""
        for ability, level in self.ability.items():
            if not self.locked(ability):
                yield row_price(ABILITY[ability, level]), ("ability", ability)
        for slot, weapon in enumerate(self.held if self.quest >= 24 else []):
            level = self.slot_level[slot]
            if level < RARITY[WEAPON[weapon]["Rarity"]]["MaxLevel"]:
                yield [
                    (GOLD, BY["WeaponLevelUpGoldCostData"][level]["RequireAmount"]),
                    (SCROLL, BY["WeaponLevelUpScrollCostData"][level]["RequireAmount"]),
                ], ("slot", slot)
        if self.quest >= 68:
            caps = {row["OptionType"]: int(row["MaxLevelDatas"].split(",")[self.grade - 1]) for row in T["SpecialUpgradeTypeData"]}
            for option, cap in caps.items():
                if self.special[option] < cap:
                    yield row_price(SPECIAL[option, self.special[option]]), ("special", option)
            if self.grade < 5 and caps == self.special:
                yield row_price(BY["SpecialUpgradeGradeData"][self.grade]), ("grade", 0)
        for row in T["CostumeData"] if 6 in self.built else []:
            if row["Rarity"] > self.costume["Rarity"] and row["Cost_Type"] == GOLD:
                yield [(GOLD, row["Cost_Amount"])], ("costume", row)

    def change(self, what, which, step=1):
        if what == "ability":
            self.ability[which] += step
        elif what == "slot":
            self.slot_level[which] += step
        elif what == "special":
            self.special[which] += step
        elif what == "grade":
            self.grade += step
        elif step > 0:
            self.worn, self.costume = self.costume, which
        else:
            self.costume = self.worn

    def buy(self, price, what, which):
        self.pay(price)
        self.change(what, which)
        self.spend(TAP * 0.4)
        if what == "ability":
            self.count(5, 0, 1)
            self.count(5, which, 1)
        elif what == "slot":
            self.count(28, 0, 1)
            self.counts[29, 0] = max(self.slot_level)
        elif what == "special":
            self.count(4000, 0, 1)
        else:
            self.note("special grade %d" % self.grade if what == "grade" else "wears the %s" % self.costume["Name"])
        self.stats()

    def grow(self):
        """Buys whatever strengthens most for its gold, as long as something can be paid."""
        self.spend(MENU)
        for _ in range(60):
            now, best = self.stats(), (0, None)
            short_trips = self.room < TRIP * self.best_prey()[1]
            for price, offer in self.offers():
                gold = next((amount for kind, amount in price if kind == GOLD), 1)
                if self.can_pay(price) and self.own[GOLD] - gold >= self.reserve:
                    self.change(*offer)
                    more = self.stats() - now
                    self.change(*offer, step=-1)
                    if offer == ("ability", 2):
                        more = 0.15 if short_trips else 0.002
                    best = max(best, (more / max(gold, 1), (price, *offer)), key=lambda entry: entry[0])
            self.stats()
            if best[1] is None:
                break
            self.buy(*best[1])

    def improve(self, building):
        """Raises a building by a level if the fire, the draws and the price allow it; else says what it would cost."""
        rows, level = BY[LEVELS[building]], self.built[building]
        if level + 1 not in rows or building == 3 and self.draws < BY["LevelUpData_Smithy"][level + 1]["RequireExp_Acc"]:
            return []
        if rows[level + 1].get("LimitBonfireLevel", 0) > self.built[1]:
            return self.improve(1)
        price = price_list(rows[level]["UpgradeCostTypes"], rows[level]["UpgradeCostAmounts"])
        self.gather(price)
        if not self.can_pay(price):
            return price
        self.pay(price)
        self.built[building] += 1
        self.counts[1000, building] = self.built[building]
        self.spend(MENU + TAP)
        return []

    def gather(self, price):
        """Cuts wood and stone by hand when little is missing."""
        for kind, amount in price:
            missing = amount - self.own[kind]
            if kind in (WOOD, ROCK) and 0 < missing <= 240:
                self.spend(missing / GATHER + 4)
                self.own[kind] += missing
                self.count(9, kind, missing)

    # ---- quests: one step towards the condition; the caller repeats it

    def do_kill(self, quest, left, first):
        foe = FOE[quest["Condition_Param"]]
        if foe["EnemyType"] != NORMAL:
            if foe["EnemyType"] == BOSS and first:
                self.ready[foe["id"]] = 0  # a giant that a quest asks for is there at once
                self.spend(self.way(foe["ThemeId"]))
            if not self.beat(foe):
                self.farm()
            return
        self.spend(self.way(foe["ThemeId"]) * 0.4 if first and quest["id"] > 2 else 0)
        if self.hunt(foe, limit=math.ceil(left)) and self.cargo >= self.room and 1 in self.built:
            self.go_home(foe["ThemeId"])
            self.spend(self.way(foe["ThemeId"]))

    def do_build(self, quest, left, first):
        row = BY["BuildingData"][quest["Condition_Param"]]
        price = price_list(row["BuildCostType"], row["BuildCostAmount"])
        if 1 not in self.built:  # the pockets pay as well as the purse
            self.own[GOLD], self.cargo = self.own[GOLD] + self.cargo, 0
        self.gather(price)
        if self.can_pay(price):
            self.pay(price)
            self.spend(5)
            self.built[row["id"]] = 1
            self.count(7, row["id"], 1)
            self.note("builds the %s" % row["Name"])
        else:
            self.reserve = price[0][1]
            self.farm() if 1 in self.built else self.hunt(FOE[101])

    def do_improve(self, quest, left, first):
        missing = self.improve(quest["Condition_Param"])
        if self.counted(1000, quest["Condition_Param"]) < quest["Condition_Value"]:
            self.reserve = missing[0][1] if missing else 0
            self.farm()

    def do_ability(self, quest, left, first):
        ability = quest["Condition_Param"]
        if self.locked(ability):  # its condition first
            ability = ABILITY[ability, self.ability[ability]]["LockCondType"]
        price = row_price(ABILITY[ability, self.ability[ability]])
        if self.can_pay(price) and not self.locked(ability):
            self.spend(MENU)
            self.buy(price, "ability", ability)
        else:
            self.reserve = price[0][1]
            self.farm()

    def do_special(self, quest, left, first):
        price, offer = min(
            ((price, offer) for price, offer in self.offers() if offer[0] in ("special", "grade")), key=lambda entry: entry[0][0][1]
        )
        if self.can_pay(price):
            self.spend(MENU)
            self.buy(price, *offer)
        else:
            self.reserve = price[0][1]
            self.soul_trip()
            self.farm()

    def do_gather(self, quest, left, first):
        self.spend(left / GATHER + 5)
        self.own[quest["Condition_Param"]] += left
        self.count(9, quest["Condition_Param"], left)

    def do_carry(self, quest, left, first):
        self.spend(14 + WALK[self.stage] / 2)
        self.carry_chest(1, float(CONFIG["FirstChest_OpenTimeSec"]) if quest["id"] == 8 else None)

    def do_open(self, quest, left, first):
        self.spend(max(0, self.chests[0][1] - self.wall))
        self.tend_chests()

    def do_shelf(self, quest, left, first):
        self.saving = self.own[GEM] < BY["ChestSlotUnlockCostData"][self.chest_slots + 1]["CostAmount"]
        if self.saving:
            self.farm()
        else:
            self.spend(MENU)
            self.open_shelf()

    def do_draw(self, quest, left, first):
        if self.own[GEM] < 10:
            self.farm()
        else:
            self.spend(MENU)
            self.draw()

    def do_sharpen(self, quest, left, first):
        price = [(GOLD, BY["WeaponLevelUpGoldCostData"][1]["RequireAmount"]), (SCROLL, 1)]
        if self.can_pay(price):
            self.spend(MENU)
            self.buy(price, "slot", 0)
        else:
            self.farm()

    def do_box(self, quest, left, first):
        key = BOXES[quest["Condition_Type"]]
        self.own[key] = max(self.own[key] - 1, 0)
        self.get_weapon(KEYS[key], int(CONFIG["WeaponGacha_ForceResult_InApp"]) if quest["id"] == 16 else None)
        self.look(quest, left, first)

    def do_gift(self, quest, left, first):
        self.spend(12)
        self.next_gift = self.wall + 240
        self.look(quest, left, first)

    def do_merge(self, quest, left, first):
        if first:
            self.spend(MENU)
            self.merge()
        else:
            self.farm()

    def do_slot(self, quest, left, first):
        self.spend(MENU)
        self.smithy()
        if self.slots < quest["Condition_Value"]:
            self.farm()

    def do_wait(self, quest, left, first):
        self.farm()

    def look(self, quest, left, first):
        """One look into a window."""
        self.spend(MENU + 2 * TAP)
        self.count(quest["Condition_Type"], quest["Condition_Param"], 1)

    STEPS = {
        5: do_ability,
        7: do_build,
        8: do_kill,
        9: do_gather,
        10: do_carry,
        13: do_wait,
        15: do_open,
        18: lambda self, *_: self.go_home(1),
        19: do_slot,
        21: do_draw,
        22: do_shelf,
        24: do_wait,
        28: do_sharpen,
        29: do_wait,
        31: do_merge,
        1000: do_improve,
        3001: do_gift,
        4000: do_special,
        4200: do_box,
        4201: do_box,
        4202: do_box,
        4203: do_box,
    }

    def finish(self, quest):
        """Claims the reward; a fallen giant opens the next stage."""
        self.spend(1)
        if quest["Reward_Type"] == 3:
            self.add_exp(quest["Reward_Value"])
        else:
            self.own[quest["Reward_Param"]] += quest["Reward_Value"]
        foe = FOE.get(quest["Condition_Param"]) if quest["Condition_Type"] == 8 else None
        if foe and foe["EnemyType"] == BOSS and foe["ThemeId"] == self.stage:
            if "-v" in sys.argv:
                self.note("    " + self.report(foe), new=False)
            self.mark = (self.play, self.earned, self.kills, self.draws, self.trips)
            self.note("BEATS %s; opens %s" % (foe["Name"].upper(), BY["StageData"][self.stage + 1]["Name"]))
            self.stage = min(self.stage + 1, 6)
            self.go_home(self.stage)
        elif quest["Condition_Type"] != 7:
            self.note("quest %d: %s" % (quest["id"], quest["Title"]))

    def report(self, boss):
        minutes = (self.play - self.mark[0]) / 60
        seconds, wounds = self.duel(boss)
        return "hp %d, regen %d, room %d; a minute: %.0f gold, %.1f kills, %.1f draws, %.2f trips; giant: %.0f s, wounds %.2f of hp" % (
            self.hp,
            self.regen,
            self.room,
            (self.earned - self.mark[1]) / minutes,
            (self.kills - self.mark[2]) / minutes,
            (self.draws - self.mark[3]) / minutes,
            (self.trips - self.mark[4]) / minutes,
            seconds,
            wounds / self.hp,
        )


def play(seed=1, hours=60):
    """Follows the main quests to the last giant. Answers the player and the time of each quest."""
    p, done = Player(seed), {}
    p.spend(20)  # stands up, walks to the dagger
    p.weapons[1001] = 1
    p.counts.update({(14, 0): 1, (2001, 0): 1})
    p.stats()
    p.hp_left = p.hp
    p.note("first weapon: %s" % WEAPON[1001]["Name"])
    for quest in [quest for quest in T["QuestData"] if quest["GroupId"] == 1]:
        watched = quest["Condition_Type"], quest["Condition_Param"]
        before = 0 if quest["Accumulate"] else p.counted(*watched)
        p.quest, p.reserve, first = quest["id"], 0, True
        p.spend(CAMERA if watched[0] in (7, 8, 1000) else 0.5)
        p.spend(LEARN * 0.97 ** quest["id"] if quest["id"] > 1 else 0)
        while p.counted(*watched) - before < quest["Condition_Value"]:
            Player.STEPS.get(watched[0], Player.look)(p, quest, quest["Condition_Value"] + before - p.counted(*watched), first)
            first = False
            if p.play > hours * 3600:
                p.note("gives up at quest %d: %s" % (quest["id"], quest["Title"]))
                return p, done
        p.finish(quest)
        done[quest["id"]] = p.play
    return p, done


def clock(seconds):
    return "%d:%02d:%02d" % (seconds // 3600, seconds // 60 % 60, seconds % 60)


def main():
    p, done = play(seed=int(next((word for word in sys.argv[1:] if word.isdigit()), 1)))
    print("time      level  damage/s  what")
    for seconds, text, level, power in p.log:
        print("%8s  %5d %9d  %s" % (clock(seconds), level, power, text))
    early = [0] + [seconds for seconds in p.news if seconds <= 1800]
    gates = [seconds for seconds, text, _, _ in p.log if text.startswith("BEATS")]
    steps = [b - a for a, b in zip([0] + gates, gates)]
    waits = sorted(((b - a, quest) for (quest, b), a in zip(done.items(), [0] + list(done.values()))), reverse=True)[:5]
    print("\nfirst half hour: %d new things, longest wait %d seconds" % (len(early) - 1, max(b - a for a, b in zip(early, early[1:]))))
    print(
        "gates after %s; each took %s times the one before"
        % (", ".join(map(clock, gates)), ", ".join("%.1f" % (b / a) for a, b in zip(steps, steps[1:])))
    )
    print("longest quests: " + ", ".join("%d (%s)" % (quest, clock(wait)) for wait, quest in waits))
    print(
        "%d kills, %d deaths, %d draws, weapons held: %s"
        % (p.kills, p.deaths, p.draws, ", ".join(WEAPON[weapon]["Name"] for weapon in p.held))
    )


if __name__ == "__main__":
    main()
