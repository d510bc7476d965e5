#!/usr/bin/python3
"""Draws the popups that advertise a slot, and the archer's deals: one package each, with its layout."""

import json
from pathlib import Path

import emblems
import posters
import studio
from palette import GOLD

RES = Path(__file__).resolve().parents[2] / "res"
SLOTS = {101: ("Golden Reels", "red"), 102: ("Night Circus", "purple"), 103: ("Dragon Pearls", "teal")}
LEFT, RIGHT = -285, 225
GERMAN = {
    "NEW\nGAME": "NEUER\nSLOT",
    "GAME\nMASTER": "GAME\nMASTER",
    "MASTER\nDEAL": "MASTER-\nDEAL",
    "SUPER 7": "SUPER 7",
    "DOUBLE\nMEGA 77": "DOPPELTES\nMEGA 77",
    "GAME\nUPGRADE": "SLOT-\nUPGRADE",
    "ARCHER DEAL": "BOGENHELD-DEAL",
    "Be among the first to spin it, and win big!": "Dreh ihn als einer der Ersten und gewinne groß!",
    "Show what you can do, and win the master's prize!": "Zeig, was du kannst, und gewinne den Preis des Game Masters!",
    "Lucky sevens are here": "Die Glückssiebener sind da",
    "Spin the game of the day for super wins!": "Dreh das Spiel des Tages für Supergewinne!",
    "The jackpots are waiting": "Die Jackpots warten",
    "Spin the game of the day for mega wins!": "Dreh das Spiel des Tages für Megagewinne!",
    "Just arrived": "Frisch eingetroffen",
    "Another game waits for its first winners!": "Noch ein Spiel wartet auf seine ersten Gewinner!",
    "Better than ever": "Besser denn je",
    "An old favourite has a new shine!": "Ein alter Liebling in neuem Glanz!",
    "Arrows": "Pfeile",
    "min arrow booster": "Min. Pfeil-Booster",
    "min prize booster": "Min. Preis-Booster",
    "Spin token booster": "Dreh-Token-Booster",
    "Super arrows": "Superpfeile",
    "FINAL DAY": "LETZTER TAG",
}
CHINESE = {
    "NEW\nGAME": "全新\n老虎機",
    "GAME\nMASTER": "遊戲大師",
    "MASTER\nDEAL": "大師優惠",
    "SUPER 7": "超級7",
    "DOUBLE\nMEGA 77": "雙倍\n至尊77",
    "GAME\nUPGRADE": "遊戲升級",
    "ARCHER DEAL": "神箭英雄優惠",
    "Be among the first to spin it, and win big!": "搶先旋轉，贏取大獎！",
    "Show what you can do, and win the master's prize!": "展現您的實力，贏取大師獎勵！",
    "Lucky sevens are here": "幸運7來了",
    "Spin the game of the day for super wins!": "玩今日老虎機，贏取超級大獎！",
    "The jackpots are waiting": "頭獎等著您",
    "Spin the game of the day for mega wins!": "玩今日老虎機，贏取巨額大獎！",
    "Just arrived": "全新上線",
    "Another game waits for its first winners!": "又一台老虎機等著第一批贏家！",
    "Better than ever": "精彩更勝以往",
    "An old favourite has a new shine!": "經典老虎機煥然一新！",
    "Arrows": "箭",
    "min arrow booster": "分鐘箭矢加成",
    "min prize booster": "分鐘獎勵加成",
    "Spin token booster": "旋轉代幣加成",
    "Super arrows": "超級箭",
    "FINAL DAY": "最後一天",
}
JAPANESE = {
    "NEW\nGAME": "新スロット",
    "GAME\nMASTER": "ゲーム\nマスター",
    "MASTER\nDEAL": "マスター\nセット",
    "SUPER 7": "スーパー7",
    "DOUBLE\nMEGA 77": "ダブル\nメガ77",
    "GAME\nUPGRADE": "ゲーム\nアップグレード",
    "ARCHER DEAL": "アーチャーセット",
    "Be among the first to spin it, and win big!": "いち早くスピンして、大当たりを狙いましょう！",
    "Show what you can do, and win the master's prize!": "腕前を見せて、マスターの賞品を獲得しましょう！",
    "Lucky sevens are here": "ラッキーセブン登場",
    "Spin the game of the day for super wins!": "本日のスロットでスーパーウィンを狙いましょう！",
    "The jackpots are waiting": "ジャックポットが待っています",
    "Spin the game of the day for mega wins!": "本日のスロットでメガウィンを狙いましょう！",
    "Just arrived": "新登場",
    "Another game waits for its first winners!": "新しいスロットが最初の当選者を待っています！",
    "Better than ever": "さらに進化",
    "An old favourite has a new shine!": "人気スロットが生まれ変わりました！",
    "Arrows": "矢",
    "min arrow booster": "分：矢ブースター",
    "min prize booster": "分：賞品ブースター",
    "Spin token booster": "スピントークンブースター",
    "Super arrows": "スーパーアロー",
    "FINAL DAY": "最終日",
}


