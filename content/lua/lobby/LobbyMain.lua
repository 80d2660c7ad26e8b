-- The lobby scene.

class "LobbyMain"

function LobbyMain:OnResReady()
  Client.UICommonMaskWindow.GetInstance()     -- the backdrop that windows ask for
  Windows.Show(LobbyPanel)
  Sound.PlayMusic("sound_bgm_lobby")
  Sound.Play("sound_env_surf")
end

-- Everything stands: the curtain goes up.
function LobbyMain:OnNetReady()
  ZERER_HttpMediator.AskAccount()
  local loading = Client.UILoadingWindow.Get()
  if loading then loading:HideInstant() end
end
