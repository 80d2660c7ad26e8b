-- One cell of a list, see Window:Fill. cell.Price is what is drawn on its child of that name (a Text, an Image), or the
-- child's place where nothing is: cell.Price.text = 5, cell.Lock.gameObject:SetActive(true).

class "Cell"

function Cell:ctor(gameObject) rawset(self, "gameObject", gameObject) end

function Cell.__index(cell, name)
  if Cell[name] then return Cell[name] end
  local child = Client.TransUtil.GetChild(cell.gameObject.transform, name)
  if not child then error("\"" .. cell.gameObject.Name .. "\" has no " .. name, 2) end
  local drawn = child:GetComponent(Engine.Graphic) or child
  rawset(cell, name, drawn)
  return drawn
end

-- What a press does, on all of the cell or on one child. Dragging still scrolls the list.
function Cell:OnPress(press, name)
  Client.UIEventSystemListener.Get(name and self[name].gameObject or self.gameObject).onClick = press
end
