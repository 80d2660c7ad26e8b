-- Who shoots best today. The client asks for it when somebody without arrows wants to shoot.

class("UIBattleMatchRankWindow", UIRankWindow)
UIBattleMatchRankWindow.LACKS = "再得 %s 分，进前 %d"

function UIBattleMatchRankWindow:ShowWindow() Windows.Show(UIBattleMatchRankWindow) end
