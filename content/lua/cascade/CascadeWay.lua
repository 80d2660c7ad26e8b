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

-- What the chest holds is his as soon as it opens, and seen when he draws a card. Until then it is noted. The trap calls gold by another number.
local GOLD = 2
local function hidden() return "ChestGift_" .. Client.ZERER_GlobalData.m_iUserId end
function CascadeWay.HideGift(prop, count) Client.PlayerPrefsUtil.SetString(hidden(), (prop == GOLD and 0 or prop) .. "," .. count) end
function CascadeWay.ShowGift() Client.PlayerPrefsUtil.SetString(hidden(), "") end

-- Who left in between hears of it on the pier.
function CascadeWay.TellGift()
  local function gift() return Client.PlayerPrefsUtil.GetString(hidden()):match("(%d+),(%d+)") end
  if not gift() then return end
  Windows.Get(LobbyPanel):OnceHeSeesIt(function()
    local prop, count = gift()
    if not prop then return end
    Sound.Play("sound_ui_reward")
    local says = "你走得急，没翻牌。箱子里这份归你：\n" .. Gifts.Say(tonumber(prop), tonumber(count))
    Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageOneButton(says, "好嘞", CascadeWay.ShowGift, "宝箱")
  end)
end
