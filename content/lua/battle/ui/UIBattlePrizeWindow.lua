-- What some monsters kept aboard comes by wheels that turn and stop one by one, the first one first.

class("UIBattlePrizeWindow", Window)
UIBattlePrizeWindow.m_compsDes = "Board@CanvasGroup, Title@Text, Coin@RectTransform"

local WHEELS = 7
local FALLS, TURNS, NEXT, STAYS, FADES = 1.4, 1, 0.22, 1.8, 0.3          -- seconds; first one sees an airship fall

function UIBattlePrizeWindow:OnEnable()
  UIBattlePrizeWindow.aboard = 0                      -- what a local battle pays beyond the monster's own gold
  if not self.wheels then
    self.wheels = {}
    for i = 1, WHEELS do self.wheels[i] = self.m_comps.Board.transform:Find("Wheel" .. i .. "/Digit" .. i):GetComponent(Engine.Text) end
  end
  self:Clear()
end

function UIBattlePrizeWindow:OnDisable() end

function UIBattlePrizeWindow:Clear()
  self.began = nil
  self.m_comps.Board.gameObject:SetActive(false)
end

function UIBattlePrizeWindow.IsCounting()
  return Windows.IsShown(UIBattlePrizeWindow) and Windows.Get(UIBattlePrizeWindow).began ~= nil
end

-- Nobody should read in his purse what the wheels are about to tell.
function UIBattlePrizeWindow.IsTurning()
  return UIBattlePrizeWindow.IsCounting() and Windows.Get(UIBattlePrizeWindow).stopped < WHEELS
end

-- Whoever sits elsewhere has his own screen for it.
function UIBattlePrizeWindow:Turn(seat, type, gold, waits)
  if seat ~= Client.GDUtil.myPlay.m_iTableNumExtra or gold <= 0 then return end
  self.digits = string.format("%0" .. WHEELS .. "d", math.min(gold, 10 ^ WHEELS - 1))
  self.first = self.digits:find("[^0]")
  self.type, self.began, self.stopped = type, Engine.Time.Game + (waits or 0), 0
  self.m_comps.Title.text = Client.ZERER_Config.Get().monsterInfo:GetMonsterName(type) .. "的宝藏"
end

function UIBattlePrizeWindow:Update()
  if not self.began then return end
  local past = Engine.Time.Game - self.began
  if past < 0 then return end
  self.m_comps.Board.alpha = 1
  self.m_comps.Board.gameObject:SetActive(true)
  local stopped = math.max(0, math.min(WHEELS, math.floor((past - TURNS) / NEXT) + 1))
  for i, wheel in ipairs(self.wheels) do
    wheel.text = i > stopped and tostring(math.random(0, 9)) or i < self.first and "" or self.digits:sub(i, i)
    local since = past - TURNS - (i - 1) * NEXT
    local size = since > 0 and since < 0.16 and 1.3 - since / 0.16 * 0.3 or 1
    wheel.transform.LocalScale = Engine.Vector3(size, size, 1)
  end
  if stopped > self.stopped then
    self.stopped = stopped
    Client.SoundManager.Get():PlayAudioItem(stopped == WHEELS and "sound_eff_add_money_3" or "sound_eff_add_money_1")
    if stopped == WHEELS then
      for _ = 1, 5 do Client.GamePropManager.Get():RandomAddUIBombEff(2, self.type, 0) end
    end
  end
  local over = past - TURNS - WHEELS * NEXT - STAYS
  if over > 0 then self.m_comps.Board.alpha = math.max(0, 1 - over / FADES) end
  if over > FADES then self:Clear() end
end

-- the battle's messages -------------------------------------------------------------------------------------------------

-- [notice, bet, extra gold, type, seat, drops]
function UIBattlePrizeWindow:showAirshipPanel(what) self:Turn(what[4], what[3], what[0].iFishGold, FALLS) end

-- [values, gold, bet, type, seat, drops]
function UIBattlePrizeWindow:showFurnacePanel(what) self:Turn(what[4], what[3], what[1] * what[2]) end

-- [seat, id, bet, type, gold, drops]
function UIBattlePrizeWindow:ShowKillSpecialFishPanel(what) self:Turn(what[0], what[3], (what[4] + self.aboard) * what[2]) end
