-- What the client asks of the scripts.

class "LuaGlobalFunc"

-- windows ------------------------------------------------------------------------------------------------------------

function LuaGlobalFunc:ShowWindowInstant(name)
  if name == "UICommonSettingWindow" and self:CloseTopWindow() then return end
  local c = _G[name]
  if not c then return end
  Client.UICommonMaskWindow.GetInstance()       -- the mini-games' scenes have no backdrop of their own
  Windows.Show(c)
end

-- The escape key closes what is open before it opens anything, by the window's own way out.
function LuaGlobalFunc:CloseTopWindow()
  for _, box in ipairs { UICommonAlertWindow, UIAlertWindow } do
    if Windows.IsShown(box) then
      Windows.Get(box):Refuse()
      return true
    end
  end
  local manager = Client.UIManager.Get()
  local top = manager and manager:GetStackTopWindow()
  if not top then return CascadeWay.CloseTop() end
  local window = top.luaTable
  if window and window.OnClose then window:OnClose() else top:Hide() end
  return true
end

function LuaGlobalFunc:HideWindowInstant(name)
  local c = _G[name]
  if c then Windows.Hide(c) end
end

function LuaGlobalFunc:RemoveWindow(window) Windows.Forget(window) end
function LuaGlobalFunc:EnterWindowShowQueue(window) window.this:___Show() end

function LuaGlobalFunc:ShowTip(text) Windows.Show(UITipWindow):Say(text) end
function LuaGlobalFunc:CSharpShowMessage(message) Windows.Show(UIAlertWindow):Ask(message) end
function LuaGlobalFunc:ShowLobbyUI() Windows.Show(LobbyPanel) end

-- purchases ----------------------------------------------------------------------------------------------------------

function LuaGlobalFunc:ShowQRCodePppyInfo(info) Windows.Show(UIPayWindow):Ask(info) end

-- The channel remembers an order of an earlier run.
function LuaGlobalFunc:OnReplaceOrder(order) Orders.Await(order) end

-- scenes -------------------------------------------------------------------------------------------------------------

function LuaGlobalFunc:EnterRoom(room) Client.ResLoader.LoadSceneFromID(room) end

-- The lobby's script hides the window when its panel stands.
function LuaGlobalFunc:UILoadingWindowLoadLobby(window)
  window:StartRoutine(function()
    coroutine.yield(window:StartRoutine(window:CoDownloadAsset()))
    coroutine.yield(window:StartRoutine(window:CoLoadScene()))
  end)
end

-- The curtain stays down until the player's hunter stands.
function LuaGlobalFunc:CoBattleWaitHide(window)
  window:StartRoutine(function()
    local players = Client.GamePlayerManager.Get()
    if players then coroutine.yield(players:WaitSelfReady(0.8, 1, window)) end
    if Client.LevelStartor.Get().domain == Client.LevelStartor.EDomain.Battle then
      Wardrobe.Bring()
      Curtain.LetRead(window)
    end
    Curtain.Lift()
  end)
end

function LuaGlobalFunc:SetTargetFrameRate(fps) Engine.App.FrameRate = fps end

-- Another hunter uses a skill.
function LuaGlobalFunc:TriggerTalent(seat)
  if Windows.IsShown(UIBattleHpWindow) then Windows.Get(UIBattleHpWindow):ShowSkill(seat) end
end

-- the player's things ------------------------------------------------------------------------------------------------

-- All that he owns may come at once: each thing is told here, and the panel is written once.
local function refreshLobby()
  if Windows.IsShown(LobbyPanel) then Windows.Get(LobbyPanel).isOld = true end
end

LuaGlobalFunc.SyncUIGold = refreshLobby
LuaGlobalFunc.SendGameEventGoldUpdate = refreshLobby
LuaGlobalFunc.SendGameEventPiboPointUpdate = refreshLobby
LuaGlobalFunc.SendGameEventPlayerLevelUp = refreshLobby
LuaGlobalFunc.SendGameEventItemUpdate = refreshLobby
