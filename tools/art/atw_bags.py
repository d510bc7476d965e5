#!/usr/bin/python3
"""Around the World: the bags that burst open, the prize popups' pictures and the wild bag's slider."""

import emblems
import studio
from atw_shapes import BAGS, box, globe, goods, oval, shopping_bag
from palette import BLUE, GOLD, PINK, RED, TEAL

COMMON = "around_the_world"


def open_bag(d, colors):
    for x, y, turn, shape, paint in ((-22, -24, -22, "umbrella", RED), (22, -24, 20, "teapot", TEAL), (0, -30, 0, "gem", PINK)):
        with d.at(x, y, 0.36, turn):
            goods(d, shape, paint)
    with d.at(0, 6, 0.92):
        shopping_bag(d, colors)


def shape(width, height, outline, colors):
    d = studio.Drawing(width, height)
    emblems.solid(d, outline, colors, 2)
    return d


def bags():
    pictures, clips = {}, {"animation6": ("vanish", 0.05)}
    for kind, (name, colors) in enumerate(BAGS.items(), 1):
        pictures[name] = studio.icon(shopping_bag, 300, colors)
        pictures[f"{name}_open"] = studio.icon(open_bag, 300, colors)
        clips |= {f"animation{kind}_1": ("appear", 0.4, name), f"animation{kind}_3": ("shake", 0.6, name),
                  f"animation{kind}_2": ("pop", 0.4, f"{name}_open"), f"animation{kind}_4": ("breathe", 1.6, f"{name}_open")}
    studio.skeleton(f"{COMMON}/spines/bag_prize_icon", pictures, clips)


bags()
studio.skeleton(f"{COMMON}/spines/season_prize_sun", studio.hero(globe, 460, 350),
                {"animation": ("appear", 1.2), "animation2": ("float", 2.4)})
studio.skeleton(f"{COMMON}/spines_plus/second_round_show", studio.hero(globe, 460, 350),
                {"animation1": ("drop", 1.2), "animation2": ("breathe", 2)})
studio.title("PLUS ROUND", 640, 150, GOLD, ribbon=PINK).save(f"{COMMON}/nopack/plus_round")
shape(20, 20, oval(10, 9, 7), BLUE).save(f"{COMMON}/nopack/page_dot")
shape(440, 22, box(2, 6, 436, 8), BLUE).save(f"{COMMON}/nopack/slider_track")
shape(36, 36, oval(18, 17, 14), GOLD).save(f"{COMMON}/nopack/slider_thumb")
