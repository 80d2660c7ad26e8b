-- The table's three pots. Everybody's shots fill them; who has shot enough may reach in: a handful, or all of one.

class("UIPotWindow", Window)
UIPotWindow.m_compsDes = "Close@Image, Minor@RectTransform, Major@RectTransform, Grand@RectTransform, Records@ScrollView, Mine@RectTransform, Reach@Image"

local POTS = { "小罐", "中罐", "大罐" }
local HOPS, FIRST, SLOWER, HOLDS = 9, 0.09, 1.22, 0.7          -- the hand goes from pot to pot, slower each time, and stays in one (seconds)
local LIT, DIM = Engine.Color.Parse("#ffffff"), Engine.Color.Parse("#5f6f76")
local A_HANDFUL = 40                                            -- bets: how large its number stands there

local function gold(amount) return Client.LuaUtil.GoldToString(amount, 3) end

function UIPotWindow:Init()
  local comps = self.m_comps
  self.minor, self.major, self.grand = new(Cell, comps.Minor.gameObject), new(Cell, comps.Major.gameObject), new(Cell, comps.Grand.gameObject)
  self.mine = new(Cell, comps.Mine.gameObject)
  self.pots = { self.minor, self.major, self.grand }
end

function UIPotWindow:OnEnable()
  Window.OnEnable(self)
  self:Fill(self.m_comps.Records, {}, nil)
  self.prize, self.brings = nil, nil
  self:LightUp()
  Client.GDUtil.myPlayerNode:JackPotRecord()
end

-- Whoever leaves before the hand comes out still hears what it holds.
function UIPotWindow:OnDisable()
  Window.OnDisable(self)
  if self.brings then Client.LuaGlobalFunc.ShowTip(self.brings) end
end

function UIPotWindow:Update()
  local me = Client.GDUtil.myPlayerNode
  if not me then return end
  self.minor.Amount.text, self.major.Amount.text, self.grand.Amount.text = gold(me.m_iMinorJackPotNum), gold(me.m_lMajorJackPotNum), gold(me.m_lGrandJackPotNum)
  local left = me.m_iJackPotLotteryNeed - me.m_iJackPotNum
  self.mine.Says.text = self.prize or left > 0 and "再射 " .. gold(left) .. " 金币，就能伸手" or "可以伸手了"
  self.mine.Filled.transform.anchorMax = Engine.Vector2(math.min(1, me.m_iJackPotNum / me.m_iJackPotLotteryNeed), 1)
  self.m_comps.Reach.gameObject:SetActive(left <= 0)
end

function UIPotWindow:OnReach() Client.GDUtil.myPlayerNode:JackPotLottery() end

function UIPotWindow.Say(prize)
  return (prize.pot > 0 and POTS[prize.pot] .. "归你了：+" or "抓了一把：+") .. gold(prize.gold)
end

function UIPotWindow:HearPrize(prize)
  local all = prize.pot > 0
  local last = all and prize.pot or math.random(#POTS)
  self.brings = UIPotWindow.Say(prize)
  self.prize = "摸到什么了？"
  self.this:StartRoutine(function()
    for hop = 1, HOPS do
      self:LightUp((last - 1 + hop - HOPS) % #POTS + 1)
      Sound.Play("sound_ui_count")
      coroutine.yield(Engine.WaitSeconds(hop < HOPS and FIRST * SLOWER ^ hop or HOLDS))
    end
    self.prize, self.brings = self.brings, nil
    UIBattleGold.Rise(self.this, self.pots[last].gameObject.transform, Engine.Vector2(0, 20), prize.gold, all and prize.gold or A_HANDFUL)
    Sound.Play(all and "sound_ui_victory" or "sound_ui_reward")
    Client.GDUtil.myPlayerNode:JackPotRecord()
  end)
end

function UIPotWindow.IsReaching() return Windows.IsShown(UIPotWindow) and Windows.Get(UIPotWindow).brings ~= nil end

-- One of them, or all.
function UIPotWindow:LightUp(which)
  for i, pot in ipairs(self.pots) do
    pot.Pot.color = (not which or i == which) and LIT or DIM
    if i == which then self:Land(pot.Pot.transform, 1.3) end
  end
end

-- The last ones who got all of a pot.
function UIPotWindow:jackpotRecord(records)
  local all = {}
  for _, record in pairs(records) do all[#all + 1] = record end
  self:Fill(self.m_comps.Records, all, function(row, record)
    row.Place.text, row.Name.text, row.Value.text = POTS[record.iJackPotType] or "", record.szNickName, gold(record.lJackPotMoney)
    self:ShowThing(row.Face, "hero_" .. #record.szNickName // 3 % 2 + 1)
  end)
end
