-- A battle with others: its server decides.

class("GameLevelStartor", BattleScene)

local KNOWS_HOW_TO_ASK = "KnowsHowToAsk"

function GameLevelStartor:Start()
  self.OpenPanels()
  self.OpenPanels(self.atTable)
  LocalBattle.After(10, function()
    if Client.PlayerPrefsUtil.GetBool(KNOWS_HOW_TO_ASK) then return end
    Client.PlayerPrefsUtil.SetBool(KNOWS_HOW_TO_ASK, true)
    LocalBattle.Announce("按住一个按钮，它会说自己做什么")
  end)
end

-- A server that has said nothing for a minute is lost, even where its connection stands.
function GameLevelStartor:Update()
  BattleScene.Update(self)
  local game = Client.GameManager.Get()
  if not game or not game:IsNetDisconnected() then return end
  game:OnReceiveHandleHeartBeatNoticeMsg()        -- the next attempt has a minute, too
  ZERER_GameLogicMediator.Reconnect()
end
