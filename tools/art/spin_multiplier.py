"""The spin multiplier of the BONUS frame: its panels, cells, bubbles, guides, rules and pops."""

import emblems
import parts
import studio
from captions import CHINESE, ENGLISH, GERMAN, JAPANESE, LANGUAGES, SUFFIXES, WHITE, caption, plate, save_font, save_translated, write
from drawing import Drawing
from palette import BLUE, GOLD, GRAY, GREEN, NIGHT, PINK, PURPLE, RED, YELLOW
from scenery import rays

OTHERS = (GERMAN, CHINESE, JAPANESE)
NAME = ("SPIN\nMULTIPLIER", "SPIN-\nMULTIPLIKATOR", "旋轉\n倍數", "スピン\n倍率")
UNTIL_RESET = ("UNTIL RESET", "BIS ZUM RESET", "後重置", "リセットまで")
RESETS = ("SPIN MULTIPLIER\nWILL RESET EVERY DAY!", "DER MULTIPLIKATOR\nSTARTET TÄGLICH NEU!", "旋轉倍數\n每天都會重置！", "スピン倍率は\n毎日リセット！")
FILL = ("FILL THE BAR TO UPGRADE\nYOUR SPIN MULTIPLIER", "FÜLLE DEN BALKEN FÜR\nEINEN HÖHEREN FAKTOR", "集滿進度條\n提升旋轉倍數", "バーを満タンにして\n倍率アップ")
LEVEL_4 = ("LEVEL 4", "STUFE 4", "第4級", "レベル4")
bubble = plate(BLUE, radius=22)


def save(name, drawing):
    drawing.save(f"free_bonus/textures/{name}")


def words(name, draw, languages=LANGUAGES):
    save_translated("free_bonus", f"textures/{name}", draw, languages)


def skeleton(folder, picture, animations, language=ENGLISH, name="spine"):
    studio.skeleton(f"free_bonus{SUFFIXES[language]}/spines/{folder}", picture, animations, name=name)


def flame(d):
    emblems.solid(d, "M0 -44Q6 -22 22 -12Q26 -20 24 -28Q44 -4 38 16Q30 42 0 42Q-30 42 -38 16Q-42 -4 -24 -24Q-22 -12 -14 -10Q-16 -30 0 -44Z", RED)
    d.path("M0 -8Q22 10 20 22Q16 36 0 36Q-16 36 -20 22Q-22 10 0 -8Z", fill=d.down(*YELLOW[:3]))


def bar(d, filled=0.7):
    d.rect(-46, -9, 92, 18, 9, fill=NIGHT[3], stroke=GOLD[2], stroke_width=2.5)
    d.rect(-43, -6, 86 * filled, 12, 6, fill=d.down(*GREEN[:4]))


def panels():
    words("multiplier/SpinMultiplier_main_img13", caption(NAME, 180, 84, 23))
    words("multiplier/SpinMultiplier_common_img01", caption(UNTIL_RESET, 130, 24, 12, WHITE))
    save("multiplier/badge", studio.icon(emblems.medal, 116, PINK, lambda d, *_: None))
    save("multiplier_v/divider", plate(PURPLE, PURPLE, 2)(Drawing(560, 6)))
    words("multiplier_4/smplus_bar_lbl04", caption(NAME, 180, 84, 23, YELLOW), [GERMAN])
    level = caption(LEVEL_4, 96, 26, 12, WHITE, plate(RED, radius=11))
    words("multiplier_4/smplus_bar_lbl01", level, [ENGLISH])
    words("multiplier_bar/smplus_bar_lbl01", level, OTHERS)
    skeleton("boiling", studio.icon(flame, 64), {"animation": ("breathe", 0.7)})

    boosted = ("MULTIPLIER\nBOOST", "MULTIPLIKATOR\nBOOST", "倍數\n加成", "倍率\nブースト")
    words("multiplier_boost/ad_lbl03", caption(boosted, 360, 168, 46, YELLOW), (ENGLISH, CHINESE, JAPANESE))
    words("multiplier_boost/bar_img03", caption(boosted, 180, 84, 23, YELLOW), [GERMAN])
    for english, other, draw in (("bar_lbl01", "bar_img02", caption(("BOOST", "BOOST", "加成", "ブースト"), 72, 22, 12, WHITE)),
                                 ("bar_lbl02", "bar_img01", caption(UNTIL_RESET, 130, 24, 12, YELLOW))):
        words(f"multiplier_boost/{english}", draw, [ENGLISH])
        words(f"multiplier_boost/{other}", draw, OTHERS)
    for name, size, colors in (("SpinMultiplier_common_fnt01", 48, GOLD), ("main_sm_fnt2", 40, WHITE), ("sm_fnt_3", 56, GOLD),
                               ("spin_time", 41, GOLD), ("bubble_fnt01", 64, PINK), ("pop_fnt01", 64, GREEN)):
        save_font(f"free_bonus/fonts/{name}", size, colors, "X0123456789:.")


