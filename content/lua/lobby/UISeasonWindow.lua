-- What the village asks for, above it the level that it brings.

class("UISeasonWindow", TaskWindow)
UISeasonWindow.m_compsDes = "Close@Image, Level@Text, Learnt@RectTransform, Gifts@RectTransform, Next@Text, Tasks@GridLayoutGroup"

local READY, QUIET = Engine.Color.Parse("#fff0c4"), Engine.Color.Parse("#2f6f79")

function UISeasonWindow:OnEnable()
  self.level = nil
  TaskWindow.OnEnable(self)
end

function UISeasonWindow:Refresh()
  if not Season.IsKnown() then return self:Hide() end
  self:ShowLevel()
  self:ShowTasks(self.m_comps.Tasks, Season.Tasks(), function(task) ZERER_HttpMediator.TakeTask(task.line, task.step) end)
end

function UISeasonWindow:ShowLevel()
  local level, has, needs, rewards = Season.Level()
  local comps = self.m_comps
  self.rises = self.level ~= nil and level > self.level
  if self.rises then self.asked = "村里在码头上挂起了" .. Season.Light(level) end
  self.level, comps.Level.text = level, tostring(level)
  comps.Learnt.anchorMax = Engine.Vector2(math.min(1, has / needs), 1)
  comps.Next.text = Season.Next()
  self:Fill(comps.Gifts, rewards, function(cell, reward, i)
    local place = cell.gameObject.transform
    place.anchorMin, place.anchorMax = Engine.Vector2(reward.at / needs, 0.5), Engine.Vector2(reward.at / needs, 0.5)
    place.anchoredPosition = Engine.Vector2(0, 0)
    self:ShowProp(cell.Icon, reward.prop, reward.isHad)
    cell.Count.text = reward.isTaken and "" or Gifts.Amount(reward.prop, reward.count)
    cell.Ground.color = reward.isReached and not reward.isTaken and READY or QUIET
    cell.Taken.gameObject:SetActive(reward.isTaken)
    cell:OnPress(function() self:TakeReward(i - 1, level, reward) end)
  end)
end

-- The new lantern hangs behind the window.
function UISeasonWindow:Hear(granted)
  TaskWindow.Hear(self, granted)
  if not self.rises then return end
  self:Hide()
  LobbyStage.Hang(self.level)
end

function UISeasonWindow:TakeReward(i, level, reward)
  if reward.isTaken then Client.LuaGlobalFunc.ShowTip("这份已经收下了")
  elseif not reward.isReached then Client.LuaGlobalFunc.ShowTip("攒到 " .. reward.at .. " 点：" .. Gifts.Say(reward.prop, reward.count))
  else
    self.asked = Gifts.Thanks { { reward.prop, reward.count } }
    ZERER_HttpMediator.TakeReward(i, level)
  end
end
