-- The loading window fades once the scene behind it stands.

class "Curtain"

local seconds = 0.4

-- On the way it tells who lives there, and stays until he can have read of one. Who knows them taps, now or before.
function Curtain.LetRead(window)
  local READS = 4
  if not window.itemParent.gameObject.ActiveInHierarchy or window.itemParent.ChildCount == 0 then return end
  window:SetSlider(1, "点一下就上岸", false)
  while Engine.Time.Real - window.HangsSince < READS and not window.IsTapped do coroutine.yield() end
end

-- What he is told while it hangs lies over it. Asked for each message: its window may have been open before.
function Curtain.LetSee(window)
  local curtain = Client.UILoadingWindow.Get()
  window.this.canvas.worldCamera = not (curtain and curtain:IsVisible()) and Client.UIManager.UI_CAMERA or nil
end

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
