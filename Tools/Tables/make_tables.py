#!/usr/bin/env python3
"""Writes every design table of the game into Assets/text/statics/.

Change a number in balance.py or a line in content/, and run it again. Names, texts and single things stand in content/;
everything that follows a curve is computed in parts/. Then run ./test, which proves the tables, and simulate.py.
"""
import json
import os
import sys

sys.dont_write_bytecode = True

from parts import buildings, foes, hero, quests, settings, shop, skills, weapons
from rows import ROOT, keyed, tables

# In this order: later ones look up what earlier ones have added.
PARTS = [
    hero.hero,
    hero.abilities,
    hero.special_upgrades,
    weapons.weapons,
    weapons.draws,
    skills.skills,
    skills.bullets_effects_sounds,
    foes.foes,
    buildings.buildings,
    quests.quests,
    hero.items_and_costumes,
    shop.shop,
    shop.gifts,
    settings.settings,
]


def write():
    folder = os.path.join(ROOT, "Assets", "text", "statics")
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


if __name__ == "__main__":
    for part in PARTS:
        part()
    write()
