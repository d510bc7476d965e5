#!/usr/bin/python3
"""Draws what stands in the tips about the player's account elsewhere, and the thanks for a video."""

import parts
from drawing import Drawing
from lettering import gilded, translated
from palette import BLUE, GOLD, GREEN, PINK, PURPLE
from scenery import rays

TIPS = "commontips/facebooktips"


def letter_f(d):
    """The sign of the network, 60 x 60."""
    d.rect(-29, -28, 58, 58, 14, fill="#0a2f78")
    d.rect(-29, -30, 58, 58, 14, fill=d.down("#6fb0ff", "#2f74e8", "#1a55c4"))
    d.rect(-27, -28, 54, 54, 12, fill="none", stroke="#fff", stroke_opacity=0.5, stroke_width=2)
    d.path("M-4 28V5H-12V-6H-4V-11Q-4 -24 9 -24H16V-13H11Q7 -13 7 -8V-6H15L13 5H7V28Z", fill="#fff")


def person(d, colors):
    """A round head over shoulders, 44 x 48."""
    line = {"stroke": colors[4], "stroke_width": 2.4}
    d.path("M-22 26Q-22 4 0 4Q22 4 22 26Q0 32 -22 26Z", fill=d.down(colors[1], colors[2], colors[3]), **line)
    d.circle(0, -9, 13, fill=d.glow(colors[0], colors[1], colors[2], cx=0.4, cy=0.3, r=0.9), **line)


def safe_progress(d):
    """A cloud that keeps a star, and arrows that go both ways."""
    d.shadow(0, 46, 56, 9)
    cloud = "M-38 26Q-62 24 -60 2Q-58 -16 -40 -18Q-36 -44 -8 -44Q14 -44 22 -26Q44 -32 54 -14Q64 6 50 20Q44 26 34 26Z"
    d.path(cloud, fill=BLUE[4], stroke=BLUE[4], stroke_width=5, stroke_linejoin="round", transform="translate(0 3)")
    d.path(cloud, fill=d.down("#fff", "#d6efff", "#7cc6ff"), stroke=d.down("#fff", BLUE[1]), stroke_width=2)
    with d.at(0, -10, 0.72):
        parts.gold_star(d)
    for x, turn in ((-22, 0), (22, 180)):
        with d.at(x, 36, 0.82, turn):
            arrow = "M0 -24L20 -2H9V20H-9V-2H-20Z"
            d.path(arrow, fill=GREEN[4], stroke=GREEN[4], stroke_width=7, stroke_linejoin="round")
            d.path(arrow, fill=d.down(GREEN[0], GREEN[1], GREEN[3]), stroke="#fff", stroke_width=1.6, stroke_linejoin="round")


def gifts_with_friends(d):
    for x, colors in ((-36, PINK), (36, BLUE)):
        with d.at(x, -16, 1.25):
            person(d, colors)
    with d.at(0, 14, 0.86):
        parts.gift(d)


def daily_coins(d):
    """A calendar whose pages are coins."""
    d.shadow(0, 50, 56, 9)
    d.rect(-48, -34, 96, 82, 12, fill="#7a1f4a")
    d.rect(-48, -38, 96, 82, 12, fill=d.down("#fff", "#f3ecff", "#d3c4f2"), stroke=PURPLE[4], stroke_width=2.4)
    d.path("M-48 -14V-26Q-48 -38 -36 -38H36Q48 -38 48 -26V-14Z", fill=d.down(PINK[1], PINK[2], PINK[3]), stroke=PURPLE[4], stroke_width=2.4)
    for x in (-24, 24):
        d.rect(x - 4, -48, 8, 20, 4, fill=d.across("#fff", "#a9b0cc"), stroke="#4a4468", stroke_width=1.6)
    for x, y, scale in ((-26, 14, 0.56), (27, 14, 0.56), (0, 16, 0.95)):
        with d.at(x, y, scale):
            parts.coin(d)


def reward(d):
    """420 x 130: a parcel in a heap of coins."""
    for width, rows, seed in ((400, 4, 21), (170, 1, 4)):  # the second one in front of the parcel
        with d.at(0, 58):
            parts.heap(d, width, rows, seed)
        if rows > 1:
            with d.at(0, -8):
                parts.gift(d)


def video_thanks(d):
    """592 x 312: a screen that has played its film, and the coins that come out of it."""
    with d.group(transform="scale(1.9 1)"):
        rays(d, 0, -6, 150, 18, "#ffe9a6", 0.55)
    d.ellipse(0, -6, 230, 150, fill=d.glow((0, "#fff3b8", 0.7), (0.5, "#ffb51f", 0.25), (1, "#ffb51f", 0)))
    d.rect(-150, -132, 300, 208, 26, fill=GOLD[4])
    d.rect(-150, -138, 300, 208, 26, fill=d.down(GOLD[0], GOLD[1], GOLD[2], GOLD[3]))
    d.rect(-136, -124, 272, 180, 16, fill="#1b0a4a")
    d.rect(-132, -120, 264, 172, 13, fill=d.glow("#d072ff", "#7a2bd0", "#3d1290", cy=0.4, r=0.75))
    for y in (-112, 34):
        for i in range(9):
            d.rect(-122 + i * 28, y, 18, 10, 3, fill="#fff", opacity=0.55)
    d.circle(0, -33, 50, fill=GOLD[4])
    d.circle(0, -36, 50, fill=d.down("#fff", "#fff3b8", GOLD[1]))
    d.circle(0, -36, 41, fill=d.down(PINK[1], PINK[2], PINK[3]))
    d.path("M-13 -59L26 -36L-13 -13Z", fill="#fff", stroke="#fff", stroke_width=7, stroke_linejoin="round")
    d.path("M-128 -96Q-90 -118 0 -118H60L-40 48H-128Z", fill="#fff", opacity=0.1)
    with d.at(0, 148):
        parts.heap(d, 560, 5, 9, PINK)
    coin = d.stamp(parts.coin)
    for x, y, scale, turn in ((-214, -40, 0.85, -24), (206, -62, 0.95, 20), (-176, -112, 0.6, 12), (178, -122, 0.55, -18), (-252, 18, 0.6, 30), (250, 8, 0.65, -12)):
        d.put(coin, x, y, scale, turn)
    for x, y, size in ((-120, -134, 14), (128, 40, 12), (232, -108, 9), (-226, -96, 10)):
        parts.sparkle(d, x, y, size)


def picture(name, width, height, part, scale=1.0):
    d = Drawing(width, height)
    with d.at(width / 2, height / 2, scale):
        part(d)
    d.save(name)


def main():
    picture(f"{TIPS}/textures/connect_fb/facebookcon_img01", 64, 64, letter_f)
    for index, part in enumerate((safe_progress, gifts_with_friends, daily_coins), 2):
        picture(f"{TIPS}/textures/connect_fb/facebookcon_img0{index}", 160, 140, part, 1.18)
    picture(f"{TIPS}/textures/fb_gift/adrewards_img01", 420, 130, reward)
    words = {"": "CONGRATULATIONS!", "_german": "GLÜCKWUNSCH!", "_chinese": "恭喜！", "_japanese": "おめでとう！"}
    for suffix, letters in translated():
        d = Drawing(680, 120)
        with d.at(340, 64):
            parts.ribbon(d, 660, PINK)
            gilded(d, letters.word(words[suffix], 0, -11, 36, 1, 520), 36)
        d.save(f"{TIPS}{suffix}/textures/fb_gift/fb_gift_img01")
    picture("ad_collect/nopack/img04", 592, 312, video_thanks)


if __name__ == "__main__":
    main()
