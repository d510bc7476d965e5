#!/usr/bin/python3
"""Draws the features' names for Chinese players, into the packages beside theirs. The layouts' language tables name them."""

import json

import studio
from drawing import RES
from lettering import Lettering
from palette import GOLD, PINK, PURPLE, RED

LETTERS = Lettering("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")  # the thick font lacks some of them
TITLES = {
    "store": [("logo", "商店", 420, 104, RED)],
    "around_the_world": [("logo", "環遊世界", 460, 150, None), ("plus_round", "加碼輪", 640, 150, PINK)],
    "b_zone": [("logo", "冒險樂園", 560, 104, PINK)],
    "badge": [("pick_title", "徽章挑選", 620, 120, None), ("booster_title", "加成挑選", 660, 130, PINK), ("win_title", "您贏得了", 520, 130, PINK),
              ("get_title", "全新徽章！", 600, 140, PINK), ("prize_title", "挑選次數", 600, 140, PINK)],
    "razodod_uzederezu_v2": [("logo", "火焰征途", 460, 150, None)],
    "vipcard": [("level_up", "VIP等級提升！", 660, 130, PURPLE)],
}
MOVING = {
    "lucky_star": [("main_bt", "幸運星", 620, 130, PURPLE)],
    "razodod_uzederezu_v2": [("collect_all_title", "全部領取", 600, 120, RED)],
    "wheel": [("logo_normal", "每日老虎機", 520, 170, None), ("logo_deluxe", "豪華老虎機", 520, 170, None)],
}


def title(text, width, height, ribbon):
    return studio.title(text, width, height, GOLD, ribbon=ribbon, letters=LETTERS)


for package, titles in TITLES.items():
    for name, text, width, height, ribbon in titles:
        title(text, width, height, ribbon).save(f"{package}_chinese/nopack/{name}")

for package, titles in MOVING.items():
    for name, text, width, height, ribbon in titles:
        studio.skeleton(f"{package}_chinese/spines/{name}", title(text, width, height, ribbon), {"animation": ("breathe", 2.4)})

names = json.loads((RES / "language_chinese/src/Chinese/ActivityB_Chinese_Language.json").read_text())
for tag, game in json.loads((RES / "config/challenge/ActivityBConfig.json").read_text())["bTags"].items():
    title(names[game["messageKey"]], 360, 110, None).save(f"b_zone_chinese/nopack/{tag}/title")
