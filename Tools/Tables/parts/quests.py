"""Quests and who gives them."""
from balance import *
from rows import *


# What Miss Thimble says while she waits, by what she asked for; in turn.
FOE = ["That one owes me\na button.", "Be polite first.\nThen don't be.", "It started it, dear.\nI only wrote it down."]
PACK = ["They're at it again.\nShoo them, dear.", "Count them for me?\nI lose my place.", "So much noise out\nthere. See to it, dear."]
TALK = {
    "Kill": PACK,
    "Kill_Elite": ["A soul floats over\nthem. Large ones, dear."],
    "EmptyCargo": ["Full pockets spoil\na coat. Empty them."],
    "Smithy_Gacha": ["Something pointed,\ndear. I sew."],
    "Weapon_Merge": ["Two old ones make\na new one. Like socks."],
    "Weapon_LevelUp": ["Blunt needles make\nlong evenings."],
    "Collect_SpecificObject": ["Mind your back, dear.\nI can't mind mine.", "Straight pieces only.\nOr any pieces."],
    "Upgrade": ["You have grown.\nI'll let out the seams."],
    "OpenTreasureBox": ["Somebody lost a box.\nHave a look inside."],
}


def talk(row, boss):
    if row["group"] == "0":
        return {"Talk": f"Beat {boss}.\nThen my gate opens." if row["stage"] != "6" else "One giant is left.\nThe largest of all."}
    lines = (FOE if int(row["count"]) < 5 else PACK) if row["event"] == "Kill_SpecificEnemy" else TALK[row["event"]]
    return {"Talk": lines[int(row["id"]) % len(lines)]}


def quests():
    header = "Game/Types/QuestTypes.h"
    events = members(header, "E_GlobalEventType")
    ids = {row["key"]: row["id"] for table in ("EnemyData", "BuildingData") for row in tables[table]}
    names = {row["key"]: row["Name"] for row in tables["EnemyData"]}
    for row in sorted(read("quests"), key=lambda r: int(r["id"])):
        stage, (what, amount) = int(row["stage"]), row["reward"].split()
        scale = {"gold": FOE_GOLD[stage - 1], "exp": FOE_EXP[stage - 1]}.get(what, 1)
        add(
            "QuestData",
            id=int(row["id"]),
            GroupId=int(row["group"]),
            Quest_Type={"0": 3, "1": 1, "2": 2}[row["group"]],
            Condition_Type=number_of(row["event"], events, header),
            Condition_Param=ids.get(row["param"]) or int(row["param"]),
            Condition_Value=int(row["count"]),
            Accumulate=row["all"] == "yes",
            ImmediatelyComplete=row["now"] == "yes",
            Reward_Type=3 if what == "exp" else 1,
            Reward_Param={"gold": GOLD, "exp": 2}.get(what) if what in ("gold", "exp") else int(what),
            Reward_Value=max(1, nice(int(amount) * scale)),
            Title=row["title"],
            Desc=row["desc"],
            StartOnboarding=row["start"],
            CondFinishedOnboarding=row["done"],
            **(talk(row, names.get(row["param"])) if row["group"] != "1" and row["id"] != "201" else {}),  # she begins with her list
        )
    add("NpcData", Name="The Gatekeeper", QuestGroupId=0, Talk="I keep the gates.\nYou open them.")
    add("NpcData", Name="Miss Thimble", QuestGroupId=2, Talk="I have a list, dear.\nA long one.", TalkAchieved="Done already?\nTake your due, dear.")
    add("NpcData", Name="Ziva", QuestGroupId=1)
