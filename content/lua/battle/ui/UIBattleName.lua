-- The name of another hunter, and what people call him.

class "UIBattleName"
UIBattleName.m_compsDes = "PlayerName@Text, Title@Text"

UIBattleName.HEIGHT = 3.2
local OF_A_GIANT = 4.8

function UIBattleName:Tell(seat)
  self.seat, self.isGiant = seat, false
  self.m_comps.PlayerName.text = seat.m_strNickName
end

-- Above his hat, whatever its size.
function UIBattleName:Update()
  local isGiant = self.seat and self.seat.isInHighRateStatus
  if isGiant == self.isGiant then return end
  self.isGiant = isGiant
  self.gameObject:GetComponent(Client.KeepUIPosWith3DGameObject).offsetY = isGiant and OF_A_GIANT or UIBattleName.HEIGHT
end
