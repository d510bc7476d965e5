#!/usr/bin/python3
"""Draws the players' pictures, 144 x 144 and round, and the ring around them."""

import parts
from drawing import Drawing, circle, star
from palette import BLUE, EMERALD, GOLD, GREEN, PINK, PURPLE, RED, YELLOW

LINE = {"stroke_width": 2.4, "stroke_linejoin": "round", "stroke_linecap": "round"}
SKIN = (("#ffe9d2", "#ffc79b", "#8a4a26"), ("#f6c79a", "#d8945c", "#5f2c12"), ("#c98655", "#99582f", "#3f1a08"))
HAIR = {"black": ("#4b4464", "#1f1a30"), "brown": ("#a3603a", "#5a2a12"), "blond": ("#ffe08a", "#d9952a"), "red": ("#ff9a5a", "#c2441a"),
        "white": ("#ffffff", "#b9bdd6"), "pink": ("#ffb4e0", "#d8489c")}


def long_hair(d, hair):
    d.path("M-34 42Q-44 -44 0 -44Q44 -44 34 42Q20 50 0 50Q-20 50 -34 42Z", fill=hair, **LINE)


def fringe(d, hair, edge):
    d.path("M-27 -6Q-32 -40 0 -41Q32 -40 27 -6Q20 -22 2 -24Q-16 -23 -27 -6Z", fill=hair, stroke=edge, **LINE)


def quiff(d, hair, edge):
    d.path("M-27 -8Q-34 -34 -12 -38Q14 -54 30 -32Q30 -18 27 -8Q22 -20 12 -23Q-8 -18 -27 -8Z", fill=hair, stroke=edge, **LINE)


def curls(d, hair, edge):
    for x, y, r in ((-25, -14, 11), (-18, -29, 12), (0, -36, 13), (18, -29, 12), (25, -14, 11)):
        d.circle(x, y, r, fill=hair, stroke=edge, **LINE)
    d.path("M-25 -12Q0 -34 25 -12Q20 -30 0 -32Q-20 -30 -25 -12Z", fill=hair)


def cap(d, colors):
    d.path("M-28 -12Q-28 -42 0 -42Q28 -42 28 -12Z", fill=d.down(colors[1], colors[2], colors[3]), stroke=colors[4], **LINE)
    d.path("M-30 -10Q0 -22 40 -8Q38 0 22 -4Q0 -10 -28 -4Z", fill=d.down(colors[2], colors[3]), stroke=colors[4], **LINE)
    d.path(star(0, -28, 7, 3.4), fill="#fff")


def top_hat(d, colors):
    d.path("M-20 -66H20L17 -28H-17Z", fill=d.across("#3d3558", "#6a6090", "#2a2340"), stroke="#171226", **LINE)
    d.rect(-18, -36, 36, 9, 0, fill=d.across(colors[3], colors[1], colors[3]))
    d.ellipse(0, -26, 34, 7, fill=d.down("#6a6090", "#2a2340"), stroke="#171226", **LINE)


def glasses(d):
    for x in (-11, 11):
        d.circle(x, -1, 8.5, fill="#fff", fill_opacity=0.25, stroke="#2a1c46", stroke_width=2.6)
    d.path("M-3 -2Q0 -5 3 -2", fill="none", stroke="#2a1c46", stroke_width=2.6)


def shades(d):
    d.path("M-23 -8H23L20 4Q12 10 4 3L0 -3L-4 3Q-12 10 -20 4Z", fill=d.slant("#5a5288", "#1b1530", "#3b3362"), stroke="#0f0a1e", stroke_width=2)


def beard(d, hair, edge):
    d.path("M-24 6Q-24 36 0 37Q24 36 24 6Q16 12 0 10Q-16 12 -24 6Z", fill=hair, stroke=edge, **LINE)


