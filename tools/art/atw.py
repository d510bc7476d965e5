"""Around the World: what all its screens share. Bags and signs go into the common folder, goods, shops and backdrops
into each season's package, with the table that names them."""

import json

import emblems
import studio
from atw_shapes import BAGS, SEASONS, SHOPS, colors_of, globe, goods, shop, shopping_bag
from drawing import RES
from palette import BLUE, GOLD, GREEN, PINK, PURPLE, RED

COMMON = "around_the_world"


def entry(d):
    with d.at(-6, -6, 0.9):
        globe(d)
    with d.at(22, 20, 0.52, 8):
        shopping_bag(d, PINK)


def mixed_bags(d):
    for x, turn, colors in ((-20, -12, GREEN), (20, 12, PURPLE), (0, 0, BLUE)):
        with d.at(x, 0 if turn else 10, 0.62, turn):
            shopping_bag(d, colors)


def tag(text, colors):
    d = studio.Drawing(96, 40)
    emblems.solid(d, "M5 5H91V32H5Z", colors, 4)
    emblems.letters(d, text, 48, 18, 14, 78)
    return d


def write_table(folder, table):
    file = RES / folder / "config/common.json"
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text("{\n" + ",\n".join(f' "{name}": {json.dumps(value)}' for name, value in table.items()) + "\n}\n")


def common():
    for name, colors in BAGS.items():
        studio.icon(shopping_bag, 160, colors).save(f"{COMMON}/nopack/bag_{name}")
    studio.icon(shopping_bag, 160, PINK, "WILD").save(f"{COMMON}/nopack/bag_wild")
    studio.icon(mixed_bags, 160).save(f"{COMMON}/nopack/bag_mixed")
    studio.icon(entry, 160).save(f"{COMMON}/nopack/entry")
    studio.title("AROUND\nTHE WORLD", 460, 190, GOLD).save(f"{COMMON}/nopack/logo")
    studio.skeleton(f"{COMMON}/spines/shop_item_tag", {"shop": tag("LAST ONE", RED), "season": tag("FINAL", PURPLE)},
                    {"animation1": ("breathe", 1.2, "shop"), "animation2": ("breathe", 1.2, "season"), "animation3": ("breathe", 1.2, "shop")})
    stars = [[min(5, 1 + (number + 2 * index) // 4) for index in range(len(shapes.split()))] for number, shapes in enumerate(SHOPS, 1)]
    write_table(COMMON, {"commodity_star": stars})


def frame(drawing, folder, sheet, name):
    drawing.save(f"{folder}/textures/{sheet}/{name}")
    return {"type": "sprite", "pack": sheet, "name": f"{sheet}/{name}"}


def season(number, rounds):
    folder, table = f"around_the_world_season_{number}", {}
    for suffix, (family, turn) in zip(("", "_plus"), rounds):
        table[f"commodity_icon{suffix}"] = [
            [frame(studio.icon(goods, 160, shape, colors_of(level, index, turn)), folder, f"goods{suffix}", f"{level}_{index}")
             for index, shape in enumerate(shapes.split(), 1)] for level, shapes in enumerate(SHOPS, 1)]
        table[f"level_icon{suffix}"] = [frame(studio.icon(shop, 260, level, turn), folder, f"shops{suffix}", level)
                                        for level in range(1, len(SHOPS) + 1)]
        motifs = (globe, lambda d: goods(d, "balloon", RED), lambda d: goods(d, "case", GREEN))
        studio.backdrop(family, motifs=motifs, floor=True).save(f"{folder}/nopack/backdrop{suffix}")
        table[f"level_dialog_bg{suffix}"] = {"type": "texture", "name": f"backdrop{suffix}"}
    write_table(folder, table)
    studio.icon(entry, 128).save(f"{folder}_outer/nopack/theme_icon")


common()
for number, rounds in SEASONS.items():
    season(number, rounds)
