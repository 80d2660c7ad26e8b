-- A number of gold that rises and fades.

class "UIBattleGold"
UIBattleGold.m_compsDes = "Gold@Text"
