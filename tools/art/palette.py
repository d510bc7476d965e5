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

BUTTONS = {"green": GREEN, "blue": BLUE, "pink": PINK, "yellow": YELLOW, "red": RED, "purple": PURPLE, "gray": GRAY}
