-- A window with lines of things to do: how far he is, what each brings, and where to go for it. What is ready comes first.
-- A task is { icon, says, done, needs, gifts = { { prop, count } }, points, way, term, isReached, isOver, rest }; `rest` stands there once it is over.

class("TaskWindow", Window)

-- By what is to be done, as the tables number it: season and chronicle count the same.
TaskWindow.ICONS = { "monster_3025", "icon_gold", "monster_3403", "monster_3091", "skill_301", "icon_trap", "icon_task", "bottle", "lantern", "monster_3001", "star", "pot" }

-- The lobby's ways, by where a task is done.
local WAYS = { { "出海", "OnStart" }, { "渔笼", "OnTrap" }, { "任务", "OnTasks" }, { "漂流瓶", "OnBottles" }, { "背包", "OnBag" } }

-- `asked`: what he hears once the service has granted it.
function TaskWindow:OnEnable()
  Window.OnEnable(self)
  self.asked = nil
  self:Refresh()
end

-- `take` is called for the one whose reward he takes.
function TaskWindow:ShowTasks(list, tasks, take)
  local coral = false                                                -- one at most
  self:Fill(list, tasks, function(cell, task)
    self:ShowTask(cell, task, coral, function()
      self.asked = Gifts.Thanks(task.gifts)
      take(task)
    end)
    coral = coral or task.isReached
  end)
end

function TaskWindow:ShowTask(cell, task, hasCoral, take)
  local number = Client.LuaUtil.GoldToString
  Client.ComponentExtension.SetSpriteFromAtlasSync(cell.Icon, task.icon:find("^icon") and "ui_spriteatlas" or "things_spriteatlas", task.icon)
  cell.Name.text, cell.Until.text = task.says, task.term or ""
  cell.Done.transform.anchorMax = Engine.Vector2(task.done / task.needs, 1)
  cell.Value.text = task.isOver and task.rest or number(task.done, 3) .. " / " .. number(task.needs, 3)
  for i, place in ipairs { "First", "Second" } do
    local gift = not task.isOver and task.gifts[i] or nil
    cell[place].gameObject:SetActive(gift ~= nil)
    if gift then
      self:ShowProp(cell[place .. "/Icon"], gift[1])
      cell[place .. "/Count"].text = Gifts.Amount(gift[1], gift[2])
    end
  end
  cell.Points.gameObject:SetActive(not task.isOver and task.points ~= nil)
  cell["Points/Count"].text = "+" .. (task.points or "")
  cell.Take.gameObject:SetActive(task.isReached and not hasCoral)
  cell.Also.gameObject:SetActive(task.isReached and hasCoral)
  cell.Go.gameObject:SetActive(not task.isReached and not task.isOver and task.way ~= nil)
  cell.Over.gameObject:SetActive(task.isOver)
  cell:OnPress(take, "Take")
  cell:OnPress(take, "Also")
  if not task.way then return end
  local place, way = table.unpack(WAYS[task.way])
  cell["Go/Label"].text = place
  cell:OnPress(function()
    if not self:SeesIt() then return self:HasChanged() end           -- who goes on tapping has not looked yet
    self:Hide()
    Windows.Get(LobbyPanel)[way](Windows.Get(LobbyPanel))
  end, "Go")
end

-- The service has answered.
function TaskWindow:Hear(granted)
  self:HasChanged()
  if self.asked and granted then
    Sound.Play("sound_ui_reward")
    Client.LuaGlobalFunc.ShowTip(self.asked)
  end
  self.asked = nil
end
