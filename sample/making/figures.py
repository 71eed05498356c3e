"""The figures: what they are made of, and their templates.

A look is a list of pieces for one slot. To add one, enter it in LOOKS and give it a row in the table "modelres" whose
"changePos" is the slot's name. A new creature, mount or pair of wings is one more line in `make`.
"""
import math

from files import write_json
from motions import (ARM, CALF, FOREARM, HAND, HEAD, HIPS, LEGS, SIDES, SPINE, THIGH, WING, WING_TIP,
                     add_ground_points, biped, biped_clips, quadruped, quadruped_clips, wing_clips, wing_pair)
from rigs import BALL, BOX, CONE, SKIRT, SKULL, TUBE, ModelFile, Rig, cycle, piece
from scenes import COLORS
from shapes import write_picture

# Files of one name share a bundle, of which the game takes the first: so the templates have a folder to themselves.
TEMPLATES, MODELS = "AllPrefabs/Npc/", "AllPrefabs/Figures/"
# All figures take their colours from one picture with a square for each.
PALETTE = list(COLORS.items())
PALETTE_SIDE, SQUARE = 8, 4
SHADERS = {"Person": "Engine/Character", "Creature": "Engine/Creature"}


def spot_of(color):
    row, column = divmod([name for name, _ in PALETTE].index(color), PALETTE_SIDE)
    return (column + .5) / PALETTE_SIDE, (row + .5) / PALETTE_SIDE


