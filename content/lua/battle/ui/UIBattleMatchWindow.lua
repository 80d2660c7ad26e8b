-- The day's match: the arrows that he has left, and what they have brought. A press on the cup shows the ranks.

class("UIBattleMatchWindow", Window)
UIBattleMatchWindow.m_compsDes = "Arrows@Image, Points@Image"

local RUNS = 1

local function score(points) return Client.LuaUtil.GoldToString(points, 3) .. " 分" end

function UIBattleMatchWindow:Init()
  local comps = self.m_comps
  self.arrows, self.points = new(Cell, comps.Arrows.gameObject), new(Cell, comps.Points.gameObject)
  self.rules = Client.ZERER_Config.Get().matchConfigInfo:GetMatchConfig()
  self:Explains(comps.Arrows.gameObject, function() LocalBattle.Announce("挑肥的射：落空的箭不算") end, function() return "今天还剩几支箭，明天再发" end)
  self:Explains(comps.Points.gameObject, function() Windows.Show(UIBattleMatchRankWindow) end, function()
    return "满 " .. score(self.rules.m_iFirstRedGemAwardPoint) .. "得 " .. self.rules.m_iRedGemAward .. " 宝石"
  end)
end

function UIBattleMatchWindow:OnEnable()
  self.left = nil
  local hunt = Windows.Get(UIBattleWindow).m_comps
  for _, change in ipairs { "Less", "More" } do hunt[change].gameObject:SetActive(false) end          -- one bet for everybody
  Windows.Get(UIBattleMatchRankWindow)          -- the client looks for it when the arrows are gone
end
function UIBattleMatchWindow:OnDisable() end

-- He would shoot on by himself.
function UIBattleMatchWindow:stopAutoFire()
  if self.left == 0 then LocalBattle.Announce("箭射完了，明天再发") end
end

function UIBattleMatchWindow:Update()
  local me = Client.GDUtil.myPlayerNode
  if not me then return end
  me.m_iMatchCurState = RUNS                    -- all day
  local left, points = me.m_iMatchLeftShotNum, me.m_iMatchCurPoint
  if left == self.left and points == self.score then return end
  if left == 0 and self.left then LocalBattle.Announce("箭射完了：" .. score(points) .. "。倒下的猎物还会算给你", true) end
  if self.left and points < self.score then LocalBattle.Announce("新的一天，又发了 " .. left .. " 支箭", true) end
  self.left, self.score = left, points
  self.arrows.Filled.fillAmount, self.arrows.Amount.text = left / self.rules.m_iMaxShotNum, tostring(left)
  self.points.Filled.fillAmount, self.points.Amount.text = math.min(1, points / self.rules.m_iFirstRedGemAwardPoint), score(points)
end
