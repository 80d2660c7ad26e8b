-- The boss challenge: the waves of a stage, one after the other, with every skill at hand.

class("ChallengeBossLevelStartor", LocalBattle)

ChallengeBossLevelStartor.sub = 1
ChallengeBossLevelStartor.GOLD = 1000000          -- to practise with; his own waits in the lobby

local SKILLS = { [24] = true, [37] = true }       -- props, and skills that items give

function ChallengeBossLevelStartor:Begin(server, main)
  main:InitData()
  server:AddSinglePlayer()
  self:Prepare(Client.GDUtil.myPlayerNode)
  self.OpenPanels()
  self.stage = Client.ZERER_GlobalData.bossChallengeLastFinishId + 1
  if Client.ZERER_Config.Get().bossChallenge:GetWaveCount(self.stage) == 0 then self.stage = 1 end      -- after the last the first again
  Client.ZERER_GlobalData.bossChallengeLastFinishId = self.stage - 1
  self.wave = 0
  self:NextWave()
end

function ChallengeBossLevelStartor:Prepare(me) me:SetCurGoldNum(self.GOLD) end

function ChallengeBossLevelStartor:NextWave()
  local waves = Client.ZERER_Config.Get().bossChallenge:GetWaveConfig(self.stage)
  if self.wave == #waves then return self:Win() end
  local wave = waves[self.wave]
  self.wave, self.left, self.isBoss = self.wave + 1, wave.monsterNum, wave.isBoss == 1
  Client.ZERER_GlobalData.curBossChallengeWaveId = wave.id
  Client.LuaGlobalFunc.ShowTip(self.isBoss and "首领来了" or "第" .. self.wave .. "波")
  local types, hps, places = wave.monsterId.variables, wave.monsterHP.variables, wave.monsterPosition.variables
  for i = 0, wave.monsterNum - 1 do
    local at = places[i % #places].vectorValue2
    self:Add(types[i % #types].intValue, at.X, at.Y, hps[i % #hps].intValue)
  end
end

function ChallengeBossLevelStartor:HandleInterceptObjListMsg(list, type)
  if type == self.SKILL then self.server:OnRecvInterceptObjsRPGUnionMsg(list, type)
  elseif type == self.FROZEN then self.server:FreezeMonster(list, type)
  else LocalBattle.HandleInterceptObjListMsg(self, list, type) end
end

function ChallengeBossLevelStartor:HandleInterceptObjMsg(record, type)
  if SKILLS[type] then self.server:OnRecvInterceptRPGMsg(record, type)
  else LocalBattle.HandleInterceptObjMsg(self, record, type) end
end

function ChallengeBossLevelStartor:IncreaseDeadMonsterAmount(type, n)
  self.left = self.left - n
  if self.left > 0 then return end
  if self.isBoss then self.ShowDeath(type) end
  self.After(self.isBoss and 8 or 2, function() self:NextWave() end)
end

function ChallengeBossLevelStartor:Win()
  Client.ZERER_GlobalData.bossChallengeLastFinishId = self.stage
  self.Close("挑战成功", "首领倒下了，海滩安静了。", "回到大厅", function() Client.ResLoader.LoadLobby() end)
end
