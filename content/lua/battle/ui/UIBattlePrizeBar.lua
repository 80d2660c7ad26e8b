-- What fills while he hunts: the pot, the draw. Their ground turns gold when a press brings something. Beside them the ranks.

class("UIBattlePrizeBar", Window)
UIBattlePrizeBar.m_compsDes = "Pot@Image, Draw@Image, Ranks@Image"

local READY, QUIET = Engine.Color.Parse("#f2b84b"), Engine.Color.Parse("#2f6f79")

function UIBattlePrizeBar:Init()
  local comps = self.m_comps
  self.pot, self.draw = new(Cell, comps.Pot.gameObject), new(Cell, comps.Draw.gameObject)
  self:Explains(comps.Pot.gameObject, function() Windows.Show(UIPotWindow) end, function() return "聚宝罐：射得够多，就能伸手" end)
  self:Explains(comps.Draw.gameObject, function() Windows.Show(UIDrawWindow) end, function() return "翻牌：捕够五次，彩池也攒满，就能翻一张" end)
  self:Explains(comps.Ranks.gameObject, function() Windows.Show(UIRankWindow) end, function() return "渔获榜：今天谁捕得最多" end)
end

function UIBattlePrizeBar:OnEnable()
  self.frame = 0
  UIDrawWindow.laid = nil                   -- who sits down has no cards there yet
end
function UIBattlePrizeBar:OnDisable() end

local function show(place, share, amount)
  place.Filled.fillAmount, place.Amount.text = math.min(1, share), amount
end

function UIBattlePrizeBar:Update()
  self.frame = self.frame + 1
  local me = Client.GDUtil.myPlayerNode
  if not me or self.frame % 15 ~= 1 then return end
  self.m_comps.Ranks.gameObject:SetActive(me.m_bRankOpen)
  local potReady = me.m_iJackPotNum >= me.m_iJackPotLotteryNeed
  show(self.pot, me.m_iJackPotNum / math.max(1, me.m_iJackPotLotteryNeed), Client.LuaUtil.GoldToString(me.m_lGrandJackPotNum, 3))
  local catches, needed = me.m_iCurAwardFishNum, math.max(1, me.m_iNeedAwardFishNum)
  local drawReady = UIDrawWindow.laid ~= nil or UIDrawWindow.Level() > 0
  local filled = drawReady and 1 or math.min(1, catches / needed, me.m_iCurAwardPoolGoldNum / UIDrawWindow.LeastPool())
  show(self.draw, filled, drawReady and "翻牌" or catches < needed and catches .. "/" .. needed or math.floor(filled * 100) .. "%")
  self.m_comps.Pot.color, self.m_comps.Draw.color = potReady and READY or QUIET, drawReady and READY or QUIET
  if self.wasReady == false and (potReady or drawReady) then Sound.Play("sound_ui_skill_ready") end
  self.wasReady = potReady or drawReady
end
