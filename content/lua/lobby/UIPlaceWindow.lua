-- The choice of a place to hunt: a press on its picture sails there.

class("UIPlaceWindow", Window)
UIPlaceWindow.m_compsDes = "Close@Image, Places@GridLayoutGroup"

function UIPlaceWindow:OnEnable()
  Window.OnEnable(self)
  self:Fill(self.m_comps.Places, Places.All(), function(cell, place)
    local room, isOpen = place.roomId, Places.IsOpen(place.roomId)
    Places.Picture(cell.Picture, room)
    cell.Label.text, cell.BestFor.text = place.roomName, Places.BestFor(room)
    cell.Shade.gameObject:SetActive(not isOpen)
    cell.Opens.text = "猎手 " .. Places.OpensAt(room) .. " 级开放"
    local row = Client.ZERER_Config.Get().loadingTips:FindByRoomId(room)
    local lives = {}
    for _, icon in pairs(row and row.monsterIcon.variables or {}) do lives[#lives + 1] = icon.content end
    for i = 1, 4 do
      cell["Lives" .. i].gameObject:SetActive(lives[i] ~= nil)
      if lives[i] then self:ShowThing(cell["Lives" .. i], lives[i]) end
    end
    cell:OnPress(function() self:Go(room) end)
  end)
end

function UIPlaceWindow:Go(room)
  if not Places.IsOpen(room) then
    return Client.LuaGlobalFunc.ShowTip("升到 " .. Places.OpensAt(room) .. " 级就能去：狩猎会让你升级")
  end
  Places.Choose(room)
  self:Hide()
  Places.Sail(room)
end