def words(text):
    if isinstance(text, dict) or text not in CHINESE:
        return text
    return {"English": text, "German": GERMAN[text], "Chinese": CHINESE[text], "Japanese": JAPANESE[text]}


def write_layout(folder, name, family, children, close=True, upright=True):
    root = {"type": "Window", "name": "root", "size": [1080, 600], "image": f"{folder}/nopack/bg.png", "close": close}
    studio.backdrop(family, 1080, 600, motifs=(emblems.ICONS["star"], emblems.ICONS["coin"]), floor=True).save(f"{folder}/nopack/bg")
    if upright:
        studio.backdrop(family, 670, 1100, motifs=(emblems.ICONS["star"],)).save(f"{folder}/nopack/bg_v")
        root["v"] = {"size": [670, 1100], "image": f"{folder}/nopack/bg_v.png"}
    nodes = ",\n".join("   " + json.dumps(child, ensure_ascii=False) for child in children)
    file = RES / folder / f"{name}.json"
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text(f'[\n {json.dumps({"family": family})},\n {json.dumps(root)[:-1]}, "children": [\n{nodes}]}}\n]\n')
    (RES / folder / "package.json").write_text('{"install": false}\n')


def rays(folder, side=560):
    d = studio.Drawing(side, side)
    studio.rays(d, side / 2, side / 2, side / 2, 16, GOLD[0], 0.8)
    studio.skeleton(folder, d, {"*": ("breathe", 3)})


def stars(folder, width=460, height=460):
    d = studio.Drawing(width, height)
    for x, y, scale in ((0.1, 0.14, 0.55), (0.9, 0.24, 0.4), (0.07, 0.72, 0.35), (0.9, 0.8, 0.6)):
        with d.at(x * width, y * height, scale):
            emblems.ICONS["star"](d)
    studio.skeleton(folder, d, {"*": ("float", 2.4)})


def slot_popup(folder, layout, family, title, headline, text, motif, behind=None, before=None, button="theme_play_now",
               slot=True, more=(), upright_button=-430):
    """The slot's picture, or the motif, between two anchors; the words and the button to its right, or below it."""
    def at(x, y, upright_y):
        return {"at": [x, y], "v": {"at": [0, upright_y]}}

    studio.hero(motif, 460, 420).save(f"{folder}/nopack/motif")
    picture = {"at": [LEFT, 0], "v": {"at": [0, 70], "scale": 1.25}}
    children = [{"name": behind, **picture}] if behind else []
    children.append({"type": "Image", "name": "motif", "image": f"{folder}/nopack/motif.png", **picture})
    children += [{"name": name, **picture} for name in ("slot" if slot else None, before) if name]
    children += [
        {"type": "Text", "name": "logo", "style": "title", "font_size": 76, "text": words(title), "fit": 520, **at(RIGHT, 150, 390)},
        {"type": "Text", "name": "headline", "style": "heading", "font_size": 46, "text": words(headline), "fit": 520, **at(RIGHT, 0, -230)},
        {"type": "Text", "name": "text", "font_size": 28, "text": words(text), "wrap": 500, **at(RIGHT, -80, -310)}]
    if button:
        children.append({"type": "Button", "name": "btn_play", "size": [330, 86], "text": {"key": f"COMMON_BUTTON.{button}"},
                         **at(RIGHT, -200, upright_button)})
    write_layout(folder, layout, family, children + list(more))


def slot_bound_popups(slot, name, family):
    folder = f"new_theme/new_theme{slot}"
    slot_popup(folder, "ui/new_theme", family, "NEW\nGAME", name, "Be among the first to spin it, and win big!", posters.sevens,
               "spine_0", "spine_1", button=None,
               more=[{"name": "node_btn", "at": [RIGHT, 0], "v": {"at": [0, -240]}},
                     {"name": "video_node", "at": [410, -275], "v": {"at": [200, -500]}}])
    rays(f"{folder}/spines/rays")
    stars(f"{folder}/spines/stars")

    folder = f"game_master/game_master{slot}"
    slot_popup(folder, f"game_master{slot}", "night", "GAME\nMASTER", name, "Show what you can do, and win the master's prize!",
               emblems.ICONS["crown"], "spine1", "spine2")
    rays(f"{folder}/spines/rays")
    stars(f"{folder}/spines/stars")

    folder = f"game_master_deal/game_master_deal{slot}"
    slot_popup(folder, f"ui/game_master_deal{slot}", "amber", "MASTER\nDEAL", name, {"key": "SLOT_ACTIVITY.game_master_deal"},
               posters.coins, "spine_1", button="get_it_now", upright_button=-415,
               more=[{"type": "Timer", "name": "timer", "size": [220, 44], "text": "", "at": [LEFT, -246], "v": {"at": [0, -490]}}])
    rays(f"{folder}/spines/rays")
    stars(f"{folder}/spines_v/bg", 230, 300)
    stars(f"{folder}/spines_h/bg", 460, 200)


