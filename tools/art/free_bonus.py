"""The BONUS frame and its first page: the hall, the panels, the scratch cards' coats, the boosters and the factor rows."""

import emblems
import parts
import studio
from captions import CHINESE, ENGLISH, GERMAN, JAPANESE, SUFFIXES, WHITE, caption, plate, save_font, save_translated, write
from drawing import Drawing
from palette import BLUE, FAMILIES, GOLD, GREEN, NIGHT, PINK, PURPLE, RED
from scenery import bulbs, rays

COMMON = "textures/common/"


def frame():
    motifs = (emblems.ICONS["coin"], emblems.ICONS["star"])
    studio.backdrop("purple", 1160, 600, motifs=motifs).save("free_bonus/nopack/hall")
    studio.backdrop("purple", 680, 1100, motifs=motifs).save("free_bonus/nopack/hall_v")
    for name, family, colors in (("red", "red", RED), ("blue", "blue", BLUE)):
        studio.backdrop(family, 520, 280, motifs=motifs).save(f"free_bonus/nopack/coat_{name}")
        studio.icon(emblems.ticket, 130, colors).save(f"free_bonus/{COMMON}card_{name}")


def pachinko_board():
    d = plate(NIGHT, radius=40)(Drawing(170, 170))
    bulbs(d, [(28 + column * 28 + row % 2 * 14, 42 + row * 24) for row in range(4) for column in range(5 - row % 2)], 3.5)
    for x, y, scale in ((60, 28, 0.5), (112, 78, 0.55), (48, 138, 0.6), (86, 142, 0.65), (124, 138, 0.6)):
        with d.at(x, y, scale):
            parts.coin(d)
    return d


def pachinko():
    ground = plate(FAMILIES["pink"][0][1:], PINK)
    d = ground(Drawing(230, 408))
    rays(d, 115, 175, 112, 14, PINK[0], 0.5)
    d.save("free_bonus/textures/free_bonus_h/rewards_freebonus_img01")
    ground(Drawing(80, 80)).save("free_bonus/textures/free_bonus_v/rewards_freebonus_img35")
    for name, width, height in (("img38", 200, 90), ("img36", 560, 24)):
        d = Drawing(width, height)
        d.ellipse(width / 2, height / 2, width / 2, height / 2, fill=d.glow((0, PINK[0], 0.6), (1, PINK[1], 0)))
        d.save(f"free_bonus/textures/free_bonus_v/rewards_freebonus_{name}")

    studio.skeleton("free_bonus/spines/pachin_coin", pachinko_board(), {"animation": ("breathe", 2.4)})
    logo = caption(("PACHINKO", "PACHINKO", "柏青哥", "パチンコ"), 220, 60, 30)
    for language, name in ((ENGLISH, "spine"), (GERMAN, "logo_deyu"), (CHINESE, "logo_fanti"), (JAPANESE, "logo_riyu")):
        studio.skeleton(f"free_bonus{SUFFIXES[language]}/spines/pachin_coin_tittle", logo(language), {"animation2": ("breathe", 3)}, name=name)
    save_translated("free_bonus", COMMON + "rewards_freebonus_lbl01",
                    caption(("DROP BALLS, WIN COINS!", "KUGELN BRINGEN MÜNZEN!", "投球贏金幣！", "玉を落としてコイン獲得！"), 210, 30, 13, WHITE))
    save_translated("free_bonus", COMMON + "rewards_freebonus_lbl21",
                    caption(("NOT OPEN", "NICHT OFFEN", "未開放", "未公開"), 150, 32, 15, WHITE, plate(NIGHT, PINK, 14)))


def daily_slot(language):
    d = Drawing(340, 250)
    rays(d, 170, 135, 125, 14, GOLD[0], 0.7)
    d.rect(296, 92, 9, 70, 4, fill=d.across(GOLD[1], GOLD[3]))
    d.circle(300, 88, 13, fill=d.glow(*RED[:4], cx=0.35, cy=0.3, r=0.8))
    d.rect(44, 62, 252, 152, 24, fill=d.down(*RED[1:5]), stroke=d.down(*GOLD[:4]), stroke_width=7)
    bulbs(d, [(66 + step * 26, 82) for step in range(9)], 4)
    for column in range(3):
        d.rect(62 + column * 74, 96, 68, 88, 9, fill=d.down("#b9b2cf", "#fff", "#fff", "#b9b2cf"), stroke=GOLD[4], stroke_width=3)
        write(d, "7", ENGLISH, 96 + column * 74, 140, 52, 60, RED)
    with d.at(170, 240, 0.62):
        parts.heap(d, 420, 2)
    return write(d, ("DAILY SLOT", "TAGES-SLOT", "現金老虎機", "デイリースロット"), language, 170, 40, 38, 310)


