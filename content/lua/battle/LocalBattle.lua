-- A battle without a server: what its scripts have in common.

class("LocalBattle", BattleScene)

LocalBattle.HIT, LocalBattle.RESTS, LocalBattle.WALKS, LocalBattle.CHASES, LocalBattle.STRIKES, LocalBattle.FLEES, LocalBattle.BLOW = 6, 161, 162, 164, 165, 166, 177
LocalBattle.TO_STAY = 1000000       -- frames until a monster leaves

function LocalBattle.After(seconds, call) Client.TimerManager.Get():AddEvent(call, seconds, 1, false) end

-- The bow that he begins with. A body without a weapon never comes.
function LocalBattle.GiveWeapon(id)
  Client.ZERER_GlobalData.curEquipWeaponId = id
  local weapon, me = Client.UserWeapon(), Client.GDUtil.myPlayerNode
  weapon.sPropID, weapon.cPropUsed = id, 1
  me.m_userRole.cRoleLevel, me.m_userRole.ucRoleLevel = 1, 1
  me.m_equipmentWeapons:Clear()
  me.m_equipmentWeapons:Add(weapon)
end

-- A monster may do what it proposes. The answer comes a moment later, as a server's would: until then it has rest in mind.
function LocalBattle.Allow(id, sub, wish)
  LocalBattle.After(0.1, function()
    local monster, hunter = Client.GameMonsterManager.Get():GetMonster(id, sub), Client.GamePlayerManager.Get():GetSelfCharacter()
    if not monster or not hunter or monster:IsDeadStatus() then return end
    if wish == LocalBattle.CHASES then monster:DoPursue(hunter)
    elseif wish == LocalBattle.STRIKES then monster:DoAttack(hunter, 0)
    elseif wish == LocalBattle.FLEES then monster:DoEscape() end
  end)
end

-- From its first rest on a monster walks about near its place. It tells nobody when it has arrived, so each walk has its time.
function LocalBattle:Stroll(id, sub, after)
  self.strolling = self.strolling or {}
  if self.strolling[id] and not after then return end
  self.strolling[id] = true
  LocalBattle.After(after or 1 + math.random() * 3, function()
    local monster = Client.GameMonsterManager.Get():GetMonster(id, sub)
    if not monster or monster:IsDeadStatus() or monster:IsBoss() then return end
    self:Stroll(id, sub, 4 + math.random() * 4)
    local home, angle, far = monster.m_vecBirthPos, math.random() * 2 * math.pi, 1.5 + math.random() * 2.5
    monster:DoPatrol(Engine.Vector3(home.X + math.cos(angle) * far, 0, home.Z + math.sin(angle) * far))
  end)
end
