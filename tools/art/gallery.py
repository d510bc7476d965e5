#!/usr/bin/python3
"""Draws the own art of the sample `sample/ui/sample_feature`: the model for a feature's script."""

import emblems
import studio
from palette import BLUE, GOLD, PINK

studio.backdrop("teal", 900, 560, motifs=(emblems.key, emblems.gem), floor=True).save("sample/nopack/hall")
studio.title("TREASURE\nHUNT", 460, 190, GOLD).save("sample/textures/main/logo")
studio.icon(emblems.medal, 128, PINK, "x2").save("sample/textures/main/double")
studio.skeleton("sample/spines/prize",
                {"closed": studio.hero(emblems.ICONS["chest"]), "open": studio.hero(emblems.gem, 420, 320, BLUE)},
                {"idle": ("breathe", 2), "open": ("pop", 0.6, "open")},
                slots={"label": (0, -120)})
