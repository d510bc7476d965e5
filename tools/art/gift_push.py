"""The notification reward: its hall, a bell, and phones on which a message arrives and the switch goes on."""
import emblems
import parts
import studio
from drawing import Drawing
from palette import BLUE, GOLD, GRAY, GREEN, NIGHT, PURPLE, RED
from skeletons import save_animations
from studio import SMOOTH


def bell(d):
    d.circle(0, 30, 9, fill=GOLD[3], stroke=GOLD[4], stroke_width=2.5)
    d.circle(0, -35, 6, fill=GOLD[2], stroke=GOLD[4], stroke_width=2.5)
    emblems.solid(d, "M-34 26Q-24 14 -24 -6Q-24 -33 0 -33Q24 -33 24 -6Q24 14 34 26Z", GOLD)
    d.circle(24, -24, 11, fill=d.glow(RED[1], RED[3]), stroke="#fff", stroke_width=2.5)


def phone(name, has_notch):
    folder = f"gift_push/spines/{name}"
    d = Drawing(240, 420)
    d.rect(6, 6, 228, 408, 38 if has_notch else 24, fill=NIGHT[4], stroke=d.slant(GRAY[0], GRAY[3]), stroke_width=7)
    d.rect(18, 18, 204, 384, 28 if has_notch else 14, fill=d.down(BLUE[1], PURPLE[2], PURPLE[3]))
    if has_notch:
        d.rect(80, 12, 80, 24, 11, fill=NIGHT[4])
    else:
        d.circle(120, 34, 6, fill=NIGHT[4])
    with d.at(120, 222, 1.4):
        bell(d)
    d.rect(30, 310, 180, 64, 14, fill="#fff", opacity=0.92)
    d.rect(44, 330, 62, 9, 4, fill=GRAY[3])
    d.rect(44, 346, 40, 9, 4, fill=GRAY[1])
    d.save(f"{folder}/phone")

    for state, fill, x in (("off", GRAY[2], 22), ("on", GREEN[2], 54)):
        d = Drawing(76, 44)
        d.rect(2, 2, 72, 40, 20, fill=fill)
        d.circle(x, 22, 16, fill="#fff")
        d.save(f"{folder}/{state}")

    d = Drawing(290, 90)
    d.rect(3, 3, 284, 84, 20, fill="#fff", stroke=GOLD[2], stroke_width=4)
    with d.at(48, 47, 0.72):
        parts.gift(d, RED)
    d.rect(96, 24, 168, 16, 8, fill=RED[3])
    d.rect(96, 51, 116, 12, 6, fill=GRAY[1])
    d.save(f"{folder}/message")

    bones = [{"name": "phone"}, {"name": "switch", "at": [44, -132]}, {"name": "message", "at": [0, 110]}]
    slots = [{"name": name, "bone": name, "image": image} for name, image in (("phone", "phone"), ("switch", "on"), ("message", "message"))]
    arrives = [[0, 0, 0], [0.6, 0, 0, SMOOTH], [0.85, 1.1, 1.1, SMOOTH], [1, 1, 1], [3.8, 1, 1, SMOOTH], [4, 0, 0]]
    save_animations(f"{folder}/spine", bones, slots,
                    {"animation": (4, {"message": {"scale": arrives}}, {"switch": {"image": [[0, "off"], [0.5, "on"]]}})})


studio.backdrop("purple", 1100, 580, motifs=(bell, emblems.coin)).save("gift_push/nopack/hall")
studio.backdrop("purple", 670, 1060, motifs=(bell, emblems.coin)).save("gift_push/nopack/hall_v")
studio.icon(bell).save("gift_push/textures/main/bell")
heap = Drawing(420, 140)
with heap.at(210, 124):
    parts.heap(heap, 400, 4)
heap.save("gift_push/textures/main/heap")
dim = Drawing(32, 32)
dim.rect(0, 0, 32, 32, fill="#000")
dim.save("gift_push/nopack/dim")
for skeleton in ("phone", "phone_ios", "phone_ios_v"):
    phone(skeleton, skeleton != "phone")
