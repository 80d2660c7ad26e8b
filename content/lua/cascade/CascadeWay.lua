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
  CascadeWay.practised = false
  local prefs = Client.PlayerPrefsUtil
  local isKnown = MiniGameWay.FindServer("cascade", GAME)         -- the tutorial's end goes on there by itself
  local played = prefs.GetPersistentInt(countKey(), 0)
  if played >= rounds() and not isKnown then
    played = 0
    prefs.SetPersistentInt(countKey(), played)
  end
  MiniGameWay.Enter("MOXA_UILoadRoot", function(curtain) curtain:SetSceneName(played < rounds() and "MOXAGuide" or "MOXA") end)
end

-- What lies open there, none of which is a window of the game around it. False when nothing does; but the tutorial, which has no
-- settings, is left.
function CascadeWay.CloseTop()
  local isTutorial = not IsNil(CascadeWay.tutorial)
  if not (isTutorial or Client.ZERER_GlobalData.IsMOXA()) then return false end
  if Client.MOXA_MessageBox.Refuse() then return true end
  local list, help = Client.MOXA_DlgBigWin.g_dlgBigWin, Client.MOXA_HelpPanel.GetInstance()
  if not IsNil(list) then
    list:OnBtnClose()
    return true
  end
  local view = Client.MOXA_GameView.GetInstance()
  if not IsNil(help) and help.gameObject.ActiveSelf then help:Hide()
  elseif not IsNil(view) and view.m_scrpBetMoneyList.bOpen then view.m_scrpBetMoneyList:CloseList()
  elseif isTutorial then CascadeWay.tutorial:GuideExitToNewPlayer()
  else return false end
  return true
end

-- He left the chest before he drew a card; what it held is his. It calls gold by another number.
local GOLD, chest = 2, nil
function CascadeWay.LeaveChest(prop, count)
  chest = { whose = Client.ZERER_GlobalData.m_iUserId, gift = { prop == GOLD and 0 or prop, count } }
end

-- On the pier he hears what that was.
function CascadeWay.TellChest()
  if not chest or chest.whose ~= Client.ZERER_GlobalData.m_iUserId then return end
  Windows.Get(LobbyPanel):OnceHeSeesIt(function()
    if not chest then return end
    local says = "你走得急，没翻牌。箱子里这份归你：\n" .. Gifts.SayAll { chest.gift }
    chest = nil
    Sound.Play("sound_ui_reward")
    Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageOneButton(says, "好嘞", nil, "宝箱")
  end)
end
