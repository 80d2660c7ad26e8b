-- The login scene.

class "LoginMain"

-- A device that stays too slow for its picture gets a plainer one, a step at a time, unless the player has chosen. The settings tell
-- every five seconds that it was. Now and then it is anywhere: something is read, or the client itself has stood still.
local SLOW_TIMES, APART = 4, 7

local function fitPicture()
  local settings, prefs, times, last = Client.SettingManager.Get(), Client.PlayerPrefsUtil, 0, 0
  -- Older clients noted no choice, but took none themselves: whose picture isn't what suits his device has chosen it.
  local picture = Client.AppSetting.mQualitySetting
  local hasChosen = prefs.GetBool("ChoseQuality", picture ~= nil and picture.level ~= Client.AppSetting.FindDefaultQuality())
  prefs.SetBool("ChoseQuality", hasChosen)
  settings.bEffectsQualityLevel = not hasChosen
  settings.action = function()
    local now = Engine.Time.Game
    times, last = now - last < APART and times + 1 or 1, now
    if times == SLOW_TIMES then
      Client.AppSetting.SwitchQualityToNextLevel()
      Client.LuaGlobalFunc.ShowTip("有点卡，画质调低了，设置里可以改")
      times = 0
    end
    settings.bEffectsQualityLevel = not Client.AppSetting.IsCurrentQualitySettingLow()
  end
end

-- Once, while the scene is being built; OnResReady comes twice.
function LoginMain:OnStandardLogin()
  Client.ApplicationManager.Get()
  Client.LuaGlobalFunc.GetInstance()          -- from now on the escape key is heard
  Client.UICommonMaskWindow.GetInstance()     -- and windows have their backdrop
  fitPicture()
  Sound.PlayMusic("sound_bgm_lobby")
  if Client.AppSetting.autoLogin then return Updates.GoOn(self.this) end
  Windows.Show(LoginPanel)
  Updates.Look(self.this)
end
