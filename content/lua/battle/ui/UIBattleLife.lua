-- The bar over a monster that was hit.

class "UIBattleLife"
UIBattleLife.m_compsDes = "Life@RectTransform"

local LEAST = 0.08          -- is seen as long as it lives

function UIBattleLife:Update()
  local monster = self.monster
  local life = monster and monster.m_iMaxHp > 0 and monster.m_iNowHp / monster.m_iMaxHp or 1
  life = life > 0 and math.max(LEAST, life) or 0
  if life ~= self.life then self.life, self.m_comps.Life.anchorMax = life, Engine.Vector2(life, 1) end
  if life == 0 then self.gameObject:SetActive(false) end
end
