-- The tutorial: four crabs, a chest that walks, the lighthouse crab.

class("GuideGameMainLevelStartor", LocalBattle)

local GOLD = 1000
local ORDINARY, CHEST, BOSS = 0, 1, 2

function GuideGameMainLevelStartor:Begin(server, main)
  main:InitData()
  main.initialPlayerGold = GOLD
  server:AddSinglePlayer()
  self.OpenPanels()
  self.Hint("点一下螃蟹，射出第一箭")
  -- From two arrows for the first to eight for the last
  for i = 0, main.guideMonsterAmount[ORDINARY] - 1 do
    self:Send(ORDINARY, i, main.guideMonsterBlood[ORDINARY] * (i + 1) // 5)
  end
end

-- What costs him something is explained when it first happens.
function GuideGameMainLevelStartor:HandleInterceptObjListMsg(list, type)
  if type == self.HIT and not self.shot then
    self.shot = true
    self.Hint("出海以后，每支箭花一份金币；射倒了，翻倍赚回来")
  end
  LocalBattle.HandleInterceptObjListMsg(self, list, type)
end

function GuideGameMainLevelStartor:HandleInterceptObjMsg(record, type)
  if type == self.BLOW and not self.struck then
    self.struck = true
    self.Announce("看见红圈就走开：挨一下，疼一下")
  end
  LocalBattle.HandleInterceptObjMsg(self, record, type)
end

function GuideGameMainLevelStartor:Send(kind, place, hp)
  local at = self.main.guideMonsterPos[kind][place]
  self:Add(self.main.guideMonsterType[kind], at.X, at.Y, hp or self.main.guideMonsterBlood[kind])
end

-- The line goes when he has done it.
function GuideGameMainLevelStartor:AskToWalk()
  local WALK, FAR = "点一下沙滩，你就走过去", 2
  local players = Client.GamePlayerManager.Get()
  local from = players:GetSelfCharacterPos()
  self.Hint(WALK)
  local function look()
    if not Client.GamePlayerManager.Get() or Windows.Get(UIBattleWindow).m_comps.HintText.text ~= WALK then return end
    if (players:GetSelfCharacterPos() - from):Length() > FAR then self.Hint(nil) else self.After(0.5, look) end
  end
  self.After(0.5, look)
end

function GuideGameMainLevelStartor:IncreaseDeadMonsterAmount(type, n)
  local kind = self.main.guideMonsterIndexDic[type]
  if kind == ORDINARY then
    self.dead = (self.dead or 0) + n
    if self.dead == 2 then self:AskToWalk() end
    if self.dead == self.main.guideMonsterAmount[ORDINARY] then
      self.Hint(nil)
      self.After(1.5, function()
        self:Send(CHEST, 0)
        UIBattlePrizeWindow.aboard = self.main.guideMonsterBet[CHEST]
        self.Hint("宝箱蟹来了，它背着一身金子")
        local me = Client.GDUtil.myPlayerNode
        if not me.m_bAutoFight then
          Windows.Show(UIGuideWindow):Lead(Windows.Get(UIBattleWindow).m_comps.Auto, function() return me.m_bAutoFight end, "打开“自动”，箭就不会停")
        end
      end)
    end
  elseif kind == CHEST then
    self.Hint(nil)
    self:WhenQuiet(2, function()
      self:Send(BOSS, 0)
      self.Announce("灯塔在动！看见红圈，就走开")
    end)
  end
end

-- The boss has fallen: he pays, his show runs, and the tutorial is over.
function GuideGameMainLevelStartor:LeaveGuideLevel()
  if self.over then return end
  self.over = true
  self.server:KillBossMonsterInstantly()
  self.ShowDeath(self.main.guideMonsterType[BOSS])
  self:WhenQuiet(4, function() self:End() end)
end

-- A newcomer goes straight on to the others. Who has a name logs in with it.
function GuideGameMainLevelStartor:End()
  LoginPanel.LearnTheWay()
  if LoginPanel.IsGuest() then
    self.Close("教程结束", "灯塔熄灭了，海滩归你了。\n码头上有人等你一起出海。", "去码头", function() LoginPanel.Enter("", "") end)
  else
    self.Close("教程结束", "灯塔熄灭了，海滩归你了。\n回去登录，和大家一起出猎吧。", "回到登录", function() Client.ResLoader.LoadLogin() end)
  end
end
