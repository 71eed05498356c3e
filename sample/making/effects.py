"""Effects, aim zones, bullets, and what happens in the course of the figures' clips.

The numbers are rows of the tables "effects" and "soundinfo"; frames are the "born_delay" of the table "skill_date".
"""
import math

from files import write_json
from shapes import write_picture, write_sound

FOLDER = "resources/AllPrefabs/"
GOLD, GREEN, BLUE, RED, WHITE = (1, .85, .35), (.4, 1, .5), (.35, .7, 1), (1, .3, .25), (1, 1, 1)
FLASH, WIND, VINES, WHIRL, SLASH = 1, 6, 7, 8, 18
SWING_SOUND, HIT_SOUND = 4, 5
# Kinds of the table "shake_data".
LIGHT_SHAKE, HEAVY_SHAKE = 1, 2
# The row of "modelres" whose strokes leave a trail.
SWORDSMAN = 1001


def material(name, picture, color=WHITE, alpha=1, shader="Engine/Particle"):
    path = "AllPrefabs/Materials/%s.mat" % name
    write_json("resources/" + path, {"shader": shader, "properties": {
        "_MainTex": "AllPrefabs/Textures/%s.png" % picture, "_TintColor": color + (alpha,)}})
    return path


def particles(name, color=WHITE, children=(), components=(), **fields):
    """An effect. Without Rate or Bursts it shows only its children."""
    system = {"class": "ParticleSystem", "Materials": ["AllPrefabs/Materials/Spark.mat"], "Duration": .6, "Rate": 0,
              "StartLifetime": .5, "StartSize": .2, "StartColor": color + (1,), "WorldSpace": True,
              "ColorOverLife": [WHITE + (1,), WHITE + (1,), WHITE + (0,)], **fields}
    write_json(FOLDER + "Effect/%s.prefab" % name, {
        "tag": "Effect", "layer": "Effect", "components": [system, *components], "children": list(children)})


def burst(name, color, count, **fields):
    particles(name, color, Bursts=[{"Time": 0, "Count": count}], **fields)


def decal(name, look, size, height=.06, ahead=0):
    return {"name": name, "position": (0, height, ahead), "scale": (size, 1, size), "components": [{
        "class": "MeshRenderer", "Mesh": "AllPrefabs/Shapes/Plane.gltf", "Materials": [look], "CastsShadows": False}]}


def aim_zones(name, color):
    ring, spot = material(name + "Ring", "Ring", color, .7), material(name + "Spot", "Spot", color, .45)
    fan = material(name + "Fan", "Spot", color, .45, "Engine/Sector")
    shapes = {"Circle": [decal("Spot", spot, 2, .02), decal("OutOfReach", ring, 2, .02)],
              "Rectangle": [decal("Spot", spot, 1, .1, .5)]}
    for shape in ("Sector", "Circle", "Rectangle", "Reach"):
        root = name + shape
        reach = {"name": "Reach", "children": [decal("Ring", ring, 2, .01)]}
        children, fields = [reach], {"m_ObjectDamageZoneMax": root + "/Reach"}
        if shape == "Sector":
            reach["children"].append(decal("Zone", fan, 2, .015))
            fields["m_ObjectDamageZone"] = root + "/Reach/Zone"
        elif shape in shapes:
            children.append({"name": "Zone", "children": shapes[shape]})
            fields["m_ObjectDamageZone"] = root + "/Zone"
        if shape == "Circle":
            fields["m_ArrayCirleOject"] = [root + "/Zone/Spot", root + "/Zone/OutOfReach"]
        particles(root, children=children, components=[{"class": "CSkillDamageZone", **fields}], Loops=True)


def bullet(name, kind, shape, **fields):
    write_json(FOLDER + "Others/Bullet/%s.asset" % name, {
        "class": "BulletLib", "AttackType": "BULLET_ATTACK_TYPE_" + kind, "HitType": "BULLET_HIT_TYPE_" + shape,
        "UnitBeHitEffectObj": {"EffctObjId": FLASH, "HitAudioId": HIT_SOUND, "bIsAssType": "ASS_OBJ_TYPE_BIRTH"},
        **fields})


def bullets():
    for shape in ("Box", "Sphere", "Capsule"):
        unit_size = {"Height": 1} if shape == "Capsule" else {}
        write_json(FOLDER + "Other/Bullet/%s.prefab" % shape, {
            "components": [{"class": shape + "Collider", "IsTrigger": True, **unit_size}, {"class": "LGC_Bullet"}]})
    bullet("Wind", "TRACE", "SPHERE", Speed=24, Duration=.6, Missile=True, MovingEffctObjId=WIND)
    staggers_all = {"HitNum": 8, "AttackHitEffect": "TYPE_HIT_STRAIGHT"}
    bullet("Vine", "DIRECTTISSIMA", "SPHERE", Radius=3, **staggers_all, BlastOffPoint="BULLET_BLAST_OFF_POINT_MANUAL",
           ManualPoint=True, EffectIDStart=VINES)
    bullet("Cut", "DIRECTTISSIMA", "BOWED", Radius=3, BowedAngle=90)
    bullet("Sweep", "DIRECTTISSIMA", "BOWED", Radius=6, BowedAngle=90, **staggers_all, EffectIDStart=WHIRL)
    bullet("Whirl", "DIRECTTISSIMA", "SPHERE", Radius=4, **staggers_all, EffectIDStart=WHIRL)


