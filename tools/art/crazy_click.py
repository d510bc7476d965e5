"""The tapping game: its two grounds and the slime."""
import emblems
import studio
from palette import GREEN


def slime(d):
    emblems.solid(d, "M-42 24C-44 -8 -22 -32 0 -32C22 -32 44 -8 42 24C40 36 -40 36 -42 24Z", GREEN)
    emblems.letters(d, "O O", 0, 0, 20)
    emblems.letters(d, "v", 0, 17, 16)


studio.backdrop("teal", 720, 1560, motifs=(emblems.gem,), floor=True).save("crazy_click/nopack/bg_normal")
studio.backdrop("purple", 720, 1560, motifs=(emblems.gem,), floor=True).save("crazy_click/nopack/bg_deluxe")
studio.icon(slime, 400).save("crazy_click/nopack/slime")
