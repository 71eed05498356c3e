-- Shows what the servers have to tell before the login.
NoticePanel = {}

local PANEL = ENUM_NOTICE_PANEL

function NoticePanel.Start()
    local notices = Ioo.GameManager.NoticeManager:GetNoticeInfos()
    if notices.Count > 0 then
        Widgets.SetText(PANEL, "Title", notices[0].Title)
        Widgets.SetText(PANEL, "Text", notices[0].Desc)
    end
    Widgets.OnClick(PANEL, "Close", NoticePanel.OnCloseClick)
end

function NoticePanel.OnCloseClick()
    Widgets.Close(PANEL)
end
