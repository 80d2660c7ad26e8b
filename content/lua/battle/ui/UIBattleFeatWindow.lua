-- What he has just reached in his chronicle. One after the other, and none before a show has given the picture back, nor over what a
-- fall brings him.

class("UIBattleFeatWindow", Window)
UIBattleFeatWindow.m_compsDes = "Ribbon@CanvasGroup, FeatName@Text, Says@Text, Points@Text, Book@Image"

local FALLS, STAYS, FADES, HIGH = 0.25, 3.6, 0.4, 90          -- seconds; how far above its place it begins
local WAITS = 3                                               -- so long it takes until a fallen one's treasure is counted

function UIBattleFeatWindow:OnEnable()
  self.waits, self.began = {}, nil
  self.m_comps.Ribbon.gameObject:SetActive(false)
  self.top = self.top or self.m_comps.Ribbon.transform.anchoredPosition.Y
end

function UIBattleFeatWindow:OnDisable() end

-- Should he leave before it is his turn, `seen` is not called.
function UIBattleFeatWindow:Tell(name, says, points, seen)
  self.waits[#self.waits + 1] = { name = name, says = says, points = points or "", seen = seen, from = Engine.Time.Game + WAITS }
end

local function isCounting() return UIBattleBombWindow.IsCounting() or UIBattlePrizeWindow.IsCounting() end

-- A show runs, or begins with the next blow: a feat would tell beforehand what it brings, or hide it.
local function isShowTime()
  local battle, monsters = Client.GameManager.Get(), Client.GameMonsterManager.Get()
  if battle and battle.isMonsterPerforming or isCounting() then return true end
  for _, monster in pairs(monsters and monsters.m_lisMonsters or {}) do
    if monster:IsBoss() and monster:IsDeadStatus() then return true end
  end
  return false
end

function UIBattleFeatWindow:Update()
  local comps, now = self.m_comps, Engine.Time.Game
  if not self.began then
    if not self.waits[1] or now < self.waits[1].from or isShowTime() then return end
    local news = table.remove(self.waits, 1)
    comps.FeatName.text, comps.Says.text, comps.Points.text = news.name, news.says, news.points
    if news.seen then news.seen() end
    self.news, self.began = news, now
    comps.Ribbon.gameObject:SetActive(true)
    self:Land(comps.Book.transform)
    Sound.Play("sound_ui_reward")
  end
  local past = now - self.began
  if isCounting() and past < FALLS + STAYS then
    if past < STAYS / 2 then                                    -- he has hardly read it
      self.news.seen = nil
      table.insert(self.waits, 1, self.news)
    end
    self.began = now - FALLS - STAYS
    past = FALLS + STAYS
  end
  local above = math.max(0, 1 - past / FALLS)
  comps.Ribbon.transform.anchoredPosition = Engine.Vector2(0, self.top + HIGH * above * above)
  comps.Ribbon.alpha = math.min(1 - above, 1 - (past - FALLS - STAYS) / FADES)
  if past < FALLS + STAYS + FADES then return end
  self.began = nil
  comps.Ribbon.gameObject:SetActive(false)
end
