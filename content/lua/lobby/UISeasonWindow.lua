-- What the village asks for, how far he is, and what it brings. What is ready comes first.

class("UISeasonWindow", Window)
UISeasonWindow.m_compsDes = "Close@Image, Level@Text, Learnt@RectTransform, Gifts@RectTransform, Next@Text, Tasks@GridLayoutGroup"

local READY, QUIET = Engine.Color.Parse("#f2b84b"), Engine.Color.Parse("#2f6f79")
local ICONS = { "monster_3025", "icon_gold", "monster_3403", "monster_3091", "skill_301", "icon_trap", "icon_task", "bottle" }
local WAYS = { { "出海", "OnStart" }, { "渔笼", "OnTrap" }, { "任务", "OnTasks" }, { "漂流瓶", "OnBottles" } }       -- the lobby's, by where a task is done

function UISeasonWindow:OnEnable()
  Window.OnEnable(self)
  self.asked, self.level = nil, nil
  self:Refresh()
end

function UISeasonWindow:Refresh()
  self:ShowLevel()
  local coral = false                                                -- one at most
  self:Fill(self.m_comps.Tasks, Season.Tasks(), function(cell, task)
    self:ShowTask(cell, task, coral)
    coral = coral or task.isReached
  end)
end

function UISeasonWindow:ShowLevel()
  local level, has, needs, rewards = Season.Level()
  local comps, light = self.m_comps, Season.Light(level + 1)
  if self.level and level > self.level then self.asked = "村里在码头上挂起了" .. Season.Light(level) end
  self.level, comps.Level.text = level, tostring(level)
  comps.Learnt.anchorMax = Engine.Vector2(math.min(1, has / needs), 1)
  comps.Next.text = light == "" and "码头上的灯都亮了。谢礼照样有。" or
    has < needs and "再攒 " .. needs - has .. " 点，村里就在码头上挂起" .. light or "收下这三份谢礼，码头上就挂起" .. light
  self:Fill(comps.Gifts, rewards, function(cell, reward, i)
    local place = cell.gameObject.transform
    place.anchorMin, place.anchorMax = Engine.Vector2(reward.at / needs, 0.5), Engine.Vector2(reward.at / needs, 0.5)
    place.anchoredPosition = Engine.Vector2(0, 0)
    self:ShowProp(cell.Icon, reward.prop)
    cell.Count.text = reward.isTaken and "" or Client.LuaUtil.GoldToString(reward.count, 3)
    cell.Ground.color = reward.isReached and not reward.isTaken and READY or QUIET
    cell.Taken.gameObject:SetActive(reward.isTaken)
    cell:OnPress(function() self:TakeReward(i - 1, level, reward) end)
  end)
end

function UISeasonWindow:ShowTask(cell, task, hasCoral)
  local row = task.row
  local icon = ICONS[row.taskId]
  Client.ComponentExtension.SetSpriteFromAtlasSync(cell.Icon, icon:find("^icon") and "ui_spriteatlas" or "things_spriteatlas", icon)
  cell.Name.text = task.says
  cell.Done.transform.anchorMax = Engine.Vector2(task.done / task.needs, 1)
  cell.Value.text = task.isOver and (row.loop == 1 and "明天有新的" or "") or Client.LuaUtil.GoldToString(task.done, 3) .. " / " .. Client.LuaUtil.GoldToString(task.needs, 3)
  cell.Until.text = row.loop == 1 and "今天" or "整季"
  for i, gift in ipairs { "First", "Second" } do
    local has = not task.isOver and i <= row.taskAwardId.Count
    cell[gift].gameObject:SetActive(has)
    if has then
      self:ShowProp(cell[gift .. "/Icon"], row.taskAwardId[i - 1])
      cell[gift .. "/Count"].text = Client.LuaUtil.GoldToString(row.taskAwardNum[i - 1], 3)
    end
  end
  cell.Points.gameObject:SetActive(not task.isOver)
  cell["Points/Count"].text = "+" .. row.taskAwardExp
  cell.Take.gameObject:SetActive(task.isReached and not hasCoral)
  cell.Also.gameObject:SetActive(task.isReached and hasCoral)
  cell.Go.gameObject:SetActive(not task.isReached and not task.isOver)
  cell.Over.gameObject:SetActive(task.isOver)
  local place, way = table.unpack(WAYS[task.kind.taskType])
  cell["Go/Label"].text = place
  local function take() self:TakeTask(task) end
  cell:OnPress(take, "Take")
  cell:OnPress(take, "Also")
  cell:OnPress(function()
    self:Hide()
    Windows.Get(LobbyPanel)[way](Windows.Get(LobbyPanel))
  end, "Go")
end

function UISeasonWindow:TakeTask(task)
  local gifts, row = {}, task.row
  for i = 0, row.taskAwardId.Count - 1 do gifts[#gifts + 1] = Season.Gift(row.taskAwardId[i], row.taskAwardNum[i]) end
  self.asked = "谢礼：" .. table.concat(gifts, "，")
  ZERER_HttpMediator.TakeTask(row.taskLine, row.taskLineIndex)
end

function UISeasonWindow:TakeReward(i, level, reward)
  local gift = Season.Gift(reward.prop, reward.count)
  if reward.isTaken then Client.LuaGlobalFunc.ShowTip("这份已经收下了")
  elseif not reward.isReached then Client.LuaGlobalFunc.ShowTip("攒到 " .. reward.at .. " 点，就送你 " .. gift)
  else
    self.asked = "谢礼：" .. gift
    ZERER_HttpMediator.TakeReward(i, level)
  end
end

-- The service has answered.
function UISeasonWindow:Hear(granted)
  if self.asked and granted then
    Sound.Play("sound_ui_reward")
    Client.LuaGlobalFunc.ShowTip(self.asked)
  end
  self.asked = nil
end
