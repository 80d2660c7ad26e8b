-- What windows have in common. `m_compsDes` lists the widgets that the script uses, by name and class; a click on one of
-- them calls the function "On" .. name.

class "Window"

function Window:Hide() self.this:Hide() end

-- What somebody owns. Beyond a billion the letters get smaller, so that the number stays in its place.
function Window:WriteAmount(text, amount)
  local size, fits = 28, 11
  text.text = amount
  text.fontSize = math.min(size, math.floor(size * fits / #amount))
end

function Window:OnClickGo(go)
  local handler = self["On" .. go.Name]
  if handler then handler(self, go) end
end

function Window:OnEnable() Sound.Play("sound_ui_open") end
function Window:OnDisable() Sound.Play("sound_ui_close") end
