#!/usr/bin/python3
"""Draws the features' names in German."""

import logos
from palette import PINK, PURPLE, RED

TITLES = {
    "store": [("logo", "SHOP", 420, 104, RED)],
    "around_the_world": [("logo", "WELTREISE", 460, 150, None), ("plus_round", "PLUSRUNDE", 640, 150, PINK)],
    "b_zone": [("logo", "CHALLENGE-ZONE", 560, 104, PINK)],
    "badge": [("pick_title", "ABZEICHEN-ZÜGE", 620, 120, None), ("booster_title", "BOOSTER-ZUG", 660, 130, PINK), ("win_title", "GEWONNEN", 520, 130, PINK),
              ("get_title", "NEUES ABZEICHEN!", 600, 140, PINK), ("prize_title", "DEINE ZÜGE", 600, 140, PINK)],
    "vipcard": [("level_up", "NEUE VIP-STUFE!", 660, 130, PURPLE)],
}
MOVING = {
    "lucky_star": [("main_bt", "GLÜCKSSTERN", 620, 130, PURPLE)],
    "razodod_uzederezu_v2": [("collect_all_title", "ALLES HOLEN", 600, 120, RED)],
    "wheel": [("logo_normal", "TAGES-SLOT", 520, 170, None), ("logo_deluxe", "DELUXE-SLOT", 520, 170, None)],
}

logos.draw("german", TITLES, MOVING)
