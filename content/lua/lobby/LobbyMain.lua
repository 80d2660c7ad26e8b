-- The lobby scene.

class "LobbyMain"

function LobbyMain:OnResReady()
  Client.UICommonMaskWindow.GetInstance()     -- from now on windows have their backdrop
  ZERER_HttpMediator.EnterLobby()
  Greeting.Arrive()
  Windows.Show(LobbyPanel)
  Sound.PlayMusic("sound_bgm_lobby")
  Sound.Play("sound_env_surf")
end

-- Everything stands: the curtain goes up.
function LobbyMain:OnNetReady()
  ZERER_HttpMediator.AskAccount()
  Updates.LookFromLobby(self.this)
  CascadeWay.TellGift()
  Curtain.Lift()
end
