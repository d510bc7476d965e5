#!/usr/bin/python3
"""Writes the sounds of the bets: one step of the scale for each, from low to high."""

from drawing import GENERATED, RES

SCALE = [f"{note}{octave}" for octave in range(3, 8) for note in "cdefgab"]
LOWEST = SCALE.index("g3")

for bet in range(1, 26):
    at = LOWEST + bet - 1
    file = RES / f"sounds/bet/bet{bet}.sound"
    file.parent.mkdir(exist_ok=True)
    file.write_text(f"# Bet {bet}. {GENERATED}\nroom 0.12\nlevel 0.5\nmallet volume 0.5: {SCALE[at]}/32 {SCALE[at + 2]}\nmallet volume 0.3 at 0.08: {SCALE[at + 4]}/16\n")