def booster_button(part, phrase=None):
    def ground(d):
        plate(PURPLE if phrase else GREEN, radius=24)(d)
        with d.at(32, 28, 0.46):
            part(d)
        return d
    return caption(phrase, 220, 56, 21, WHITE, ground, x=132, room=146) if phrase else lambda _: ground(Drawing(220, 56))


def rewards():
    save_translated("free_bonus", COMMON + "freebouns_icon01", daily_slot, [ENGLISH])
    save_translated("free_bonus", COMMON + "rewards_freebonus_img10", daily_slot, [GERMAN, CHINESE, JAPANESE])
    save_translated("free_bonus", COMMON + "rewards_freebonus_lbl22",
                    caption(("NEXT SPIN IN", "NÄCHSTER DREH IN", "距離下次旋轉", "次のスピンまで"), 200, 26, 14, WHITE))
    save_translated("free_bonus", COMMON + "btn_play01",
                    booster_button(emblems.bolt, ("SLOT BLAST", "SLOT BLAST", "老虎機加成", "スロットブラスト")))
    save_translated("free_bonus", COMMON + "btn_play02", booster_button(emblems.clock, ("SPEEDY", "TURBO", "加速", "スピーディー")))
    save_translated("free_bonus", COMMON + "btn_play03", booster_button(emblems.bolt), [ENGLISH])
    save_translated("free_bonus", COMMON + "btn_play04", booster_button(emblems.clock), [ENGLISH])
    studio.icon(emblems.clock, 190).save(f"free_bonus/{COMMON}freebouns_icon14")
    studio.icon(emblems.bolt, 190).save(f"free_bonus/{COMMON}slot_blast")
    save_font("free_bonus/fonts/rank_prize_fnt01", 48)
    save_font("free_bonus/fonts/rank_prize_fnt02", 32, WHITE)


def factor_rows():
    plate(PURPLE, PURPLE, 12)(Drawing(58, 58)).save("free_bonus/nopack/bonus_items/rewards_freebonus_img20")
    for number, icon in enumerate(("star", "wheel", "bolt"), 1):
        studio.icon(emblems.ICONS[icon], 52).save(f"free_bonus/nopack/bonus_items/icon/bonus_item_icon_{number}")
    word = caption(("BONUS", "BONUS", "加成", "ボーナス"), 76, 18, 10, WHITE)
    save_translated("free_bonus", "nopack/bonus_items/rewards_freebonus_lbl24", word, [ENGLISH])
    save_translated("free_bonus", "textures/multiplier/rewards_freebonus_lbl24", word, [GERMAN, CHINESE, JAPANESE])
    save_font("free_bonus/fonts/rewards_freebonus_fnt01", 32, characters="X0123456789.,")


def power_ups():
    sheet = "textures/multi_popup/"
    plate(PURPLE, PURPLE)(Drawing(95, 95)).save(f"free_bonus/{sheet}sm_popup_img1")
    plate(NIGHT, PURPLE)(Drawing(120, 95)).save(f"free_bonus/{sheet}sm_popup_img2")
    plate(NIGHT, radius=24)(Drawing(136, 52)).save(f"free_bonus/{sheet}sm_popup_img3")
    for name, icon in (("img8", "diamond"), ("speedy", "clock"), ("slot_blast", "bolt")):
        studio.icon(emblems.ICONS[icon], 80).save(f"free_bonus/{sheet}sm_popup_{name}")
    caption("i", 25, 25, 13, WHITE, plate(BLUE, radius=11), room=12)(ENGLISH).save(f"free_bonus/{sheet}cashtower_booster_btn01")
    save_translated("free_bonus", sheet + "sm_popup_lbl1", caption(("DAILY SLOT BONUS", "TAGES-SLOT-BONUS", "現金老虎機加成", "スロットボーナス"), 340, 50, 25))
    save_translated("free_bonus", sheet + "sm_popup_lbl2", caption(("POWER-UPS", "BOOSTER", "特別加成", "ブースター"), 340, 50, 25))


frame()
pachinko()
rewards()
factor_rows()
power_ups()
