"""The skeletons of the figures, and how they move.

The names of the clips are those of the tables "public_data" and "skill_date". The game lets a clip loop when its name
holds "idle", "walk", "run", "fly02" or "caiji02".
"""
from rigs import Rig, clip, cycle

HIPS, SPINE, HEAD = "Bip001", "Bip001 Spine1", "Bip001 Head"
ARM, FOREARM, HAND = "Upperarm_%s", "Forearm_%s", "Bip001 %s Hand"
THIGH, CALF = "Thigh_%s", "Calf_%s"
WING, WING_TIP = "CB_Bip001 %s Hand", "CB_Bip001 %s Finger1"
SIDES = {"L": -1, "R": 1}
# The game turns wings, riders and things to fly on by a quarter when it hangs them on their bone.
QUARTER_BACK = (-90, 0, 0)


def add_ground_points(rig):
    rig.bone("ROOT", None, (0, 0, 0), QUARTER_BACK)
    rig.bone("TAG_Footsteps", None, (0, 0, 0))
    rig.bone("Bip001 Footsteps", None, (0, 0, 0))


def biped(size=1, shoulders=.27, stance=.11):
    """1.8 units high in size 1, with all the points that the game hangs things on. The saddle is the mount's, and the
    bones of the wings are their own: the game takes the first bone of a name, so their glow would stay on the back."""
    rig = Rig(size)
    rig.bone(HIPS, None, (0, .9, 0))
    rig.bone(SPINE, HIPS, (0, 1.05, 0))
    rig.bone("Bip001 Neck", SPINE, (0, 1.42, 0))
    rig.bone(HEAD, "Bip001 Neck", (0, 1.46, 0))
    for side, x in SIDES.items():
        rig.bone("Clavicle_" + side, SPINE, (.1 * x, 1.36, 0))
        rig.bone(ARM % side, "Clavicle_" + side, (shoulders * x, 1.36, 0))
        rig.bone(FOREARM % side, ARM % side, (shoulders * x, 1.08, 0))
        rig.bone(HAND % side, FOREARM % side, (shoulders * x, .82, 0))
        held = ["WQ_gen", "WQ_gen_02", "Bip001 Prop1"] if side == "R" else ["WQ_gen_01"]
        for name in [side + "HandBind", "TAG_%s_Hand" % side] + held:
            rig.bone(name, HAND % side, (shoulders * x, .78, 0))
        rig.bone(THIGH % side, HIPS, (stance * x, .88, 0))
        rig.bone(CALF % side, THIGH % side, (stance * x, .46, 0))
        rig.bone("Bip001 %s Toe0" % side, CALF % side, (stance * x, .02, .12))
    for name, height in (("HairBind", 1.75), ("TAG_Head", 1.62), ("TAG_Head_01", 1.85)):
        rig.bone(name, HEAD, (0, height, 0))
    for name, height in (("TAG_Spine", 1.25), ("TAG_Spine_01", 1.1), ("HitPos_2", 1.35), ("HitPos_3", 1)):
        rig.bone(name, SPINE, (0, height, .1))
    for name in ("Back", "BackWingBind", "BackCapeBind"):
        rig.bone(name, SPINE, (0, 1.3, -.16))
    rig.bone("CB_gen", SPINE, (0, 1.3, -.16), QUARTER_BACK)
    add_ground_points(rig)
    return rig


def pose(shift=(0, 0, 0), hips=(0, 0, 0), spine=(0, 0, 0), head=0, arms=(0, 0), spread=8, elbows=(15, 15), wrist=0,
         legs=(0, 0), knees=(0, 0), straddle=0):
    """Of a biped. Pairs are left and right; arms and legs swing forward, elbows and knees bend."""
    made = {"shift": shift, HIPS: hips, SPINE: spine, HEAD: (head, 0, 0), HAND % "R": (wrist, 0, 0)}
    for i, (side, x) in enumerate(SIDES.items()):
        made.update({ARM % side: (-arms[i], 0, spread * x), FOREARM % side: (-elbows[i], 0, 0),
                     THIGH % side: (-legs[i], 0, straddle * x), CALF % side: (knees[i], 0, 0)})
    return made


