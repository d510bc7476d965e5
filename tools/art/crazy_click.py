"""The tapping game: its grounds, the wizard and the slimes, the effects, and its words in every language."""
import math

import emblems
import parts
import studio
from drawing import Drawing, star
from lettering import Lettering, gilded
from palette import BLUE, GOLD, GREEN, NIGHT, PINK, PURPLE, RED, SILVER, TEAL
from scenery import rays
from skeletons import save_animations
from studio import SMOOTH

PACKAGE = "crazy_click"
SKIN = ("#fff1e0", "#ffdcb8", "#f7bf8e", "#dc9660", "#6b3a18")
LATIN = Lettering()
# In the order of the clips' numbers: the suffix of the language's package, its letters, and its words.
LANGUAGES = [
    ("", LATIN, {"rule": "TAP AS FAST AS YOU CAN\nTO FILL THE POWER BAR!", "ready": "READY?", "go": "GO!", "time_up": "TIME'S UP!",
                 "logo": "DELUXE\nPOWER BAR"}),
    ("_japanese", Lettering("/usr/share/fonts/opentype/mplus/Mplus1-Black.otf"),
     {"rule": "すばやくタップして\nパワーバーをためよう！", "ready": "よーい", "go": "スタート！", "time_up": "タイムアップ！", "logo": "デラックス\nパワーバー"}),
    ("_chinese", Lettering("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"),
     {"rule": "快速點擊螢幕\n填滿能量條！", "ready": "準備", "go": "開始！", "time_up": "時間到！", "logo": "豪華\n能量條"}),
    ("_german", LATIN, {"rule": "TIPPE SO SCHNELL DU KANNST\nUND FÜLLE DIE POWER-LEISTE!", "ready": "BEREIT?", "go": "LOS!",
                        "time_up": "ZEIT IST UM!", "logo": "DELUXE\nPOWER-LEISTE"}),
]


def save(name, pictures, bones, slots, animations, package=PACKAGE):
    for part, picture in pictures.items():
        picture.save(f"{package}/spines/{name}/{part}")
    save_animations(f"{package}/spines/{name}/spine", bones, slots, animations)


# ---- The two who fight ----

def eye(d, x, y, size):
    d.ellipse(x, y, size * 0.8, size, fill="#fff", stroke=NIGHT[3], stroke_width=size * 0.12)
    d.circle(x, y + size * 0.15, size * 0.55, fill=NIGHT[3])
    d.circle(x - size * 0.2, y - size * 0.1, size * 0.2, fill="#fff")


def slime(d, colors, crowned, hurt):
    d.shadow(0, 39, 46, 7)
    emblems.solid(d, "M-42 28C-46 4 -26 -12 -10 -20C-4 -24 -1 -29 2 -29C5 -25 8 -22 14 -18C30 -9 46 6 42 28C40 41 -40 41 -42 28Z", colors, 3)
    with d.at(-22, -2, 1, -40):
        d.ellipse(0, 0, 9, 3.5, fill="#fff", opacity=0.65)
    ink = {"fill": "none", "stroke": colors[4], "stroke_width": 2.4, "stroke_linecap": "round", "stroke_linejoin": "round"}
    for side in (-1, 1):
        d.ellipse(side * 27, 20, 5.5, 3, fill=PINK[1], opacity=0.7)
        if hurt:
            d.path(f"M{side * 20} 4L{side * 9} 10L{side * 20} 15", **ink)
        else:
            eye(d, side * 14, 9, 8)
    if hurt:
        d.ellipse(0, 25, 6, 6, fill=colors[4])
    else:
        d.path("M-8 22Q0 30 8 22", **ink)
    if crowned:
        with d.at(3, -28, 0.46, 8):
            parts.crown(d)


def save_slime(name, colors, crowned):
    def squash(*keys):
        return {"body": {"scale": [[*key, SMOOTH] for key in keys]}}

    def face(image):
        return {"body": {"image": [[0, image]]}}

    save(name, {"calm": studio.icon(slime, 380, colors, crowned, False), "hurt": studio.icon(slime, 380, colors, crowned, True)},
         [{"name": "body", "at": [0, -155]}, {"name": "middle", "parent": "body", "at": [0, 155]}],
         [{"name": "body", "bone": "middle", "image": "calm"}],
         {"animation1": (1.4, squash((0, 1, 1), (0.7, 1.05, 0.93), (1.4, 1, 1)), face("calm")),
          "animation2": (0.6, squash((0, 1, 1), (0.1, 1.25, 0.7), (0.28, 0.88, 1.14), (0.44, 1.06, 0.95), (0.6, 1, 1)), face("hurt"))})


