-- A battle with others: its server decides.

class("GameLevelStartor", BattleScene)

function GameLevelStartor:Start()
  self.OpenPanels()
  self.OpenPanels(self.atTable)
end

-- A server that has said nothing for a minute is lost, even where its connection stands.
function GameLevelStartor:Update()
  BattleScene.Update(self)
  local game = Client.GameManager.Get()
  if not game or not game:IsNetDisconnected() then return end
  game:OnReceiveHandleHeartBeatNoticeMsg()        -- the next attempt has a minute, too
  ZERER_GameLogicMediator.Reconnect()
end