def bubbles():
    def goes_down(language):  # Japanese has the time first
        phrase = ("YOUR MULTIPLIER DROPS IN", "DEIN MULTIPLIKATOR SINKT IN", "距離倍數下降還有", "後に倍率が下がります")
        return caption(phrase, 440, 130, 21, WHITE, bubble, y=92 if language == JAPANESE else 38)(language)

    for sheet in ("multiplier_bobble", "multiplier_bobble_v"):
        words(f"{sheet}/img_1", goes_down)
        words(f"{sheet}/img_2", caption(RESETS, 440, 130, 23, WHITE, bubble))
    words("multiplier_guide/guide_img01", caption(RESETS, 440, 130, 23, WHITE, bubble))
    save("multiplier_guide/guide_img02", studio.icon(emblems.gold_star, 64))


def guides():
    phrase = ("SPIN IN ANY SLOT TO FILL THE BAR\nAND MULTIPLY YOUR DAILY SLOT WIN!", "DREHE IN JEDEM SLOT, FÜLLE DEN BALKEN\nUND GEWINNE MEHR AM TAGES-SLOT!",
              "在任意老虎機旋轉集滿進度條\n現金老虎機贏分加倍！", "スピンしてバーを満タンに\nデイリースロットの配当アップ！")
    for name, width in (("img02", 680), ("img021", 520)):
        def ground(d):
            bubble(d)
            with d.at(d.width / 2, 166, 2):
                bar(d)
            return d
        words(f"multiplier_guide/SpinMultiplier_guide_{name}", caption(phrase, width, 210, 25, WHITE, ground, y=76, room=width - 50))
    skeleton("guide", studio.icon(emblems.hand, 130), {"animation": ("float", 0.8)}, name="shou")

    d = Drawing(62, 95)
    d.rect(2, 2, 58, 91, 22, fill=BLUE[3], stroke=GOLD[1], stroke_width=3)
    save("multi_view/SpinMultiplier_pubble_img01", d)
    d = Drawing(44, 30)  # points up
    d.path("M2 27L22 3L42 27", fill=BLUE[3], stroke=GOLD[1], stroke_width=3, stroke_linejoin="round")
    d.rect(4, 25, 36, 5, fill=BLUE[3])
    save("multi_view/SpinMultiplier_pubble_img02", d)


def cells():
    for language, folder in ((ENGLISH, "0/bt_en"), (GERMAN, "bt_de"), (CHINESE, "bt_fz"), (JAPANESE, "bt_jp")):
        skeleton(folder, caption(NAME, 170, 76, 21)(language), {"animation": ("appear", 0.5)}, language)
    words("multi_view_v/main_sm_lbl9", caption(("NOW", "JETZT", "目前", "現在"), 90, 28, 16, WHITE))
    words("multi_view_v/main_sm_lbl1", caption(("EXTRA", "EXTRA", "額外", "追加"), 56, 20, 10, WHITE))
    words("multi_view_v/main_sm_lbl8", caption(("MORE IN\nEVENTS", "MEHR IN\nEVENTS", "活動期間\n更高倍數", "イベントで\nさらに上へ"), 104, 50, 13, WHITE))
    save("multi_view_v/main_sm_img11", plate(RED, radius=10)(Drawing(62, 26)))
    save("multi_view_v/main_sm_img13", plate(GOLD, radius=20)(Drawing(190, 64)))
    save("multi_view_v/main_sm_img16", plate(GOLD, radius=2)(Drawing(30, 8)))
    d = Drawing(46, 47)
    d.rect(0, 0, 46, 47, 15, fill=NIGHT[4], opacity=0.62)
    save("multi_view_v/main_sm_img38", d)
    skeleton("0/anniu_jihuo", plate(PURPLE)(Drawing(110, 56)), {"animation2": ("breathe", 3)})
    d = Drawing(182, 56)
    d.rect(2, 2, 178, 52, 17, fill=d.down(*PINK[1:4]), opacity=0.45)
    skeleton("0/anniux100_jihuo", d, {"animation2": ("breathe", 2)})
    skeleton("0/jiedian_jihuo", {"rest": studio.icon(emblems.gold_star, 40, GRAY), "lit": studio.icon(emblems.gold_star, 46)},
             {"animation1": ("still", 1, "rest"), "animation2": ("breathe", 1.2, "lit")})
    skeleton("0/suo", studio.icon(emblems.lock, 44), {"animation1": ("shake", 0.6), "animation2": ("pop", 0.6)})
    skeleton("suo01", studio.icon(emblems.lock, 48), {"animation1": ("shake", 1.2)})


