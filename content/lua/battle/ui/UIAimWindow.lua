-- Whom automatic fire takes first.

class("UIAimWindow", Window)
UIAimWindow.m_compsDes = "List@ScrollView"
UIAimWindow.stepsForward = false                -- it lies beside the hunt, which goes on

local NEAREST, RICHEST = -1, 0            -- no monster's type: of the others he takes the richest
local KINDS = { 3100, 3091, 3025, 3001, 3003, 3004, 3403 }

local function choices()
  local monsters = Client.ZERER_Config.Get().monsterInfo
  local all = { { type = NEAREST, name = "最近的", icon = "skill_301" }, { type = RICHEST, name = "最值钱的", icon = "most" } }
  for _, type in ipairs(KINDS) do
    all[#all + 1] = { type = type, name = monsters:GetMonsterName(type), icon = "monster_" .. type, gold = Client.ZERER_GlobalData.GetMonsterGoldNum(type) }
  end
  return all
end

-- The skills lie below it.
function UIAimWindow:OnEnable()
  Window.OnEnable(self)
  Windows.Hide(UIBattleSkillWindow)
  self:Refresh()
end

function UIAimWindow:OnDisable()
  Window.OnDisable(self)
  if Windows.IsShown(UIBattleWindow) then Windows.Show(UIBattleSkillWindow) end
end

function UIAimWindow:Refresh()
  local wanted = Client.GDUtil.myPlayerNode.m_lisTargetMonsterId
  local now = #wanted > 0 and wanted[0] or NEAREST
  self:Fill(self.m_comps.List, choices(), function(cell, choice)
    self:ShowThing(cell.Icon, choice.icon)
    cell.Name.text, cell.Count.text = choice.name, choice.gold and "×" .. choice.gold or ""
    cell.Chosen.gameObject:SetActive(choice.type == now)
    cell:OnPress(function() self:Choose(choice.type) end)
  end)
end

-- He shoots by himself from now on.
function UIAimWindow:Choose(type)
  local me = Client.GDUtil.myPlayerNode
  me:ClearLisTargetsMonsterId()
  if type ~= NEAREST then me:AddTargetMonsterId(type) end
  me.m_bAutoFight, me.m_bHighAutoFight = true, type ~= NEAREST
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  if hunter then hunter:ChangeAttackTarget(nil) end                -- he looks anew
  self:Hide()
end
