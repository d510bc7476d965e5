"""The game's colours. Each family runs from light to dark: highlight, upper, middle, lower, edge."""

NIGHT = ("#3b2f8f", "#241a66", "#171046", "#0e0a2e", "#07051a")
PURPLE = ("#d9a8ff", "#b061f5", "#8634dc", "#5f1cb3", "#36096f")
GOLD = ("#fffbd0", "#ffe27a", "#ffc02e", "#d9820e", "#7a3a02")

GREEN = ("#dcff9a", "#8fe83a", "#3fc41a", "#168f12", "#0a5210")
BLUE = ("#c4f1ff", "#5cc4ff", "#1f8df2", "#0f5fcb", "#0a357e")
PINK = ("#ffd6f0", "#ff8fcb", "#f0439f", "#c01c78", "#700a46")
YELLOW = ("#fff8c2", "#ffdf55", "#ffb61a", "#ee8400", "#934300")
RED = ("#ffd0b8", "#ff8257", "#ee3b26", "#bf1616", "#6e070d")
EMERALD = ("#d2ffe6", "#52eba0", "#10c274", "#068a57", "#03472f")
GRAY = ("#f1eff6", "#c6c2d2", "#9c97ac", "#75708a", "#454058")

TEAL = ("#d8fffb", "#6ff0e4", "#1fc3bd", "#0b8690", "#06454f")
SILVER = ("#ffffff", "#dfe8f5", "#a9b8d0", "#6f7f9e", "#364460")
BRONZE = ("#ffe3c4", "#f5b27c", "#d07a41", "#96481c", "#4a1d08")

# What tells features apart: the ground of their windows, the ribbon of their titles, the metal of their frames.
FAMILIES = {
    "purple": (("#d9a8ff", "#a152f0", "#6d28c9", "#44168f", "#1f0850"), PINK, GOLD),
    "blue": (("#b5e6ff", "#3fa2f5", "#1766d1", "#0d3d96", "#071b52"), RED, GOLD),
    "green": (("#c9ffc0", "#3fc466", "#12904a", "#0a5c36", "#042c1e"), RED, GOLD),
    "red": (("#ffc2a0", "#f0503c", "#bd1a2a", "#7d0c22", "#3c0414"), PURPLE, GOLD),
    "pink": (("#ffd6f0", "#f565b4", "#c92a8a", "#86145f", "#420832"), BLUE, GOLD),
    "teal": (("#c8fff8", "#2cc4c9", "#0d8aa0", "#08566f", "#03283b"), PURPLE, SILVER),
    "amber": (("#ffe9b0", "#f09a2c", "#bd5f14", "#7a350c", "#3b1605"), EMERALD, GOLD),
    "night": (("#b9b4f5", "#4f48a8", "#2c2670", "#191445", "#090722"), RED, GOLD),
}

BUTTONS = {"green": GREEN, "blue": BLUE, "pink": PINK, "yellow": YELLOW, "red": RED, "purple": PURPLE, "gray": GRAY}
