#!/usr/bin/env python3
"""Writes res/config/levels.json: what each level takes and gives. Client and server read it.

Row i (from 1) belongs to level i + 1. The first levels take a few spins; later each takes a little more than the one
before. Above the last row a formula goes on, and it is steep: the last dozen levels climb to meet it in height and slope.
"""
import json
import pathlib

LEVELS, COIN_LEVELS, NEW_LEVELS = 1716, 1348, 27


def beyond(level):  # the formula above the table; Levels.cpp has the same
    return 47938 * level * (level + 1) * (2 * level + 1) / 6 + 100000000 * level * (level + 1) / 2 \
        - 100000000000 * level - 56770831229600


def even(number):  # two digits that count
    step = 10 ** max(0, len(str(int(number))) - 2)
    return int(number / step + 0.5) * step


def play(level):
    return 500 * (level - 1) ** 2.4


first = LEVELS + 2
climb = [beyond(level) - play(level) for level in (first, first + 1)]
ratio = climb[1] / climb[0]


def total(level):
    return play(level) + climb[0] * ratio ** (level - first)


exp = [500]
for level in range(3, LEVELS + 2):
    exp.append(exp[-1] + even(total(level) - total(level - 1)))
assert exp[-1] < beyond(first), exp[-1]

# New players of the test group are quicker at first and join the others at level 28.
exp_new = [even(exp[i] * (0.5 + 0.5 * i / NEW_LEVELS)) for i in range(NEW_LEVELS)]
# About twenty of the level's usual bets up to level 15, falling to about four at level 75.
coins = [even(max(1000 + 600 * level, 20000000 * (level / 1350) ** 1.55) * min(1, max(15 / level, 0.2)))
         for level in range(2, COIN_LEVELS + 2)]


def rows(numbers):
    lines = [', '.join(map(str, numbers[i:i + 10])) for i in range(0, len(numbers), 10)]
    return '[\n    ' + ',\n    '.join(lines) + '\n  ]'


tables = {'LEVEL_EXP': exp, 'LEVEL_EXP_NEW': exp_new, 'LEVEL_UP_COINS': coins}
text = '{\n' + ',\n'.join(f'  "{name}": {rows(table)}' for name, table in tables.items()) + '\n}\n'
json.loads(text)
(pathlib.Path(__file__).parent.parent / 'res/config/levels.json').write_text(text)
