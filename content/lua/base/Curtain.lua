-- The loading window fades once the scene behind it stands.

class "Curtain"

local seconds = 0.4

-- It fell when he set out, and tells who lives where he goes. That stays until he can have read of one; who knows them taps.
local READS = 4
function Curtain.Fall() Curtain.fell = Engine.Time.Real end
function Curtain.LetRead(window)
  local pointer, cards = Client.InteractiveManager, window.itemParent
  if not Curtain.fell or not cards.gameObject.ActiveInHierarchy or cards.ChildCount == 0 then return end
  window:SetSlider(1, "点一下就上岸", false)
  while Engine.Time.Real - Curtain.fell < READS and pointer.Get().MOUSE_BUTTON_STATE ~= pointer.MouseButtonState.DOWN do coroutine.yield() end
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
