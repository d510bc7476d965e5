"""The small pictures of the festivals: their tokens, and the egg that screens hide."""

import parts
import posters
import studio
from palette import GOLD, PURPLE, SILVER, YELLOW
from posters import ORANGE, box, oval, shapes, small


def candle(d):
    shapes(d, (oval(0, 33, 27, 8), GOLD), (box(-13, -10, 26, 43, 4), PURPLE),
           ("M-13 -7Q-13 -11 -9 -11H9Q13 -11 13 -7V2Q9 8 6 2Q2 14 -3 3Q-9 7 -13 0Z", SILVER),
           ("M0 -43Q15 -24 7 -16Q0 -11 -7 -16Q-15 -24 0 -43Z", ORANGE))
    d.path("M0 -30Q7 -20 0 -16Q-7 -20 0 -30Z", fill=YELLOW[0])


def token(d):
    shapes(d, (oval(0, 0, 41), GOLD), (oval(0, 0, 33), PURPLE))
    small(d, posters.pumpkin, 0, 0, 0.66)


def sparkler(d):
    shapes(d, (box(-3, -4, 6, 46, 2), SILVER))
    small(d, parts.gold_star, 0, -14, 0.7)


def main():
    for name, part in {"candle": candle, "token": token, "sparkler": sparkler}.items():
        studio.icon(part, 180).save(f"festival_kit/nopack/{name}")
    studio.icon(posters.egg, 90).save("festival_kit/nopack/egg")


if __name__ == "__main__":
    main()
