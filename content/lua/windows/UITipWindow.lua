-- A line that comes and goes by itself.

class("UITipWindow", Window)
UITipWindow.m_compsDes = "Window@RectTransform, Text@Text"

local SECONDS, BYTES_READ = 2, 20                -- a long line stays longer: so much of it is read in a second
local LEAST, RIM = 320, 96

function UITipWindow:OnEnable() end
function UITipWindow:OnDisable() end

function UITipWindow:Say(text)
  Curtain.LetSee(self)
  local comps = self.m_comps
  comps.Text.text = text
  comps.Window.sizeDelta = Engine.Vector2(math.max(LEAST, comps.Text.preferredWidth + RIM), comps.Window.sizeDelta.Y)
  self.said = (self.said or 0) + 1
  local said = self.said
  self.this:DelayCall(function() if self.said == said then self:Hide() end end, math.max(SECONDS, #text / BYTES_READ))
end
