-- The skills of a hunt: a bright ring while one lasts, a shade while it rests. Three come with tickets or gems, two with the
-- bow: on those stands their level, and what they cost now.

class("UIBattleSkillWindow", Window)
UIBattleSkillWindow.m_compsDes = "Clone@CanvasGroup, Freeze@CanvasGroup, Violent@CanvasGroup, Pierce@CanvasGroup, Rain@CanvasGroup"

local FREEZE, TICKETS = 309, { Violent = 318, Clone = 319 }
local RESTS = 10
local ARROWS = { Pierce = 301, Rain = 302 }              -- kinds; the hero has a skill of his own for each
local SHADE, GLOW = Engine.Color.Parse("#0b2a36c0"), Engine.Color.Parse("#b8402ee0")
local BRIGHT, FAINT = Engine.Color.Parse("#ffffff"), Engine.Color.Parse("#ffffff38")       -- a picture, and one below a number

-- Which status of the player belongs to a skill.
local STATUS = { Clone = "GetAvatarStatus", Violent = "GetViolentStatus" }

-- How much of its status is left, in seconds and as a share; nothing without one.
local function lasting(name)
  local me = Client.GDUtil.myPlayerNode
  local number = me and STATUS[name] and me[STATUS[name]](me) or 0
  if number == 0 then return end
  local status = me.m_dicLogicGunStatus[number]
  if status.iSeconds == 0 then return 0, 1 end            -- until somebody takes it back
  local left = math.max(0, status.iCurTimes + status.iSeconds - Engine.Time.Real)
  return left, left / status.iSeconds
end

-- The hero's own skill of that kind, and its level.
local function arrow(name)
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  local skill = hunter and hunter:GetSkill(ARROWS[name]):GetRealSkillID() or ARROWS[name]
  return skill, Client.GDUtil.myPlayerNode:GetSkillLevel(skill)
end

local function ofTheBow(name)
  return function()
    local row = Client.ZERER_Config.Get().skillInfo:GetSkillInfo(arrow(name))
    return row.skill_name .. "：" .. row.describe.initContent
  end
end

local SAYS = {
  Clone = function() return "分身：多几张弓一起射" end,
  Freeze = function() return "寒冰：冻住身边的猎物，首领不怕冷" end,
  Violent = function() return "狂暴：每一箭顶好几箭" end,
  Pierce = ofTheBow("Pierce"), Rain = ofTheBow("Rain"),
}

function UIBattleSkillWindow:Init()
  self.used, self.lasts = {}, {}
  for name, says in pairs(SAYS) do
    self:Explains(self.m_comps[name].gameObject, function() self["On" .. name](self) end, says)
  end
end

function UIBattleSkillWindow:OnEnable()
  -- A newcomer learns to shoot first, in the team's hunt nobody grants them, and in a match nothing else counts.
  local isFirst = Client.LevelStartor.Get().domain == Client.LevelStartor.EDomain.BattleGuide
  local known = not isFirst and not Client.ZERER_GlobalData.isTeamUpGuide and not Client.GDUtil.globalParams:IsMatchRoom()
  for name in pairs(SAYS) do self.m_comps[name].gameObject:SetActive(known) end
  self.says, self.costs, self.wanted = {}, {}, nil
end

function UIBattleSkillWindow:OnDisable() end

function UIBattleSkillWindow:Update()
  if not Client.GDUtil.myPlayerNode then return end
  if self.wanted then self:ShootNext(table.unpack(self.wanted)) end
  self.looks = (self.looks or 0) + 1
  if self.looks % 15 == 2 then self:ShowWhatHeCanUse() end
  if self.looks % 15 == 1 and self.m_comps.Pierce.gameObject.ActiveSelf then self:ShowArrows() end
  for name in pairs(STATUS) do
    local left, share = lasting(name)
    if left then self:Ring(name, GLOW, left, share)
    elseif self.lasts[name] then self:Ring(name, SHADE, 0, 0) end
    self.lasts[name] = left
  end
  for name, since in pairs(self.used) do
    local rests = ARROWS[name] and self:Level(name, "GetSkillCD") or RESTS
    local left = math.max(0, rests - (Engine.Time.Game - since))
    if not self.lasts[name] then self:Ring(name, SHADE, left, left / rests) end
    if left == 0 then
      self.used[name] = nil
      Sound.Play("sound_ui_skill_ready")
    end
  end
end

-- A button that would only refuse looks so. Below it stands what a press takes: one of what he has, else gems.
function UIBattleSkillWindow:ShowWhatHeCanUse()
  local me, prices = Client.GDUtil.myPlayerNode, Client.ZERER_Config.Get().skillInfo
  local function count(prop)
    local has = me:GetPropNum(prop)
    return has > 0 and ZERER_HttpMediator.IsAtTable() and "×" .. has          -- elsewhere they are lent
  end
  local function show(name, answer, costs, gems)
    self.m_comps[name].alpha = answer <= 1 and 1 or 0.45
    self:Tag(name, costs, gems)
  end
  local function skill(name, id, level)
    local answer = me:JudgeUseSkill(id, false)
    if answer == 0 then show(name, answer, count(TICKETS[name])) else show(name, answer, prices:GetSkillPrice(id, level), true) end
  end
  skill("Clone", me:GetAvatar(), me:GetAvatarLevel())
  skill("Violent", me:GetViolent(), me:GetViolentLevel())
  show("Freeze", me:JudgeUseProp(FREEZE) == 0 and 0 or 2, count(FREEZE))
