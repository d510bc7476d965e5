"""The daily prize: the map's cells, stamp and chests, its bubbles and the two reward pops."""

import emblems
import parts
import studio
from captions import CHINESE, ENGLISH, GERMAN, JAPANESE, WHITE, caption, plate, save_font, save_translated
from drawing import Drawing
from palette import BLUE, FAMILIES, GOLD, GREEN, NIGHT, PINK, PURPLE, RED
from scenery import rays

CELL = (150, 250)


def save(name, drawing):
    drawing.save(f"daily_prize/textures/{name}")


def words(name, draw, *languages):
    save_translated("daily_prize", f"textures/{name}", draw, *languages)


def stamp(d):
    emblems.medal(d, RED)


def shut_chest(d):
    emblems.solid(d, "M-38 0Q-40 -30 -22 -32H22Q40 -30 38 0L35 34H-35Z", FAMILIES["amber"][0])
    for x in (-29, 21):
        d.rect(x, -31, 8, 64, 2, fill=d.down(*GOLD[:4]), stroke=GOLD[4], stroke_width=1.5)
    d.rect(-41, -5, 82, 9, 4, fill=d.down(*GOLD[:4]), stroke=GOLD[4], stroke_width=2)
    d.rect(-9, -7, 18, 22, 5, fill=d.down(*GOLD[:4]), stroke=GOLD[4], stroke_width=2)
    d.circle(0, 4, 3.5, fill=GOLD[4])


def cell(colors):
    d = plate(colors, radius=20)(Drawing(*CELL))
    d.rect(8, 8, CELL[0] - 16, 42, 14, fill=colors[4], opacity=0.55)
    rays(d, CELL[0] / 2, 128, 70, 12, colors[0], 0.5)
    return d


def cells():
    save("common/cell", cell(BLUE))
    save("common/cell_special", cell(PINK))
    save("common/cell_collected", cell(NIGHT))
    save("common/denglu_img17", studio.icon(stamp, 84))

    def day(number, colors):
        return caption((f"DAY {number}", f"TAG {number}", f"第{number}天", f"{number}日目"), 120, 36, 20, colors)

    for number in range(1, 8):
        words(f"common/rewards_dailylogin_lbl{number:02}", day(number, WHITE), [GERMAN, CHINESE, JAPANESE] + [ENGLISH] * (number == 7))
        words(f"common/rewards_dailylogin_lbl{number + 7:02}", day(number, GREEN), [GERMAN, CHINESE, JAPANESE])
    for name, colors in (("lbl00", WHITE), ("lbl15", GREEN)):
        words(f"common/rewards_dailylogin_{name}", caption("DAY", 80, 36, 20, colors), [ENGLISH])

    for number, top in enumerate((None, emblems.coins, emblems.bag, emblems.ICONS["chest"]), 1):
        d = Drawing(136, 120)
        if top:
            with d.at(68, 54, 1.05):
                top(d)
        with d.at(68, 110, 0.42):
            parts.heap(d, 280, 2 if top else 4)
        d.save(f"daily_prize/nopack/treasure_{number}")


