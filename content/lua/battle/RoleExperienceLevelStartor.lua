-- A hero to try: he shoots by himself, the player tries his skills.

class("RoleExperienceLevelStartor", ChallengeBossLevelStartor)

function RoleExperienceLevelStartor:Prepare(me)
  ChallengeBossLevelStartor.Prepare(self, me)
  me.m_bAutoFight = true
end

function RoleExperienceLevelStartor:Win()
  self.Close("试炼结束", "这位猎手，你已经认识了。", "回到大厅", function() Client.ResLoader.LoadLobby() end)
end