def face(d, colors, skin, hair, style, extra=None):
    light, dark, edge = SKIN[skin]
    top, bottom = HAIR[hair]
    paint = d.down(top, bottom)
    if style in ("long", "bow"):
        long_hair(d, paint)
    d.path("M-44 74Q-44 38 0 36Q44 38 44 74Z", fill=d.down(colors[1], colors[2], colors[3]), stroke=colors[4], **LINE)
    d.path("M-11 22H11V40Q0 52 -11 40Z", fill=dark)
    for side in (-1, 1):
        d.circle(side * 26, 0, 6, fill=dark, stroke=edge, stroke_width=1.8)
    d.path("M-25 -8Q-25 -34 0 -34Q25 -34 25 -8Q25 32 0 33Q-25 32 -25 -8Z", fill=d.down(light, light, dark), stroke=edge, **LINE)
    if extra == "beard":
        beard(d, paint, bottom)
    for side in (-1, 1):
        d.ellipse(side * 10.5, -1, 3.2, 4.2, fill="#2a1208")
        d.circle(side * 10.5 - 1, -2.6, 1.2, fill="#fff")
        d.path(f"M{side * 5.5} -10Q{side * 11} -14 {side * 17} -10", fill="none", stroke=bottom if hair != "white" else "#8f93ad", stroke_width=2.8,
               stroke_linecap="round")
        d.ellipse(side * 16, 9, 5, 3.2, fill="#ff7d8c", opacity=0.4)
    d.path("M-2 5Q0 8 3 5", fill="none", stroke=edge, stroke_width=1.8, stroke_linecap="round")
    d.path("M-9 14Q0 25 9 14Z", fill="#fff", stroke=edge, stroke_width=1.8, stroke_linejoin="round")
    {"long": fringe, "bow": fringe, "short": quiff, "curls": curls}.get(style, lambda *_: None)(d, paint, bottom)
    if style == "cap":
        cap(d, colors)
    if style == "hat":
        top_hat(d, GOLD)
    if style == "bow":
        for side in (-1, 1):
            d.path(f"M20 -34L{20 + side * 14} -44V-26Z", fill=d.down(RED[1], RED[2]), stroke=RED[4], **LINE)
        d.circle(20, -35, 4, fill=RED[1], stroke=RED[4], stroke_width=2)
    if extra == "crown":
        with d.at(0, -42, 0.78):
            parts.crown(d)
    if extra == "party":
        d.path("M-17 -30L4 -66L19 -28Q0 -22 -17 -30Z", fill=d.across(PINK[1], PINK[3]), stroke=PINK[4], **LINE)
        d.path("M-9 -42L13 -38M-3 -53L9 -51", fill="none", stroke=GOLD[1], stroke_width=4)
        d.circle(4, -64, 5, fill=GOLD[1], stroke=GOLD[4], stroke_width=1.6)
    if extra == "glasses":
        glasses(d)
    if extra == "shades":
        shades(d)


HEADS = (
    (PURPLE, GOLD, 0, "brown", "short"), (PINK, BLUE, 0, "blond", "long"), (BLUE, RED, 1, "black", "curls"), (GREEN, PURPLE, 1, "black", "bow"),
    (YELLOW, BLUE, 0, "red", "short", "beard"), (RED, EMERALD, 2, "black", "curls", "glasses"), (EMERALD, PINK, 0, "pink", "long", "glasses"),
    (BLUE, GOLD, 0, "white", "hat", "beard"), (PURPLE, GREEN, 2, "black", "cap"), (GOLD, RED, 1, "brown", "long", "crown"),
    (PINK, PURPLE, 0, "black", "short", "shades"), (GREEN, YELLOW, 2, "brown", "long", "shades"))
BIRTHDAY_HEAD = (133, (YELLOW, PINK, 0, "brown", "short", "party"))


def main():
    for index, (ground, clothes, *person) in (*enumerate(HEADS, 1), BIRTHDAY_HEAD):
        d = Drawing(144, 144)
        d.circle(72, 72, 70, fill=d.glow(ground[0], ground[1], ground[3], cx=0.5, cy=0.3, r=0.8))
        with d.group(clip_path=d.clip(circle(72, 72, 70))):
            with d.at(72, 80, 1.12):
                face(d, clothes, *person)
        d.circle(72, 72, 69, fill="none", stroke=ground[4], stroke_width=2, stroke_opacity=0.6)
        d.save(f"commonpics/heads/head_{index}")
    d = Drawing(168, 168)
    d.circle(84, 84, 76, fill="none", stroke=GOLD[4], stroke_width=15)
    d.circle(84, 84, 76, fill="none", stroke=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]), stroke_width=11)
    d.circle(84, 84, 76, fill="none", stroke="#fff", stroke_width=2, stroke_opacity=0.6)
    d.save("commonpics/heads/frame")


if __name__ == "__main__":
    main()
