-- What windows have in common. `m_compsDes` lists the widgets that the script uses, by name and class; a click on one of
-- them calls the function "On" .. name.

class "Window"

function Window:Hide() self.this:Hide() end

function Window:OnClickGo(go)
  local handler = self["On" .. go.Name]
  if handler then handler(self, go) end
end

function Window:OnEnable() Sound.Play("sound_ui_open") end
function Window:OnDisable() Sound.Play("sound_ui_close") end
