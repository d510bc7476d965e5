#!/usr/bin/python3
"""Draws the kinds of prizes: 180 x 180 for a row of rewards, and 300 x 300 for the popup of a received item."""

import emblems
import parts
from drawing import Drawing, star
from lettering import Lettering
from palette import BLUE, EMERALD, GOLD, GREEN, PINK, PURPLE, RED, SILVER, TEAL

LINE = {"stroke_width": 2.2, "stroke_linejoin": "round", "stroke_linecap": "round"}
letters = Lettering()


def word(d, text, x, y, height, colors=("#fff", "#fff3b8", "#ffc02e"), edge="#4a1c00", width=None):
    shape = letters.word(text, x, y, height, 0.6, width)
    d.path(shape, fill=edge, stroke=edge, stroke_width=5, stroke_linejoin="round", transform="translate(0 1.4)")
    d.path(shape, fill=d.down(*colors))


def coin(d):
    token = d.stamp(parts.coin)
    for x, y, scale in ((-17, 15, 0.66), (19, 16, 0.66), (0, -9, 0.9)):
        d.put(token, x, y, scale)


def chip(d):
    token = d.stamp(parts.emerald)
    for x, y, scale in ((-17, 15, 0.66), (19, 16, 0.66), (0, -9, 0.9)):
        d.put(token, x, y, scale)


def medal(d, colors):
    light, upper, middle, lower, edge = colors
    d.shadow(0, 4, 38)
    d.path(star(0, 0, 39, 34, 12), fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[4], **LINE)
    d.circle(0, 0, 29.5, fill=d.glow(upper, middle, lower, cx=0.5, cy=0.3, r=0.8), stroke=edge, stroke_width=2)
    d.path("M-23 -9A25 25 0 0 1 14 -20A34 34 0 0 0 -23 -9Z", fill=light, opacity=0.6)


def vip_point(d):
    medal(d, PURPLE)
    with d.at(0, -9, 0.56):
        parts.crown(d)
    word(d, "VIP", 0, 13, 13)


def lounge_point(d):
    medal(d, BLUE)
    with d.at(0, 0, 1.05):
        parts.gem(d, PINK)


def arrow_up(d, x, y, scale, colors=GREEN):
    with d.at(x, y, scale):
        shape = "M0 -22L22 2H10V20H-10V2H-22Z"
        d.path(shape, fill=colors[4], stroke=colors[4], stroke_width=5, stroke_linejoin="round", transform="translate(0 1.6)")
        d.path(shape, fill=d.down(colors[0], colors[1], colors[2], colors[3]), stroke=d.down(colors[1], colors[3]), **LINE)


def flask(d, colors, text):
    light, upper, middle, lower, edge = colors
    d.shadow(0, 4, 36)
    body = "M-10 -38H10V-18Q34 -10 34 12Q34 36 0 36Q-34 36 -34 12Q-34 -10 -10 -18Z"
    d.path(body, fill=d.down("#f2f7ff", "#c9d9f5"), stroke=edge, **LINE)
    d.path("M-29 4Q-15 -3 0 3Q15 9 29 2Q32 32 0 32Q-32 32 -29 4Z", fill=d.down(upper, middle, lower))
    for x, y, r in ((-13, 15, 2.6), (14, 10, 2), (8, 24, 2.4)):
        d.circle(x, y, r, fill=light, opacity=0.8)
    d.rect(-13, -43, 26, 10, 4, fill=d.down(GOLD[0], GOLD[2], GOLD[3]), stroke=GOLD[4], **LINE)
    d.path("M-25 0Q-21 -9 -12 -13", fill="none", stroke="#fff", stroke_width=4, stroke_linecap="round")
    # A timed one has its minutes written over the foot.
    word(d, text, 0, -8, 21)
    word(d, "XP", 0, 11, 10)


def double_xp(d):
    flask(d, BLUE, "2X")


def triple_xp(d):
    flask(d, PINK, "3X")


def double_token(d):
    """A token of the seasonal games, twice."""
    medal(d, BLUE)
    with d.at(0, -7, 0.9):
        parts.gold_star(d)
    word(d, "X2", 0, -6, 21, ("#fff", "#fff", "#ffd6f0"))


