"""Lays out the main screen, and the panel that a dead player sees."""
import math

import company
import story
from bag import potions
from files import write_json
from maps import MARGIN, SIDE
from panels import PAPER, bar, button, icon, in_corner, label, message_box, note, panel, plate, thing, touchable
from shapes import disc, line, write_picture

ATLAS, LARGE_DISC = "AllPrefabs/Atlases/Battle.prefab", "AllPrefabs/Atlases/Disc.prefab"
# The width of the lower buttons together.
ROW = 368
SHADE, RED, BLUE, GOLD, GREEN = (.1, .1, .12, .55), (.85, .3, .25, 1), (.3, .5, .9, 1), (1, .8, .3, 1), (.4, .9, .5, 1)


def drawn(color, covers):
    return lambda x, y: covers(x, y) and color


def sword(x, y):
    return line(x, y, 22, 42, 50, 14, 3.5) or line(x, y, 17, 35, 29, 47, 2.5) or line(x, y, 13, 51, 22, 42, 2.5)


# 64 pixels each; the table "picture_id" names those of the skills.
PICTURES = {
    "disc": drawn((255, 255, 255), lambda x, y: disc(x, y, 32, 32, 31)),
    "arrow": drawn((255, 255, 255), lambda x, y: 2 * abs(x - 32) < y - 4 and y < 48 + abs(x - 32) / 2),
    "cut": drawn((235, 240, 245), sword),
    "sweep": drawn((255, 220, 120), lambda x, y: disc(x, y, 32, 36, 24) and not disc(x, y, 32, 46, 24)),
    "wind": drawn((150, 205, 255), lambda x, y: disc(x, y, 40, 24, 11) or line(x, y, 14, 50, 38, 26, 3)),
    "vine": drawn((120, 230, 140), lambda x, y: 12 < y < 52 and any(
        abs(x - at - 3 * math.sin(y / 5)) < 2.5 for at in (20, 32, 44))),
    "mend": drawn((120, 230, 140), lambda x, y: line(x, y, 32, 16, 32, 48, 5) or line(x, y, 16, 32, 48, 32, 5)),
    "dash": drawn((235, 240, 245), lambda x, y: any(
        line(x, 32 + abs(y - 32), at, 46, at + 14, 32, 3) for at in (17, 33))),
    "hand": drawn((255, 225, 190), lambda x, y: disc(x, y, 34, 42, 11) or any(
        line(x, y, *finger, 3) for finger in ((26, 40, 21, 20), (31, 36, 30, 13), (37, 36, 39, 14), (42, 40, 48, 21),
                                              (26, 46, 13, 37)))),
}


def sprite(picture, size, depth, color=PAPER, **more):
    atlas = LARGE_DISC if picture == "disc" and size > 64 else ATLAS
    return {"class": "Sprite", "Atlas": atlas, "SpriteName": picture, "Width": size, "Height": size, "Depth": depth,
            "Color": color, **more}


def caption(name, text, x, y, width=200, size=18, **more):
    return label(name, text, x, y, width, size, PAPER, Effect="Outline", **more)


def corner(side, edge, distance, name, x, y, width, height, children, components=()):
    widget = {"class": "Widget", "Width": width, "Height": height}
    return in_corner("Main", side, edge, distance, thing(name, x, y, [widget, *components], children))


def player():
    return [
        # Below the frame rate.
        in_corner("Main", "Left", "Top", 30, thing("Player", -500, 290, [plate(250, 80)], [
            icon("Face", "face", -85, 0, 56), label("Name", "", 35, 14, 160, 22), label("Level", "", 35, -16, 160, 20),
            bar("Health", 0, -54, 242, "Main/Player", RED), bar("Mana", 0, -80, 242, "Main/Player", BLUE),
            note("Main/Player/Buffs", "", 0, -108)]))]


def experience():
    """Below the buttons. Dark while it is empty, and it says what it counts."""
    made = bar("Experience", 0, -344, ROW - 8, "Main", (.55, .4, .8, 1))
    made["components"][1]["Color"] = (.15, .14, .2, 1)
    made["children"].append(caption("Text", "", 0, 0, ROW - 20, 15))
    return [made]