def wizard(d):
    d.shadow(0, 43, 27, 4)
    emblems.solid(d, "M-11 6L-23 40Q0 46 23 40L11 6Z", BLUE, 2)
    emblems.solid(d, "M8 10L28 15L25 24L9 22ZM-8 10L-24 22L-18 28L-9 22Z", BLUE, 2)
    d.circle(-22, 27, 3.6, fill=SKIN[1], stroke=SKIN[4], stroke_width=0.9)
    d.ellipse(0, -4, 15, 13, fill=d.down(*SKIN[:3]), stroke=SKIN[4], stroke_width=1)
    emblems.solid(d, "M-15 -1Q-16 18 0 29Q16 18 15 -1Q8 5 0 2Q-8 5 -15 -1Z", SILVER, 1.6)
    d.circle(0, 1, 3, fill=SKIN[2], stroke=SKIN[4], stroke_width=0.7)
    for side in (-1, 1):
        eye(d, side * 6.5, -5, 3.6)
    emblems.solid(d, "M-14 -15Q-8 -34 0 -43Q10 -46 18 -38Q10 -38 8 -34Q12 -24 14 -15Z", BLUE, 2)
    emblems.solid(d, "M-25 -11Q0 -24 25 -11Q0 -9 -25 -11Z", BLUE, 2)
    d.path(star(0, -27, 5.5, 2.4), fill=GOLD[1], stroke=GOLD[4], stroke_width=0.6)


def staff():
    d = Drawing(100, 300)
    d.rect(43, 70, 14, 224, 7, fill=d.across(GOLD[3], GOLD[1], GOLD[4]), stroke=GOLD[4], stroke_width=3)
    d.circle(50, 50, 48, fill=d.glow((0, TEAL[0], 0.9), (1, TEAL[1], 0)))
    with d.at(50, 52, 0.75):
        parts.gem(d, PINK)
    d.circle(50, 190, 13, fill=SKIN[1], stroke=SKIN[4], stroke_width=3)
    return d


def save_hero():
    def pose(seconds, bob, swing):
        return (seconds, {"body": {"move": [[0, 0, 0, SMOOTH], [seconds / 2, 0, bob, SMOOTH], [seconds, 0, 0]]},
                          "hand": {"rotate": [[0, 6, SMOOTH], [seconds / 2, swing, SMOOTH], [seconds, 6]]}}, {})

    save("hero", {"body": studio.icon(wizard, 360), "staff": staff()},
         [{"name": "body"}, {"name": "hand", "parent": "body", "at": [106, -74]}, {"name": "staff", "parent": "hand", "at": [0, 40]}],
         [{"name": "body", "bone": "body", "image": "body"}, {"name": "staff", "bone": "staff", "image": "staff"}],
         {"animation1": pose(0.7, 22, 32), "animation2": pose(1.2, 6, 14)})


# ---- Effects ----

def burst(size, colors):
    d = Drawing(size, size)
    half = size / 2
    rays(d, half, half, half, 12, colors[1], 0.9)
    d.circle(half, half, half * 0.7, fill=d.glow((0, "#fff"), (0.35, colors[1], 0.85), (1, colors[2], 0)))
    parts.sparkle(d, half, half, half * 0.5)
    return d


def save_flash(name, size, colors, seconds, at=(0, 0), peak=1.3):
    """A burst of light that swells and fades."""
    save(name, {"light": burst(size, colors)}, [{"name": "light", "at": list(at)}],
         [{"name": "light", "bone": "light", "image": "light", "blend": "add"}],
         {"animation": (seconds, {"light": {"scale": [[0, 0.2, 0.2], [seconds / 2, peak, peak]], "rotate": [[0, 0], [seconds, 50]]}},
                        {"light": {"color": [[0, "#ffffff"], [seconds * 0.55, "#ffffff"], [seconds, "#ffffff00"]]}})})


def save_attack(name, colors, size):
    """A star flies from the staff into the slime, which stands at the origin, on one of four curves."""
    bolt = burst(size, colors)
    with bolt.at(size / 2, size / 2, size / 170):
        parts.gold_star(bolt, colors)
    clips = {}
    for number, bend in enumerate((-230, -90, 70, 170), 1):
        shares = [step / 6 for step in range(7)]
        way = [[round(0.45 * t, 3), round(125 * (1 - t) + bend * math.sin(t * math.pi)), round(-330 * (1 - t))] for t in shares]
        clips[f"animation{number}"] = (0.75, {"bolt": {"move": way, "rotate": [[0, 0], [0.75, 540]],
                                                       "scale": [[0, 0.5, 0.5], [0.45, 1, 1], [0.75, 2.4, 2.4]]}},
                                       {"bolt": {"color": [[0.45, "#ffffff"], [0.75, "#ffffff00"]]}})
    save(name, {"bolt": bolt}, [{"name": "bolt"}], [{"name": "bolt", "bone": "bolt", "image": "bolt"}], clips)


