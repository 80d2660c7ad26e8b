-- Today's present, what came before it this week, and what comes tomorrow.

class("UIGreetingWindow", Window)
UIGreetingWindow.m_compsDes = "Close@Image, Week@GridLayoutGroup, Says@Text, Brought@Text, Take@Image, Wear@Image, Bye@Image"

function UIGreetingWindow:OnEnable()
  Window.OnEnable(self)
  self.asked, self.got = nil, nil
  self:Refresh()
end

function UIGreetingWindow:Refresh()
  local comps, waits, next = self.m_comps, Greeting.HasPresent(), Greeting.Next()
  self:Fill(comps.Week, Greeting.Week(), function(cell, day)
    local prop, count = table.unpack(day.gifts[1])
    self:ShowProp(cell.Icon, prop, day.isHad)
    cell.Count.text = Gifts.Amount(prop, count, day.isHad)
    cell.Day.text = "第 " .. day.number + 1 .. " 天"
    cell.Today.gameObject:SetActive(day.isToday)
    cell.Taken.gameObject:SetActive(day.isTaken)
    cell:OnPress(function() Client.LuaGlobalFunc.ShowTip(Gifts.SayAll(day.gifts)) end)
  end)
  comps.Says.text = waits and Greeting.Says(next) or "明天来：" .. Gifts.SayAll(Greeting.Presents(next))
  comps.Brought.text = #Greeting.Brought() > 0 and "上回办到的事，谢礼也送来了：" .. Gifts.SayAll(Greeting.Brought()) or Season.IsKnown() and Season.Next() or ""
  self:ShowWays(waits)
end

-- What he has just got and can wear, he can wear at once.
function UIGreetingWindow:ShowWays(waits)
  local comps, wears = self.m_comps, self.got ~= nil and self.got.sort ~= nil
  comps.Take.gameObject:SetActive(waits)
  comps.Wear.gameObject:SetActive(not waits and wears)
  comps.Bye.gameObject:SetActive(not waits and not wears)
end

function UIGreetingWindow:OnTake()
  local presents = Greeting.Presents(Greeting.Next())
  local sort, id = Gifts.ToWear(presents)
  self.asked = { says = Gifts.SayAll(presents), sort = sort, id = id }
  ZERER_HttpMediator.TakePresent(Greeting.Next())
end

-- The service has answered.
function UIGreetingWindow:Hear(granted)
  self:HasChanged()
  if self.asked and granted then
    Sound.Play("sound_ui_reward")
    Client.LuaGlobalFunc.ShowTip("收下了：" .. self.asked.says)
    self.got = self.asked
    self:ShowWays(false)
    for i, day in ipairs(Greeting.Week()) do
      if day.isToday then self:Land(self:CellsOf(self.m_comps.Week)[i].Taken.transform) end
    end
  end
  self.asked = nil
end

function UIGreetingWindow:OnWear()
  if not self:SeesIt() then return self:HasChanged() end
  Wardrobe.Wear(self.got.sort, self.got.id)
  self:Hide()
  LobbyStage.Dress()
  LobbyStage.Greet()
end

function UIGreetingWindow:OnBye()
  if self:SeesIt() then self:Hide() else self:HasChanged() end
end
