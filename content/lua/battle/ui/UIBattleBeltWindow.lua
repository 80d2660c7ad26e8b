-- What he has brought to use up: a press uses it, a long one says what it is for. Beside it the stall, and the tide that takes
-- him out of danger.

class("UIBattleBeltWindow", Window)
UIBattleBeltWindow.m_compsDes = "Pouches@ScrollView, Shop@Image, Step@Image"

local GOURD, HORN, LAMP = 604, 364, 365
local POWDER_CRAB, KEEPER = 3100, 3403
local STEP, STEP_RESTS = "step", 20

local function me() return Client.GDUtil.myPlayerNode end

-- It flies out of his hand; the server lets out what is in it where it breaks.
local function throwGourd()
  local hunter, supports = Client.GamePlayerManager.Get():GetSelfCharacter(), Client.GameSupportManager.Get()
  if not hunter then return end
  local gourd = supports:GetidleSupportGeneral()
  gourd.supportType, gourd.iPos, gourd.iPropId, gourd.cUsetype = Client.ESupportClassType.SUPPORT_GUARD, me().m_iTableNumExtra, GOURD, 0
  gourd.position = hunter:GetThrowGourdPointPos(hunter:GetThrowGourdPoint())
  supports:AddSupportGeneralInfo(gourd)
end

-- False where there is nothing to use it on.
local function use(prop)
  if prop == GOURD then
    me():UsePropReq(prop, 1, 0)
    throwGourd()
  elseif prop == HORN then
    me():UsePropReq(prop, 1, POWDER_CRAB)
    Sound.Play("sound_prop_conch")
  elseif prop == LAMP then
    if Client.GameMonsterManager.Get():GetBossLevelMonster() then return false, "首领已经在岸上了" end
    me():UsePropReq(prop, 1, KEEPER)
  else return me():UseSupportBullet(prop, 1), "再走近些，猎物太远" end
  return true
end

function UIBattleBeltWindow:OnEnable()
  self.rests, self.counts, self.things = {}, "", {}
end
function UIBattleBeltWindow:OnDisable() end

function UIBattleBeltWindow:Update()
  if not me() then return end
  self.frame = (self.frame or 0) + 1
  self:ShowBought()
  if self.frame % 6 == 1 then self:Look() end
  for i, thing in ipairs(self.things) do
    local rest = self:Rest(thing.prop)
    if rest ~= thing.rest then
      thing.rest = rest
      self:CellsOf(self.m_comps.Pouches)[i].Wait.fillAmount = rest
    end
  end
  local isTired = self:Rest(STEP) > 0
  if isTired ~= self.isTired then
    self.isTired = isTired
    self.m_comps.Step.color = isTired and Engine.Color(.5, .5, .5, 1) or Engine.Color(1, 1, 1, 1)
  end
end

-- What there is left of each.
function UIBattleBeltWindow:Look()
  local things, counts = {}, ""
  for _, prop in ipairs(Wardrobe.BELT) do
    local count = me():GetPropNum(prop)
    if count > 0 then things[#things + 1] = { prop = prop, count = count } end
    counts = counts .. count .. " "
  end
  if #things ~= #self.things then self:HasChanged() end                 -- the others close up
  if counts ~= self.counts then
    self.counts, self.things = counts, things
    self:Fill(self.m_comps.Pouches, things, function(cell, thing)
      cell.prop = thing.prop
      self:ShowThing(cell.Icon, "prop_" .. thing.prop)
      cell.Count.text = thing.count
      self:Explains(cell.gameObject, function() self:Use(thing.prop) end, function() return Client.ZERER_Config.Get().propInfo:GetPropDes(thing.prop) end)
    end)
  end
end

-- What he has just bought comes into view, as soon as it has its pouch.
function UIBattleBeltWindow:Expect(prop) self.bought = { prop = prop, had = me():GetPropNum(prop) } end

function UIBattleBeltWindow:ShowBought()
  for i, thing in ipairs(self.bought and self.things or {}) do
    if thing.prop == self.bought.prop and thing.count > self.bought.had then
      self.m_comps.Pouches.horizontalNormalizedPosition = (i - 1) / math.max(1, #self.things - 1)
      self.bought = nil
      return
    end
  end
end

-- From 1 to 0, as long as it rests.
function UIBattleBeltWindow:Rest(what)
  local rest = self.rests[what]
  return rest and math.max(0, 1 - (Engine.Time.Game - rest.since) / rest.seconds) or 0
end

function UIBattleBeltWindow:Use(prop)
  if not self:SeesIt() then return self:HasChanged() end                -- he means the one that was there
  if self:Rest(prop) > 0 or me().m_bAlreadyUsePropReq then return end
  local done, why = use(prop)
  if not done then return Client.LuaGlobalFunc.ShowTip(why) end
  self.rests[prop] = { since = Engine.Time.Game, seconds = Client.ZERER_Config.Get().propInfo:GetPropUseCDTime(prop) }
end

function UIBattleBeltWindow:Init()
  self:Explains(self.m_comps.Step.gameObject, function() self:OnStep() end, function() return "潮水带你一步离开险地" end)
end

function UIBattleBeltWindow:OnShop() Windows.Show(UIShopWindow) end

function UIBattleBeltWindow:OnStep()
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  if not hunter or hunter.isDead or me():IsTransfer() then return end
  if self:Rest(STEP) > 0 then return Client.LuaGlobalFunc.ShowTip("潮水还没回来") end
  self.rests[STEP] = { since = Engine.Time.Game, seconds = STEP_RESTS }
  hunter:Transmit()
end
