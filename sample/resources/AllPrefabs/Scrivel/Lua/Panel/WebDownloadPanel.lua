-- Asks the player before the client fetches what neither the package nor an update brings along.
WebDownloadPanel = {}

local PANEL = ENUM_PANEL_WEBBUNDLE

function WebDownloadPanel.functionParameter(parameter)
    Widgets.SetText(PANEL, "Message", parameter.text)
end

local function answer(is_ok)
    Widgets.Close(PANEL)
    Ioo.SceneManager.UserInfo.WebBundlePromptManager:OnConfirm(is_ok)
end

function WebDownloadPanel.Start()
    Widgets.OnClick(PANEL, "Button_OK", function() answer(true) end)
    Widgets.OnClick(PANEL, "Back", function() answer(false) end)
end

-- A scene waits for it. One answer counts for all that there is.
function WebDownloadPanel.DownloadConfirm()
    local size = math.ceil(CWebBundleManager.Instance.BundlesSize / 1024)
    Widgets.Open(PANEL, {text = (CCommonTool.GetTxtData(9075).m_str:gsub("{0}", size))})
end

function WebDownloadPanel.DownloadError()
    Widgets.Open(PANEL, {text = "下载中断，再试一次？ The download was cut off. Try again?"})
end

-- The last one may come after another was given up.
function WebDownloadPanel.DownloadComplete()
    local bundles = CWebBundleManager.Instance
    if bundles:GetLoadingCount() == 0 and bundles:GetErrorCount() > 0 then WebDownloadPanel.DownloadError() end
end

function WebDownloadPanel.DownloadFinish()
    Widgets.Close(PANEL)
end
