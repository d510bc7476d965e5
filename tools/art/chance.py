#!/usr/bin/python3
"""The games of chance in the activities' popups: ferris wheel, reels, cards, pinball and what bursts."""

import math

import parts
import slot_dragon_temple as temple
from drawing import Drawing, star
from emblems import solid
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED, TEAL, YELLOW
from slot_parts import opening

FERRIS, CHANCE = "poster/textures/ferris", "poster/textures/chance"
RIM = 196  # the cabins hang there


def centred(width, height, part, *options):
    d = Drawing(width, height)
    with d.at(width / 2, height / 2):
        part(d, *options)
    return d


def ring(d, r, width):
    d.circle(0, 0, r, fill="none", stroke=GOLD[4], stroke_width=width + 4)
    d.circle(0, 0, r, fill="none", stroke=d.slant(GOLD[0], GOLD[2], GOLD[3]), stroke_width=width)


def ferris_wheel(d):
    """Its first spoke points up."""
    for turn in range(0, 360, 45):
        with d.at(0, 0, 1, turn):
            for width, color in ((11, GOLD[4]), (7, GOLD[1])):
                d.path(f"M-9 0L0 {-RIM}L9 0M0 {-RIM}L{RIM * math.sin(math.pi / 4):.1f} {-RIM * math.cos(math.pi / 4):.1f}",
                       fill="none", stroke=color, stroke_width=width, stroke_linejoin="round")
    ring(d, RIM, 11)
    ring(d, 118, 6)
    for index in range(24):
        x, y = RIM * math.sin(index * math.pi / 12), RIM * math.cos(index * math.pi / 12)
        d.circle(x, y, 14, fill=d.glow((0, "#fff6c0", 0.8), (1, "#ffd24a", 0)))
        d.circle(x, y, 5.5, fill="#fffbe0", stroke=GOLD[3], stroke_width=1.5)


def ferris_hub(d):
    solid(d, "M0 -38A38 38 0 1 1 -0.1 -38Z", GOLD, 4)
    solid(d, "M0 -28A28 28 0 1 1 -0.1 -28Z", RED, 2)
    with d.at(0, 0, 0.62):
        parts.gold_star(d)


def ferris_stand(d):
    """The wheel's axle lies 20 below its upper edge."""
    d.shadow(0, 152, 190, 14)
    for way in (-1, 1):
        solid(d, f"M{way * -8} -136H{way * 16}L{way * 150} 150H{way * 112}Z", RED, 4)
    solid(d, "M-170 138H170Q178 138 178 146V154H-178V146Q-178 138 -170 138Z", GOLD, 4)


def cabin(d, colors):
    """Hangs on the middle of its upper edge."""
    d.path("M0 -64V-48", stroke=GOLD[4], stroke_width=9)
    d.path("M0 -64V-48", stroke=GOLD[1], stroke_width=5)
    solid(d, "M-68 -24Q-60 -54 0 -54Q60 -54 68 -24Z", colors, 4)
    solid(d, "M-66 -22H66V38Q66 58 46 58H-46Q-66 58 -66 38Z", colors, 4)
    d.rect(-58, -17, 116, 66, 12, fill="#14052c", fill_opacity=0.8, stroke=GOLD[1], stroke_width=2.5)


def halo():
    """Behind the cabin at the top; the wheel's middle is that of its lower edge."""
    d = Drawing(230, 246)
    return d.circle(115, 115, 115, fill=d.glow((0.5, "#fff6c0", 0.95), (1, "#ffd24a", 0)))


def reels(d):
    for x in (-186, 0, 186):
        d.rect(x - 91, -165, 182, 330, 6, fill=d.down("#8d86a8", "#f4f0ff", "#fff", "#fff", "#f4f0ff", "#8d86a8"))


def glass(d):
    """Lies over the reels."""
    d.rect(-280, -165, 560, 330, fill=d.down((0, "#05021a", 0.7), (0.32, "#05021a", 0.2), (0.34, "#05021a", 0), (0.66, "#05021a", 0),
                                             (0.68, "#05021a", 0.2), (1, "#05021a", 0.7)))
    for x in (-93, 93):
        d.rect(x - 4, -165, 8, 330, fill=d.across(GOLD[4], GOLD[0], GOLD[2], GOLD[4]))
    d.rect(-276, -56, 552, 112, 10, fill="none", stroke=GOLD[4], stroke_width=7)
    d.rect(-276, -56, 552, 112, 10, fill="none", stroke=GOLD[1], stroke_width=4)
    with d.group(filter=d.relief(2.5, 0.9)):
        d.path(opening((-289, -174, 578, 348, 26), (-277, -162, 554, 324, 14)), fill=d.down(GOLD[1], GOLD[2], GOLD[3], GOLD[2]), stroke=GOLD[4], stroke_width=2)
    for way in (-1, 1):
        solid(d, f"M{way * 289} -20L{way * 260} 0L{way * 289} 20Z", RED, 3)


