"""Lays out the panels for playing with others, the world map and the settings."""
from files import write_json
from panels import PAPER, bar, button, cover, dialog, in_corner, label, note, plate, text_input, thing, touchable

MENU = {"Team": "队伍 Team", "Chat": "聊天 Chat", "Mail": "邮件 Mail", "Auction": "拍卖 Auction", "Map": "地图 Map",
        "Settings": "设置 Settings"}
SCENES = {"Village": "云溪村 Village", "Valley": "青竹谷 Valley", "Ridge": "霜岭 Ridge", "Cave": "石王洞 Cave",
          "Ring": "金环 Ring flight"}


def menu():
    """On the main screen, beside the minimap."""
    buttons = [button(name, text.replace(" ", "\n"), 84 * (i % 2) - 42, 47 - 47 * (i // 2), 80, 44, letters=16)
               for i, (name, text) in enumerate(MENU.items())]
    follows = thing("Following", 0, -170, [
        {"class": "CTeamFollowEffect", "TextId": 1221, "Space": 1, "m_Label": "Main/Following/Text"}], [
        label("Text", "", 0, 0, 400, 22, PAPER, Effect="Outline")], active=False)
    made = thing("Company", 380, 280, [{"class": "Widget", "Width": 164, "Height": 138}], buttons)
    return [in_corner("Main", "Right", "Top", 10, made, aside=176), follows]


def window(name, width, height, title, children):
    dialog(name, 150, width, height, title, [cover()] + children + [button("Close", "关闭 Close", 0, 45 - height / 2, 180, 52)])


def bound(target, method):
    return {"Methods": [{"Target": target, "Method": method}]}


def said():
    """The last line of the chat, on the main screen, below the player's own."""
    line = note("Main/Said", "", -500, 120, longest=330, ReadsMarks=False)
    return [in_corner("Main", "Left", "Top", 230, line, aside=30)]


def chat_line(number):
    """The script puts it in its place, and makes it as high as its text."""
    text = label("Text", "", -330, 0, 660, 20, Pivot="Left", ReadsMarks=False, Overflow="ResizeHeight")
    text["components"].append({"class": "EmojiComponent", "m_EmojiSize": (20, 20)})
    return thing("Line%d" % number, 0, 0, [
        plate(680, 34, 2, (.95, .93, .88, 1)), touchable(680, 34)], [text], active=False)


def recorder():
    def hint(name, text):
        return label(name, text, 0, -30, 400, 22, PAPER, Depth=70)
    bars = [thing("Sprite%d" % i, 24 * i - 84, 25, [plate(16, 16 + 6 * i, 70)]) for i in range(1, 7)]
    return thing("Recorder", 0, 60, [{"class": "UIRecordOperate"}], [
        thing("Bg", 0, 0, [plate(440, 150, 60, (.1, .1, .12, .9))]),
        thing("RecordBox", 0, 0, [], bars + [hint("Label", "上滑取消 Slide up to cancel"), hint("WillEndLabel", "")]),
        hint("CancelBox", "松开取消 Let go to cancel"), hint("ShortBox", "太短了 Too short")], active=False)


def chat():
    window("Chat", 740, 540, MENU["Chat"], [chat_line(i) for i in range(1, 6)] + [
        text_input("Input", "", -90, -85, "Chat", 500), button("Send", "发送 Send", 255, -85, 170, 56),
        button("Emoji", "表情 Emoji", -200, -152, 200, 56),
        button("Talk", "按住说话 Hold to talk", 130, -152, 380, 56), recorder()])


def auction():
    search = text_input("Search", "", 0, 110, "AuctionBuy")
    search["components"][-1]["Changed"] = bound("AuctionBuy/Search#CSearchInput", "OnChange")
    search["components"].append({"class": "CSearchInput", "m_SearchInput": "AuctionBuy/Search"})
    hint = label("Hint", "", 0, 165, 520, 22)
    window("AuctionBuy", 560, 540, MENU["Auction"], [hint, search] + [
        {**button("Found%d" % i, "", 0, 97 - 48 * i, 500, 44, letters=22), "active": False} for i in range(1, 6)])


def world_map():
    root = "WorldMapPanel/Map"
    # The table "mapdate" gives the picture this size, and puts the ground's middle into its middle.
    picture = thing("Map", -125, 0, [
        {"class": "Picture", "Width": 450, "Height": 450, "Depth": 2}, touchable(300),
        {"class": "CSceneMap", "m_SceneMapTexture": root, "m_SpriteSelf": root + "/Self",
         "m_CurrentPos": "WorldMapPanel/Place"}], [
        thing("Corner", 150, 150, []),
        thing("Self", 0, 0, [{"class": "Sprite", "Atlas": "AllPrefabs/Atlases/Battle.prefab", "SpriteName": "arrow",
                              "Width": 20, "Height": 20, "Depth": 4}])])
    ways = [button(name, text, 230, 128 - 64 * i, 190, 56) for i, (name, text) in enumerate(SCENES.items())]
    window("WorldMapPanel", 740, 640, MENU["Map"], [
        picture, label("Place", "", -125, -190, 400, 22, PAPER),
        label("Hint", "点一处前往 Click a place to go there", -125, 190, 440, 22, PAPER)] + ways)


def settings():
    root = "PlayerSettingPanel"
    crowd = bar("Crowd", 0, -84, 380, root, (.5, .75, .6, 1))
    crowd["components"][0]["Changed"] = bound(root + "/Crowd#UISameScreenPlayer", "Change")
    crowd["components"] += [touchable(388, 40), {"class": "UISameScreenPlayer", "m_UISlider": root + "/Crowd"}]
    switches = [button(name, "", 0, 192 - 62 * i, 400, 54)
                for i, name in enumerate(("Music", "Camera", "Quality", "Fights"))]
    window(root, 560, 680, MENU["Settings"], switches + [
        label("CrowdText", "", 0, -46, 500, 24), crowd, button("Role", "换角色 Change role", 0, -146, 400, 54),
        button("Logout", "返回登录 Log out", 0, -208, 400, 54)])


def make():
    window("TeamPanel", 520, 400, MENU["Team"], [
        label("Leader", "", 0, 75, 460), button("Join", "", 0, 5, 320, 56), button("Follow", "", 0, -65, 320, 56)])
    window("MailPanel", 640, 420, MENU["Mail"], [
        label("Subject", "", 0, 90, 580, 26), label("Text", "", 0, 30, 580, 22),
        button("Accept", "加入帮会 Join the guild", 0, -60, 380, 56)])
    chat()
    auction()
    world_map()
    settings()
    waits = ("applymessage", "uploadrecord", "downloadrecord", "jointeamroom", "quitroom", "speech")
    edition = {"appId": "0", "appKey": "0", "server": "udp://127.0.0.1:10001", "speech": "false"}
    write_json("resources/AllPrefabs/Configs/VoiceConfig.txt", {
        "initparams": {"taiwan": edition}, "max_message_length": 20000,
        "timeout": dict.fromkeys(waits, 10000)})
