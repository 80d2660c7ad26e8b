-- The three skills of a hunt, and how long each lasts or rests.

class("UIBattleSkillWindow", Window)
UIBattleSkillWindow.m_compsDes = "Clone@Image, Freeze@Image, Violent@Image"

local FREEZE = 309
local RESTS = 10

function UIBattleSkillWindow:OnEnable()
  -- A newcomer learns to shoot first.
  local known = Client.LevelStartor.Get().domain ~= Client.LevelStartor.EDomain.BattleGuide
  for _, name in ipairs { "Clone", "Freeze", "Violent" } do self.m_comps[name].gameObject:SetActive(known) end
  self.used, self.says = {}, {}
end

function UIBattleSkillWindow:OnDisable() end

function UIBattleSkillWindow:Update()
  for name, since in pairs(self.used) do
    local left = RESTS - (Engine.Time.Game - since)
    local button = self.m_comps[name].transform
    button:Find("Wait"):GetComponent(Engine.Image).fillAmount = math.max(0, left / RESTS)
    local says = left > 0 and tostring(math.ceil(left)) or ""
    if says ~= self.says[name] then
      self.says[name] = says
      button:Find("Seconds"):GetComponent(Engine.Text).text = says
    end
    if left <= 0 then
      self.used[name] = nil
      Sound.Play("sound_ui_skill_ready")
    end
  end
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
