"""What the drawings of Razodod Uzederezu share: its colours, its folders and the flame."""

import emblems
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, YELLOW

PACKAGE = "razodod_uzederezu_v2"
CHEST, PICK, TOP = (f"bc_minigame/bc_{game}_bonus" for game in ("chest", "pick", "top"))
FAMILY = "night"
CARD_COLORS = {1: BLUE, 2: PURPLE, 3: PINK, 4: GOLD}  # standard and extra, legend, mythical, fabulous
PRIZE_COLORS = (GREEN, BLUE, PURPLE, PINK, GOLD)  # of a mini-game's tiers, the lowest first


def flame(d, outer=RED, inner=YELLOW):
    emblems.solid(d, "M2 -41Q6 -24 19 -14Q23 -19 23 -25Q35 -7 33 11Q30 38 0 39Q-31 38 -33 11Q-33 -4 -23 -17"
                     "Q-21 -9 -16 -6Q-16 -28 2 -41Z", outer)
    emblems.solid(d, "M1 -8Q5 3 12 9Q18 16 16 23Q13 34 0 34Q-14 34 -16 23Q-17 14 -9 7Q-1 1 1 -8Z", inner, 1)


def blue_flame(d):
    flame(d, PURPLE, BLUE)
