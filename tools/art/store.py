#!/usr/bin/python3
"""Draws the store: its hall, the packs in six sizes, and the pictures of the deal and the money bank."""

import emblems
import icons
import parts
import studio
from palette import BLUE, GOLD, PINK, RED


def pile(piece, places):
    def draw(d):
        for x, y, scale in places:
            with d.at(x, y, scale):
                piece(d)
    return draw


def treasure(holder, piece, pieces):
    """A bag or chest with loose pieces in front of it."""
    def draw(d):
        with d.at(0, -6, 0.86):
            holder(d)
        pile(piece, [(x, y, 0.3) for x, y in ((-30, 30), (30, 30), (-12, 34), (12, 34), (-36, 14), (36, 14))[:pieces]])(d)
    return draw


def packs(currency, piece, bag):
    return (pile(piece, ((-12, 2, 0.5), (12, 10, 0.5))),
            pile(piece, ((0, -12, 0.5), (-18, 12, 0.5), (18, 12, 0.5))),
            pile(piece, ((0, -22, 0.44), (-14, -2, 0.44), (14, -2, 0.44), (-26, 20, 0.44), (26, 20, 0.44), (0, 22, 0.44))),
            treasure(lambda d: emblems.bag(d, bag, currency), piece, 2),
            treasure(lambda d: icons.chest(d, currency), piece, 4),
            treasure(emblems.crown, piece, 6))


for name, *looks in (("coins", parts.coin, emblems.coin, RED), ("chips", parts.emerald, emblems.chip, BLUE)):
    for size, pack in enumerate(packs(*looks), 1):
        studio.icon(pack, 200).save(f"store/textures/main/{name}{size}")
studio.icon(emblems.gift, 200).save("store/textures/main/gift")

for suffix, width, height in (("", 1140, 600), ("_v", 640, 1090)):
    studio.backdrop("purple", width, height, motifs=(parts.coin, emblems.gem)).save(f"store/nopack/hall{suffix}")
studio.title("STORE", 420, 104, GOLD, ribbon=RED).save("store/textures/main/logo")
studio.hero(emblems.ICONS["piggy"]).save("store/textures/main/money_bank")
studio.hero(emblems.bag, 420, 320, PINK).save("store/textures/main/deal")