def star(x, y):
    x, y = x - 32, y - 32
    turn = math.atan2(x, -y) / (2 * math.pi) * 5 % 1
    return math.hypot(x, y) < 13 + 36 * abs(turn - .5) and (255, 255, 255)


def stroke(x, y):
    """What a blade leaves in the air: an arc around the picture's middle, which fades toward its beginning."""
    x, y = x - 128, 128 - y
    turn, far = math.atan2(x, y) / 1.9, math.hypot(x, y) / 126
    if abs(turn) > 1 or not .55 < far < 1:
        return 0, 0, 0
    edge = (far - .55) / .45
    light = min(1, 4 * (1 - turn)) * (1 + turn) / 2 * edge ** 1.5 * min(1, 12 * (1 - edge))
    return [round(255 * light * part) for part in (.85, .95, 1)]


def clip_events():
    def strike(clip, frame, tilt, shake=None):
        """The tilt is that of the stroke, in degrees."""
        trail = {"EffectId": SLASH, "EffectPlace": "SING_PLACE_FootSteps_New", "BIsAssType": "ASS_OBJ_TYPE_BIRTH",
                 "DirOffset": (0, 0, tilt), "IsDeathFollowAnmi": False, "IsModelResourceEffect": True,
                 "ModelResourceID": SWORDSMAN}
        events = [{"EventType": "PlaySound", "FireTime": frame - 3, "AudioDataList": [{"AudioId": SWING_SOUND}]},
                  {"EventType": "PlayEffect", "FireTime": frame - 1, "EffectDataList": [trail]},
                  {"EventType": "BulletShootPoint", "FireTime": frame}]
        if shake:
            events.append({"EventType": "TypeShakeCamera", "FireTime": frame + 1, "ShakeCameraID": shake})
        return {"AnimName": clip, "EventList": events}
    write_json(FOLDER + "Animation/Figures.asset", {"class": "CAnimatorExtend", "ExtensionDataList": [
        strike("attack1", 8, -35), strike("attack2", 8, 30), strike("skill1", 13, 0, LIGHT_SHAKE),
        strike("skill2", 15, 0, HEAVY_SHAKE),
        # The boss of a dungeon dies slowly; the client lets time run again afterwards.
        {"AnimName": "death", "EventList": [{"EventType": "TypeTimeScale", "FireTime": 1, "TimeScaleValue": .35}]}]})


def make():
    white = (255, 255, 255)

    def stencil(name, size, covers):
        """Covers tells how much of a point at this distance from the middle, which is 1 at the border."""
        half = size / 2
        write_picture(name, size, size, lambda x, y: white + (covers(math.hypot(x - half, y - half) / half),),
                      built_in=False, around=white)
    # The widest is as wide as the screen.
    stencil("Spot", 256, lambda far: far < .985)
    stencil("Ring", 512, lambda far: .93 < far < .985)
    stencil("Goal", 128, lambda far: .68 < far < .92 or far < .16)
    stencil("Spark", 64, lambda far: min(1, 1.6 * max(0, 1 - far) ** 1.5))
    write_picture("Stroke", 256, 256, stroke, built_in=False)
    write_picture("Star", 64, 64, star, built_in=False, around=white)
    material("Spark", "Spark")
    material("Star", "Star")
    write_sound("Swing", .3, [(0, 700), (.04, 520), (.08, 390)])
    write_sound("Hit", .4, [(0, 110), (0, 163)])

    burst("Flash", GOLD, 14, StartSpeed=3.5, StartSize=.16, Gravity=4)
    particles("Ring", children=[decal("Ring", material("GoldRing", "Ring", GOLD), 2)], Loops=True)
    particles("Step", children=[decal("Ring", material("WhiteRing", "Goal"), .9, -.1)])
    particles("Glitter", GOLD, Loops=True, Rate=6, Shape="Sphere", Radius=.3, StartSpeed=.1, StartSize=.1, Gravity=-3)
    particles("Mending", GREEN, Loops=True, Rate=25, Shape="Sphere", Radius=.7, StartSpeed=.1, StartSize=.12,
              Gravity=-6)
    particles("Wind", BLUE, Loops=True, Rate=150, StartSpeed=.6, StartSize=.35, StartLifetime=.15)
    burst("Vines", (.1, .4, .2), 120, Shape="Box", BoxSize=(4.5, .2, 4.5), StartSpeed=0, StartSize=.3, Gravity=-8,
          Duration=.9, StartLifetime=.8)
    burst("Whirl", (.8, .92, 1), 90, StartSpeed=13, StartSize=.15, StartLifetime=.35)
    particles("Slash", Duration=.16, children=[
        decal("Arc", material("Stroke", "Stroke", (1.2, 1.3, 1.45), shader="Engine/Additive"), 5.6, 1.1, .3)])
    particles("Stars", (1, .93, .35), Loops=True, Rate=10, Shape="Sphere", Radius=.55, StartSpeed=0, StartSize=.5,
              StartLifetime=.7, WorldSpace=False, Materials=["AllPrefabs/Materials/Star.mat"])
    burst("Healed", GREEN, 8, Shape="Sphere", Radius=.5, Gravity=-8, StartSize=.14)
    aim_zones("Blue", BLUE)
    aim_zones("Red", RED)
    bullets()
    clip_events()
