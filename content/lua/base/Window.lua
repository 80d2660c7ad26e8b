-- What windows have in common. `m_compsDes` lists the widgets that the script uses, by name and class; a click on one of
-- them calls the function "On" .. name.

class "Window"

function Window:Hide() self.this:Hide() end
function Window:OnClose() self:Hide() end

-- What somebody owns. Beyond a billion the letters get smaller, so that the number stays in its place.
function Window:WriteAmount(text, amount)
  local size, fits = 28, 11
  text.text = amount
  text.fontSize = math.min(size, math.floor(size * fits / #amount))
end

-- Until the web service has told what he owns, nobody says that it is nothing.
function Window:WriteOwned(text, owned)
  local isTold = ZERER_HttpMediator.hasTold or owned ~= 0
  self:WriteAmount(text, isTold and Client.LuaUtil.GoldToString(owned, 3) or "-")
  return isTold
end

-- The client's own lists begin at 0.
local function rows(things)
  if type(things) ~= "userdata" then return things end
  local all = {}
  for _, thing in pairs(things) do all[#all + 1] = thing end
  return all
end

local function firstCell(list, place)
  if place.ChildCount == 0 then error(("\"%s\" has no first cell%s"):format(list.Name, list.content and " below its View/Content" or ""), 3) end
  return new(Cell, place:GetChild(0).gameObject)
end

-- Shows things by copies of the first cell that stands in the list (a ScrollView, or the place itself). `write(cell, thing, i)` fills one; see Cell.
function Window:Fill(list, things, write)
  local place = (list.content or list).transform
  self.lists = self.lists or {}
  self.lists[place] = self.lists[place] or { firstCell(list, place) }
  local cells = self.lists[place]
  things = rows(things)
  for i, thing in ipairs(things) do
    cells[i] = cells[i] or new(Cell, Engine.GameObject.Instantiate(cells[1].gameObject, place))
    cells[i].gameObject:SetActive(true)
    write(cells[i], thing, i)
  end
  for i = #things + 1, #cells do cells[i].gameObject:SetActive(false) end
end

function Window:CellsOf(list) return self.lists and self.lists[(list.content or list).transform] or {} end

-- A short press does one thing, a long one another.
function Window:HearPresses(gameObject, short, long)
  local LONG = 0.5
  local turns, wasLong = 0, false               -- presses and releases
  local listener = Client.UIEventSystemListener.Get(gameObject)
  listener.onPress = function(_, down)
    turns = turns + 1
    if not down then return end
    wasLong = false
    local now = turns
    self.this:DelayCall(function()
      if turns ~= now then return end
      wasLong = true
      long()
    end, LONG)
  end
  listener.onClick = function() if not wasLong then short() end end
end

-- Whoever keeps his finger on something learns what it is for.
function Window:Explains(gameObject, press, says)
  self:HearPresses(gameObject, press, function() Client.LuaGlobalFunc.ShowTip(says()) end)
end

-- The picture of a thing: "hero_2", "weapon_30001", "prop_605".
function Window:ShowThing(image, name)
  Client.ComponentExtension.SetSpriteFromAtlasSync(image, "things_spriteatlas", name)
end

-- What has just become his lands like a stamp, from twice its size.
function Window:Land(place, from)
  local SECONDS, FROM = 0.25, from or 2
  local began, one = Engine.Time.Game, Engine.Vector3(1, 1, 1)
  self.landing = self.landing or {}
  self.landing[place] = true
  self.this:StartRoutine(function()
    local left = 1
    while left > 0 do
      left = math.max(0, 1 - (Engine.Time.Game - began) / SECONDS)
      place.LocalScale = one * (1 + (FROM - 1) * left * left)
      coroutine.yield()
    end
    if self.landing then self.landing[place] = nil end
  end)
end

-- An answer may put another button under his finger: the second half of a double click is not meant for it.
function Window:HasChanged() self.changed = Engine.Time.Game end
function Window:SeesIt(seconds) return Engine.Time.Game - (self.changed or 0) > (seconds or 0.4) end

-- What he is given, see Gifts.
function Window:ShowProp(image, prop, isHad) Client.ComponentExtension.SetSpriteFromAtlasSync(image, Gifts.Icon(prop, isHad)) end

function Window:OnClickGo(go)
  local handler = self["On" .. go.Name]
  if handler then return handler(self, go) end
  if go:GetComponent(Engine.Button) then Engine.Log.Warn(("%s has no function On%s for its button"):format(self.this.windowName, go.Name)) end
end

-- In a hunt the world steps back a little behind open windows. Who wants to be left out says so.
Window.stepsForward = true
local forward = {}

local function step(window, isOpen)
  local sounds = Client.SoundManager.Get()
  if not window.stepsForward or not sounds or not Client.GameManager.Get() then return end
  local before = next(forward) ~= nil
  forward[window] = isOpen or nil
  local now = next(forward) ~= nil
  if now and not before then sounds:AudioGameUIShapshot() elseif before and not now then sounds:AudioDefaultSnapshot() end
end

function Window:OnEnable()
  Sound.Play("sound_ui_open")
  step(self, true)
end

function Window:OnDisable()
  Sound.Play("sound_ui_close")
  step(self, false)
  for place in pairs(self.landing or {}) do place.LocalScale = Engine.Vector3(1, 1, 1) end
  self.landing = nil
end
