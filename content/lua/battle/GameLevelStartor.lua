-- A battle with others: its server decides.

class("GameLevelStartor", BattleScene)

local KNOWS_HOW_TO_ASK = "KnowsHowToAsk"
local QUIET = 6                                  -- seconds; a server that is well says something in each five

function GameLevelStartor:Start()
  ZERER_GameUdpMediator.heard = Engine.Time.Real
  self.OpenPanels()
  local isMatch = Client.GDUtil.globalParams:IsMatchRoom()
  self.OpenPanels(isMatch and self.atMatch or self.atTable)
  LocalBattle.After(10, function()
    if Client.PlayerPrefsUtil.GetBool(KNOWS_HOW_TO_ASK) then return end
    Client.PlayerPrefsUtil.SetBool(KNOWS_HOW_TO_ASK, true)
    LocalBattle.Announce("按住一个按钮，它会说自己做什么")
  end)
end

-- A server that has said nothing for a minute is lost, even where its connection stands. Until then he hunts on in a picture
-- that only looks alive, and is told so.
function GameLevelStartor:Update()
  BattleScene.Update(self)
  local game, now = Client.GameManager.Get(), Engine.Time.Real
  if now - ZERER_GameUdpMediator.heard > QUIET then
    ZERER_GameUdpMediator.heard = now
    if not Client.ZERER_UILoadPanel.CheckIsActive() then LocalBattle.Announce("猎场那头没有回音，再等等……") end
  end
  if not game or not game:IsNetDisconnected() then return end
  game:OnReceiveHandleHeartBeatNoticeMsg()        -- the next attempt has a minute, too
  ZERER_GameLogicMediator.Reconnect()
end
