#!/usr/bin/python3
"""Draws the title on the lobby card of a new stamp album."""

import studio
from palette import GOLD

studio.title("NEW\nALBUM", 210, 120, GOLD).save("activities/stamp/img_01")
