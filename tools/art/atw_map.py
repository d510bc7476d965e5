"""Around the World: the tutorial's guide."""

import emblems
import studio
from atw_shapes import box, globe, oval
from palette import GOLD, RED


def guide(d):
    """The globe with a face and a porter's cap."""
    with d.at(0, 6, 0.92):
        globe(d)
        for x in (-13, 13):
            d.path(oval(x, -4, 9, 11), fill="#fff", stroke="#123", stroke_width=1.5)
            d.path(oval(x + 2, -3, 4, 5), fill="#123")
        d.path("M-16 13Q0 34 16 13Q0 18 -16 13Z", fill="#a12", stroke="#123", stroke_width=1.5)
    emblems.solid(d, "M-20 -26L-23 -43H23L20 -26Z", RED, 3)
    emblems.solid(d, box(-24, -29, 48, 6), GOLD, 3)


studio.icon(guide, 300).save("around_the_world/nopack/guide")
