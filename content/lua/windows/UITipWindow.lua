-- A line that comes and goes by itself.

class("UITipWindow", Window)
UITipWindow.m_compsDes = "Text@Text"

local seconds = 2

function UITipWindow:OnEnable() end
function UITipWindow:OnDisable() end

function UITipWindow:Say(text)
  self.m_comps.Text.text = text
  self.said = (self.said or 0) + 1
  local said = self.said
  self.this:DelayCall(function() if self.said == said then self:Hide() end end, seconds)
end
