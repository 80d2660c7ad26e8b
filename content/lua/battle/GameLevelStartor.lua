-- A battle with others: its server decides.

class("GameLevelStartor", BattleScene)

function GameLevelStartor:Start() self.OpenPanels() end
