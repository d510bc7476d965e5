#!/usr/bin/python3
"""Draws the features' names in Japanese."""

import logos
from lettering import Lettering
from palette import PINK, PURPLE, RED

TITLES = {
    "store": [("logo", "ショップ", 420, 104, RED)],
    "around_the_world": [("logo", "世界ツアー", 460, 150, None), ("plus_round", "プラスラウンド", 640, 150, PINK)],
    "b_zone": [("logo", "チャレンジゾーン", 560, 104, PINK)],
    "badge": [("pick_title", "バッジピック", 620, 120, None), ("booster_title", "ブースターピック", 660, 130, PINK), ("win_title", "獲得！", 520, 130, PINK),
              ("get_title", "新バッジ獲得！", 600, 140, PINK), ("prize_title", "ピック獲得！", 600, 140, PINK)],
    "vipcard": [("level_up", "VIPレベルアップ！", 660, 130, PURPLE)],
}
MOVING = {
    "lucky_star": [("main_bt", "ラッキースター", 620, 130, PURPLE)],
    "razodod_uzederezu_v2": [("collect_all_title", "すべて受け取る", 600, 120, RED)],
    "wheel": [("logo_normal", "デイリースロット", 520, 170, None), ("logo_deluxe", "デラックススロット", 520, 170, None)],
}

logos.draw("japanese", TITLES, MOVING, Lettering("/usr/share/fonts/opentype/mplus/Mplus1-Black.otf"))
