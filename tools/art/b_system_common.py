"""What the challenge's pages share: the menu, the two entrances and the lucky loot."""
import emblems
import parts
import studio
from drawing import Drawing, star
from lettering import Lettering, gilded
from palette import BLUE, EMERALD, GOLD, NIGHT, PURPLE, RED, SILVER
from scenery import rays

PACKAGE = "b_system_common"
STORE = "b_store_s265/nopack"
SHOP = {"icon02": ("SHOP", Lettering()), "icon_german": ("SHOP", Lettering()),
        "icon_chinese": ("商店", Lettering("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")),
        "icon_japanese": ("ショップ", Lettering("/usr/share/fonts/opentype/mplus/Mplus1-Black.otf"))}


def loot_token(d):
    d.circle(0, 2, 43, fill=GOLD[4])
    d.circle(0, -1, 43, fill=d.down(*GOLD[:4]), stroke=GOLD[4], stroke_width=1.6)
    d.circle(0, -1, 34, fill=d.glow(EMERALD[1], EMERALD[3], cx=0.38, cy=0.3, r=0.8), stroke=GOLD[4], stroke_width=1.6)
    with d.at(0, -2, 0.58):
        emblems.bag(d, GOLD)


def shop(d, word, letters):
    emblems.solid(d, "M-34 -14H34V30H-34Z", PURPLE, 3)
    with d.at(0, 6, 0.42):
        loot_token(d)
    for stripe in range(5):
        top, bottom = -32 + stripe * 12.8, -42 + stripe * 16.8
        emblems.solid(d, f"M{top:.1f} -40h12.8L{bottom + 16.8:.1f} -18q-8.4 11 -16.8 0Z", SILVER if stripe % 2 else RED, 2)
    gilded(d, letters.word(word, 0, 33, 17, width=80), 17)


def compass(d):
    emblems.medal(d, BLUE, lambda inner: emblems.solid(inner, star(0, 0, 42, 13, 4), SILVER, 3))


def plate(width, height, radius):
    d = Drawing(width, height)
    return d.rect(2, 2, width - 4, height - 4, radius, fill=d.down(*NIGHT[:3]), stroke=GOLD[2], stroke_width=3)


def sign(outline):
    return Drawing(40, 40).path(outline, fill="none", stroke="#fff", stroke_width=5, stroke_linecap="round", stroke_linejoin="round")


def shine():
    d = Drawing(600, 600)
    rays(d, 300, 300, 300, 14, GOLD[1], 0.9)
    return d


menu = f"{PACKAGE}/textures/common_menu"
plate(62, 62, 18).save(f"{menu}/menu_btn7")
plate(228, 159, 22).save(f"{menu}/menu_img2")
sign("M7 10H33M7 20H33M7 30H33").save(f"{menu}/menu_btn9")
sign("M8 27L20 13L32 27").save(f"{menu}/menu_btn11")
studio.icon(emblems.medal, 44, PURPLE, "?").save(f"{menu}/icon_rules")
studio.icon(parts.gold_star, 44).save(f"{menu}/icon_level_menu")
studio.icon(compass, 44).save(f"{menu}/icon_challenge_zone")

plate(88, 94, 22).save(f"{PACKAGE}/textures/common_b/img_02")
studio.skeleton(f"{PACKAGE}/spines/b_entrance", studio.icon(compass, 84), {"animation": ("breathe", 2)})

flight = f"{PACKAGE}/b_fly_lucky_loot"
studio.icon(loot_token, 96).save(f"{flight}/images/btoken_icon")
studio.skeleton(f"{flight}/spines/cookpop_light", shine(), {"animation": ("turn", 8)})
studio.skeleton(f"{flight}/spines/shop_collect", studio.icon(lambda d: parts.sparkle(d, 0, 0, 46), 190), {"animation": ("vanish", 0.5)})

studio.icon(loot_token, 160).save(f"{STORE}/big_store_token")
for name, (word, letters) in SHOP.items():
    studio.icon(shop, 242 if name == "icon02" else 110, word, letters).save(f"{STORE}/{name}")