def palette(x, y):
    _, color = PALETTE[(int(y) // SQUARE * PALETTE_SIDE + int(x) // SQUARE) % len(PALETTE)]
    return [round(255 * part) for part in color]


def eyes(bone, height, front, apart=.07, size=.04, color="Hair"):
    return [piece(bone, BOX, color, (apart * x, height, front), (size, 1.3 * size, .03)) for x in SIDES.values()]


def limbs(shape, thickness, arms, hands, legs, feet):
    pieces = []
    for side in SIDES:
        pieces += [piece(ARM % side, shape, arms, (0, -.13, 0), (thickness, .34, thickness)),
                   piece(FOREARM % side, shape, arms, (0, -.12, 0), (thickness, .3, thickness)),
                   piece(HAND % side, BOX, hands, (0, -.04, 0), (.6 * thickness,) * 3),
                   piece(THIGH % side, shape, legs, (0, -.21, 0), (1.15 * thickness, .48, 1.15 * thickness)),
                   piece(CALF % side, shape, legs, (0, -.2, 0), (thickness, .46, thickness)),
                   piece(CALF % side, BOX, feet, (0, -.41, .05), (.9 * thickness, .1, .12 + thickness))]
    return pieces


def face(beard=None):
    pieces = [piece(HEAD, SKULL, "Skin", (0, .15, 0), (.34, .36, .33))] + eyes(HEAD, .16, .16)
    return pieces + ([piece(HEAD, CONE, beard, (0, -.06, .14), (.2, .3, .12), (170, 0, 0))] if beard else [])


def hair(color, top):
    tops = {"knot": piece(HEAD, BALL, color, (0, .44, -.04), (.15, .17, .15)),
            "tail": piece(HEAD, SKIRT, color, (0, 0, -.19), (.2, .5, .1), (8, 0, 0)),
            "hat": piece(HEAD, CONE, "Earth", (0, .4, 0), (.8, .22, .8))}
    return [piece(HEAD, SKULL, color, (0, .3, -.015), (.38, .2, .38)),
            piece(HEAD, SKULL, color, (0, .18, -.06), (.36, .3, .3)), tops[top]]


def clothes(coat, trim, trousers, length=.35):
    return [piece(SPINE, SKIRT, coat, (0, .17, 0), (.56, .46, .32), (0, 0, 180)),
            piece(HIPS, TUBE, trim, (0, .08, 0), (.42, .1, .27)),
            piece(HIPS, SKIRT, coat, (0, .05 - length / 2, 0), (.62, length, .42)),
            *limbs(TUBE, .14, coat, "Skin", trousers, "Hair")]


def sword(blade, length):
    return [piece("WQ_gen", BOX, "Wood", (0, 0, 0), (.04, .04, .24)),
            piece("WQ_gen", BOX, "Gold", (0, 0, .12), (.05, .2, .04)),
            piece("WQ_gen", BOX, blade, (0, 0, .14 + length / 2), (.025, .08, length))]


def staff(top):
    return [piece("WQ_gen", TUBE, "Wood", (0, .1, .09), (.05, 1.5, .05), (25, 0, 0)),
            piece("WQ_gen", BALL, top, (0, .82, .43), (.2, .2, .2))]


def bamboo_spirit():
    leaves = [piece(HEAD, CONE, "Leaf", (.16 * x, .5, .1 * z), (.2, .55, .06), (25 * z, 0, -30 * x))
              for x, z in ((-1, 0), (1, 0), (0, -1))]
    knots = [piece(bone, TUBE, "Leaf", (0, 0, 0), (.46, .05, .46)) for bone in (SPINE, HEAD)]
    stem = [piece(bone, TUBE, "Bamboo", (0, middle, 0), (.4, length, .4))
            for bone, middle, length in ((HIPS, .02, .3), (SPINE, .2, .42), (HEAD, .16, .32))]
    return stem + knots + leaves + eyes(HEAD, .17, .16, .08, .06) + limbs(TUBE, .09, "Bamboo", "Leaf", "Bamboo", "Leaf")


def water_sprite():
    return ([piece(SPINE, BALL, "Water", (0, .1, 0), (1.3, 1.2, 1.2)),
             piece(HEAD, CONE, "Water", (0, .4, 0), (.65, .7, .65))]
            + eyes(SPINE, .25, .47, .2, .12, "White") + limbs(BALL, .24, "Blue", "White", "Blue", "Water"))


def rock_giant():
    return ([piece(SPINE, BALL, "Rock", (0, .15, 0), (1.15, .85, .85)),
             piece(HIPS, BOX, "Tile", (0, 0, 0), (.6, .3, .45)),
             piece(HEAD, BOX, "Rock", (0, .18, .1), (.42, .34, .4)),
             piece(SPINE, BALL, "Leaf", (.25, .46, -.1), (.45, .2, .4))]
            + eyes(HEAD, .2, .3, .1, .07, "Gold") + limbs(BOX, .3, "Rock", "Tile", "Rock", "Tile"))


def snow_beast():
    return ([piece(SPINE, BALL, "White", (0, .1, 0), (1, .95, .8)), piece(HEAD, BALL, "White", (0, .15, .05), (.5, .45, .45))]
            + [piece(HEAD, CONE, "Water", (.16 * x, .45, 0), (.1, .3, .1), (0, 0, -20 * x)) for x in SIDES.values()]
            + eyes(HEAD, .18, .27, .1, .06, "Blue") + limbs(BALL, .26, "White", "Iron", "White", "Iron"))


def herb():
    """A plant with three flowers, which sways a little."""
    rig = Rig()
    rig.bone("Root", None, (0, 0, 0))
    add_ground_points(rig)
    leaves = [piece("Root", CONE, "Leaf" if i % 2 else "Bamboo", (.16 * math.sin(i), .2, .16 * math.cos(i)),
                    (.16, .5, .06), (38 * math.cos(i), 0, -38 * math.sin(i))) for i in range(7)]
    for x, z, height in ((0, 0, .75), (.16, .06, .58), (-.12, .1, .5)):
        leaves += [piece("Root", TUBE, "Leaf", (x, height / 2, z), (.03, height, .03)),
                   piece("Root", BALL, "Red", (x, height, z), (.17, .13, .17)),
                   piece("Root", BALL, "Gold", (x, height + .05, z), (.08, .08, .08))]
    return rig, {"Body": leaves}, {"idle": cycle(3, lambda s, c: {"Root": (3 * s, 0, 3 * c)})}


def horse(coat, mane):
    pieces = [piece(HIPS, TUBE, coat, (0, 0, 0), (.6, 1.45, .56), (90, 0, 0)),
              piece(HIPS, BOX, "Red", (0, .2, -.05), (.5, .2, .5)),
              piece("Bip001 Neck", SKIRT, coat, (0, .25, .12), (.3, .7, .4), (27, 0, 0)),
              piece("Bip001 Neck", BOX, mane, (0, .34, -.01), (.06, .62, .12), (27, 0, 0)),
              piece(HEAD, BOX, coat, (0, -.03, .15), (.2, .22, .5), (22, 0, 0)),
              piece("Tail", SKIRT, mane, (0, -.28, -.04), (.18, .6, .16))]
    for x in SIDES.values():
        pieces += [piece(HEAD, CONE, coat, (.07 * x, .21, -.02), (.08, .16, .08)),
                   piece(HEAD, BOX, "Hair", (.1 * x, .04, .12), (.02, .05, .05))]
    for leg in LEGS:
        pieces += [piece(leg, TUBE, coat, (0, -.2, 0), (.18, .54, .2)),
                   piece(leg + " Lower", TUBE, coat, (0, -.19, 0), (.12, .42, .12)),
                   piece(leg + " Lower", BOX, "Hair", (0, -.42, .01), (.13, .08, .15))]
    return pieces


def feathers(color, tips):
    pieces = []
    for side, x in SIDES.items():
        pieces.append(piece(WING % side, BOX, color, (.27 * x, .11, 0), (.62, .12, .05), (0, 0, 25 * x)))
        pieces += [piece(WING % side, CONE, color, ((.12 + .17 * i) * x, -.22 + .06 * i, 0), (.26, .6, .04),
                         (0, 0, 180 + 6 * i * x)) for i in range(3)]
        pieces += [piece(WING_TIP % side, CONE, tips, ((.14 + .11 * i) * x, -.34 + .15 * i, 0), (.24, .8, .04),
                         (0, 0, 180 + (22 + 25 * i) * x)) for i in range(3)]
    return pieces


# The parts by the name of their template, each with its slot. Both professions have the same bones, so all parts fit
# both.
LOOKS = {
    "Face": ("Head", face()),
    "HairKnot": ("Hair", hair("Hair", "knot")),
    "HairTail": ("Hair", hair("Hair", "tail")),
    "StrawHat": ("Hair", hair("Hair", "hat")),
    "BlueCoat": ("Body", clothes("Blue", "Gold", "White")),
    "WhiteRobe": ("Body", clothes("White", "Jade", "Grey", .55)),
    "RedCoat": ("Body", clothes("Red", "Gold", "Tile", .45)),
    "IronSword": ("Weapon", sword("Iron", .75)),
    "JadeSword": ("Weapon", sword("Jade", .95)),
    "JadeStaff": ("Weapon", staff("Jade")),
    "GoldStaff": ("Weapon", staff("Gold")),
}


def figure(name, rig, parts, material, clips=None, components=(), side=None, children=(), layer=None):
    """A model file with one skinned mesh for each part, and its template. The first clip is the one it begins with.
    A character's side, "Player" or "Monster", is its tag, and its layer unless that is named."""
    model = "%s%s.glb" % (MODELS, name)
    file = ModelFile(rig)
    for slot, pieces in parts.items():
        file.add_part(slot, name + slot, pieces, "AllPrefabs/Materials/%s.mat" % material, spot_of)
    components = list(components)
    if clips:
        file.add_clips(clips)
        references = ["%s#%s" % (model, clip) for clip in clips]
        # A figure that no script moves, as in films, would else stand still after the clip's end.
        standing = {"States": [{"Name": "idle", "Clip": model + "#idle", "Loops": True}]} if "idle" in clips else {}
        write_json("resources/%s%s.asset" % (MODELS, name),
                   {"class": "StateMachineAsset", **standing, "Clips": references})
        components[:0] = [{"class": "StateMachine", "Asset": "%s%s.asset" % (MODELS, name)},
                          {"class": "CMotionManager", "m_AnimationClipDefault": references[0],
                           "m_AllAnimations": [{"clip": reference} for reference in references]}]
    file.write("resources/" + model)
    write_json("resources/%s%s.prefab" % (TEMPLATES, name), {
        "model": model, **({"tag": side, "layer": layer or side} if side else {}), "components": components,
        **({"children": children} if children else {})})


def walker(height=1.8, radius=.4):
    return [{"class": "CharacterController", "Center": (0, height / 2, 0), "Radius": radius, "Height": height},
            {"class": "NavigationAgent", "Height": height}]


def on_foot(clips):
    """Those of who neither rides nor flies."""
    return {name: keys for name, keys in clips.items() if not name.startswith(("ride", "fly", "caiji", "dash"))}


def dressed(*looks):
    return dict(LOOKS[look] for look in looks)


def make():
    write_picture("Palette", PALETTE_SIDE * SQUARE, PALETTE_SIDE * SQUARE, palette, built_in=False)
    for name, shader in SHADERS.items():
        write_json("resources/AllPrefabs/Materials/%s.mat" % name,
                   {"shader": shader, "properties": {"_MainTex": "AllPrefabs/Textures/Palette.png"}})

    strikes, casts = biped_clips(), biped_clips(casts=True)
    player = walker() + [{"class": "SplineInterpolator"}]
    swordsman = dressed("Face", "HairKnot", "BlueCoat", "IronSword")
    figure("Swordsman", biped(), swordsman, "Person", strikes, player, "Player")
    mage = dressed("Face", "HairTail", "WhiteRobe", "JadeStaff")
    figure("Mage", biped(), mage, "Person", casts, player, "Player")
    for look in LOOKS:
        figure(look, biped(), dressed(look), "Person")

    walks = on_foot(strikes)
    elder = face("White") + hair("White", "knot") + clothes("Grey", "Wood", "Grey", .6) + staff("Wood")
    figure("Elder", biped(.95), {"Body": elder}, "Person", walks, walker(), "Monster")
    figure("Bamboo", biped(.9), {"Body": bamboo_spirit()}, "Creature", walks, walker(), "Monster")
    for name, size, body, reach in (("Drop", .65, water_sprite(), (1.4, .5)), ("Rock", 1.25, rock_giant(), (2.3, 1)),
                                    ("Snow", 1, snow_beast(), (1.9, .7))):
        broad = biped(size, shoulders=.66, stance=.22)
        figure(name, broad, {"Body": body}, "Creature", walks, walker(*reach), "Monster")

    rig, plant, sways = herb()
    figure("Herb", rig, plant, "Creature", sways, walker(.9), "Monster")
    figure("Horse", quadruped(), {"Body": horse("Earth", "Hair")}, "Creature", quadruped_clips(), walker(2.4, .7))
    figure("Wings", wing_pair(), {"Feathers": feathers("White", "Water")}, "Person", wing_clips(),
           [{"class": "CPlayerWing"}])