def stride(seconds, swing, lean):
    return cycle(seconds, lambda s, c: pose(
        shift=(0, -.0015 * swing * abs(s), 0), spine=(lean, -.15 * swing * s, 0), arms=(-swing * s, swing * s),
        elbows=(1.3 * swing,) * 2, legs=(swing * s, -swing * s),
        knees=(swing * (.3 + 1.3 * max(0, c)), swing * (.3 + 1.3 * max(0, -c)))))


def in_saddle(seconds, lean, bounce):
    """The rider's feet are at the mount's saddle point, so the clips lower the hips onto it."""
    return cycle(seconds, lambda s, c: pose(
        shift=(0, -.8 + bounce * s, 0), spine=(lean + 60 * bounce * c, 0, 0), arms=(30, 30), spread=0, elbows=(50, 50),
        legs=(55, 55), knees=(70, 70), straddle=32))


def biped_clips(casts=False):
    """One who casts thrusts the hands forward where the others strike."""
    rest = pose()
    lunge = {"legs": (35, -25), "knees": (35, 10), "shift": (0, -.09, .18)}
    crouch = pose(shift=(0, -.3, 0), spine=(30, 0, 0), arms=(-25, -25), legs=(65, 65), knees=(100, 100))
    stretched = pose(shift=(0, .3, 0), spine=(-12, 0, 0), head=-15, arms=(165, 165), spread=15,
                     wrist=150 if casts else 60, knees=(10, 50))
    struck = pose(shift=(0, -.04, -.16), spine=(-28, 0, 0), head=-25, arms=(35, 35), spread=35, legs=(25, -8),
                  knees=(15, 15))
    lying = pose(shift=(0, -.74, -.5), hips=(-90, 0, 0), spread=55, elbows=(0, 0), wrist=80, straddle=12)
    hover = lambda s, c: pose(shift=(0, .1 + .06 * s, 0), spine=(6, 0, 0), spread=24 + 5 * c, legs=(22, -6),
                              knees=(55, 20))
    gather = lambda s, c: {**crouch, **{ARM % side: (-60 + 18 * s * x, 0, 0) for side, x in SIDES.items()}}
    raised = pose(spine=(-10, 25, 0), arms=(25, 165), elbows=(40, 35))
    cut = pose(spine=(24, -25, 0), arms=(-30, 50), elbows=(20, 0), wrist=55, **lunge)
    drawn = pose(spine=(0, 50, 0), arms=(50, -25), elbows=(30, 85), wrist=60)
    thrust = pose(spine=(10, -35, 0), arms=(-30, 95), elbows=(20, 0), wrist=85, **lunge)
    pushed = pose(spine=(10, 0, 0), arms=(90, 85), spread=0, elbows=(0, 0), wrist=100, **lunge)
    blow = pushed if casts else cut
    whirl = [(.15 + .175 * i, pose(hips=(0, -90 * i, 0), spread=85, elbows=(0, 0), wrist=85)) for i in range(5)]
    conjure = [(.25, crouch), (.5, stretched), (.8, stretched)]
    return {
        "idle": cycle(2.4, lambda s, c: pose(shift=(0, .012 * s - .012, 0), spine=(2 * s, 0, 0), spread=9 + 3 * s)),
        "walk": stride(1, 24, 3),
        "run": stride(.6, 48, 14),
        "attack1": clip(.6, (0, rest), (.22, raised), (.42, blow), (.65, blow), (1, rest)),
        "attack2": clip(.6, (0, rest), (.22, drawn), (.42, thrust), (.65, thrust), (1, rest)),
        "skill1": clip(.9, (0, rest), (.15, crouch), (.35, stretched), (.5, blow), (.75, blow), (1, rest)),
        "skill2": clip(1, (0, rest), *(conjure if casts else whirl), (1, rest)),
        **{attack + "_back": clip(.2, (0, rest), (1, rest)) for attack in ("attack1", "attack2")},
        "dash": clip(.4, (0, rest), (.2, pose(spine=(40, 0, 0), arms=(-50, -50), **lunge)), (.8, crouch), (1, rest)),
        "hit": clip(.4, (0, rest), (.25, struck), (1, rest)),
        "fall": clip(.5, (0, rest), (.25, struck), (1, lying)),
        "rise": clip(.7, (0, lying), (.55, crouch), (1, rest)),
        "death": clip(1.2, (0, rest), (.15, struck), (.35, {**struck, "shift": (0, -.2, -.25)}), (.65, lying),
                      (1, lying)),
        "birth": clip(1, (0, crouch), (.55, stretched), (1, rest)),
        "caiji01": clip(.3, (0, rest), (1, gather(0, 1))),
        "caiji02": cycle(.8, gather),
        "caiji03": clip(.3, (0, gather(0, 1)), (1, rest)),
        "ride_idle": in_saddle(2.4, 2, .01),
        "ride_run": in_saddle(.5, 22, .04),
        "fly01": clip(.8, (0, rest), (.3, crouch), (.65, stretched), (1, hover(0, 1))),
        "flyidle01": cycle(1.6, hover),
        "fly02": cycle(1, lambda s, c: pose(
            shift=(0, .15 + .04 * s, 0), hips=(60, 0, 0), head=-45, arms=(-20, -20), spread=28, wrist=80,
            legs=(6 * s, -6 * s), knees=(15, 30))),
        "fly03": clip(.7, (0, hover(0, 1)), (.55, crouch), (1, rest)),
    }


