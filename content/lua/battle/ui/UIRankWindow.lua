-- The day's best catches. The server names six places; the last line says how far the next one is.

class("UIRankWindow", Window)
UIRankWindow.m_compsDes = "Close@Image, Today@Toggle, Yesterday@Toggle, List@ScrollView, Mine@RectTransform"

local PLACES = { 1, 2, 3, 10, 50, 100 }
local NAMES = { "szFirstNickName", "szSecondNickName", "szThirdNickName", "szTenNickName", "szFiftyNickName", "szHundredNickName" }

UIRankWindow.LACKS = "再捕 %s，进前 %d"

local function gold(amount) return Client.LuaUtil.GoldToString(amount, 3) end

function UIRankWindow:Init()
  self.mine = new(Cell, self.m_comps.Mine.gameObject)
  self.m_comps.Today.onValueChanged:AddListener(function() self:Ask() end)
end

function UIRankWindow:OnEnable()
  Window.OnEnable(self)
  self:Fill(self.m_comps.List, {}, nil)
  self.mine.Name.text, self.mine.Value.text = "", ""
  self:Ask()
end

function UIRankWindow:Ask()
  local me = Client.GDUtil.myPlayerNode
  if self.m_comps.Today.isOn then me:GetRankInfo() else me:GetLastRankInfo(0) end
end

function UIRankWindow:rankInfo(ranks) self:Show(ranks, ranks.iSelfScore) end
function UIRankWindow:rankInfoLast(ranks) self:Show(ranks, ranks.iSelfValue) end

function UIRankWindow:Show(ranks, mine)
  local places, missing, next = {}, nil, nil
  for i, place in ipairs(PLACES) do
    places[i] = { place = place, name = ranks[NAMES[i]]:gsub("%z.*", ""), score = ranks.iRankScore[i - 1] }
    if mine < places[i].score then missing, next = places[i].score - mine, place end
  end
  self:Fill(self.m_comps.List, places, function(row, hunter)
    row.Place.text, row.Name.text, row.Value.text = hunter.place, hunter.name, gold(hunter.score)
    row.Place.color = hunter.place <= 3 and Engine.Color.Parse("#f2b84b") or Engine.Color.Parse("#a9c6c4")
    self:ShowThing(row.Face, "hero_" .. hunter.place % 2 + 1)
  end)
  self:ShowThing(self.mine.Face, "hero_" .. Wardrobe.Worn(Wardrobe.HERO))
  self.mine.Name.text = not next and "今天你是第一！" or self.m_comps.Today.isOn and self.LACKS:format(gold(missing), next) or "昨天的收成"
  self.mine.Value.text = gold(mine)
end
