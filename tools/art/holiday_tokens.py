"""The holidays' tokens, as prizes."""
import emblems, studio
from palette import BLUE, GREEN

studio.icon(emblems.medal, 180, GREEN).save("poster/nopack/christmas_tree_token")
studio.icon(emblems.medal, 180, BLUE, "L").save("poster/nopack/labor_day_token")
