#!/usr/bin/env python3
"""Writes into docs/game.md when each quest is done and each gate opens: the middle of what several players needed.

Arguments: the folders of players who came to the end (build/Playthrough --seed N --data DIR).
"""
import json
import os
import re
import statistics
import sys

GAME = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "docs", "game.md")
stories = [json.load(open(os.path.join(folder, "story.json"), encoding="utf-8")) for folder in sys.argv[1:]]


def middle(what, number):
    minutes = int(statistics.median(story[what][number] for story in stories)) // 60
    return "%d:%02d" % (minutes // 60, minutes % 60)


text = open(GAME, encoding="utf-8").read()
text = re.sub(r"\| \d+:\d\d \| (\d+) ", lambda found: "| %s | %s " % (middle("quests", int(found[1])), found[1]), text)
text = re.sub(r"(\| (\d) [\w ]+ \| \d+:\d\d \|) \d+:\d\d ", lambda found: "%s %s " % (found[1], middle("gates", int(found[2]) - 1)), text)
open(GAME, "w", encoding="utf-8").write(text)