def bolt(d, x, y, scale, colors=GOLD):
    with d.at(x, y, scale):
        shape = "M7 -30L-18 5H-3L-8 30L18 -6H3Z"
        d.path(shape, fill=colors[4], stroke=colors[4], stroke_width=6, stroke_linejoin="round", transform="translate(0 1.6)")
        d.path(shape, fill=d.down(colors[0], colors[1], colors[2], colors[3]), stroke="#fff", stroke_width=1.4, stroke_linejoin="round")


def level_burst(d):
    medal(d, RED)
    with d.at(0, 2, 0.78):
        parts.gold_star(d)
    arrow_up(d, 24, 20, 0.72)


def slot_blast(d):
    d.shadow(0, 5, 40, 30)
    d.rect(-40, -28, 80, 58, 11, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke=GOLD[4], **LINE)
    d.rect(-34, -22, 68, 46, 7, fill=d.down("#d9d3ea", "#fff", "#fff", "#cfc8e4"), stroke=GOLD[4], stroke_width=1.6)
    for x in (-22, 0, 22):
        word(d, "7", x, 1, 25, (RED[1], RED[2], RED[3]), "#fff0c0")
    bolt(d, 28, 18, 0.8)


def speedy(d):
    medal(d, EMERALD)
    bolt(d, 0, 0, 0.92)


def mission_star(d):
    d.shadow(0, 5, 34)
    with d.at(0, 0, 1.32):
        parts.gold_star(d)


def train_token(d):
    d.shadow(0, 8, 36)
    for x in (-27, 5):
        emblems.solid(d, f"M{x} -10v-12q0 -4 4 -4h14q4 0 4 4v12Z", RED, 4)
    emblems.solid(d, "M-33 -12h66q4 0 4 4v32q0 4 -4 4h-66q-4 0 -4 -4v-32q0 -4 4 -4Z", RED)


def mission_stars_booster(d):
    mission_star(d)
    arrow_up(d, 22, 20, 0.8)


def booster_bundle(d):
    d.shadow(0, 8, 38, 30)
    d.path("M-30 -6H30V30Q30 36 24 36H-24Q-30 36 -30 30Z", fill=d.across(PURPLE[3], PURPLE[1], PURPLE[2], PURPLE[3]), stroke=PURPLE[4], **LINE)
    d.rect(-35, -18, 70, 16, 5, fill=d.down(PURPLE[0], PURPLE[1], PURPLE[2]), stroke=PURPLE[4], **LINE)
    d.path("M-7 -18H7V36H-7Z", fill=d.across(GOLD[2], GOLD[0], GOLD[2]), stroke=GOLD[4], stroke_width=1.6)
    bolt(d, 0, -17, 0.86)


def carrying(d, ground, colors, sign, scale=0.5, y=0):
    """A part in a family's colours, with a smaller part or a short text on it."""
    ground(d, colors)
    if isinstance(sign, str):
        word(d, sign, 0, y, 24, width=50)
    else:
        with d.at(0, y, scale):
            sign(d)


def boosted(d, part):
    with d.at(-3, -3, 0.92):
        part(d)
    arrow_up(d, 24, 20, 0.8)


def stamp(d, colors):
    d.rect(-32, -39, 64, 78, 3, fill="#fff", stroke="#fff", stroke_width=7, stroke_dasharray="0.1 9", stroke_linecap="round")
    d.rect(-26, -33, 52, 66, 3, fill=d.down(colors[1], colors[2], colors[3]), stroke=colors[4], stroke_width=1.6)


def pack(d, colors):
    teeth = "l5 4l5 -4" * 6
    emblems.solid(d, f"M-30 -40{teeth}V40{'l-5 -4l-5 4' * 6}Z", colors, 4)
    for y in (-29, 26):
        d.rect(-30, y, 60, 4, fill=GOLD[1])


def depot(d, colors):
    emblems.solid(d, "M-36 -18L-24 -33H24L36 -18V33H-36Z", colors, 4)
    d.path("M-36 -18H36M-25 -18V33M25 -18V33", fill="none", stroke=colors[4], **LINE)


def flame(d):
    emblems.solid(d, "M2 -42Q10 -20 24 -6Q38 14 24 30Q2 46 -22 30Q-38 10 -18 -14Q-16 -2 -8 0Q-14 -24 2 -42Z", RED, 4)
    d.path("M2 -4Q20 16 13 27Q0 37 -12 27Q-17 14 2 -4Z", fill=d.down(GOLD[0], GOLD[2]))


def hammer(d):
    with d.at(0, 0, 1, 35):
        emblems.solid(d, "M-6 -16H6V42H-6Z", RED, 4)
        emblems.solid(d, "M-28 -38H28V-10H-28Z", GOLD, 4)