def target():
    return [thing("Target", 0, 310, [], [
        caption("Name", "", 0, 26, 270, 22), bar("Health", 0, 0, 262, "Main/Target", RED)], active=False)]


def tips():
    # Tips stand below the target's bar, between the player's own and the menu, also where the screen is narrow.
    return [note("Main/Tip", "", -40, 262, 20, 320), note("Main/Broadcast", "", 0, -240),
            {**note("Main/Seeking", "寻路中 On the way", 0, -200, 20), "active": False}]


def joystick():
    root = "Main/Joystick"
    return [in_corner("Main", "Left", "Bottom", 20, thing("Joystick", -510, -220, [
        {"class": "Widget", "Width": 240, "Height": 240},
        {"class": "CUIJoystick", "cursor": root + "/Knob", "cursorBG": root + "/Ring", "m_sprite": root + "/Field",
         "m_radius": 60, "m_stayRadius": 8}], [
        thing("Field", 0, 0, [sprite("disc", 200, 1, (.45, .5, .55, .3)), touchable(240)]),
        thing("Ring", 0, 0, [sprite("disc", 140, 2, SHADE)]), thing("Knob", 0, 0, [sprite("disc", 56, 3)]),
        caption("Keys", "W A S D", 0, -110)]))]


def skill_button(name, text, x, y, size, picture="cut"):
    root = "Main/Skills/" + name
    return thing(name, x, y, [touchable(size), {
        "class": "CUISkillComponent", "m_CoolDownEffect": "LABEL", "m_Icon": root + "/Icon",
        "m_CdLabel": root + "/Seconds", "m_CdSprite": root + "/Clock", "m_TouchPosObject": root}], [
        thing("Background", 0, 0, [sprite("disc", size, 2, SHADE)]), thing("Icon", 0, 0, [sprite(picture, 64, 3)]),
        thing("Clock", 0, 0, [
            sprite("disc", size, 4, (0, 0, 0, .6), Type="Filled", FillDirection="Radial", FillAmount=0)]),
        caption("Seconds", "", 0, 0, size, 30), caption("Text", text, 0, -size / 2 - 6, 130, 15)])


def skills():
    root = "Main/Skills/"
    aim = thing("Aim", 0, 0, [{
        "class": "CUISkillTouch", "m_TransformDirectionCursor": root + "Aim/Knob",
        "m_TransformCursorBackground": root + "Aim/Ring", "m_iDirectionRadius": 70,
        "m_ObjectCancelReleaseSkillButton": root + "Cancel"}], [
        thing("Ring", 0, 0, [sprite("disc", 160, 11, (.35, .7, 1, .35))]),
        thing("Knob", 0, 0, [sprite("disc", 40, 12)])])
    view = {"class": "CUIMainSkillView", "m_NormalSkill": root + "Attack", "m_RollSkill": root + "Roll",
            "m_CollectSkill": root + "Collect", "m_SkillTouch": root + "Aim",
            "m_ConfigurableSkills": [root + "Skill1", root + "Skill2"]}
    return [corner("Right", "Bottom", 20, "Skills", 490, -210, 280, 260, [
        skill_button("Attack", "攻击 Attack", 60, -50, 120), skill_button("Skill1", "瞄准 Drag to aim", -80, -70, 84),
        skill_button("Skill2", "回春 Mend", -55, 45, 84), skill_button("Roll", "闪避 Dash", 65, 85, 76, "dash"),
        skill_button("Collect", "动手 Use", -30, 130, 70, "hand"), aim,
        thing("Cancel", 65, 210, [sprite("disc", 90, 2, RED), touchable(90)], [
            caption("Text", "取消 Cancel", 0, 0, 86, 15)])], [view])]


