#!/usr/bin/python3
"""Draws the features' names in Chinese."""

import logos
from lettering import Lettering
from palette import PINK, PURPLE, RED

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
    "wheel": [("logo_normal", "現金老虎機", 520, 170, None), ("logo_deluxe", "豪華老虎機", 520, 170, None)],
}

logos.draw("chinese", TITLES, MOVING, LETTERS)