LEGS = {"Foreleg_L": (-.17, .48), "Foreleg_R": (.17, .48), "Hindleg_L": (-.17, -.5), "Hindleg_R": (.17, -.5)}


def quadruped(size=1):
    rig = Rig(size)
    rig.bone(HIPS, None, (0, 1.05, 0))
    rig.bone(SPINE, HIPS, (0, 1.05, .3))
    rig.bone("QIXING_ROOT", HIPS, (0, 1.34, -.05), QUARTER_BACK)
    rig.bone("Bip001 Neck", SPINE, (0, 1.15, .58))
    rig.bone(HEAD, "Bip001 Neck", (0, 1.68, .85))
    rig.bone("Tail", HIPS, (0, 1.2, -.7))
    for leg, (x, z) in LEGS.items():
        rig.bone(leg, HIPS, (x, .92, z))
        rig.bone(leg + " Lower", leg, (x, .46, z))
    add_ground_points(rig)
    return rig


def quadruped_clips():
    """A mount plays the clip of the same name as its rider."""
    def gallop(s, c):
        made = {"shift": (0, .07 * s, 0), HIPS: (5 * c, 0, 0), "Bip001 Neck": (14 - 8 * c, 0, 0),
                "Tail": (55 + 12 * s, 0, 0)}
        for leg, (x, z) in LEGS.items():
            way = 1 if z > 0 else -1
            made[leg] = (way * (-42 * s + 60 * x * c), 0, 0)
            made[leg + " Lower"] = (10 + 65 * max(0, way * c), 0, 0)
        return made
    idle = cycle(2.4, lambda s, c: {"Bip001 Neck": (5 * s, 0, 0), "Tail": (15, 0, 18 * c)})
    run = cycle(.5, gallop)
    return {"idle": idle, "run": run, "ride_idle": idle, "ride_run": run}


def wing_pair():
    rig = Rig()
    rig.bone("CB_Bip001", None, (0, 0, 0))
    for side, x in SIDES.items():
        rig.bone(WING % side, "CB_Bip001", (.06 * x, 0, 0))
        rig.bone(WING_TIP % side, WING % side, (.6 * x, .25, 0))
    return rig


def wing_clips():
    def beat(seconds, folded, swing):
        return cycle(seconds, lambda s, c: {
            bone % side: (0, x * (folded + swing * wave), 0)
            for side, x in SIDES.items() for bone, wave in ((WING, s), (WING_TIP, -.6 * c))})
    folded, strong = beat(2.4, 42, 5), beat(.5, 12, 42)
    return {"idle": folded, "walk": folded, "run": beat(.6, 42, 9), "fly01": strong, "flyidle01": beat(.8, 15, 30),
            "fly02": strong, "fly03": beat(.7, 20, 25)}