def archer_deal(number, family, gifts):
    """`gifts`: the label, icon and caption of each thing that comes beside the coins."""
    folder = f"activities/archer_deal{number}"
    studio.hero(posters.archer, 340, 320).save(f"{folder}/nopack/motif")
    stars(f"{folder}/spines/bg", 1040, 560)
    stars(f"{folder}/spines/btn", 420, 130)
    children = [
        {"name": "spine", "at": [-350, 0]},
        {"type": "Image", "name": "motif", "image": f"{folder}/nopack/motif.png", "at": [-350, 0]},
        {"type": "Title", "name": "logo", "size": [600, 104], "text": words("ARCHER DEAL"), "at": [0, 235]},
        {"type": "Image", "name": "coins", "image": "coins", "scale": 0.5, "at": [-20, 120]},
        {"type": "Text", "name": "coin_label", "style": "amount", "font_size": 52, "text": "", "at": [170, 120]}]
    for place, (label, icon, caption) in enumerate(gifts):
        x = 160 + (place - (len(gifts) - 1) / 2) * 130
        children += [{"type": "Image", "name": f"{label}_icon", "image": icon, "scale": 0.5, "at": [x, 20]},
                     {"type": "Text", "name": label, "style": "number", "font_size": 32, "text": "", "at": [x, -40]},
                     {"type": "Text", "name": f"{label}_caption", "font_size": 18, "text": words(caption), "wrap": 120, "at": [x, -88]}]
    children += [
        {"type": "Round", "name": "close_btn", "sign": "close", "at": [520, 280]},
        {"type": "Button", "name": "buy_btn", "size": [330, 86], "at": [160, -200]},
        {"type": "Text", "name": "buy_label", "style": "heading", "font_size": 36, "text": "", "at": [160, -198]},
        {"name": "spine_1", "at": [160, -200]},
        {"type": "Round", "name": "benefit_btn", "sign": "info", "at": [410, -200]},
        {"type": "Text", "name": "time_label", "style": "number", "font_size": 30, "text": "", "at": [-350, -250]}]
    if number == 3:
        children += [{"name": "stamp_node", "at": [-350, -185], "children": [{"name": "stamp{n}", "repeat": 3, "step": [100, 0]}]},
                     {"type": "Text", "name": "final_sp", "style": "amount", "font_size": 34, "text": words("FINAL DAY"), "at": [-400, 200]}]
    write_layout(folder, f"archer_deal{number}", family, children, close=False, upright=False)


for slot, (name, family) in SLOTS.items():
    slot_bound_popups(slot, name, family)

slot_popup("activities/super7", "super7", "purple", "SUPER 7", "Lucky sevens are here", "Spin the game of the day for super wins!",
           posters.sevens, slot=False)
slot_popup("activities/double_mega77", "double_mega77", "night", "DOUBLE\nMEGA 77", "The jackpots are waiting",
           "Spin the game of the day for mega wins!", posters.sevens, slot=False)
slot_popup("activities/new_theme2", "new_theme2", "blue", "NEW\nGAME", "Just arrived", "Another game waits for its first winners!",
           posters.sevens)
slot_popup("activities/game_upgrade", "game_upgrade", "green", "GAME\nUPGRADE", "Better than ever", "An old favourite has a new shine!",
           posters.level, "spine_1", "spine_2")
rays("activities/game_upgrade/spines/bg_1")
stars("activities/game_upgrade/spines/bg_2")

ARROWS = [("arrows_label", "arrow", "Arrows"), ("arrow_label", "bolt", "min arrow booster")]
PRIZE = ("prize_label", "trophy", "min prize booster")
archer_deal(1, "green", ARROWS + [("label_spin_token", "ticket", "Spin token booster")])
archer_deal(2, "teal", ARROWS + [PRIZE])
archer_deal(3, "purple", ARROWS + [PRIZE, ("spin_token_booster", "ticket", "Spin token booster"), ("super_arrow", "star", "Super arrows")])
rays("activities/archer_deal1/spines/light", 380)
