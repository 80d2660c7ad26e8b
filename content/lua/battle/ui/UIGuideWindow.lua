-- All is dark but for one button, until it has done what the newcomer should see.

class("UIGuideWindow", Window)
UIGuideWindow.m_compsDes = "Sheet@GuideController, Line@RectTransform, Says@Text"

local WIDE, SHRINKS = 6, 0.5             -- the hole comes from far out: times its size, and seconds

function UIGuideWindow:Init() self.this:RegisterEvent(self.m_comps.Sheet.gameObject) end
function UIGuideWindow:OnEnable() end
function UIGuideWindow:OnDisable() end

-- `high`: where its line stands, lest it cover the button. Whoever may go on without it presses the dark.
function UIGuideWindow:Lead(widget, isDone, says, high, mayGoOn)
  self.m_comps.Line.anchoredPosition = Engine.Vector2(-32, high or 256)
  self.m_comps.Says.text = says
  self.widget, self.isDone, self.frames, self.mayGoOn = widget, isDone, 0, mayGoOn
  self.m_comps.Sheet.canvas = self.this.canvas
end

function UIGuideWindow:Update()
  if not self.widget then return end
  if self.isDone() then return self:Hide() end
  self.frames = self.frames + 1
  if self.frames == 2 then              -- before that its canvas has no place
    self.m_comps.Sheet:Guide(self.this.canvas, self.widget.transform, Client.GuideType.Circle, WIDE, SHRINKS, Client.TranslateType.Direct, 0)
  end
end

function UIGuideWindow:OnSheet()
  if self.mayGoOn then self:Hide() end
end