def stage_pop():
    save("sm_abtest_2/sm_img_3", plate(BLUE)(Drawing(210, 68)))
    stage = caption(("STAGE", "STUFE", "階段", "ステージ"), 140, 48, 29)
    rule = caption(("HIGHER MULTIPLIERS ARE WAITING FOR YOU!", "HÖHERE MULTIPLIKATOREN WARTEN AUF DICH!", "更高的倍數等著您！", "さらに高い倍率が待っています！"),
                   660, 56, 25, WHITE)

    def rays_behind(d):
        rays(d, d.width / 2, d.height / 2, d.height / 2, 16, GOLD[0], 0.7)

    title = caption(("NEW STAGE\nUNLOCKED!", "NEUE STUFE\nFREIGESCHALTET!", "新階段\n已解鎖！", "新ステージ\n解放！"), 620, 280, 64, ground=rays_behind)
    for language in LANGUAGES:
        words(f"sm_abtest_2/sm_lbl_{1 + language}", stage, [language])
        words(f"sm_abtest_2/sm_img_{6 + language}", title, [language])
        words(f"sm_abtest_2/sm_lbl_{9 + language}", rule, [language])


def max_pop():
    sheet, upright = "multiplier_max_mul_pop/SpinMultiplier_popup_", "multiplier_max_mul_pop_v/SpinMultiplier_popup_"
    for prefix, width, height in ((sheet, 860, 480), (upright + "v_", 620, 700)):
        save(prefix + "bg01_30", plate(PURPLE, radius=40)(Drawing(width, height)))
        save(prefix + "bg02_75", plate(("#fff", "#fff8e6", "#ffe9b0", "#ffd88a"), radius=24)(Drawing(width - 70, 100)))
    save(sheet + "img06", studio.hero(emblems.gift, 220, 190))
    save(sheet + "img07", studio.icon(emblems.crown, 130))
    save(sheet + "img08", studio.hero(emblems.ICONS["chest"], 240, 200))
    headline = ("YOUR DAILY SLOT NOW PAYS", "DEIN TAGES-SLOT ZAHLT JETZT", "現金老虎機現在獲得", "デイリースロットの配当")
    words(sheet + "lbl02", caption(headline, 560, 170, 29, WHITE, y=28), [ENGLISH])
    words(upright + "lbl02_v_yingyu", caption(headline, 520, 170, 27, WHITE, y=28), [ENGLISH])
    words("multiplier_max_mul_pop1/SpinMultiplier_popup_lbl02", caption(headline, 540, 170, 29, WHITE, y=34), OTHERS)

    folder = "multiplier_max_mul_pop"
    sun = Drawing(400, 400)
    rays(sun, 200, 200, 200, 16, GOLD[0], 0.6)
    skeleton(folder, {"rays": sun}, {"animation": ("turn", 14)}, name="sun")
    paper = Drawing(600, 300)
    for index in range(36):
        with paper.at(20 + index * 173 % 560, 16 + index * 97 % 268, 1, index * 47):
            paper.rect(-7, -3, 14, 6, 2, fill=(PINK, BLUE, GOLD, GREEN)[index % 4][1])
    skeleton(folder, {"paper": paper}, {"animation": ("float", 1.6)}, name="caidai")
    title = caption(("MAX MULTIPLIER!", "MAXIMALER FAKTOR!", "最高倍數！", "最大倍率！"), 580, 96, 50)
    for language in LANGUAGES:
        skeleton(folder, {"title": title(language)}, {"animation2": ("appear", 0.6)}, language, "biaoti")


