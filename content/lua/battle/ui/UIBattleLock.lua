-- A mark over the one that is aimed at.

class "UIBattleLock"
