"""The pictures on the ground, the huts and all that grows: a colour, and how bright it is from point to point.

What the client makes see-through keeps its picture, but not its colour; so the colour is in the picture.
"""
import math
import random

from files import write_json
from shapes import write_picture

SIDE = 128


def cloud(cells, seed):
    """Soft spots from -1 to 1, so many on a side; the picture's edges fit each other."""
    dice = random.Random(seed)
    heights = [[dice.uniform(-1, 1) for _ in range(cells)] for _ in range(cells)]

    def at(x, y):
        x, y = x * cells, y * cells
        column, row = int(x), int(y)
        u, v = (part * part * (3 - 2 * part) for part in (x - column, y - row))
        upper, lower = (heights[(row + i) % cells] for i in (0, 1))
        left, right = column % cells, (column + 1) % cells
        return (upper[left] * (1 - u) + upper[right] * u) * (1 - v) + (lower[left] * (1 - u) + lower[right] * u) * v
    return at


WIDE, MIDDLE, FINE, GRAIN = cloud(4, 1), cloud(12, 2), cloud(32, 3), cloud(64, 4)


def spots(strength):
    return lambda x, y: 1 + strength * (.5 * WIDE(x, y) + .6 * MIDDLE(x, y) + .5 * FINE(x, y) + .4 * GRAIN(x, y))


def shingles(x, y):
    """Rows that overlap, each shifted against the last."""
    row = int(y * 8)
    depth, seam = y * 8 - row, (x * 10 + row % 2 * .5) % 1
    return (.78 if depth > .86 else .88 + .16 * depth) - (.1 if seam < .08 else 0) + .05 * FINE(x, y)


def plaster(x, y):
    """Between beams, with a window on either side."""
    across = min(abs(x - .2), abs(x - .8))
    if x < .035 or x > .965 or y < .06 or y > .94: return .5
    if across < .1 and .3 < y < .62:
        return .42 if across > .085 or not .335 < y < .585 or across % .04 < .009 or abs(y - .46) < .014 else .95
    return 1 + .04 * MIDDLE(x, y) - (.12 * (y - .75) if y > .75 else 0)


def flags(x, y):
    """Flat stones, each a little brighter or darker than the next."""
    row = int(y * 4)
    column = x * 3 + row % 2 / 2
    stone = int(column) % 3 + 3 * row
    from_joint = min(column % 1, 1 - column % 1, y * 4 % 1, 1 - y * 4 % 1)
    return (.72 if from_joint < .025 else .94 + .035 * (stone * 5 % 7 - 3)) + .1 * FINE(x, y) + .08 * GRAIN(x, y)


def grain(x, y):
    return 1 + .14 * FINE(x, y * .12) + .08 * GRAIN(x, y * .3)


def joints(x, y):
    from_joint = y * 7 % 1
    return .7 if from_joint < .05 else 1.12 - .14 * from_joint + .04 * FINE(x, y)


def ripples(x, y):
    return 1 + .1 * math.sin(2 * math.pi * (5 * y + .5 * MIDDLE(x, y))) + .06 * WIDE(x, y)


PATTERNS = {"Grass": spots(.14), "Earth": spots(.13), "Rock": spots(.2), "Leaf": spots(.38), "White": spots(.05),
            "Snow": spots(.05), "Crag": spots(.3), "Slate": flags, "Tile": shingles, "Wall": plaster, "Wood": grain,
            "Bamboo": joints, "Water": ripples}


def make(colors):
    for name, color in colors.items():
        bright, side = (PATTERNS[name], SIDE) if name in PATTERNS else (lambda x, y: 1, 4)
        write_picture("Surfaces/" + name, side, side, lambda x, y: [
            min(255, round(255 * part * bright(x / side, y / side))) for part in color], built_in=False)
        write_json("resources/AllPrefabs/Materials/%s.mat" % name, {
            "shader": "Engine/Surface", "properties": {"_MainTex": "AllPrefabs/Textures/Surfaces/%s.png" % name}})
