-- Hunts that are played without a server.

class("UITrialWindow", Window)
UITrialWindow.m_compsDes = "Close@Image, Team@Image, Boss@Image, Hero@Image"

-- What awaits him there today.
function UITrialWindow:OnEnable()
  Window.OnEnable(self)
  local boss, next = new(Cell, self.m_comps.Boss.gameObject), ChallengeBossLevelStartor.NextStage()
  for _, stage in pairs(Client.ZERER_Config.Get().bossChallenge.values) do
    if stage.id == next then boss.Says.text = stage.note end
  end
end

local function go(scene, domain)
  Client.ZERER_GlobalData.newPlayerScenes = 1
  Client.LorqRpgConnect.ROOM_TYPE = 84
  Client.ResLoader.LoadSceneWithLoading(scene, domain)
end

function UITrialWindow:OnTeam() go("ZERER_TeamUpGuide", Client.LevelStartor.EDomain.TeamUpGuide) end
function UITrialWindow:OnBoss() go("ZERER_ChallengeBoss", Client.LevelStartor.EDomain.ChallengeBoss) end
function UITrialWindow:OnHero() go("ZERER_RoleExperience", Client.LevelStartor.EDomain.RoleExperience) end
