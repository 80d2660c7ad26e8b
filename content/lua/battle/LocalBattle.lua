-- A battle without a server: its script decides what comes, and what monsters may do. A mode says what it sends in by
-- `Begin` and hears of the dead by `IncreaseDeadMonsterAmount`.

class("LocalBattle", BattleScene)

-- Message numbers
LocalBattle.HIT, LocalBattle.BET, LocalBattle.FROZEN, LocalBattle.SKILL = 6, 96, 85, 252
LocalBattle.RESTS, LocalBattle.WALKS, LocalBattle.CHASES, LocalBattle.STRIKES, LocalBattle.FLEES, LocalBattle.BLOW = 161, 162, 164, 165, 166, 177

LocalBattle.TO_STAY = 1000000       -- frames until a monster leaves
LocalBattle.sub = 0                 -- how the mode's server knows its monsters

function LocalBattle:SetupGuideRes(server, main)
  self.server, self.main, self.born, self.strolling, self.goes = server, main, 0, {}, {}
  self:Dress()
  self:Begin(server, main)
  self:Follow()
end

function LocalBattle.After(seconds, call) Client.TimerManager.Get():AddEvent(call, seconds, 1, false) end

-- Who hunts, and with which bow; and their stars.
function LocalBattle.Outfit()
  local hero, bow = Wardrobe.Worn(Wardrobe.HERO), Wardrobe.Worn(Wardrobe.BOW)
  return hero, Wardrobe.Star(Wardrobe.HERO, hero), bow, Wardrobe.Star(Wardrobe.BOW, bow)
end

-- A body without a weapon never comes.
function LocalBattle:Dress()
  local known, me, bow = Client.ZERER_GlobalData, Client.GDUtil.myPlayerNode, Client.UserWeapon()
  me.m_iCurRoleId, me.m_userRole.cRoleLevel, bow.sPropID, me.curEquipWeaponLevel = self.Outfit()
  known.curSelectHeroId, known.curEquipWeaponId = me.m_iCurRoleId, bow.sPropID
  me.m_userRole.ucRoleLevel, bow.cPropUsed = 1, 1                    -- what he can is the mode's business
  me.m_equipmentWeapons:Clear()
  me.m_equipmentWeapons:Add(bow)
end

local function hunter()
  local players = Client.GamePlayerManager.Get()
  return players and players:GetSelfCharacter()
end

local function within(low, value, high) return math.max(low, math.min(value, high)) end

-- In hundredths, as seen from the hunter: what comes, comes into his picture. The shore leaves room for it.
function LocalBattle:Add(type, x, z, hp)
  self.born = self.born + 1
  local me = hunter()
  local here = me and me:GetBodyPos() or Engine.Vector3(0, 0, 0)
  x, z = x + within(-14, here.X, 14) * 100, z + within(-12, here.Z, 16) * 100
  self.server:AddMonster(type, self.born, self.sub, 0, math.floor(x), math.floor(z), hp, hp, self.TO_STAY)
end

local WALKING = Client.ZERER_BaseMonster.MonsterStatusEnum.PATROL

local CROWD = 40                                -- among so many one place is as good as another
local REACH = 4                                 -- so far beyond the shore a place may be drawn
local WIDE = 3                                  -- as most of them are
local TRIES = 24

