-- The heroes that the player has, and how far their skills have come.

singleton "DataCenterHeroSystem"

function DataCenterHeroSystem:FindSkillLevel(skill) return 1 end
