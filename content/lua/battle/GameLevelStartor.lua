-- A battle with others: its server decides.

class("GameLevelStartor", BattleScene)

-- What one has to know, each until he has done it once or has heard it often enough. Who has skipped the first hunt begins with the
-- first; who knows the last is no newcomer.
local LAST = "KnowsHowToAsk"
local LESSONS = {
  { BattleScene.SHOOTS, "点一下猎物，射它一箭" },
  { BattleScene.WALKS, "点一下地面，你就走过去", enough = 3 },
  { LAST, "按住一个按钮，它会说自己做什么", enough = 1 },
}
local SOON, AGAIN = 6, 10
local QUIET = 6                                  -- seconds; a server that is well says something in each five

function GameLevelStartor:Start()
  ZERER_GameUdpMediator.heard = Engine.Time.Real
  self.OpenPanels()
  local isMatch = Client.GDUtil.globalParams:IsMatchRoom()
  self.OpenPanels(isMatch and self.atMatch or self.atTable)
  LocalBattle.After(SOON, function() self:Teach() end)
end

-- The next one, where nobody else is speaking.
function GameLevelStartor:Teach()
  if BattleScene.Knows(LAST) then return end
  for _, lesson in ipairs(LESSONS) do
    if not BattleScene.Knows(lesson[1]) then
      if not LocalBattle.IsSpeaking() and LocalBattle.Announce(lesson[2]) then
        lesson.heard = (lesson.heard or 0) + 1
        if lesson.heard == lesson.enough then BattleScene.Learn(lesson[1]) end
      end
      return LocalBattle.After(AGAIN, function() self:Teach() end)
    end
  end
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
