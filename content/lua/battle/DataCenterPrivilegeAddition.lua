-- What the player's privileges add, in ten-thousandths.

singleton "DataCenterPrivilegeAddition"

function DataCenterPrivilegeAddition:GetAtkSpeedAddition() return 0 end
