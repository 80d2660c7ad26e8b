-- Who shoots best today. The client asks for it when somebody without arrows wants to shoot.

class("UIBattleMatchRankWindow", UIRankWindow)

function UIBattleMatchRankWindow:ShowWindow() Windows.Show(UIBattleMatchRankWindow) end
