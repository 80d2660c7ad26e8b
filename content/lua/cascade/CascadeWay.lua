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
  local prefs = Client.PlayerPrefsUtil
  local isKnown = MiniGameWay.FindServer("cascade", GAME)         -- the tutorial's end goes on there by itself
  local played = prefs.GetPersistentInt(countKey(), 0)
  if played >= rounds() and not isKnown then
    played = 0
    prefs.SetPersistentInt(countKey(), played)
  end
  MiniGameWay.Enter("MOXA_UILoadRoot", function(curtain) curtain:SetSceneName(played < rounds() and "MOXAGuide" or "MOXA") end)
end
