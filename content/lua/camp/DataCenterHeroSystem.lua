-- How far a hunter's skills have come: every second star of his makes them stronger.

singleton "DataCenterHeroSystem"

function DataCenterHeroSystem:FindSkillLevel(skill)
  local me = Client.GDUtil.myPlayerNode
  return (math.max(1, me.m_userRole.ucRoleLevel) + 1) // 2
end
