"""Effects, aim zones, bullets, and what happens in the course of the figures' clips.

The numbers are rows of the tables "effects" and "soundinfo"; frames are the "born_delay" of the table "skill_date".
"""
import math

from files import write_json
from shapes import disc, write_picture, write_sound

FOLDER = "resources/AllPrefabs/"
GOLD, GREEN, BLUE, RED, WHITE = (1, .85, .35), (.4, 1, .5), (.35, .7, 1), (1, .3, .25), (1, 1, 1)
FLASH, WIND, VINES, WHIRL = 1, 6, 7, 8
SWING_SOUND, HIT_SOUND = 4, 5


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


def clip_events():
    def strike(clip, frame):
        return {"AnimName": clip, "EventList": [
            {"EventType": "PlaySound", "FireTime": frame - 3, "AudioDataList": [{"AudioId": SWING_SOUND}]},
            {"EventType": "BulletShootPoint", "FireTime": frame}]}
    write_json(FOLDER + "Animation/Figures.asset", {"class": "CAnimatorExtend", "ExtensionDataList": [
        strike("attack1", 8), strike("attack2", 8), strike("skill1", 13), strike("skill2", 15),
        # Only the boss of a dungeon dies slowly; the client lets time run again afterwards.
        {"AnimName": "death", "EventList": [{"EventType": "TypeTimeScale", "FireTime": 1, "TimeScaleValue": .35}]}]})


def make():
    white = (255, 255, 255)
    write_picture("Spot", 64, 64, lambda x, y: disc(x, y, 32, 32, 31) and white, built_in=False)
    write_picture("Ring", 128, 128, lambda x, y: 59 < math.hypot(x - 64, y - 64) < 63 and white, built_in=False)
    material("Spark", "Spot")
    write_sound("Swing", .3, [(0, 700), (.04, 520), (.08, 390)])
    write_sound("Hit", .4, [(0, 110), (0, 163)])

    burst("Flash", GOLD, 14, StartSpeed=3.5, StartSize=.16, Gravity=4)
    particles("Ring", children=[decal("Ring", material("GoldRing", "Ring", GOLD), 2)], Loops=True)
    particles("Step", children=[decal("Ring", material("WhiteRing", "Ring"), 1, -.1)])
    particles("Glitter", GOLD, Loops=True, Rate=6, Shape="Sphere", Radius=.3, StartSpeed=.1, StartSize=.1, Gravity=-3)
    particles("Mending", GREEN, Loops=True, Rate=25, Shape="Sphere", Radius=.7, StartSpeed=.1, StartSize=.12,
              Gravity=-6)
    particles("Wind", BLUE, Loops=True, Rate=150, StartSpeed=.6, StartSize=.35, StartLifetime=.15)
    burst("Vines", (.1, .4, .2), 120, Shape="Box", BoxSize=(4.5, .2, 4.5), StartSpeed=0, StartSize=.3, Gravity=-8,
          Duration=.9, StartLifetime=.8)
    burst("Whirl", WHITE, 70, StartSpeed=8, StartSize=.22)
    burst("Healed", GREEN, 8, Shape="Sphere", Radius=.5, Gravity=-8, StartSize=.14)
    aim_zones("Blue", BLUE)
    aim_zones("Red", RED)
    bullets()
    clip_events()