def card(d, colors):
    solid(d, "M-56 -84H56Q68 -84 68 -72V72Q68 84 56 84H-56Q-68 84 -68 72V-72Q-68 -84 -56 -84Z", colors, 3)


def card_front(d):
    card(d, ("#ffffff", "#ffffff", "#fbf8ff", "#dcd6ee", "#5a5078"))


def card_back(d):
    card(d, BLUE)
    d.rect(-57, -73, 114, 146, 8, fill="none", stroke="#fff", stroke_width=3, opacity=0.9)
    with d.group(clip_path=d.clip('<rect x="-54" y="-70" width="108" height="140" rx="6"/>'), opacity=0.3):
        for x in range(-160, 170, 20):
            d.path(f"M{x} -80L{x + 160} 80M{x} 80L{x + 160} -80", stroke="#fff", stroke_width=2)
    solid(d, "M0 -34A34 34 0 1 1 -0.1 -34Z", GOLD, 3)
    with d.at(0, 0, 0.66):
        parts.gold_star(d, RED)


BLACK = ("#8a84a0", "#4a4460", "#2a2440", "#181230", "#080414")
SUITS = (  # spades, hearts, clubs, diamonds
    ("M0 -40Q38 -10 36 12Q32 30 12 22L18 40H-18L-12 22Q-32 30 -36 12Q-38 -10 0 -40Z", BLACK),
    ("M0 36Q-40 8 -39 -15Q-37 -35 -19 -35Q-6 -35 0 -21Q6 -35 19 -35Q37 -35 39 -15Q40 8 0 36Z", RED),
    ("M0 -40A17 17 0 0 1 13 -11A17 17 0 1 1 7 18L16 40H-16L-7 18A17 17 0 1 1 -13 -11A17 17 0 0 1 0 -40Z", BLACK),
    ("M0 -40L30 0L0 40L-30 0Z", RED))


def ball(d):
    d.circle(0, 2, 18, fill="#000", opacity=0.4)
    d.circle(0, 0, 17, fill=d.glow("#ffffff", "#e8ecf8", "#98a4c4", "#4a5478", cx=0.36, cy=0.3, r=0.75), stroke="#2a3050", stroke_width=1.5)


def peg(d):
    d.circle(0, 0, 13, fill=d.glow((0, YELLOW[0], 0.7), (1, YELLOW[1], 0)))
    d.circle(0, 0, 6, fill=d.glow(GOLD[0], GOLD[2], GOLD[3], cx=0.36, cy=0.3), stroke=GOLD[4], stroke_width=1.4)


def burst(d):
    for r, colors in ((104, RED), (84, GOLD), (58, YELLOW)):
        solid(d, star(0, 0, r, r * 0.62, 13), colors, 3)
    d.circle(0, 0, 34, fill=d.glow((0, "#fff"), (1, "#fff", 0)))


def bomb(d):
    d.path("M18 -26Q22 -44 36 -38", fill="none", stroke=GOLD[2], stroke_width=4)
    with d.at(0, 8, 1, 34):
        solid(d, "M-9 -44H9V-30H-9Z", GOLD, 3)
    solid(d, "M0 -24A33 33 0 1 1 -0.1 -24Z", BLACK, 3)
    d.ellipse(-12, -4, 9, 6, fill="#fff", opacity=0.6, transform="rotate(-35 -12 -4)")
    solid(d, star(38, -38, 13, 5, 8), YELLOW, 2)


for name, drawing in {"wheel": centred(440, 440, ferris_wheel), "hub": centred(90, 90, ferris_hub), "pointer": temple.pointer(),
                      "slice_light": halo(), "stand": centred(380, 330, ferris_stand)}.items():
    drawing.save(f"{FERRIS}/{name}")
for number, colors in enumerate((RED, BLUE, GREEN, PURPLE, PINK, TEAL), 1):
    centred(148, 130, cabin, colors).save(f"{FERRIS}/cabin{number}")
for part, width, height in ((reels, 560, 336), (glass, 584, 354), (card_front, 146, 178), (card_back, 146, 178), (ball, 44, 44), (peg, 28, 28),
                            (burst, 220, 220), (bomb, 110, 110)):
    centred(width, height, part).save(f"{CHANCE}/{part.__name__}")
for number, (outline, colors) in enumerate(SUITS, 1):
    centred(92, 92, solid, outline, colors, 3).save(f"{CHANCE}/suit{number}")