def stone(colors):
    return lambda d: parts.gem(d, colors)


ICON = emblems.ICONS
# Each row: the part that draws the kind, then its options.
KINDS = {kind.__name__: (kind,) for kind in (coin, chip, vip_point, lounge_point, double_xp, triple_xp, level_burst, slot_blast, speedy,
                                             mission_star, mission_stars_booster, booster_bundle, train_token, double_token)} | {
    "lounge_pass": (carrying, emblems.ticket, BLUE, stone(PINK)),
    "tenfold_xp": (flask, RED, "10X"),
    "flame_booster": (boosted, flame),
    "cash_club_point_booster": (boosted, emblems.shield),
    "game_master": (boosted, parts.crown),
    "mansion_clock": (boosted, emblems.clock),
    "mansion_skip_card": (carrying, pack, TEAL, "SKIP"),
    "journey_super_hammer": (hammer,),
    "journey_super_dice": (emblems.dice, PURPLE),
    "journey_coin_booster": (boosted, coin),
    "journey_chest_booster": (boosted, ICON["chest"]),
    "journey_dice_booster": (boosted, emblems.dice),
    "halloween_lottery": (carrying, depot, PURPLE, "?", 1, 8),
    "coupon_store": (carrying, emblems.ticket, RED, parts.coin),
    "coupon_money_bank": (carrying, emblems.ticket, PURPLE, ICON["piggy"]),
    "coupon_emerald": (carrying, emblems.ticket, BLUE, stone(EMERALD)),
    "coupon_list": (emblems.ticket, PINK),
    "stamp_list": (carrying, stamp, GREEN, parts.gold_star),
    "stamp_ordinary": (carrying, stamp, TEAL, stone(BLUE)),
    "stamp_diamond": (carrying, stamp, PINK, stone(PURPLE)),
    "stamp_zorlex": (carrying, stamp, RED, stone(GOLD)),
    "stamp_genie": (carrying, stamp, PURPLE, parts.crown),
    "stamp_bonus": (carrying, stamp, GREEN, "WILD"),
    "bonus_stamp": (carrying, stamp, GREEN, "WILD"),
    "bonus_ordinary": (carrying, stamp, BLUE, "WILD"),
    "bonus_diamond": (carrying, stamp, PURPLE, "WILD"),
    "bonus_zorlex": (carrying, stamp, RED, "WILD"),
    "stamp_pack": (carrying, pack, GREEN, parts.gold_star),
    "pack_ordinary": (carrying, pack, BLUE, parts.gold_star),
    "pack_zorlex": (carrying, pack, RED, stone(GOLD)),
    "pack_mansion": (carrying, pack, TEAL, emblems.key),
    "pack_club": (carrying, pack, PURPLE, emblems.shield),
    "pack_words": (carrying, pack, PINK, "ABC"),
    "starter_kit": (carrying, pack, GOLD, parts.gift),
    **{name: (carrying, depot, colors, hammer, 0.45, 8) for name, colors in (
        ("byd", TEAL), ("depot_common", SILVER), ("depot_rare", BLUE), ("depot_epic", PURPLE), ("depot_legendary", GOLD))},
    **{f"bag_{name}": (emblems.bag, colors) for name, colors in (
        ("common", GREEN), ("rare", BLUE), ("deluxe", PINK), ("epic", PURPLE), ("premium", GOLD))},
}

# The large icons: file to kind.
LARGE = {name: name for name in KINDS if name.startswith(("journey_", "coupon_")) and name != "coupon_list"} | {
    name: name for name in ("vip_point", "flame_booster", "level_burst", "slot_blast", "speedy", "mission_stars_booster", "double_xp",
                            "triple_xp", "cash_club_point_booster", "halloween_lottery")} | {
    "blastoff_ad_img04": "tenfold_xp", "mansion_quest_booster": "mansion_clock", "mansion_quest_skip_card": "mansion_skip_card"}


def draw(kind, size):
    part, *options = KINDS[kind]
    d = Drawing(size, size)
    with d.at(size // 2, size // 2, 1.95 * size / 180):
        part(d, *options)
    return d


def main():
    for kind in KINDS:
        draw(kind, 180).save(f"base_rank/textures/common_reward/{kind}")
    for file, kind in LARGE.items():
        draw(kind, 300).save(f"base_rank/textures/common_reward_big/{file}")


if __name__ == "__main__":
    main()
