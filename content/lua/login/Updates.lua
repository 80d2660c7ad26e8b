-- What is newer than this client. Packages come by themselves; another client is for the player to fetch.

class "Updates"

local VERSION, ANOTHER_CLIENT = 1, 1
local told                              -- the web service's notice that he has read

local function hasPage() return Client.VersionMgr.Get() and Client.AppSetting.clientSetting and Client.AppSetting.clientSetting.appWebUrl ~= "" end

-- Where another client must be, there is no later.
local function tell(notice, text)
  told = text
  local later, leave = "以后再说", nil
  if notice.isForce then later, leave = "退出游戏", function() Engine.World.Current:Quit() end end
  local function fetch()
    Engine.Device.OpenPage((notice.newVersionUrl or "") ~= "" and notice.newVersionUrl or Client.AppSetting.clientSetting.appWebUrl)
    if notice.isForce then tell(notice, text) end
  end
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageTwoButton(text, "去更新", fetch, later, leave, "更新提示")
end

-- The service is asked here and there, and its answer may still be on its way.
local function listen(scene, onceHeSeesIt)
  local awaits
  scene:StartRoutine(function()
    while true do
      local notice = Client.VersionUpdateManager.Get().versionUpdateInfo
      local text = notice and notice.isNeedUpdate and ((notice.updateContent or "") ~= "" and notice.updateContent or "有新版本了。")
      if text and text ~= told and text ~= awaits then
        awaits = text
        onceHeSeesIt(function() tell(notice, text) end)
      end
      coroutine.yield(Engine.WaitSeconds(1))
    end
  end)
end

function Updates.Look(scene)
  Client.AppSetting.checkCatalogChanged = true          -- at a table it asks whether there are newer packages
  told = nil                                            -- it may be what has led him back here
  listen(scene, function(act) act() end)
  if not hasPage() then return end
  local version = Client.VersionMgr.Get()
  scene:StartRoutine(function()
    coroutine.yield(scene:StartRoutine(version:CoCheckClientVersion()))
    if version.updateType ~= ANOTHER_CLIENT or told then return end
    local window = Client.ZERER_UICommonMsgWindow.GetInstance()
    window:SetType(VERSION)
    window:Show()
  end)
end

-- Who stays in the lobby hears of it, too, when nothing else is before him.
function Updates.LookFromLobby(scene)
  local OFTEN, lobby, version = 600, Windows.Get(LobbyPanel), Client.VersionMgr.Get()
  local isNews = hasPage() and version.updateType ~= ANOTHER_CLIENT
  listen(scene, function(act) lobby:OnceHeSeesIt(act) end)
  scene:StartRoutine(function()
    while true do
      coroutine.yield(Engine.WaitSeconds(OFTEN))
      Client.VersionUpdateManager.Get():GetUpdateInfo()
      if isNews then
        coroutine.yield(scene:StartRoutine(version:CoCheckClientVersion()))
        isNews = version.updateType ~= ANOTHER_CLIENT
        if not isNews then lobby:OnceHeSeesIt(function() scene:StartRoutine(version:CoCheckFromLobby()) end) end
      end
    end
  end)
end

-- He has left a table because of newer packages. When they are here he is back in the lobby, without a click, as who he was.
function Updates.GoOn(scene)
  Client.AppSetting.autoLogin = false
  local fetch = Client.AssetListDwnloader()
  fetch:LoadAssetList("ZERER_Lobby")
  fetch:DwnloadStart()
  local window = Client.ZERER_UIInstallerWindow.GetInstance()
  window.mAssetListDwnloader = fetch
  Client.UIInstallerVideoPlayer.LoadVideo()
  window:Show()
  local news = Client.VersionUpdateManager.Get().versionUpdateInfo
  if news and news.updateContent ~= "" then
    window:SetUpdateInfo(news.updateContent)
    window:SetUpdateInfoActive(true)
  end
  scene:StartRoutine(function()
    if not fetch:IsAllFinished() then coroutine.yield(fetch) end
    Client.UIInstallerVideoPlayer.GetInstance():Hide()
    window:StartRoutine(window:CoStart())
    local login = Windows.Show(LoginPanel)
    if Client.ZERER_GlobalData.m_iSdkLogin == 1 then login:OnChannel() else login:OnEnter() end
  end)
end
