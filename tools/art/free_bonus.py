"""The BONUS frame: its hall, and the coats of the scratch cards."""
import emblems
import studio

motifs = (emblems.ICONS["coin"], emblems.ICONS["star"])
studio.backdrop("purple", 1160, 600, motifs=motifs).save("free_bonus/nopack/hall")
studio.backdrop("purple", 680, 1100, motifs=motifs).save("free_bonus/nopack/hall_v")
for family in ("red", "blue"):
    studio.backdrop(family, 520, 280, motifs=motifs).save(f"free_bonus/nopack/coat_{family}")
