-- The tutorial with three others, whom nobody plays. The beach and its game are those of the first.

class("TeamUpGuideGameLevelStartor", GuideGameMainLevelStartor)

local GOLD = 1000
local ORDINARY, CHEST, BOSS = 0, 1, 2
local TYPES = { [ORDINARY] = 3025, [CHEST] = 3805, [BOSS] = 3403 }
local PLACES = {
  [ORDINARY] = { { -450, -650 }, { 400, -750 }, { -850, -1050 }, { 800, -1150 } },
  [CHEST] = { { 0, -900 } },
  [BOSS] = { { 0, -1400 } },
}

function TeamUpGuideGameLevelStartor:Begin(server, main)
  Client.ZERER_GlobalData.isTeamUpGuide = true
  main.guideMonsterType = Engine.Make.Array("int", { TYPES[ORDINARY], TYPES[CHEST], TYPES[BOSS] })
  main.guideMonsterIndexDic = Engine.Make.Map("int", "int", { [TYPES[ORDINARY]] = ORDINARY, [TYPES[CHEST]] = CHEST, [TYPES[BOSS]] = BOSS })
  main.guideMonsterBlood = Engine.Make.Array("int", { 900, 1200, 4000 })
  server:AddSinglePlayer()
  local me = Client.GDUtil.myPlayerNode
  me:SetPlayerCurBetValue(math.max(1, me:GetMyBet()))
  if me:GetCurGoldNum() < GOLD then me:SetCurGoldNum(GOLD) end
  for seat = 1, 3 do self:Seat(seat) end
  self.OpenPanels()
  for i = 0, main.guideMonsterAmount[ORDINARY] - 1 do self:Send(ORDINARY, i) end
end

-- The others begin beside him, and shoot at what is near.
function TeamUpGuideGameLevelStartor:Seat(seat)
  self.server:AddBotPlayer(seat)
  local place = self.main.botPlayerPos[seat - 1]
  self.After(1, function()
    local robot = Client.GamePlayerManager.Get():GetCharacterByPos(seat)
    if robot then robot:SetPos(Engine.Vector3(place.X, 0, place.Y)) end
    self:Shoot(seat)
  end)
end

function TeamUpGuideGameLevelStartor:Shoot(seat)
  self.After(1 + math.random(), function()
    local robot = Client.GamePlayerManager.Get():GetCharacterByPos(seat)
    if not robot or self.over then return end
    if not robot.attackTarget then robot:SearchAimAutoFight() end
    self:Shoot(seat)
  end)
end

function TeamUpGuideGameLevelStartor:Send(kind, place, hp)
  local at = PLACES[kind][place + 1]
  self:Add(TYPES[kind], at[1], at[2], hp or self.main.guideMonsterBlood[kind])
end

TeamUpGuideGameLevelStartor.BossDie = GuideGameMainLevelStartor.LeaveGuideLevel

function TeamUpGuideGameLevelStartor:End()
  Client.ZERER_GlobalData.isTeamUpGuide = false
  self.Close("并肩作战", "四张弓比一张快。\n出海以后，你身边总有别的猎手。", "回到大厅", function() Client.ResLoader.LoadLobby() end)
end
