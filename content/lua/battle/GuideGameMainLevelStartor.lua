-- The tutorial is played here: for as long as it lasts, this script decides what a battle server would.

class("GuideGameMainLevelStartor", LocalBattle)

local WEAPON, GOLD = 30000, 1000
local ORDINARY, CHEST, BOSS = 0, 1, 2

function GuideGameMainLevelStartor:SetupGuideRes(server, main)
  self.server, self.main, self.dead, self.born = server, main, 0, 0
  main:InitData()
  main.initialPlayerGold = GOLD
  self.GiveWeapon(WEAPON)
  server:AddSinglePlayer()
  self.OpenPanels()
  self.Hint("点一下螃蟹，猎手就会射箭")
  -- From two arrows for the first to eight for the last
  for i = 0, main.guideMonsterAmount[ORDINARY] - 1 do
    self:Add(ORDINARY, i, main.guideMonsterBlood[ORDINARY] * (i + 1) // 5)
  end
end

function GuideGameMainLevelStartor:Add(kind, place, hp)
  local at = self.main.guideMonsterPos[kind][place]
  self.born = self.born + 1
  self.server:AddMonster(self.main.guideMonsterType[kind], self.born, 0, 0, math.floor(at.X), math.floor(at.Y), hp, hp, self.TO_STAY)
end

-- What the battle asks of its server ----------------------------------------------------------------------------------

function GuideGameMainLevelStartor:HandleInterceptObjListMsg(list, type)
  if type == self.HIT then self.server:ShotMonster(list, type) end
end

function GuideGameMainLevelStartor:HandleInterceptObjMsg(record, type)
  if type == self.BLOW then self.server:OnRecvInterceptRPGUnionMsg(record, type)
  elseif type == self.RESTS or type == self.WALKS then self:Stroll(record.iMainID, 0)
  elseif type == self.CHASES or type == self.STRIKES or type == self.FLEES then self.Allow(record.iMainID, 0, type) end
end

function GuideGameMainLevelStartor.Hint(text)
  if Windows.IsShown(UIBattleWindow) then Windows.Get(UIBattleWindow):ShowHint(text) end
end

-- What comes next -----------------------------------------------------------------------------------------------------

function GuideGameMainLevelStartor:IncreaseDeadMonsterAmount(type, n)
  local main = self.main
  local kind = main.guideMonsterIndexDic[type]
  if kind == ORDINARY then
    self.dead = self.dead + n
    if self.dead == 1 then self.Hint("点一下沙滩，他就走过去") end
    if self.dead == 2 then self.Hint(nil) end
    if self.dead == main.guideMonsterAmount[ORDINARY] then
      self.After(1.5, function()
        self:Add(CHEST, 0, main.guideMonsterBlood[CHEST])
        self.Hint("宝箱蟹来了：打开“自动”，箭就不会停")
      end)
    end
  elseif kind == CHEST then
    self.Hint(nil)
    self.After(3, function() self:Add(BOSS, 0, main.guideMonsterBlood[BOSS]) end)
  end
end

-- The boss has fallen: he pays, his show runs, and the tutorial is over.
function GuideGameMainLevelStartor:LeaveGuideLevel()
  if self.over then return end
  self.over = true
  self.server:KillBossMonsterInstantly()
  Client.InsideMsgUtil.SendInsideMsg("bossDeathImpactCount", Engine.Make.Array("object", { 6, self.main.guideMonsterType[BOSS] }), "")
  self.After(8, function() self.Close() end)
end

function GuideGameMainLevelStartor.Close()
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageOneButton("灯塔熄灭了，海滩归你了。\n回去登录，和大家一起出猎吧。", "回到登录",
    function() Client.ResLoader.LoadLogin() end, "教程结束")
end
