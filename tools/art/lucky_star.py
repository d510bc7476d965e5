"""The lucky star: its night sky, logo, seven gift boxes, confetti, and the guide's hand."""
import emblems
import parts
import studio
from drawing import Drawing
from palette import BLUE, EMERALD, GOLD, NIGHT, PINK, PURPLE, RED, TEAL
from scenery import rays
from skeletons import save_animations
from studio import SMOOTH

SPINES = "lucky_star/spines"
BOXES = ((BLUE, GOLD), (PINK, GOLD), (EMERALD, GOLD), (RED, GOLD), (TEAL, PINK), (PURPLE, GOLD), (GOLD, RED))


def sky(width, height):
    d = studio.backdrop("night", width, height, motifs=(emblems.gold_star,))
    for i in range(26):
        parts.sparkle(d, (i * 397 + 60) % width, (i * i * 131 + 40) % height, 4 + i % 4 * 3, 0.7)
    return d


def logo():
    d = studio.title("LUCKY STAR", 620, 130, GOLD, ribbon=PURPLE)
    for x, turn in ((52, -18), (568, 18)):
        with d.at(x, 60, 1.35, turn):
            parts.gold_star(d)
    return d


def light(size):
    d = Drawing(size, size)
    rays(d, size / 2, size / 2, size / 2, 14, GOLD[1], 0.9)
    return d


def boxes():
    """One skeleton for all days: "animation<day>_1" opens, "_2" stands open, "_3" rests, "_4" glows; "animation0" is the light."""
    folder = f"{SPINES}/main_box"
    light(480).save(f"{folder}/light")
    studio.icon(emblems.gold_star, 170).save(f"{folder}/star")
    for day, colors in enumerate(BOXES, 1):
        for name, part in (("box", parts.gift_box), ("lid", parts.gift_lid)):
            d = Drawing(250, 270)
            with d.at(125, 140, 2.7):
                part(d, *colors)
            d.save(f"{folder}/{name}{day}")

    def pose(seconds, day, lit=False, **moves):
        rest = {"body": {"rotate": [[0, 0]], "scale": [[0, 1, 1]]}, "lid": {"move": [[0, 0, 0]], "rotate": [[0, 0]]},
                "star": {"move": [[0, 0, 0]], "scale": [[0, 0, 0]]}, "light": {"rotate": [[0, 0], [seconds, 360 / 14 * seconds]]}}
        images = {"light": "light" if lit else None, "box": day and f"box{day}", "lid": day and f"lid{day}"}
        return (seconds, {bone: tracks | moves.get(bone, {}) for bone, tracks in rest.items()},
                {slot: {"image": [[0, image]]} for slot, image in images.items()})

    animations = {"animation0": pose(2, None, True)}
    for day in range(1, 8):
        animations[f"animation{day}_1"] = pose(
            1, day, body={"scale": [[0, 0, 0, SMOOTH], [0.25, 1.1, 1.1, SMOOTH], [0.5, 1.1, 0.85, SMOOTH], [0.7, 1, 1]]},
            lid={"move": [[0, 0, 0], [0.5, 0, 0, SMOOTH], [1, 130, 110]], "rotate": [[0, 0], [0.5, 0, SMOOTH], [1, 35]]},
            star={"move": [[0, 0, 0], [0.5, 0, 0, SMOOTH], [1, 0, 80]], "scale": [[0, 0, 0], [0.5, 0, 0, SMOOTH], [1, 1, 1]]})
        animations[f"animation{day}_2"] = pose(
            1, day, lid={"move": [[0, 130, 110]], "rotate": [[0, 35]]},
            star={"move": [[0, 0, 80, SMOOTH], [0.5, 0, 96, SMOOTH], [1, 0, 80]], "scale": [[0, 1, 1]]})
        animations[f"animation{day}_3"] = pose(1, day)
        animations[f"animation{day}_4"] = pose(1, day, True, body={"rotate": studio.MOTIONS["shake"]["rotate"]})
    bones = [{"name": "light"}, {"name": "body"}, {"name": "star", "parent": "body", "scale": [0, 0]}, {"name": "lid", "parent": "body"}]
    slots = [{"name": "light", "bone": "light"}, {"name": "star", "bone": "star", "image": "star"},
             {"name": "box", "bone": "body", "image": "box1"}, {"name": "lid", "bone": "lid", "image": "lid1"}]
    save_animations(f"{folder}/spine", bones, slots, animations)