def finger(d):
    d.circle(-5, -30, 15, fill="none", stroke=GOLD[1], stroke_width=3, opacity=0.8)
    emblems.solid(d, "M-11 -30Q-5 -39 1 -30L1 -6Q26 -8 26 6Q26 26 18 36L-6 36Q-16 24 -28 6Q-22 -3 -11 9Z", SILVER, 3)


# ---- Words ----

def words(text, letters, width, height, colors=GOLD):
    return studio.title(text, width, height, colors, letters=letters)


def rule_board(text, letters):
    d = Drawing(660, 220)
    d.rect(6, 6, 648, 208, 34, fill=d.down(*NIGHT[:3]), stroke=GOLD[2], stroke_width=6)
    for index, line in enumerate(text.split("\n")):
        gilded(d, letters.word(line, 330, 74 + index * 72, 40, 1, 580), 40)
    return d


def pops(*times):
    """A picture springs out at each of these times."""
    keys = [key for time in times for key in ([time, 0, 0, SMOOTH], [time + 0.18, 1.15, 1.15, SMOOTH], [time + 0.3, 1, 1, "step"])]
    return {"word": {"scale": [[round(key[0], 2), *key[1:]] for key in keys]}}


def save_words():
    """Clip "animation<language>_1" brings the word in, and "_2" goes on from there."""
    breath = {"word": {"scale": [[0, 1, 1, SMOOTH], [0.7, 1.04, 1.04, SMOOTH], [1.4, 1, 1]]}}
    pictures = {"rule": {}, "time_up": {}, "ready": {str(n): words(str(n), LATIN, 260, 300) for n in (1, 2, 3)}}
    clips = {name: {} for name in pictures}
    for number, (_, letters, texts) in enumerate(LANGUAGES, 1):
        pictures["rule"][f"word{number}"] = rule_board(texts["rule"], letters)
        pictures["time_up"][f"word{number}"] = words(texts["time_up"], letters, 660, 170, RED)
        pictures["ready"][f"word{number}"] = words(texts["ready"], letters, 600, 190)
        pictures["ready"][f"go{number}"] = words(texts["go"], letters, 560, 220, GREEN)
        word = {"word": {"image": [[0, f"word{number}"]]}}
        for name in pictures:
            clips[name][f"animation{number}_1"] = (1 if name == "ready" else 0.4, pops(0), word)
            clips[name][f"animation{number}_2"] = (1.4, breath, word)
        count = {"word": {"image": [[0, "3"], [0.9, "2"], [1.8, "1"], [2.7, f"go{number}"]]}}
        clips["ready"][f"animation{number}_2"] = (3.4, pops(0, 0.9, 1.8, 2.7), count)
    for name in pictures:
        save(name, pictures[name], [{"name": "word"}], [{"name": "word", "bone": "word"}], clips[name])


def save_logos():
    for suffix, letters, texts in LANGUAGES:
        logo = words(texts["logo"], letters, 560, 230)
        studio.skeleton(f"{PACKAGE}{suffix}/spines/logo", logo,
                        {"animation1": ("float", 1.2), "animation2": ("pop", 22 / 30), "animation3": ("breathe", 2)})


# ---- Stills ----

def save_stills():
    studio.backdrop("teal", 720, 1560, motifs=(emblems.gem,), floor=True).save(f"{PACKAGE}/nopack/bg_normal")
    studio.backdrop("purple", 720, 1560, motifs=(parts.crown,), floor=True).save(f"{PACKAGE}/nopack/bg_deluxe")
    sheet = f"{PACKAGE}/textures/main"
    for number in range(1, 6):
        for name, colors, metal in (("normal", TEAL, SILVER), ("deluxe", PURPLE, GOLD), ("reach", GREEN, GOLD)):
            studio.icon(emblems.medal, 64, colors, str(number), metal).save(f"{sheet}/{name}_{number}")
    studio.icon(emblems.bolt, 72, TEAL).save(f"{sheet}/icon_normal")
    studio.icon(emblems.bolt, 72, GOLD).save(f"{sheet}/icon_deluxe")


save_stills()
save_slime("slime", GREEN, False)
save_slime("slime_king", PINK, True)
save_hero()
save_attack("fly_attack", BLUE, 130)
save_attack("fly_attack_critical", RED, 220)
save_flash("weapon_light", 200, PINK, 0.5, at=(122, 62))
save_flash("click_light", 140, TEAL, 0.35)
save_flash("stage_refresh", 200, GOLD, 0.8)
save_flash("change", 480, PURPLE, 2.3, peak=7)
studio.skeleton(f"{PACKAGE}/spines/click_guide", studio.icon(finger, 150), {"animation": ("pop", 0.5)})
save_words()
save_logos()
