-- What a bomb monster's show pays. Each explosion counts up and joins the sum; the last step multiplies it.

class("UIBattleBombWindow", Window)
UIBattleBombWindow.m_compsDes = "Golds@RectTransform, Board@CanvasGroup, Step@Text, Bet@Text, Total@Text, Times@Text"

local COUNTS, STAYS, FADES = 0.7, 3.2, 0.3            -- seconds
local FALLS, HEADS_FALL = 1.4, 3.1                    -- after the last blow, and after the last arrow
local KEEPER, HYDRA = 3403, 3068
local FALLEN = { [KEEPER] = "灯塔熄了！", [HYDRA] = "九个头，一个不剩！" }

function UIBattleBombWindow:OnEnable() self:Clear() end
function UIBattleBombWindow:OnDisable() end

function UIBattleBombWindow:Clear()
  self.step, self.total, self.began, self.shown = 0, 0, nil, nil
  self.m_comps.Board.gameObject:SetActive(false)
end

function UIBattleBombWindow.IsCounting()
  return Windows.IsShown(UIBattleBombWindow) and Windows.Get(UIBattleBombWindow).began ~= nil
end

-- From one number to another, as long as it takes to read.
function UIBattleBombWindow:Count(from, to)
  self.from, self.to, self.began = from, to, Engine.Time.Game
  self.m_comps.Board.gameObject:SetActive(true)
  self.m_comps.Board.alpha = 1
end

function UIBattleBombWindow:Update()
  if not self.began then return end
  local comps, past = self.m_comps, Engine.Time.Game - self.began
  local share = math.min(1, past / COUNTS)
  local now = math.floor(self.from + (self.to - self.from) * (1 - (1 - share) ^ 2))
  if now ~= self.shown then self.shown, comps.Bet.text = now, "+" .. Client.LuaUtil.GoldToString(now, 3) end
  local punch = past < 0.16 and past / 0.16 * 1.18 or past < 0.3 and 1.18 - (past - 0.16) / 0.14 * 0.18 or share == 1 and past < COUNTS + 0.14 and 1.12 - (past - COUNTS) * 0.86 or 1
  comps.Bet.transform.LocalScale = Engine.Vector3(punch, punch, 1)
  if self.goesOn and Client.GameManager.Get().isMonsterPerforming then return end          -- or the end had nothing to multiply
  if past > STAYS then comps.Board.alpha = math.max(0, 1 - (past - STAYS) / FADES) end
  if past > STAYS + FADES then self:Clear() end
end

-- the battle's messages -------------------------------------------------------------------------------------------------

-- [multiple, bet, whether the last step multiplies, by how much]
function UIBattleBombWindow:bombCalculateBet(what)
  if what[1] == 0 then return end
  self.step, self.total, self.times, self.goesOn = self.step + 1, self.total + what[1], what[3], what[2]
  self.m_comps.Times.gameObject:SetActive(false)
  self.m_comps.Step.text = "第 " .. self.step .. " 响"
  self.m_comps.Total.text = "合计 " .. Client.LuaUtil.GoldToString(self.total, 3)
  self:Count(0, what[1])
end

function UIBattleBombWindow:bombFinalBet()
  if self.step == 0 then return end
  local times = self.times
  self.goesOn = false
  self.m_comps.Step.text = "满载而归"
  self.m_comps.Total.text = ""
  if times > 1 then
    self.m_comps.Times.text = "×" .. times
    self.m_comps.Times.gameObject:SetActive(true)
  end
  self:Count(self.total, self.prize or self.total * times)           -- the steps are rounded, what he gets is not
  self.prize = nil
end

-- [seat, type, appearance, 0, bet, the server's notice, ...], and once more when its camera has the picture
function UIBattleBombWindow:KillPerformMonster(what)
  if what[3] == 0 and what[0] == Client.GDUtil.myPlayerNode.m_iTableNumExtra and what[5] then self.prize = what[5].iFishGold end
end

-- [seat, type, ...]: what a boss of his own brings is told when it lies there. The hydra's heads fall without blows.
function UIBattleBombWindow:monsterDead(what)
  local boss = what[0] == Client.GDUtil.myPlay.m_iTableNumExtra and Client.GameMonsterManager.Get():GetBossMonsterByType(what[1])
  if not boss or not FALLEN[what[1]] then return end
  self.felled, self.brings = what[1], (boss.m_iGold + boss.m_deadInfo.iTotalBet) * boss.m_iDeadBet
  if what[1] == HYDRA then self.this:DelayCall(function() self:BossLiesThere() end, HEADS_FALL) end
end

function UIBattleBombWindow:bossDeathImpactCount(what) self.blows = what[0] end

-- [2, how many blows have fallen before]: a boss goes down.
function UIBattleBombWindow:bossDeathImpact(what)
  if what[1] + 1 == self.blows and self.brings then self.this:DelayCall(function() self:BossLiesThere() end, FALLS) end
  self.m_comps.Times.gameObject:SetActive(false)
  self.m_comps.Step.text, self.m_comps.Total.text = "", ""
  self.shown, self.m_comps.Bet.text = what[1] + 1, (what[1] + 1) .. " 连击"
  self:Count(what[1] + 1, what[1] + 1)
end

function UIBattleBombWindow:BossLiesThere()
  self.m_comps.Times.gameObject:SetActive(false)
  self.m_comps.Step.text, self.m_comps.Total.text = FALLEN[self.felled], ""
  self:Count(0, self.brings)
  self.brings = nil
end

-- Gold that bursts before the picture.
function UIBattleBombWindow:GoldAt(place, gold)
  UIBattleGold.Rise(self.this, self.m_comps.Golds, Engine.Vector2(place.X, place.Y), gold)
end
