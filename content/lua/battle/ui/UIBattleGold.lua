-- A number of gold that rises and fades. The more bets it is worth, the larger it stands there.

class "UIBattleGold"
UIBattleGold.m_compsDes = "Gold@Text"

local LASTS = 1.02

function UIBattleGold.Rise(panel, parent, place, gold, bets)
  local windows = Client.UIManager.Get()
  local number = windows:LoadWidgetInstanceReturnLuaBehaviour(UIBattleGold, nil, parent, panel.canvas)
  local size = math.max(1, math.min(2, 1 + 0.6 * math.log((bets or 1) / 8, 10)))
  number.transform.anchoredPosition, number.transform.LocalScale = place, Engine.Vector3(size, size, 1)
  number.luaTable.m_comps.Gold.text = "+" .. Client.LuaUtil.GoldToString(gold, 3)
  panel:DelayCall(function() windows:SetGameObjectFree(number.gameObject) end, LASTS)
end
