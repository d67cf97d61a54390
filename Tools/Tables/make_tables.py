#!/usr/bin/env python3
"""Writes every design table of the game into Assets/text/statics/.

The build runs it when a number in balance.py or a line in content/ has changed. Names, texts and single things stand in content/;
everything that follows a curve is computed in parts/. ./test proves the tables, Playthrough/ plays with them.
"""
import json
import os
import sys

sys.dont_write_bytecode = True

from parts import buildings, foes, hero, quests, settings, shop, skills, weapons
from rows import ROOT, Row, keyed, tables, unread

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
    names = sorted(tables)
    for name in names:
        head = {"key": 1} if name in ("ConfigData", "RemoteConfig") else {"id": 1, "key": 1} if name in keyed else {"id": 1}
        rows = sorted(tables[name], key=lambda row: row.get("id", 0))  # wherever their lines stand
        lines = [json.dumps(row, ensure_ascii=False) for row in [head] + rows]
        update(os.path.join(folder, name + "_1.json"), "[\n" + ",\n".join(lines) + "\n]\n")
    update(os.path.join(folder, "versions.json"), "{\n" + ",\n".join('"%s": 1' % name for name in names) + "\n}\n")
    print("%d tables, %d rows" % (len(names), sum(len(rows) for rows in tables.values())))


def update(path, text):
    """Leaves a file alone that says this already: what is built from it need not be built again."""
    if not os.path.exists(path) or open(path, encoding="utf-8").read() != text:
        with open(path, "w", encoding="utf-8") as file:
            file.write(text)


if __name__ == "__main__":
    for part in PARTS:
        try:
            part()
        except (KeyError, ValueError, IndexError) as error:
            raise SystemExit("%s\nThis is not known, or no number: %s" % (Row.last.place, error))
    for name, columns in unread.items():
        if columns:
            raise SystemExit("%s.txt: no table reads the column %s" % (name, ", ".join(sorted(columns))))
    write()
