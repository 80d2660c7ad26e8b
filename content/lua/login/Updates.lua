-- What is newer than this client. Packages come by themselves; another client is for the player to fetch.

class "Updates"

local VERSION, ANOTHER_CLIENT = 1, 1

function Updates.Look(scene)
  Client.AppSetting.checkCatalogChanged = true          -- at a table it asks whether there are newer packages
  local version, channel = Client.VersionMgr.Get(), Client.AppSetting.clientSetting
  if not version or not channel or channel.appWebUrl == "" then return end
  scene:StartRoutine(function()
    coroutine.yield(scene:StartRoutine(version:CoCheckClientVersion()))
    if version.updateType ~= ANOTHER_CLIENT then return end
    local window = Client.ZERER_UICommonMsgWindow.GetInstance()
    window:SetType(VERSION)
    window:Show()
  end)
end

-- He has left a table because of newer packages. When they are here he is back in the lobby, without a click.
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
    Windows.Show(LoginPanel):OnEnter()
  end)
end
