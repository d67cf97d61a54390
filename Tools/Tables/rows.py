"""What all parts of the tables share: reading content/, adding rows, prices that read well."""
import math
import os
import re

from balance import FOE_GOLD, KILLS_A_MINUTE

HERE = os.path.dirname(os.path.abspath(__file__))
ROOT = os.path.join(HERE, "..", "..")
GOLD, GEM, WOOD, ROCK, SCROLL, NONE = 0, 1, 10, 20, 301, -1
tables, keyed = {}, set()
unread = {}  # columns of the texts that no table has asked for yet


def code(path):
    with open(os.path.join(ROOT, path), encoding="utf-8") as file:
        return file.read()


def members(header, name):
    """The members of an ENUM in the game's code, with their numbers."""
    return {member: int(number) for member, number in re.findall(r"(\w+) = (-?\d+)", re.search(r"ENUM\(%s,([^)]*)" % name, code(header))[1])}


def number_of(member, numbers, where):
    """Its number, or an end that tells where it is missing."""
    if member not in numbers:
        raise SystemExit("%s: there is no %s there yet" % (where, member))
    return numbers[member]

class Row(dict):
    """A line of a text. The one that was read last is to blame when something in it is not known."""

    last = None

    def __getitem__(self, column):
        Row.last = self
        self.unread.discard(column)
        return dict.__getitem__(self, column)


def read(name):
    """The rows of content/NAME.txt as dictionaries; texts stay texts."""
    rows, head = [], None
    for line in open(os.path.join(HERE, "content", name + ".txt"), encoding="utf-8"):
        if line.startswith("#") or "|" not in line:
            continue
        cells = [cell.strip() for cell in line.rstrip("\n").split("|")]
        if head is None:
            head = cells
            unread.setdefault(name, set(head))
        else:
            if len(cells) != len(head):
                raise SystemExit("%s.txt: %d cells instead of %d in: %s" % (name, len(cells), len(head), line.strip()))
            rows.append(Row(zip(head, cells)))
            rows[-1].place = "%s.txt: %s" % (name, line.strip())
            rows[-1].unread = unread[name]
    return rows


def nice(value):
    """Rounds to a number that reads well: two digits, three from 1000 on."""
    if value < 20:
        return int(value + 0.5)
    unit = 10 ** (int(math.log10(value)) - (1 if value < 1000 else 2))
    return int(value / unit + 0.5) * unit


def pairs(text):
    """ "0 20, 10 5" or "0 20 ; 10 5" as lists of words."""
    return [part.split() for part in text.replace(";", ",").split(",") if part.strip()]


def price(value):
    """A price that reads well."""
    return int(value / 5 + 0.5) * 5 if 20 <= value < 100 else nice(value)


def add(table, _key=None, **row):
    """Adds a row; ids count up unless given."""
    rows = tables.setdefault(table, [])
    if _key:
        keyed.add(table)
        row = dict({"id": row.pop("id", len(rows) + 1), "key": _key}, **row)
    else:
        row = dict({"id": row.pop("id", len(rows) + 1)}, **row)
    rows.append(row)


def cost(text):
    """ "1 400" as kind and amount; "minutes 5 3" as the gold of five minutes in stage 3."""
    words = text.split()
    return (GOLD, nice(float(words[1]) * minute(int(words[2])))) if words[0] == "minutes" else (int(words[0]), int(words[1]))


def curve(first, growth, n):
    return first * growth**n


GATES = [1, 4, 7, 10, 18, 31, 50]  # the levels at which players begin the first stage, and open each gate


def stage_of_level(level):
    """The stage in which players reach a level, with fractions."""
    for i in range(6):
        if level <= GATES[i + 1]:
            return 1 + i + (level - GATES[i]) / (GATES[i + 1] - GATES[i])
    return 7


def minute(stage):
    """Gold that a minute of fighting earns in a stage; prices are told in such minutes."""
    land = min(int(stage), len(FOE_GOLD) - 1)
    return KILLS_A_MINUTE * 1.3 * FOE_GOLD[land - 1] * (FOE_GOLD[land] / FOE_GOLD[land - 1]) ** (stage - land)


def gold_minute(level):
    """What a player of that level earns: foes pay the same until the next gate opens, he only gets quicker."""
    return minute(max(stage_of_level(level) - 0.6, 1))
