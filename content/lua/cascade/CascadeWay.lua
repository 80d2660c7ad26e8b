-- The way from the lobby to the cascade: first to the tutorial, later to its server. Without a server the tutorial's rounds
-- come round again.

class "CascadeWay"

local GAME = 262

-- Under this name the client keeps how many rounds of the tutorial were played.
local function countKey()
  return ("MOXA_GuideCount%d%d"):format(Client.Util.GetAgentId(), Client.ZERER_GlobalData.m_iUserId)
end

local function rounds() return #Client.ZERER_Config.Get().newPlayerRoomKVTRInfo.values[0].goldScoreList.intArr end

function CascadeWay.Enter()
  local where, prefs = Client.ZERER_GlobalData, Client.PlayerPrefsUtil
  local isKnown = where.m_szUserToken ~= ""
  CascadeWay.FindServer(isKnown)
  local played = prefs.GetPersistentInt(countKey(), 0)
  if played >= rounds() and not isKnown then
    played = 0
    prefs.SetPersistentInt(countKey(), played)
  end
  Client.GlobalObject.Get():StartRoutine(function()
    CascadeWay.Fetch("MOXA_UILoadRoot_prefab")
    local curtain = Client.MOXA_UILoadRoot.GetInstance()
    curtain:SetSceneName(played < rounds() and "MOXAGuide" or "MOXA")
    curtain:Show()
  end)
end

-- Who has never been there must wait for the curtain, too. The one that everybody has hangs until then.
function CascadeWay.Fetch(key)
  local fetch = Client.AssetListDwnloader()
  fetch:PreloadAsset(key)
  fetch:DwnloadStart()
  if fetch:IsAllFinished() then return end
  local window = Client.UILoadingWindow.Get()
  window:OnStart()
  coroutine.yield(fetch)
  window:HideInstant()
end

-- The tutorial's end goes on there by itself.
function CascadeWay.FindServer(isKnown)
  local tables, where = Client.ZERER_Config.Get(), Client.ZERER_GlobalData
  where.m_szIp = isKnown and tables.gameServerList:FindServerIp("cascade") or ""
  where.m_iPort = isKnown and tables.gameServerPortList:FindRoomServerPort(GAME) or 0
end