def rules():
    def picture(*shown):
        d = Drawing(220, 150)
        rays(d, 110, 75, 75, 12, GOLD[0], 0.6)
        for part, x, y, scale in shown:
            with d.at(x, y, scale):
                part(d)
        return d

    def medal(text):
        return lambda d: emblems.medal(d, PINK, text)

    sheet, old = "mul_rule_pop_h/SpinMultiplier_rules_", "mul_rule_pop_old_h/SpinMultiplier_rules_"
    d = Drawing(328, 322)
    d.rect(4, 4, 320, 314, 36, fill=d.down(*PURPLE[2:5]), stroke=d.down(*GOLD[:4]), stroke_width=7)
    save("mul_rule_pop_h/system_popup_bg01", d)
    d = Drawing(101, 95)
    d.rect(1, 1, 99, 93, 20, fill=NIGHT[2], opacity=0.75)
    save("mul_rule_pop_h/inbox_send_img_23", d)
    d = Drawing(4, 352)
    d.rect(0, 0, 4, 352, 2, fill=d.down((0, PURPLE[0], 0), (0.5, PURPLE[0], 0.7), (1, PURPLE[0], 0)))
    save("multi_rules/sm_rules_img1", d)
    d = Drawing(18, 18)
    d.circle(9, 9, 8, fill=d.down(*GOLD[:3]))
    save("multi_rules/point", d)

    upgrade = picture((bar, 96, 118, 1.8), (emblems.arrow, 60, 56, 0.8), (medal("X5"), 140, 52, 1))
    reset = picture((emblems.clock, 110, 74, 1.4))
    for name, drawing in ((sheet + "img01", picture((emblems.ICONS["wheel"], 110, 75, 1.4))),
                          (sheet + "img02", picture((bar, 110, 108, 2), (emblems.bolt, 110, 48, 0.9))),
                          (sheet + "img03", picture((emblems.coins, 80, 80, 1.2), (medal("X10"), 152, 62, 0.95))),
                          ("mul_rule_pop_h/rules_img4", upgrade), (old + "img04", upgrade),
                          ("mul_rule_pop_h/rules_img1", reset), (sheet + "img05", reset)):
        save(name, drawing)
    words(sheet + "lbl01", caption(("HOW IT WORKS", "SO GEHT'S", "玩法說明", "遊び方"), 480, 48, 27))
    words(sheet + "lbl02", caption(("KEEP IT GROWING", "LASS IHN WACHSEN", "持續提升倍數", "倍率を育てよう"), 480, 48, 27))
    words(sheet + "lbl10", caption(("SPIN MULTIPLIER", "SPIN-MULTIPLIKATOR", "旋轉倍數", "スピン倍率"), 380, 60, 28, WHITE, plate(PINK, radius=26), room=340))
    for name, phrase in ((sheet + "lbl04", ("SPIN IN\nANY SLOT", "DREHE IN\nJEDEM SLOT", "在任意\n老虎機旋轉", "好きなスロットで\nスピン")),
                         (sheet + "lbl05", ("FILL THE BAR", "FÜLLE DEN BALKEN", "集滿進度條", "バーを満タンに")),
                         (sheet + "lbl06", ("WIN MORE ON\nTHE DAILY SLOT", "GEWINNE MEHR\nAM TAGES-SLOT", "現金老虎機\n贏得更多", "デイリースロットの\n配当アップ")),
                         (old + "lbl07", FILL), (sheet + "lbl08", RESETS)):
        words(name, caption(phrase, 260, 70, 18, WHITE))
    words(old + "lblh07", caption(FILL, 360, 70, 18, WHITE), [GERMAN])
    words(old + "lbl11", caption(("EVERY DAY", "JEDEN TAG", "每天", "毎日"), 130, 30, 14, WHITE, plate(RED, radius=13)))


panels()
bubbles()
guides()
cells()
stage_pop()
max_pop()
rules()