def progress():
    plate(NIGHT, PURPLE, 20)(Drawing(96, 96)).save("daily_prize/textures/common/loginbouns_img07")
    save("common/loginbouns_img11", plate(PURPLE, radius=30)(Drawing(112, 124)))
    d = Drawing(60, 30)
    d.rect(1.5, 1.5, 57, 27, 13.5, fill=NIGHT[4], stroke=GOLD[2], stroke_width=3)
    save("common/rewards_dailylogin_img04", d)
    d = Drawing(50, 20)
    d.rect(0, 0, 50, 20, 10, fill=d.down(*GREEN[:4]))
    save("common/rewards_dailylogin_img03", d)
    save("common/chest_shut", studio.icon(shut_chest, 84))
    save("common/chest_open", studio.icon(emblems.ICONS["chest"], 84))
    words("common/rewards_dailylogin_img35",
          caption(("COLLECT STAMPS TO OPEN THE CHESTS!", "SAMMLE STEMPEL UND ÖFFNE TRUHEN!", "收集印章開啟寶箱！", "スタンプを集めて宝箱を開けよう！"),
                  500, 44, 19, WHITE, plate(PINK, radius=20), room=460))
    words("common/rewards_dailylogin_lbl17", caption(("DAILY PRIZE", "TAGESPREIS", "每日獎勵", "デイリー報酬"), 560, 100, 58))
    for name, width, height in (("h", 1130, 330), ("v", 620, 800)):
        d = Drawing(width // 2, height // 2)
        d.rect(1, 1, d.width - 2, d.height - 2, 10, fill=NIGHT[2], opacity=0.55)
        save(f"daily_prize_main_{name}/board", d)
    save_font("daily_prize/fonts/rewards_dailylogin_fnt01", 32, WHITE, "0123456789/")


def skeletons():
    def skeleton(name, picture, motion, seconds):
        studio.skeleton(f"daily_prize/spines/{name}", picture, {"animation": (motion, seconds)})

    for name in ("kuang_h", "kuang_v"):
        d = Drawing(CELL[0] + 20, CELL[1] + 20)
        for width, opacity in ((16, 0.25), (10, 0.5), (5, 1)):
            d.rect(11, 11, CELL[0] - 2, CELL[1] - 2, 20, fill="none", stroke=GOLD[1], stroke_width=width, opacity=opacity)
        skeleton(name, d, "breathe", 1.2)
    skeleton("zhang_down", studio.icon(stamp, 110), "drop", 0.5)
    skeleton("fly_zhang", studio.icon(stamp, 84), "turn", 0.6)
    skeleton("box", studio.icon(emblems.ICONS["chest"], 130), "pop", 0.7)
    light = Drawing(400, 400)
    rays(light, 200, 200, 200, 16, GOLD[0], 0.7)
    skeleton("circling_light", light, "turn", 16)
    burst = Drawing(180, 180)
    for x, y, size in ((90, 90, 60), (40, 50, 26), (140, 44, 22), (136, 136, 28), (44, 140, 20)):
        parts.sparkle(burst, x, y, size)
    skeleton("prize_hide", burst, "vanish", 0.8)


def bubbles():
    paper = "#fff8e6"
    d = Drawing(62, 62)
    d.rect(2, 2, 58, 58, 16, fill=paper, stroke=GOLD[3], stroke_width=3)
    save("prize_pop/loginbouns_img06_1", d)
    d = Drawing(32, 36)
    d.path("M2 20L16 2L30 20", fill=paper, stroke=GOLD[3], stroke_width=3, stroke_linejoin="round")
    d.rect(3, 19, 26, 5, fill=paper)
    save("prize_pop/loginbouns_img06_4", d)


def pops():
    day, daily = "daily_prize_pop/rewards_daily_popup_", "daily_prize_pop_daily/rewards_daily_popup_"
    for name, family in ((day + "bg02", "red"), (daily + "bg01", "blue")):
        d = Drawing(400, 400)
        d.rect(0, 0, 400, 400, fill=d.glow(*FAMILIES[family][0][1:], r=0.36))
        save(name, d)
    for name, seed in (("img05", 0), ("img06", 5)):
        d = Drawing(240, 460)
        for index in range(seed, seed + 22):
            with d.at(24 + index * 83 % 192, 24 + index * 149 % 412, 1, index * 61):
                d.path("M-16 0Q-8 -12 0 0T16 0", fill="none", stroke=(PINK, BLUE, GOLD, GREEN)[index % 4][1], stroke_width=7)
        save(day + name, d)
    words(day + "img04", caption(("CHEST REWARDS", "TRUHEN-PREISE", "寶箱獎勵", "宝箱報酬"), 760, 120, 70))
    words(daily + "img02", caption(("DAILY REWARDS", "TAGESPREISE", "每日獎勵", "デイリー報酬"), 760, 120, 70))
    strip = plate(PURPLE, radius=28)
    save(day + "img07", strip(Drawing(620, 62)))
    words(daily + "img01", caption(("COME BACK TOMORROW FOR MORE!", "KOMM MORGEN WIEDER!", "明天再來領取更多！", "明日もお楽しみに！"), 620, 62, 23, WHITE, strip))
    save_font("daily_prize/fonts/rewards_daily_popup_fnt01", 36, WHITE)


cells()
progress()
skeletons()
bubbles()
pops()
