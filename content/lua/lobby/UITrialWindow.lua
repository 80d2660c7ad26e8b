-- Hunts that are played without a server.

class("UITrialWindow", Window)
UITrialWindow.m_compsDes = "Close@Image, Team@Image, Boss@Image, Hero@Image, Free@Text"

function UITrialWindow:Init()
  self.trials, self.kinds = {}, {}
  for i, name in ipairs { "Team", "Boss", "Hero" } do
    local cell = new(Cell, self.m_comps[name].gameObject)
    self.trials[i], self.kinds[i] = cell, cell.Label.text
  end
end

function UITrialWindow:OnEnable()
  Window.OnEnable(self)
  self:Refresh()
end

-- What awaits him there today, and what the first win of the day brings.
function UITrialWindow:Refresh()
  local stages = { TeamUpGuideGameLevelStartor.STAGE, ChallengeBossLevelStartor.NextStage(), RoleExperienceLevelStartor.STAGE }
  for i, cell in ipairs(self.trials) do
    local stage = Client.ZERER_Config.Get().bossChallenge:Find(stages[i])
    cell.Label.text, cell.Says.text = self.kinds[i] .. "  <color=#f2b84b>" .. stage.titleNote .. "</color>", stage.note
    if i == 2 then self:ShowThing(cell.Icon, "monster_" .. stage.mainMonster) end
    local prop, count, isPaid = Season.Thanks(i)
    cell.Thanks.gameObject:SetActive(prop ~= nil)
    if prop then
      self:ShowProp(cell["Thanks/Icon"], prop)
      cell["Thanks/Count"].text = isPaid and "明天再来" or "×" .. Client.LuaUtil.GoldToString(count, 3)
      cell["Thanks/Had"].gameObject:SetActive(isPaid)
    end
  end
  self.m_comps.Free.text = Season.Thanks(1) and "练手的金币不算数；每天头一次打赢，谢礼归你" or "练手的金币，不花自己的"
end

local function go(scene, domain)
  Client.ZERER_GlobalData.newPlayerScenes = 84
  Client.LorqRpgConnect.ROOM_TYPE = 84
  Client.ResLoader.LoadSceneWithLoading(scene, domain)
end

function UITrialWindow:OnTeam() go("ZERER_TeamUpGuide", Client.LevelStartor.EDomain.TeamUpGuide) end
function UITrialWindow:OnBoss() go("ZERER_ChallengeBoss", Client.LevelStartor.EDomain.ChallengeBoss) end
function UITrialWindow:OnHero() go("ZERER_RoleExperience", Client.LevelStartor.EDomain.RoleExperience) end