-- Of some places that `draw` names the one farthest from the hunter and from where all others stand and go; and whether it is
-- worth the walk: it has room enough, or more than where he is.
function LocalBattle:FindRoom(who, draw)
  local monsters = Client.GameMonsterManager.Get().m_lisMonsters
  if monsters.Count > CROWD then return draw(), true end
  local taken, me = {}, hunter()
  local function take(place)
    if place then taken[#taken + 1], taken[#taken + 2] = place.X, place.Z end
  end
  for i = 0, monsters.Count - 1 do
    local it = monsters[i]
    if it ~= who and not it:IsDeadStatus() then
      take(self.goes[it.m_iMainId])
      if it:GetStatus() ~= WALKING then take(it:GetBodyPos()) end
    end
  end
  take(me and me:GetBodyPos())

  local function room(place)
    local x, z, least = place.X, place.Z, math.huge
    for i = 1, #taken, 2 do least = math.min(least, (taken[i] - x) ^ 2 + (taken[i + 1] - z) ^ 2) end
    return least
  end
  local best, most = who:GetBodyPos(), -1
  for _ = 1, TRIES do
    local there, place = Engine.Navigation.Sample(draw(), REACH)
    local far = there and room(place) or -1
    if far > most then best, most = place, far end
  end
  return best, most > WIDE ^ 2 or most > room(who:GetBodyPos())
end

function LocalBattle:Walk(monster, place)
  self.goes[monster.m_iMainId] = place
  monster:DoPatrol(place)
end

-- Who strays finds his game again: what has left his picture comes after him, each to a place of its own before him.
local LOOKS_EVERY, ASIDE, AHEAD, BEHIND, HURRY, SHORE = 2, 13, 14, 3, 2.5, 24

-- By chance between the two, and at least a strip as wide as four before the water.
local function onShore(low, high)
  low, high = within(-SHORE, low, SHORE - 4), within(4 - SHORE, high, SHORE)
  return low + math.random() * (high - low)
end

function LocalBattle:Follow()
  self.After(LOOKS_EVERY, function()
    local field, me = Client.GameMonsterManager.Get(), hunter()
    if not field or self.over then return end
    local here = me and me:GetBodyPos()
    for i = 0, here and field.m_lisMonsters.Count - 1 or -1 do
      local it = field.m_lisMonsters[i]
      local way = it:GetBodyPos() - here
      if not it:IsBoss() and not it:IsDeadStatus() and (math.abs(way.X) > ASIDE or way.Z < -AHEAD or way.Z > BEHIND) then
        it.m_vecBirthPos = self:FindRoom(it, function()
          return Engine.Vector3(onShore(here.X - 10, here.X + 10), 0, onShore(here.Z - 12, here.Z - 4))
        end)
        self:Walk(it, it.m_vecBirthPos)
        if it:GetStatus() == WALKING then
          it:SetMoveSpeed(it:GetMoveSpeed() * HURRY)
          it:Move(it.m_vecBirthPos)
        end
      end
    end
    self:Follow()
  end)
end

function LocalBattle.Hint(text)
  if Windows.IsShown(UIBattleWindow) then Windows.Get(UIBattleWindow):ShowHint(text) end
end

-- One line about what comes, long enough to read it in a fight: while a show has the picture its time stands still. The newest
-- line wins, but not over one that matters.
local SEEN, EACH, MATTERS = 5, 0.5, 15        -- seconds: of a line, between two looks at it, and how long one that matters may wait
local said, quiet = 0, 0

local function tell(text, mine, left, stands)
  if said ~= mine then return end
  local battle = Client.GameManager.Get()
  local seen = left > 0 and not (battle and battle.isMonsterPerforming or Client.ZERER_GlobalData.isBossPerform)
  if seen ~= stands then LocalBattle.Hint(seen and text or nil) end
  if left <= 0 then quiet = 0
  else LocalBattle.After(EACH, function() tell(text, mine, seen and left - EACH or left, seen) end) end
end

-- Whether it is told at all.
function LocalBattle.Announce(text, matters)
  if Engine.Time.Game < quiet and not matters then return false end
  said, quiet = said + 1, matters and Engine.Time.Game + MATTERS or 0
  tell(text, said, SEEN)
  return true
end

function LocalBattle.IsSpeaking() return Windows.Get(UIBattleWindow).m_comps.Hint.gameObject.ActiveSelf end

-- What the last battle had to say is over.
function LocalBattle.Hush() said, quiet = said + 1, 0 end

local function somebody(falls)
  local monsters = Client.GameMonsterManager.Get().m_lisMonsters
  for i = 0, monsters.Count - 1 do
    if monsters[i]:IsDeadStatus() == falls then return true end
  end
  return false
end

function LocalBattle.SomebodyStands() return somebody(false) end

-- After so many seconds, and not before the last show has given the picture back and what was in the chests is counted.
function LocalBattle:WhenQuiet(seconds, call)
  self.After(seconds, function()
    local battle = Client.GameManager.Get()
    if not battle then return end
    -- What a monster kept aboard is counted when it has fallen.
    if battle.isMonsterPerforming or somebody(true) or UIBattlePrizeWindow.IsCounting() then self:WhenQuiet(0.5, call) else call() end
  end)
end

-- The show of a boss that has just fallen.
function LocalBattle.ShowDeath(type)
  Client.BattleLink.Tell("bossDeathImpactCount", Engine.Make.Array("object", { 6, type }))
end

function LocalBattle.Close(title, text, button, leave)
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageOneButton(text, button, leave, title)
end

-- Monsters that explode ------------------------------------------------------------------------------------------------

local EXPLODES, SUFFERS, FOLLOWS = 68, 241, 242
local BANGS = { [3100] = 3, [3081] = 3 }        -- others go off at once

-- How often it will, and what each pays. It has to know before it dies, so every hit says it.
function LocalBattle:LightFuse(monster)
  local bangs, me = BANGS[monster.m_iType] or 1, Client.GDUtil.myPlayerNode
  local gold, shares = monster.m_iGold * me:GetMyBet(), {}
  for i = 1, 16 do shares[i] = i <= bangs and gold // bangs or 0 end
  shares[1] = shares[1] + gold % bangs
  local notice = string.pack("<BBBBBxxxI4I4I4", 252, 1, me.m_iTableNumExtra, monster.m_iSubId, 3, gold, monster.m_iMainId, bangs) .. string.rep("\0", 28)
  for i = 1, 16 do notice = notice .. string.pack("<I4", shares[i]) end
  self:Hear(252, notice .. string.pack("<I4", gold))
end

function LocalBattle:Hear(type, bytes) self.server:HandleNetMsg(type, bytes, #bytes, "") end

-- Whoever stood near falls, but for a boss.
function LocalBattle:Explode(list)
  local me, victims, fallen = Client.GDUtil.myPlayerNode, "", {}
  for i = 1, list.Count - 1 do
    local it = list[i]
    local monster = Client.GameMonsterManager.Get():GetMonster(it.iFishMainID, it.cFishSubID)
    if monster and not monster:IsDeadStatus() and not monster:IsBoss() and monster.monsterInfo.isBombMonster == 0 then
      fallen[#fallen + 1] = monster.m_iType
      victims = victims .. string.pack("<I2BxI4I4xxxxxxxx", monster.m_iType, monster.m_iSubId, monster.m_iMainId, monster.m_iGold * me:GetMyBet())
    end
  end
  self:Hear(EXPLODES, string.pack("<BBBxxxxxI4xxxxI4xxxxxxxx", EXPLODES, #fallen, me.m_iTableNumExtra, me:GetMyBet(), list[0].iMainID) .. victims)
  for _, type in ipairs(fallen) do self:IncreaseDeadMonsterAmount(type, 1) end
end

-- What the battle asks of its server ----------------------------------------------------------------------------------

function LocalBattle:HandleInterceptObjListMsg(list, type)
  local what = type == self.SKILL and list[0].cSubMsgType
  if what == EXPLODES then return self:Explode(list) end
  if what == SUFFERS or what == FOLLOWS then return self:Hear(type, Client.XConvert.Join(list)) end       -- all see it, he too
  if type ~= self.HIT then return end
  self:Price(list)
  self.server:ShotMonster(list, type)
end

-- What each will pay, should it die. Who explodes says so himself, and pays by that.
function LocalBattle:Price(list)
  for i = 1, list.Count - 1 do
    local monster = Client.GameMonsterManager.Get():GetMonster(list[i].iFishMainID, list[i].cFishSubID)
    local explodes = monster and monster.monsterInfo.isBombMonster == 1
    if explodes then self:LightFuse(monster) end
    list[i].iRewardGold = explodes and 0 or Client.ZERER_GlobalData.GetMonsterGoldNum(list[i].sFishType) * Client.GDUtil.myPlayerNode:GetMyBet()
  end
end

function LocalBattle:HandleInterceptObjMsg(record, type)
  if type == self.BLOW then self.server:OnRecvInterceptRPGUnionMsg(record, type)
  elseif type == self.RESTS or type == self.WALKS then self:Stroll(record.iMainID)
  elseif type == self.CHASES or type == self.STRIKES or type == self.FLEES then self:Allow(record.iMainID, type)
  elseif type == self.BET then
    local me = Client.GDUtil.myPlayerNode
    me:SetPlayerCurBetValue(record.cBetValue)
    me.m_bAlreadyChangeBetReq = false
  end
end

local function find(id, sub)
  local monster = Client.GameMonsterManager.Get():GetMonster(id, sub)
  return monster and not monster:IsDeadStatus() and monster or nil
end

-- A monster may do what it proposes. The answer comes a moment later, as a server's would: until then it has rest in mind.
function LocalBattle:Allow(id, wish)
  self.After(0.1, function()
    local monster, me = find(id, self.sub), hunter()
    if not monster or not me then return end
    if wish == self.CHASES then monster:DoPursue(me)
    elseif wish == self.STRIKES then monster:DoAttack(me, 0)
    elseif wish == self.FLEES then monster:DoEscape() end
  end)
end

-- From its first rest on a monster walks about near its place. It tells nobody when it has arrived, so each walk has its time.
function LocalBattle:Stroll(id, after)
  if self.strolling[id] and not after then return end
  self.strolling[id] = true
  self.After(after or 1 + math.random() * 3, function()
    local monster = find(id, self.sub)
    if not monster or monster:IsBoss() then return end
    self:Stroll(id, 4 + math.random() * 4)
    local home = monster.m_vecBirthPos
    local place, better = self:FindRoom(monster, function()
      local angle, far = math.random() * 2 * math.pi, 1.5 + math.random() * 2.5
      return Engine.Vector3(home.X + math.cos(angle) * far, 0, home.Z + math.sin(angle) * far)
    end)
    if better and monster:GetStatus() ~= WALKING then self:Walk(monster, place) end
  end)
end
