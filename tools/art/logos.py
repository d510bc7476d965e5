"""The features' names for players of another language, into the packages beside theirs. The layouts' language tables name them."""

import json

import studio
from drawing import RES
from palette import GOLD


def draw(language, titles, moving, letters=None):
    """`titles` and `moving`: by package, (file, text, width, height, ribbon). The moving ones are skeletons that breathe."""

    def title(text, width, height, ribbon):
        return studio.title(text, width, height, GOLD, ribbon=ribbon, letters=letters)

    for package, logos in titles.items():
        for name, *look in logos:
            title(*look).save(f"{package}_{language}/nopack/{name}")
    for package, logos in moving.items():
        for name, *look in logos:
            studio.skeleton(f"{package}_{language}/spines/{name}", title(*look), {"animation": ("breathe", 2.4)})

    folder = language.capitalize()
    names = json.loads((RES / f"language_{language}/src/{folder}/ActivityB_{folder}_Language.json").read_text())
    for tag, game in json.loads((RES / "config/challenge/ActivityBConfig.json").read_text())["bTags"].items():
        title(names[game["messageKey"]], 360, 110, None).save(f"b_zone_{language}/nopack/{tag}/title")
