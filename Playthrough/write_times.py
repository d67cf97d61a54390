#!/usr/bin/env python3
"""Writes into docs/game.md what each quest asks for, when it is done and when each gate opens: the middle of what several players needed.

Arguments: the folders of players who came to the end (build/Playthrough --seed N --data DIR). Without any only the texts are new.
"""
import json
import os
import re
import statistics
import sys

ROOT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..")
GAME = os.path.join(ROOT, "docs", "game.md")
KILL_ONE = 8  # the event that names a foe; others name a building
stories = [json.load(open(os.path.join(folder, "story.json"), encoding="utf-8")) for folder in sys.argv[1:]]


def table(name):
    rows = json.load(open(os.path.join(ROOT, "Assets", "text", "statics", name + "_1.json"), encoding="utf-8"))
    return {row["id"]: row for row in rows}


quests, foes, buildings = table("QuestData"), table("EnemyData"), table("BuildingData")


def task(quest):
    named = (foes if quest["Condition_Type"] == KILL_ONE else buildings).get(quest["Condition_Param"], {})
    return quest["Desc"].replace("{0}", str(quest["Condition_Value"])).replace("{1}", named.get("Name", ""))


def middle(what, number, before):
    """Of those who came so far; nothing for what nobody has done yet."""
    times = [story[what][number] for story in stories if number < len(story[what]) and story[what][number]]
    if not times:
        return "" if stories else before
    minutes = int(statistics.median(times)) // 60
    return "%d:%02d" % (minutes // 60, minutes % 60)


def entry(number, known):
    """One quest of the table; what it opens, in bold, was written by hand."""
    time, opens = known.get(number, ("", ""))
    return "| %s | %d %s: %s%s " % (middle("quests", number, time), number, quests[number]["Title"], task(quests[number]), opens)


text = open(GAME, encoding="utf-8").read()
known = {int(number): (time, opens) for time, number, opens in re.findall(r"\| (\d+:\d\d|) ?\| (\d+) [^|]*?( \*\*\([^|]*\)\*\*)? (?=\|)", text)}
entries = [entry(quest["id"], known) for quest in quests.values() if quest.get("GroupId") == 1]
half = (len(entries) + 1) // 2
entries.append("| | ")
lines = [entries[i] + entries[min(half + i, len(entries) - 1)] + "|\n" for i in range(half)]
text = re.sub(r"(\| at \| quest \| at \| quest \|\n\|[-|]+\|\n)(\|.*\n)+", lambda found: found[1] + "".join(lines), text)
text = re.sub(
    r"(\| (\d) [\w ]+ \|) (\d+:\d\d|) ?(?=\|)",
    lambda found: "%s %s " % (found[1], middle("gates", int(found[2]) - 1, found[3])),
    text,
)
errands = ["%s (%s)" % (quest["Title"], task(quest)) for quest in quests.values() if quest.get("GroupId") == 2]
text = re.sub(r"(has a list: ).*", lambda found: found[1] + ", ".join(errands) + ".", text)
open(GAME, "w", encoding="utf-8").write(text)
