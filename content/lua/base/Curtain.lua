-- The loading window fades once the scene behind it stands.

class "Curtain"

local seconds = 0.4

function Curtain.Lift()
  local window = Client.UILoadingWindow.Get()
  if not window then return end
  local veil = window:GetComponent(Engine.CanvasGroup)
  window:StartRoutine(function()
    while veil.alpha > 0 do
      coroutine.yield()
      -- The first frames of a scene are long.
      veil.alpha = veil.alpha - math.min(Engine.Time.FrameDelta, 1 / 30) / seconds
    end
    window:HideInstant()
    veil.alpha = 1
  end)
end