def confetti(name, areas, count=18):
    """Strips that fall through an area, (width, height), for each animation."""
    folder, seconds = f"{SPINES}/{name}", 4
    for index, colors in enumerate((GOLD, PINK, TEAL)):
        d = Drawing(14, 26)
        d.path("M3 2Q14 8 7 13Q2 18 11 24", fill="none", stroke=colors[1], stroke_width=5, stroke_linecap="round")
        d.save(f"{folder}/strip{index}")
    animations = {}
    for animation, (width, height) in areas.items():
        tracks = {}
        for i in range(count):
            x, turn_at = round((i + 0.5) / count * width - width / 2), round((i * 7 % count + 0.5) / count * seconds, 2)
            y = round(height * (turn_at / seconds - 0.5))
            tracks[f"s{i}"] = {"move": [[0, x, y], [turn_at, x, -height // 2], [round(turn_at + 0.001, 3), x, height // 2], [seconds, x, y]],
                               "rotate": [[0, 0], [seconds, 720 if i % 2 else -360]]}
        animations[animation] = (seconds, tracks, {})
    save_animations(f"{folder}/spine", [{"name": f"s{i}"} for i in range(count)],
                    [{"name": f"s{i}", "bone": f"s{i}", "image": f"strip{i % 3}"} for i in range(count)], animations)


def hand():
    """Points up and left; its fingertip is near the picture's middle."""
    d = Drawing(200, 200)
    with d.at(122, 112, 1, -30):
        d.path("M-9 0Q-9 -10 0 -10Q9 -10 9 0V24Q24 18 27 28Q40 24 42 36V56Q42 70 32 76H0Q-10 68 -24 44Q-26 32 -14 36L-9 42Z",
               fill=d.down("#ffffff", "#dfe3f5"), stroke=NIGHT[1], stroke_width=3.5, stroke_linejoin="round")
        d.rect(-4, 72, 40, 12, 4, fill=GOLD[2], stroke=GOLD[4], stroke_width=2.5)
    return d


def plates():
    d = Drawing(136, 184)
    d.rect(4, 4, 128, 176, 16, fill=d.glow(GOLD[2], PURPLE[2], r=0.7), fill_opacity=0.75, stroke=d.down(GOLD[0], GOLD[2]), stroke_width=5)
    d.save("lucky_star/textures/main/tomorrow")
    d = Drawing(420, 290)
    d.rect(3, 3, 414, 284, 22, fill=d.down(PURPLE[3], PURPLE[4]), stroke=GOLD[1], stroke_width=5)
    d.save("lucky_star/textures/main/bubble")
    d = Drawing(48, 26)
    d.path("M2 26L24 4L46 26Z", fill=PURPLE[3])
    d.path("M6 20L24 3L42 20", fill="none", stroke=GOLD[1], stroke_width=5, stroke_linejoin="round")
    d.save("lucky_star/textures/main/bubble_tail")
    d = Drawing(176, 176)
    d.rect(4, 4, 168, 168, 26, fill=d.glow(PURPLE[1], PURPLE[3], r=0.7), stroke=d.down(GOLD[0], GOLD[3]), stroke_width=6)
    d.save("lucky_star/textures/prize/zorlex_mission_popup_img09")
    d = Drawing(32, 32)
    d.rect(0, 0, 32, 32, fill="#000")
    d.save("lucky_star/nopack/dim")


sky(1120, 620).save("lucky_star/nopack/sky")
sky(690, 1130).save("lucky_star/nopack/sky_v")
plates()
boxes()
confetti("main_caidailizi", {"animation1": (1040, 540), "animation2": (620, 1040)})
confetti("pop_caidailizi", {"animation": (700, 700)})
studio.skeleton(f"{SPINES}/main_bt", logo(), {"animation": ("breathe", 3)})
studio.skeleton(f"{SPINES}/theme_logo", studio.icon(emblems.medal, 96, PURPLE), {"animation": ("breathe", 2)})
studio.skeleton(f"{SPINES}/pop_glow", light(680), {"animation": ("turn", 14)})
studio.skeleton(f"{SPINES}/jieshou", light(300), {"animation": ("vanish", 0.5)})
studio.skeleton(f"{SPINES}/guide_hand", hand(), {"animation": ("float", 0.8)})
