-- Whose a boss was.

class "UIBattleFame"
UIBattleFame.m_compsDes = "Says@Text"
