-- The three skills of a hunt: a bright ring while one lasts, a shade while it rests.

class("UIBattleSkillWindow", Window)
UIBattleSkillWindow.m_compsDes = "Clone@Image, Freeze@Image, Violent@Image"

local FREEZE = 309
local RESTS = 10
local SHADE, GLOW = Engine.Color.Parse("#0b2a36c0"), Engine.Color.Parse("#b8402ee0")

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

function UIBattleSkillWindow:OnEnable()
  -- A newcomer learns to shoot first.
  local known = Client.LevelStartor.Get().domain ~= Client.LevelStartor.EDomain.BattleGuide
  for _, name in ipairs { "Clone", "Freeze", "Violent" } do self.m_comps[name].gameObject:SetActive(known) end
  self.used, self.lasts, self.says = {}, {}, {}
end

function UIBattleSkillWindow:OnDisable() end

function UIBattleSkillWindow:Update()
  for name in pairs(STATUS) do
    local left, share = lasting(name)
    if left then self:Ring(name, GLOW, left, share)
    elseif self.lasts[name] then self:Ring(name, SHADE, 0, 0) end
    self.lasts[name] = left
  end
  for name, since in pairs(self.used) do
    local left = math.max(0, RESTS - (Engine.Time.Game - since))
    if not self.lasts[name] then self:Ring(name, SHADE, left, left / RESTS) end
    if left == 0 then
      self.used[name] = nil
      Sound.Play("sound_ui_skill_ready")
    end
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