def buttons():
    """Between the joystick and the skills, also where the screen is narrow."""
    texts = {"Bag": "背包\nBag", "Ride": "骑乘\nRide", "Fly": "飞行\nFly", "Auto": "自动\nAuto"}
    width = ROW // len(texts)
    made = [button(name, text, width * i - (ROW - width) // 2, -299, width - 6, 58, letters=20)
            for i, (name, text) in enumerate(texts.items())]
    for switch in made[1:]:
        switch["children"].append(thing("On", 0, 0, [plate(width - 6, 58, 6, GREEN)], active=False))
    return made


def minimap():
    root, scale, window = "Main/Minimap/Turning", 3, 150
    size = (SIDE + 2 * MARGIN) * scale
    corner_of_window = (1 - window / size) / 2
    blips = {"Manster": (RED, 4, 8), "Boss": (RED, 1, 14), "NPC": (GOLD, 2, 8), "OtherPlayer": (BLUE, 3, 8)}
    names = {kind: ["%s%d" % (kind, i) for i in range(count)] for kind, (_, count, _) in blips.items()}
    material = "AllPrefabs/Materials/Minimap.mat"
    write_json("resources/" + material, {
        "shader": "Engine/Map", "properties": {"_Mask": "AllPrefabs/Textures/Spot.png"}})
    radar = {
        "class": "CRadarMap", "m_SpriteSelf": root + "/Self", "m_objectIcon": root + "/Map", "m_ObjectMoveParent": root,
        "m_fMapScale": scale, "m_vecPosOff": (SIDE / 2 * scale, 0, SIDE / 2 * scale), "m_textureSize": (size, size),
        "m_dist": window / 2 / scale - 2,
        "m_vecUVOff": (corner_of_window, corner_of_window, window / size, window / size),
        **{"m_ListTexture" + kind: [root + "/" + name for name in names[kind]] for kind in blips}}
    return [corner("Right", "Top", 10, "Minimap", 550, 270, 160, 160, [
        thing("Rim", 0, 0, [sprite("disc", window + 8, 1, SHADE)]), note("Main/Minimap/Scene", "", 0, -96, 16),
        thing("Turning", 0, 0, [], [
            thing("Map", 0, 0, [{"class": "Picture", "Material": material, "Width": size, "Height": size, "Depth": 2}]),
            thing("Self", 0, 0, [sprite("arrow", 16, 4)])] + [
            thing(name, 0, 0, [sprite("disc", blips[kind][2], 3, blips[kind][0])])
            for kind in blips for name in names[kind]])], [radar])]


# The parts of the screen, each a function that gives a list of things.
PARTS = [
    player,
    target,
    tips,
    company.menu,
    company.said,
    story.tracker,
    joystick,
    potions,
    skills,
    buttons,
    experience,
    minimap,
]


def make():
    painters = list(PICTURES.values())
    write_picture("Battle", 64 * len(PICTURES), 64, lambda x, y: painters[int(x) // 64](x % 64, y), built_in=False)
    write_json("resources/" + ATLAS, {"components": [{
        "class": "Atlas", "Texture": "AllPrefabs/Textures/Battle.png", "Sprites": [
            {"Name": name, "X": 64 * i, "Y": 0, "Width": 64, "Height": 64} for i, name in enumerate(PICTURES)]}]})
    write_picture("Disc", 256, 256, lambda x, y: disc(x, y, 128, 128, 126) and (255, 255, 255), built_in=False,
                  around=(255, 255, 255))
    write_json("resources/" + LARGE_DISC, {"components": [{
        "class": "Atlas", "Texture": "AllPrefabs/Textures/Disc.png", "Sprites": [
            {"Name": "disc", "X": 0, "Y": 0, "Width": 256, "Height": 256}]}]})
    panel("Main", 50, [made for part in PARTS for made in part()], [{
        "class": "CUIMain", "m_SkillView": "Main/Skills", "m_AutoFight": "Main/Auto",
        "m_AutoFightEffect": "Main/Auto/On", "m_rideButton": "Main/Ride", "m_rideButtonSelect": "Main/Ride/On",
        "m_WingFly": "Main/Fly", "m_flyButtonSelect": "Main/Fly/On", "m_autoSeekEffect": "Main/Seeking"}])
    message_box("PlayerRevivePanel", 168, 520, 200, "你倒下了 You have fallen", [button("Revive", "复活 Get up", 0, -40)])