end

function UIBattleSkillWindow:Tag(name, costs, gems)
  if costs == self.costs[name] then return end
  self.costs[name] = costs
  local tag = new(Cell, self.m_comps[name].gameObject).Price.transform
  tag.gameObject:SetActive(costs and costs ~= -1 or false)
  tag:Find("Gem").gameObject:SetActive(gems or false)
  tag:Find("Cost"):GetComponent(Engine.Text).text = tostring(costs or "")
end

-- What the table says of a bow's skill, at its level.
function UIBattleSkillWindow:Level(name, ask)
  local extra = Client.ZERER_Config.Get().skillExtraInfo
  return extra[ask](extra, arrow(name))
end

-- Rain costs the same whatever he bets.
function UIBattleSkillWindow:Cost(name)
  return self:Level(name, "GetSkillCost") * (name == "Rain" and 1 or Client.GDUtil.myPlayerNode:GetMyBet())
end

local function boss()
  local field = Client.GameMonsterManager.Get()
  return field and field:GetBossLevelMonster()
end

-- Now and then: bets, stars and bosses don't change from frame to frame.
function UIBattleSkillWindow:ShowArrows()
  for name in pairs(ARROWS) do
    local cost = self:Cost(name)
    if cost ~= self.costs[name] then
      self.costs[name] = cost
      local button = new(Cell, self.m_comps[name].gameObject)
      local skill, level = arrow(name)
      self:ShowThing(button.Icon, "skill_" .. skill)
      button.Cost.text, button.Stars.text = Client.LuaUtil.GoldToString(cost, 3), level
    end
  end
  self.m_comps.Rain.alpha = boss() and 1 or 0.6
end

function UIBattleSkillWindow:Shoot(name, target, without)
  if not target then return Client.LuaGlobalFunc.ShowTip(without) end
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  if self.used[name] or not hunter or hunter.isDead then return end
  -- Another arrow is on its way, perhaps one that splits by itself: this one comes next.
  if hunter.m_bOnSkillUsed then self.wanted = { name, target } return end
  if Client.GDUtil.myPlayerNode:GetCurGoldNum() < self:Cost(name) then return Client.LuaGlobalFunc.ShowTip("金币不够") end
  Client.GDUtil.myPlayerNode:SendWantUseNewSkill(ARROWS[name], nil)
end

-- He does not mean it any more when his prey has fallen meanwhile, or when he looks elsewhere. By automatic fire he means whoever is next.
function UIBattleSkillWindow:ShootNext(name, prey)
  local me = Client.GDUtil.myPlayerNode
  local looksAway = Client.GameManager.Get().isMonsterPerforming or UIBattleWindow.LooksAway()
  if me:OnSkillUsed() and not looksAway then return end
  self.wanted = nil
  if not looksAway and (me.m_bAutoFight or prey:IsCanBeAttack()) then self["On" .. name](self) end
end

-- At whom he aims, else at who is near.
function UIBattleSkillWindow:OnPierce()
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  if not hunter then return end
  local target = hunter:IsHaveAttackTarget() and hunter.attackTarget or hunter:GetNewAim()
  if target then hunter:ChangeAttackTarget(target) end
  self:Shoot("Pierce", target, "附近没有猎物")
end

function UIBattleSkillWindow:OnRain() self:Shoot("Rain", boss(), "箭雨只落在首领头上：等它上岸") end

-- Granted. [skill, ...]
function UIBattleSkillWindow:useSkillSuccess(what)
  for name, skill in pairs(ARROWS) do
    if what[0] == skill then self:Rest(name) end
  end
end

function UIBattleSkillWindow:Ring(name, color, seconds, share)
  local button = self.m_comps[name].transform
  local ring = button:Find("Wait"):GetComponent(Engine.Image)
  ring.color, ring.fillAmount = color, share
  local says = seconds > 0 and tostring(math.ceil(seconds)) or ""
  if says == self.says[name] then return end
  self.says[name] = says
  button:Find("Seconds"):GetComponent(Engine.Text).text = says
  button:Find("Icon"):GetComponent(Engine.Image).color = says == "" and BRIGHT or FAINT
end

function UIBattleSkillWindow:Rest(name) self.used[name] = Engine.Time.Game end

-- 0: he has a ticket, 1: he pays with gems.
function UIBattleSkillWindow:Use(name, skill)
  if self.used[name] then return end
  local answer = Client.GDUtil.myPlayerNode:JudgeUseSkill(skill, false)
  if answer == 0 or answer == 1 then
    Client.GDUtil.myPlayerNode:UseSkillReq(skill)
    self:Rest(name)
  else Client.LuaGlobalFunc.ShowTip(answer == 3 and "宝石不够" or "还不能用") end
end

function UIBattleSkillWindow:OnClone() self:Use("Clone", Client.GDUtil.myPlayerNode:GetAvatar()) end
function UIBattleSkillWindow:OnViolent() self:Use("Violent", Client.GDUtil.myPlayerNode:GetViolent()) end

function UIBattleSkillWindow:OnFreeze()
  if self.used.Freeze then return end
  local me = Client.GDUtil.myPlayerNode
  if me:JudgeUseProp(FREEZE) == 0 then
    me:UsePropReq(FREEZE, 1, 0)
    self:Rest("Freeze")
  else Client.LuaGlobalFunc.ShowTip("寒冰用完了") end
end

-- The boss has gone, and what only helps against it.
function UIBattleSkillWindow:HideBossSkill() end
