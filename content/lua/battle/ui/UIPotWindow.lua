-- The table's three pots. Everybody's shots fill them; who has shot enough may reach in: a handful, or all of one.

class("UIPotWindow", Window)
UIPotWindow.m_compsDes = "Close@Image, Minor@RectTransform, Major@RectTransform, Grand@RectTransform, Records@ScrollView, Mine@RectTransform, Reach@Image"

local POTS = { "小罐", "中罐", "大罐" }

local function gold(amount) return Client.LuaUtil.GoldToString(amount, 3) end

function UIPotWindow:Init()
  local comps = self.m_comps
  self.minor, self.major, self.grand = new(Cell, comps.Minor.gameObject), new(Cell, comps.Major.gameObject), new(Cell, comps.Grand.gameObject)
  self.mine = new(Cell, comps.Mine.gameObject)
end

function UIPotWindow:OnEnable()
  Window.OnEnable(self)
  self:Fill(self.m_comps.Records, {}, nil)
  self.prize = nil
  Client.GDUtil.myPlayerNode:JackPotRecord()
end

function UIPotWindow:Update()
  local me = Client.GDUtil.myPlayerNode
  if not me then return end
  self.minor.Amount.text, self.major.Amount.text, self.grand.Amount.text = gold(me.m_iMinorJackPotNum), gold(me.m_lMajorJackPotNum), gold(me.m_lGrandJackPotNum)
  local left = me.m_iJackPotLotteryNeed - me.m_iJackPotNum
  self.mine.Says.text = self.prize or left > 0 and "再射 " .. gold(left) .. " 就能伸手" or "可以伸手了"
  self.mine.Filled.transform.anchorMax = Engine.Vector2(math.min(1, me.m_iJackPotNum / me.m_iJackPotLotteryNeed), 1)
  self.m_comps.Reach.gameObject:SetActive(left <= 0)
end

function UIPotWindow:OnReach() Client.GDUtil.myPlayerNode:JackPotLottery() end

function UIPotWindow:HearPrize(prize)
  self.prize = prize.pot > 0 and POTS[prize.pot] .. "归你了：+" .. gold(prize.gold) or "抓了一把：+" .. gold(prize.gold)
  Sound.Play(prize.pot > 0 and "sound_ui_victory" or "sound_ui_reward")
  Client.GDUtil.myPlayerNode:JackPotRecord()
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
