-- What stands over things in the world: the life of those that were hit, the one aimed at, names, and gold that was won.

class("UIBattleHpWindow", Window)
UIBattleHpWindow.m_compsDes = "Marks@RectTransform"

-- While a show hides it, it hears nothing: who has come or gone meanwhile?
function UIBattleHpWindow:OnEnable()
  self.names = self.names or {}
  for seat in pairs(self.names) do self:removePlayer(seat) end
  for _, hunter in pairs(Client.GamePlayerManager.Get():GetAllMainCharacters()) do
    if hunter.m_bInit or Client.LevelStartor.Get().domain == Client.LevelStartor.EDomain.TeamUpGuide then self:initPlayer(hunter) end
  end
end

function UIBattleHpWindow:OnDisable() end

local function over(widget, thing, height)
  local follow = widget.gameObject:GetComponent(Client.KeepUIPosWith3DGameObject) or widget.gameObject:AddComponent(Client.KeepUIPosWith3DGameObject)
  -- The battle's own camera: a show's would take the mark along when it goes.
  follow.objectCamera, follow.target3DObject, follow.panelRect, follow.offsetY = Client.CameraCtrl.Get().Camera, thing, widget.transform.Parent, height
  return widget
end

function UIBattleHpWindow:New(class)
  return Client.UIManager.Get():LoadWidgetInstanceReturnLuaBehaviour(class, nil, self.m_comps.Marks, self.this.canvas)
end

-- The client asks these, and takes the widgets back itself ----------------------------------------------------------------

function UIBattleHpWindow:CreateMonsterHP(monster)
  local life = self:New(UIBattleLife)
  life.luaTable.monster = monster
  return over(life, monster:GetBodyTransform(), monster.monsterInfo.hpHeight)
end

function UIBattleHpWindow:CreateLockEff(monster)
  if not monster then return nil end
  return over(self:New(UIBattleLock), monster:GetBodyTransform(), monster.monsterInfo.hpHeight + 0.7)
end

-- the battle's messages -------------------------------------------------------------------------------------------------

-- [amount, bet, place, seat, ..., type]: gold appears where something fell. What his own boss or powder brings, its show tells.
function UIBattleHpWindow:goldNumAppear(what)
  local mine = Client.GDUtil.myPlay.m_iTableNumExtra
  local boss = Client.GameMonsterManager.Get():GetBossMonsterByType(what[7])
  if what[3] ~= mine or boss and boss.m_iDeadPos == mine or Client.ZERER_Config.Get().monsterBombInfo:GetMidMultipleBet(what[7]) ~= 0 then return end
  local eye = Engine.Camera.Main
  if IsNil(eye) then return end
  local screen = eye:WorldToScreen(what[2] + Engine.Vector3(0, 2.6, 0))
  local inside, place = self.m_comps.Marks:ScreenToLocal(Engine.Vector2(screen.X, screen.Y), Client.UIManager.UI_CAMERA)
  if inside then UIBattleGold.Rise(self.this, self.m_comps.Marks, place, what[0] * what[1], what[0]) end
end

-- Who has felled what somebody else sees fall.
function UIBattleHpWindow:Credit(seat, monster, gold)
  local table = Client.GDUtil.tableItem.m_ArrSPlayers
  local victor = seat >= 0 and seat < table.Length and table[seat]
  if not victor or seat == Client.GDUtil.myPlay.m_iTableNumExtra then return end
  local fame = over(self:New(UIBattleFame), monster:GetBodyTransform(), monster.monsterInfo.hpHeight * 0.72)
  fame.luaTable.m_comps.Says.text = ("%s放倒了%s +%s"):format(victor.m_strNickName, monster.monsterInfo.monsterName, Client.LuaUtil.GoldToString(gold, 3))
  fame.transform.LocalScale = Engine.Vector3(1, 1, 1) * (monster:IsBoss() and 1 or 0.6)
  self.this:DelayCall(function() Client.UIManager.Get():SetGameObjectFree(fame.gameObject) end, 4.5)
  return true
end

-- Who had no part in a boss sees whose he was: [seat, type, ...].
function UIBattleHpWindow:monsterDead(what)
  local boss = Client.GameMonsterManager.Get():GetBossMonsterByType(what[1])
  if boss and boss.monsterInfo:IsBossMonster() and self:Credit(what[0], boss, (boss.m_iGold + boss.m_deadInfo.iTotalBet) * boss.m_iDeadBet) then
    LocalBattle.Announce("这回没有你的份，下回早点动手", true)
  end
end

-- And whose the bomb is that goes off in a moment: [seat, type, how its show comes, whether it has begun, bet, notice, monster].
function UIBattleHpWindow:KillPerformMonster(what)
  if what[3] == 0 and what[5] then self:Credit(what[0], what[6], what[5].iFishGold) end
end

-- Others at the table have a name over their hats.
function UIBattleHpWindow:initPlayer(hunter)
  local seat = Client.GDUtil.tableItem.m_ArrSPlayers[hunter.m_iPos]
  if hunter.m_iVirtualPos ~= 1 then return end
  self:removePlayer(hunter.m_iPos)              -- he may have a new body, or be the player himself, in somebody else's seat
  if hunter:IsSelf() or not seat then return end
  local name = over(self:New(UIBattleName), hunter:GetBodyTransform(), UIBattleName.HEIGHT)
  name.luaTable:Tell(seat)
  self.names[hunter.m_iPos] = name
  self:showPlayerTitle { [0] = hunter.m_iPos }
end

function UIBattleHpWindow:showPlayerTitle(what)
  local name = self.names[what[0]]
  if name then name.luaTable.m_comps.Title.text = ZERER_GameUdpMediator.TitleOf(what[0]) end
end

-- He uses a skill; the client calls it by way of TriggerTalent.
function UIBattleHpWindow:ShowSkill(seat)
  local name, hunter = self.names[seat], Client.GamePlayerManager.Get():GetCharacterByPos(seat)
  if name and hunter then name.luaTable:Badge(hunter.m_iSkillType) end
end

function UIBattleHpWindow:removePlayer(seat)
  if self.names[seat] then Client.UIManager.Get():SetGameObjectFree(self.names[seat].gameObject) end
  self.names[seat] = nil
end
