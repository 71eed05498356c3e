"""Lays out the panels."""
import json

from files import write_json
from shapes import LOADING_SIZE, icon_sprites

ATLAS = "AllPrefabs/Atlases/Icons.prefab"
INK, PAPER, GOLD, GREEN = (.25, .2, .16, 1), (1, 1, 1, 1), (1, .8, .3, 1), (.4, .9, .5, 1)
# The panels of the roles stand beside the figure.
ASIDE = 170


def thing(name, x, y, components, children=(), **more):
    made = {"name": name, "position": (x, y, 0), "components": components}
    if children:
        made["children"] = list(children)
    return {**made, **more}


def label(name, text, x, y, width=400, size=28, color=INK, **more):
    return thing(name, x, y, [{"class": "Label", "Text": text, "Width": width, "Height": int(size * 1.4),
                               "FontSize": size, "Color": color, "Depth": 10, **more}])


def icon(name, picture, x, y, size, depth=5):
    return thing(name, x, y, [{"class": "Sprite", "Atlas": ATLAS, "SpriteName": picture, "Width": size, "Height": size,
                               "Depth": depth}])


def plate(width, height, depth=0, color=PAPER):
    return {"class": "Sprite", "Atlas": ATLAS, "SpriteName": "plate", "Type": "Sliced", "Width": width,
            "Height": height, "Depth": depth, "Color": color}


def touchable(width, height=None):
    """A square unless it has a height of its own."""
    return {"class": "BoxCollider", "Size": (width, height or width, 1)}


def button(name, text, x, y, width=220, height=64, depth=5, letters=28):
    return thing(name, x, y, [plate(width, height, depth, (.98, .86, .6, 1)), touchable(width, height)],
                 [label("Text", text, 0, 0, width - (20 if width > 100 else 6), letters, Depth=depth + 5,
                        Height=int(letters * 1.4) * (1 + text.count("\n")))])


def text_input(name, text, x, y, root, width=360):
    shown = "%s/%s/Text" % (root, name)
    return thing(name, x, y, [plate(width, 56, 5), touchable(width, 56),
                              {"class": "TextInput", "Shown": shown, "Text": text}],
                 [label("Text", text, 0, 0, width - 30)])


def bar(name, x, y, width, root, color):
    path = "%s/%s" % (root, name)
    slider = {"class": "Slider", "Foreground": path + "/Filled", "Value": 0}
    return thing(name, x, y, [slider, plate(width + 8, 24, 3)], [
        thing("Filled", 0, 0, [plate(width, 16, 4, color)])])


def in_corner(root, side, edge, distance, made, aside=10):
    """Stays there whatever the screen's shape is."""
    widget = next(component for component in made["components"] if "Width" in component)
    for border, inwards in ((side, aside), (edge, distance)):
        far = border in ("Right", "Top")
        widget[border + "Anchor"] = {"Target": root, "Relative": int(far), "Offset": -inwards if far else inwards}
    return made


def note(path, text, x, y, size=18, longest=0, **more):
    """A line over the world, where names pass behind it: on a shade as wide as the text, or as the longest line. It is
    there only while it says something, which scripts let it do by Widgets.Tell."""
    margins = {"Left": (0, -12), "Bottom": (0, -5), "Right": (1, 12), "Top": (1, 5)}
    back = thing("Shade", 0, 0, [{**plate(40, 28, 1, (.1, .1, .12, .55)), **{
        side + "Anchor": {"Target": path, "Relative": share, "Offset": offset}
        for side, (share, offset) in margins.items()}}])
    made = label(path.split("/")[-1], text, x, y, 40, size, PAPER, Effect="Outline", Overflow="ResizeFreely",
                 OverflowWidth=longest, **more)
    return {**made, "children": [back], "active": text != ""}


# The colour of what wants an answer before anything else goes on.
ASKING = (.8, .92, 1, 1)


def cover():
    """Darkens what lies behind a window or a question, and keeps touches from it."""
    return thing("Shade", 0, 0, [plate(3000, 2000, -1, (0, 0, 0, .45)), touchable(3000, 2000)])


def message_box(name, depth, width, height, title, children):
    panel(name, depth, [cover(), thing("Background", 0, 0, [plate(width, height, 0, ASKING)]),
                        label("Title", title, 0, height / 2 - 50, width - 60, 36)] + children)


def shield():
    """Keeps touches from all that lies below the panel."""
    return thing("Cover", 0, 0, [{"class": "Widget", "Width": 3000, "Height": 2000}, touchable(3000, 2000)])


