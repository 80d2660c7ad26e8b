-- What the mini-games ask of the scripts.

class "UIUtil"

-- The player leaves a mini-game.
function UIUtil.QuitGame() Client.ResLoader.LoadLobby() end

-- A hint that one sees once.
function UIUtil.SetGuideCompleted(name)
  Client.PlayerPrefsUtil.SetPersistentBool(Client.ZERER_GlobalData.m_iUserId .. "Is" .. name, true)
end
