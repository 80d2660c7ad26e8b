-- Shows windows by their class; each exists once. A window's template has the name of its class.

class "Windows"

local open = {}

-- The window's instance, loaded when it is not there yet.
function Windows.Get(c)
  if not c then error("there is no script of that window's name", 3) end
  local window = open[c]
  if window and not IsNil(window.this) then return window end
  local manager = Client.UIManager.Get()
  open[c] = manager and manager:LoadLuaPanel(c)
  return open[c]
end

function Windows.Show(c)
  local window = Windows.Get(c)
  if window then window.this:Show() end
  return window
end

function Windows.Hide(c)
  if Windows.IsShown(c) then open[c].this:Hide() end
end

function Windows.IsShown(c)
  local window = open[c]
  return window ~= nil and not IsNil(window.this) and window.this:IsVisible()
end

-- The manager has destroyed it.
function Windows.Forget(window)
  for c, known in pairs(open) do
    if known == window then open[c] = nil end
  end
end
