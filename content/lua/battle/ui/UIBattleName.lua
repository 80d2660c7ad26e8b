-- The name of another hunter.

class "UIBattleName"
UIBattleName.m_compsDes = "PlayerName@Text, Title@Text"