def backdrop(name, texture):
    """As high as the screen, and wider than any."""
    width, height = LOADING_SIZE
    return thing(name, 0, 0, [{"class": "Picture", "Texture": texture, "Width": width * 720 // height, "Height": 720}])


def write_atlas(path, texture):
    write_json(path, {"components": [{"class": "Atlas", "Texture": texture, "Sprites": icon_sprites()}]})


def panel(name, depth, children, components=()):
    write_json("resources/AllPrefabs/UI/%s.prefab" % name, {
        "layer": "UI(2D)", "components": [{"class": "Panel", "Depth": depth}, *components], "children": list(children)})


def dialog(name, depth, width, height, title, children, aside=0):
    """Clicks on it reach nothing that lies behind it."""
    made = [thing("Background", 0, 0, [plate(width, height), touchable(width, height)]),
            label("Title", title, 0, height / 2 - 50, width - 60, 36)] + children
    panel(name, depth, [{**one, "position": (one["position"][0] + aside, *one["position"][1:])} for one in made])


def choice(name, text, x, y, width, height=64):
    """A button with a frame for the one that is chosen."""
    made = button(name, text, x, y, width, height)
    made["children"].append(thing("Chosen", 0, 0, [plate(width + 14, height + 14, 4, GREEN)], active=False))
    return made


def notice(name, children, y, seconds):
    """Its particles can't be seen: they tell how long it lasts. It fades towards the end."""
    return thing(name, 0, y, [
        {"class": "Widget", "Width": 430, "Height": 50}, {"class": "ParticleSystem", "Duration": seconds, "Rate": 0},
        {"class": "AlphaTween", "From": 1, "To": 0, "Delay": seconds - .5, "Duration": .5, "enabled": False},
        {"class": "ScaleTween", "From": (1.3, 1.3, 1), "To": (1, 1, 1), "Duration": .2, "enabled": False}],
                 children, active=False)


def notices():
    """Of the player's progress, below his feet on the main screen. All but that of a new level wait for each other."""
    def line(text, color=GOLD, **more):
        return label("Text", text, 0, 0, 430, 30, color, Effect="Outline", **more)
    root = "EffectsPanel/"
    level = [{**line("升级！ Level"), "position": (-20, 0, 0)}, label("Number", "", 110, 0, 60, 36, GOLD, Effect="Outline")]
    kinds = {"LevelUp": (level, -92, 2.5), "Accepted": ([line("新任务 New mission", PAPER)], -134, 1.2),
             "Completed": ([line("任务完成！ Mission finished!")], -134, 2),
             "CanSubmit": ([line("目标达成 Well done!", PAPER)], -134, 1.2),
             "Boss": ([line("强敌来袭！ A strong enemy comes!", (.95, .4, .35, 1))], -134, 2)}
    panel("EffectsPanel", 60, [notice(kind, *what) for kind, what in kinds.items()], [{
        "class": "CEffectsManager", "m_effectsList": [root + kind for kind in kinds],
        "m_LevelUpObj": root + "LevelUp", "m_LevelUpLabel": root + "LevelUp/Number",
        "m_acceptTaskTweenObj": root + "Accepted", "m_completeTaskTweenObj": root + "Completed",
        "m_canSubmitTaskTweenObj": root + "CanSubmit"}])


def loading(name):
    panel(name, 800, [
        backdrop("LoadingBackground", "AllPrefabs/Textures/Loading.png"), shield(),
        label("Message", "", 0, -250, 900, color=PAPER), bar("ProgressBar", 0, -300, 800, name, (.5, .75, .6, 1)),
        thing("NetworkPanel", 0, 0, [plate(560, 220, 20, ASKING)], [
            label("Text", "网络好像断了。 The connection is lost.", 0, 40, 520),
            button("Button_OK", "返回登录 Log in again", 0, -50)], active=False)])


def update_screen():
    """Shows the start of the game, and asks whether to update; it is built in."""
    root = "UnzibAndUpdate/"
    box, two, one = root + "Box", root + "Box/Two", root + "Box/One"
    fields = {
        "m_LoadTipText": root + "ProgressTip", "m_LoadSlider": root + "Progress", "m_Texture": root + "Background",
        "m_MessageTextBox": box, "m_MessageTitle": box + "/Title", "m_MessageText": box + "/Message",
        "m_NormalButton": two, "m_NormalFanHuiButton": two + "/Left", "m_NormalFanHuiLabel": two + "/Left/Text",
        "m_NormalQueDingButton": two + "/Right", "m_NormalQueDingLabel": two + "/Right/Text",
        "m_SpecialButton": one, "m_SpecialQueDingButton": one + "/OK", "m_SpecialQueDingLabel": one + "/OK/Text"}
    children = [
        backdrop("Background", "Textures/Loading.png"),
        label("Name", "云溪 The Brook", 0, 265, 800, 84, PAPER, Effect="Shadow"),
        label("ProgressTip", "", 0, -250, 900, 24, PAPER),
        bar("Progress", 0, -290, 800, "UnzibAndUpdate", (.5, .75, .6, 1)),
        thing("Box", 0, 0, [plate(640, 340, 20, ASKING)], [
            label("Title", "", 0, 120, 580, 34, Depth=30),
            label("Message", "", 0, 20, 580, 24, Depth=30, Height=130),
            thing("Two", 0, -110, [], [button("Left", "", -130, 0, depth=25), button("Right", "", 130, 0, depth=25)]),
            thing("One", 0, -110, [], [button("OK", "", 0, 0, depth=25)])], active=False)]
    components = [{"class": "Panel", "Depth": 900}, {"class": "AssetLoading", **fields}]
    text = json.dumps({"layer": "UI(2D)", "components": components, "children": children})
    write_atlas("content/Atlases/Start.prefab", "Textures/Icons.png")
    write_json("content/Prefabs/UnzibAndUpdate.prefab", json.loads(text.replace(ATLAS, "Atlases/Start.prefab")))


def make():
    write_atlas("resources/AllPrefabs/Atlases/Icons.prefab", "AllPrefabs/Textures/Icons.png")
    dialog("OnLogin", 100, 560, 380, "云溪 The Brook", [
        label("Season", "", 0, 95, 400, 22), label("Hint", "账号 Account (any name)", 0, 55),
        text_input("Account", "", 0, 0, "OnLogin"), button("Login", "登录 Log in", 0, -110)])
    dialog("ComeInGame", 100, 560, 380, "进入游戏 Play", [
        label("Zone", "", 0, 50), button("Change", "换区 Zones", 0, -20, 160, 52),
        button("Enter", "进入 Enter", 0, -110), button("Back", "返回 Back", -200, 140, 130, 48)])
    zones = [button("Zone%d" % i, "", 0, 170 - 75 * i, 400) for i in range(1, 5)]
    dialog("SelectServer", 110, 640, 480, "选择大区 Zones", zones + [
        button("Back", "返回 Back", -240, 190, 130, 48)])
    roles = [choice("Role%d" % i, "", 0, 205 - 75 * i, 540, 60) for i in range(1, 5)]
    dialog("SelectRole", 100, 600, 540, "选择角色 Your roles", roles + [
        button("Back", "返回 Back", -205, -200, 150), button("Create", "新角色 New", -20, -200, 190),
        button("Enter", "进入世界 Enter", 185, -200, 190)], ASIDE)
    dialog("CreateRole", 100, 600, 540, "创建角色 New role", [
        choice("Swordsman", "剑客 Sword", -135, 115, 240), choice("Mage", "术士 Mage", 135, 115, 240),
        label("Story", "", 0, 25, 560, 22, Height=70), text_input("Name", "", -70, -65, "CreateRole"),
        button("Dice", "换名 Other", 190, -65, 140, 56), button("Back", "返回 Back", -120, -190, 150),
        button("Create", "创建 Create", 85, -190)], ASIDE)
    for waiting in ("EnterGameWait", "WaitDone"):
        dialog(waiting, 700, 360, 140, "请稍候…… Wait", [])
    # Above the loading screen, during which the connection may be lost.
    message_box("MessageTextBox", 860, 600, 260, "提示 Note", [
        label("Message", "", 0, 12, 560, 26, Height=74), button("OK", "知道了 OK", 0, -80),
        button("Yes", "是 Yes", -130, -80), button("No", "否 No", 130, -80)])
    message_box("WebDownloadPanel", 850, 640, 260, "下载 Download", [
        label("Message", "", 0, 12, 600, 26, Height=74), button("Back", "返回登录 To login", -140, -80),
        button("Button_OK", "下载 Fetch", 140, -80)])
    dialog("NoticePanel", 200, 720, 480, "公告 News", [
        label("Text", "", 0, 0, 640, 26, Overflow="ResizeHeight"), button("Close", "知道了 OK", 0, -190)])
    notices()
    loading("Loading")
    loading("ChangeLoading")
    update_screen()
