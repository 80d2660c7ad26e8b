-- The login scene.

class "LoginMain"

-- Once, while the scene is being built; OnResReady comes twice.
function LoginMain:OnStandardLogin()
  Client.ApplicationManager.Get()
  Client.LuaGlobalFunc.GetInstance()          -- from now on the escape key is heard
  Client.UICommonMaskWindow.GetInstance()     -- and windows have their backdrop
  Sound.PlayMusic("sound_bgm_lobby")
  if Client.AppSetting.autoLogin then return Updates.GoOn(self.this) end
  Windows.Show(LoginPanel)
  Updates.Look(self.this)
end
