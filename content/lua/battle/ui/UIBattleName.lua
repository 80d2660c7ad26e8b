-- The name of another hunter, and what people call him.

class "UIBattleName"
UIBattleName.m_compsDes = "PlayerName@Text, Title@Text, Skill@Image, Icon@Image"

UIBattleName.HEIGHT = 3.2
local OF_A_GIANT = 4.8
local BADGE, LANDS = 2, 0.2                     -- seconds

function UIBattleName:Tell(seat)
  self.seat, self.isGiant, self.used = seat, false, nil
  self.m_comps.Skill.gameObject:SetActive(false)
  self.m_comps.PlayerName.text = seat.m_strNickName
end

function UIBattleName:Badge(skill)
  Client.ComponentExtension.SetSpriteFromAtlasSync(self.m_comps.Icon, "things_spriteatlas", "skill_" .. skill)
  self.m_comps.Skill.gameObject:SetActive(true)
  self.used = Engine.Time.Game
end

-- Above his hat, whatever its size.
function UIBattleName:Update()
  if self.used then
    local past, badge = Engine.Time.Game - self.used, self.m_comps.Skill
    badge.transform.LocalScale = Engine.Vector3(1, 1, 1) * (past < LANDS and 1.6 - 0.6 * past / LANDS or 1)
    if past > BADGE then
      badge.gameObject:SetActive(false)
      self.used = nil
    end
  end
  local isGiant = self.seat and self.seat.isInHighRateStatus
  if isGiant == self.isGiant then return end
  self.isGiant = isGiant
  self.gameObject:GetComponent(Client.KeepUIPosWith3DGameObject).offsetY = isGiant and OF_A_GIANT or UIBattleName.HEIGHT
end
