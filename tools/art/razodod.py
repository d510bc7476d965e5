#!/usr/bin/python3
"""Draws what all screens of Razodod Uzederezu use: logo, flames and icons."""

import emblems
import studio
from emblems import ICONS
from palette import BLUE, GOLD, RED
from posters import MOTIFS
from razodod_parts import PACKAGE, blue_flame, flame


def play_sign(d):
    emblems.solid(d, "M-38 -28H38V28H-38Z", BLUE)
    emblems.solid(d, "M-11 -16L17 0L-11 16Z", GOLD, 2)


MISSION_ICONS = {
    "icon1": ICONS["cards"], "icon2": ICONS["bolt"], "icon3": ICONS["arrow"], "icon4": ICONS["crown"],
    "icon5": ICONS["wheel"], "icon6": ICONS["chest"], "icon7": ICONS["diamond"], "icon8": ICONS["medal"],
    "icon9": lambda d: emblems.ticket(d, RED), "icon10": lambda d: emblems.ticket(d, BLUE), "icon11": ICONS["star"],
    "icon12": ICONS["bag"], "icon13": play_sign, "icon14": ICONS["check"], "icon15": ICONS["friends"],
    "b_logo1": MOTIFS["archer"], "b_logo2": MOTIFS["bingo"], "b_logo3": MOTIFS["blast"], "b_logo4": MOTIFS["journey"],
    "b_logo5": MOTIFS["cooking"], "b_logo6": MOTIFS["rocket"], "b_logo7": ICONS["missions"], "loading": flame,
}
ENLARGED = {"icon14": 1.5}  # by the mission card
GAME_ICONS = {"icon0": "cards", "icon1": "gift", "icon2": "dice", "coin": "coins", "challenge_respin": "wheel"}

studio.title("RAZODOD\nUZEDEREZU", 460, 190, GOLD).save(f"{PACKAGE}/nopack/logo")
studio.icon(flame, 128).save(f"{PACKAGE}/textures/shared/flame")
studio.icon(blue_flame, 128).save(f"{PACKAGE}/textures/shared/blue_flame")
studio.icon(flame, 128).save("dashboard_v2/nopack/flame")
studio.icon(flame, 72).save("dashboard_v2/nopack/flame_small")
for name, part in MISSION_ICONS.items():
    studio.icon(part, round(128 / ENLARGED.get(name, 1))).save(f"{PACKAGE}/textures/mission_icon/{name}")
for name, icon in GAME_ICONS.items():
    studio.icon(ICONS[icon], 128).save(f"{PACKAGE}/textures/minigame_icon/{name}")
