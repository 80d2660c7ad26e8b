-- What the player has and does in a hunt. It hears the battle's messages by functions of their names.

class("UIBattleWindow", Window)
UIBattleWindow.m_compsDes = "PlayerName@Text, Life@RectTransform, Gold@Text, GoldIcon@RectTransform, Gems@Text, Settings@Image, Back@Image, " ..
  "Bet@RectTransform, Less@Image, More@Image, Value@Text, Auto@Image, Wound@RectTransform, Hint@RectTransform, HintText@Text, " ..
  "Energy@RectTransform, EnergyLeft@RectTransform, Badge@Image, Level@Text, Lessons@Image, Learnt@RectTransform"

local COUNTS = 0.5                    -- seconds from the old gold to the new
local SETTLES, OF_A_BOSS = 0.2, 1.5   -- and before that: by then a show has begun, if there is one
local HINT_RIM, SKILLS_REACH = 36, 490
local ON, OFF = Engine.Color.Parse("#ff7a62"), Engine.Color.Parse("#3a8b95")
-- Gold of a kill stays hidden until its coins fly; that of a bomb monster until its show has counted it.
local HELD_BACK, HELD_BY_SHOW = "KillMonster", "performMonsterPendingGold"

function UIBattleWindow:OnEnable()
  local name = Client.ZERER_GlobalData.nickname
  self.m_comps.PlayerName.text = name ~= "" and name or "无名猎手"
  self.shown, self.gold, self.life, self.bet, self.auto, self.swell = nil, nil, nil, nil, nil, 0
  self.had, self.flying, self.coins, self.pressed, self.learnt, self.holdsFire = nil, {}, false, false, nil, false
  local isAtTable = ZERER_HttpMediator.IsAtTable()
  for _, part in ipairs { "Badge", "Lessons" } do self.m_comps[part].gameObject:SetActive(isAtTable) end
  for _, change in ipairs(isAtTable and {} or { "Less", "More" }) do self.m_comps[change].gameObject:SetActive(false) end      -- elsewhere there is one bet
end

function UIBattleWindow:OnDisable() self:Outline(nil) end

-- Every frame: writes only what has changed.
function UIBattleWindow:Update()
  local me, comps = Client.GDUtil.myPlayerNode, self.m_comps
  if not me then return end
  self:HoldFire(me)
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  self.isHere = hunter ~= nil                                        -- until then he is told what he has, and has won nothing
  local shows = Client.GameManager.Get().isMonsterPerforming
  if shows ~= self.shows then self:MakeRoom(shows) end
  local paysWithEnergy = Client.GDUtil.globalParams:IsPowerRoom()
  self:CountGold(self:GoldThatHasArrived(paysWithEnergy and me:GetUIEnergyCount() or me:GetUIGoldCount()))

  local gems, bet, auto = me:GetCurGemNum(), me:GetMyBet(), me:bAutoFire()
  if gems ~= self.gems then
    self.gems = gems
    self:WriteAmount(comps.Gems, Client.LuaUtil.GoldToString(gems, 3))
  end
  if bet ~= self.bet then
    if self.bet and self.isHere then Sound.Play(bet > self.bet and "sound_ui_bet_up" or "sound_ui_bet_down") end
    self.bet, comps.Value.text = bet, Client.LuaUtil.GoldToString(bet, 3)
  end
  if auto ~= self.auto then
    self.auto = auto
    comps.Auto.color = auto and ON or OFF
  end

  if me.m_iCurExpValue ~= self.learnt or me.m_iCurExpLevel ~= self.level then
    self.learnt, self.level = me.m_iCurExpValue, me.m_iCurExpLevel
    local needs = Client.ZERER_Config.Get().levelUpInfo:GetLevelUpExp(self.level)
    comps.Level.text = tostring(self.level)
    comps.Learnt.anchorMax = Engine.Vector2(math.min(1, self.learnt / math.max(1, needs)), 1)
  end

  local life = hunter and hunter.m_iMaxHp > 0 and hunter.m_iNowHp / hunter.m_iMaxHp or 1
  if life ~= self.life then
    self.life = life
    comps.Life.anchorMax = Engine.Vector2(life, 1)
  end
  self:Outline(hunter and hunter.attackTarget)
end

-- Whom he shoots at has a line around it, and nobody else. A boss can't be mistaken.
function UIBattleWindow:Outline(aim)
  if aim and aim:IsBoss() then aim = nil end
  if aim == self.aim then return end
  if self.aim then self.aim:SetVisibleEffSelect(false) end
  if aim then aim:SetVisibleEffSelect(true) end
  self.aim = aim
end

-- Who reads prices, settings or a question spends no arrows meanwhile. Pot, draw and ranks he watches filling.
function UIBattleWindow.LooksAway() return Windows.IsShown(UIShopWindow) or Windows.IsShown(UICommonSettingWindow) or Windows.IsShown(UIAlertWindow) end

function UIBattleWindow:HoldFire(me)
  local looksAway = self.LooksAway()
  if looksAway and me.m_bAutoFight then
    self.holdsFire = true
    self:OnAuto()
  elseif self.holdsFire and not looksAway and not self.shows then
    self.holdsFire = false
    if not me.m_bAutoFight then self:OnAuto() end
  end
end

-- While a show has the picture, what he could press steps aside.
function UIBattleWindow:MakeRoom(shows)
  self.shows = shows
  local groups = { self.m_comps.Bet, self.m_comps.Auto }
  for _, name in ipairs { "UIBattleSkillWindow", "UIBattleBeltWindow", "UIBattlePrizeBar", "UIBattleMatchWindow" } do
    if Windows.IsShown(_G[name]) then groups[#groups + 1] = Windows.Get(_G[name]) end
  end
  for _, group in ipairs(groups) do
    local looks = group.gameObject:GetComponent(Engine.CanvasGroup)
    looks.alpha, looks.blocksRaycasts = shows and 0 or 1, not shows
  end
end

-- What he does not see as his yet: coins that still fly, until the first of them has come; what wheels count, a hand holds or a
-- show tells, until that is over. Either may begin a moment after the gold has come.
function UIBattleWindow:GoldThatHasArrived(gold)
  local drops, flying, now = Client.GamePropManager.Get(), self.flying, Engine.Time.Game
  if self.had and gold > self.had and self.isHere then
    flying[#flying + 1] = { gold = gold - self.had, heap = self.coins and drops and drops.ownGoldThrown or 0, from = now + (self.fallen and OF_A_BOSS or SETTLES) }
    self.fallen = false
  end
  self.coins, self.had = false, gold
  if flying[1] then
    local told = not self.shows and not UIBattlePrizeWindow.IsTurning() and not UIPotWindow.IsReaching()
    while flying[1] and told and now > flying[1].from and (not drops or flying[1].heap <= drops.ownGoldCome) do table.remove(flying, 1) end
    for _, coins in ipairs(flying) do gold = gold - coins.gold end
  end
  return math.max(0, gold)                                           -- he may spend them while they fly
end

-- Less is shown at once; more is counted up, and the coin swells with it.
function UIBattleWindow:CountGold(gold)
  if gold ~= self.gold then
    self.from, self.began = self.isHere and self.shown or gold, Engine.Time.Game
    if self.isHere and self.gold and gold > self.gold then
      self.swell = 0.2
      Sound.Play("sound_ui_count")
    end
    self.gold = gold
  end
  local share = math.min(1, (Engine.Time.Game - self.began) / COUNTS)
  local shown = gold < self.from and gold or math.floor(self.from + (gold - self.from) * share)
  if shown ~= self.shown then
    self.shown = shown
    self:WriteAmount(self.m_comps.Gold, Client.LuaUtil.GoldToString(shown, 3))
  end
  if self.swell > 0 then
    self.swell = math.max(0, self.swell - Engine.Time.Delta)
    self.m_comps.GoldIcon.LocalScale = Engine.Vector3(1, 1, 1) * (1 + 0.15 * math.sin(self.swell / 0.2 * math.pi))
  end
end

-- the battle's messages -------------------------------------------------------------------------------------------------

local function isMine(seat) return seat == Client.GDUtil.myPlay.m_iTableNumExtra end

-- His coins fly: the gold that was held back may be counted.
function UIBattleWindow:addUIMoney(info)
  if not isMine(info.iPos) or info.iMonsterType == 0 then return end       -- 0: a refused shot, given back
  local me = Client.GDUtil.myPlayerNode
  local kind = Client.ZERER_Config.Get().monsterInfo:FindMonsterInfo(info.iMonsterType)
  self.fallen = kind ~= nil and kind:IsBossMonster()
  self.coins = not self.fallen                                       -- a boss's have arrived by now
  local why = kind and kind.isBombMonster == 1 and HELD_BY_SHOW or HELD_BACK
  local held, energy = me:FindPendingGoldInfo(why), me:FindPendingEnergyInfo(why)
  if held then me:CancelPendingGold(held.goldCount, why) end
  if energy then me:CancelPendingEnergy(energy.energyCount, why) end
end

-- At the table: who has just come ashore. The first seconds are the best.
local ARRIVALS = {
  [3403] = "海水退了……灯塔在动！点它，射中就有份",
  [3068] = "海底裂开了……九个头！点它，射中就有份",
  [3091] = "独角螺！难得一见",
  [3092] = "盗宝蟹上岸了，它待不久",
  [3094] = "飞艇鳐满载而来",
  [3805] = "宝箱自己走来了",
  [3100] = "火药桶蟹混进来了：等它身边热闹",
  [3083] = "漩涡螺上岸了：离得近的都跑不掉",
  [3081] = "有个影子一闪……忍者蟹！",
  [3082] = "军火商开张了",
  [3005] = "冰晶螺来了：留着它，等贵客走近",
}

local GLACIER, ON_ICE = 86, {
  [3403] = "冰面裂开了……灯塔在动！点它，射中就有份",
  [3068] = "冰面裂开了……九个头！点它，射中就有份",
}

function UIBattleWindow:createMonster(what)
  if what[0]:IsBoss() then Windows.Show(UIBattleBossWindow):Follow(what[0]) end
  local level = Client.LevelStartor
  if level.Get().domain ~= level.EDomain.Battle or what[1] ~= Client.EMonsterInitStatus.Appear then return end
  local arrival = Client.LorqRpgConnect.ROOM_TYPE == GLACIER and ON_ICE[what[0].m_iType] or ARRIVALS[what[0].m_iType]
  if arrival then
    local isBack = what[0]:IsBoss() and what[0].m_iNowHp < what[0].m_iMaxHp
    LocalBattle.Announce(isBack and "它回来了，伤还没好！" or arrival, what[0]:IsBoss())
    if not what[0]:IsBoss() then Sound.Play("sound_ui_guest") end                      -- a boss has a voice
    self.meetsAgain = math.max(self.meetsAgain or 0, Engine.Time.Game + 6)         -- no crab talks over it
  else self:Meet(what[0].monsterInfo) end
end

-- A boss has waited long enough: [type, ...]. What was torn out of it is not lost.
function UIBattleWindow:monsterExit(what)
  local boss = Client.GameMonsterManager.Get():GetBossMonsterByType(what[0])
  if boss and boss.m_iNowHp < boss.m_iMaxHp then LocalBattle.Announce("它退回海里了，带着伤", true) end
end

-- The first time that he meets an animal he hears what it is like; several at once wait for another day.
function UIBattleWindow:Meet(kind)
  local says = kind.describe.variables
  local key, now = "met_" .. kind.monsterType .. "_" .. Client.ZERER_GlobalData.m_iUserId, Engine.Time.Game
  if says.Count == 0 or says[0].content == "" or now < (self.meetsAgain or 0) or Client.PlayerPrefsUtil.GetBool(key) then return end
  if not LocalBattle.Announce(kind.monsterName .. "：" .. says[0].content) then return end
  self.meetsAgain = now + 20
  Client.PlayerPrefsUtil.SetBool(key, true)
end

-- The server calls out to everybody.
function UIBattleWindow:bullMessage(notice) LocalBattle.Announce(notice.szBullContent, true) end

function UIBattleWindow:playerOnHurt(what)
  if not isMine(what[0]) then return end
  Sound.Play("sound_own_wound")
  if what[1] <= 0 then LocalBattle.Announce("你倒下了，歇一会儿再站起来", true) end
  local wound = self.m_comps.Wound.gameObject
  wound:SetActive(false)
  wound:SetActive(true)
end

-- His companion has scented something: it leaps at whom he hunts.
function UIBattleWindow:petPassiveSkill()
  local LEAP, HITS = 3, 10
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  local pet = hunter and not Client.GDUtil.globalParams:IsMatchRoom() and hunter.m_followPet
  if pet then pet:UseWeaponFuncBomb(LEAP, HITS * Client.GDUtil.myPlayerNode:GetMyBet()) end
end

-- A great catch makes a giant of him, for a while; it shows when he has grown.
function UIBattleWindow:setHBREnergy(notice)
  self.energy = notice.uiEnergyFull
  self:hbrEnergyUpdate(notice)
end

function UIBattleWindow:showHBREnergy(notice)
  if not self.energy then self:setHBREnergy(notice) end
  self.m_comps.Energy.gameObject:SetActive(true)
  LocalBattle.Announce("巨人之力！现在箭箭都更狠")
end

function UIBattleWindow:hbrEnergyUpdate(notice)
  if self.energy then self.m_comps.EnergyLeft.anchorMax = Engine.Vector2(notice.uiEnergy / self.energy, 1) end
end

function UIBattleWindow:hideHBREnergy()
  self.energy = nil
  self.m_comps.Energy.gameObject:SetActive(false)
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  if hunter then hunter:RemoveHBREffect() end                       -- the client sees to the others
end

function UIBattleWindow:playerLevelUp(what)
  if not isMine(what[0]) then return end
  local me, gifts = Client.GDUtil.myPlayerNode, {}
  for level = 0, what[1].Count - 1 do
    for i = 0, what[1][level].Count - 1 do
      local prop, count = what[1][level][i][0], what[1][level][i][1]
      if count > 0 then table.insert(gifts, { prop, count }) end
    end
  end
  Gifts.Keep(gifts)
  Sound.Play("sound_ui_level_up")
  LocalBattle.Announce("升到 " .. me.m_iCurExpLevel .. " 级！" .. Gifts.SayAll(gifts) .. Places.Opened(me.m_iCurExpLevel - what[1].Count, me.m_iCurExpLevel), true)
end

-- The client asks these -------------------------------------------------------------------------------------------------

-- The first press on a monster: he has understood what to do. Later hints stay until they are done.
function UIBattleWindow:OnAutoBaseAtk()
  if not self.pressed then self:ShowHint(nil) end
  self.pressed = true
  BattleScene.Learn(BattleScene.SHOOTS)
end

-- Gold that bursts out of a show, somewhere on the interface.
function UIBattleWindow:ShowGoldAppearUIPosEfx(gold, place, level, bet)
  if Windows.IsShown(UIBattleBombWindow) then Windows.Get(UIBattleBombWindow):GoldAt(place, gold * math.max(1, bet)) end
end

-- One line that says what to do; none takes it away.
function UIBattleWindow:ShowHint(text)
  self.m_comps.Hint.gameObject:SetActive(text ~= nil)
  if not text then return end
  self.m_comps.HintText.text = text
  self:PlaceHint()
end

-- Before a boss the hunter stands low in the picture, and the line above both.
function UIBattleWindow:RaiseHint(high)
  local line, edge = self.m_comps.Hint, high and 1 or 0
  line.anchorMin, line.anchorMax, line.pivot = Engine.Vector2(0.5, edge), Engine.Vector2(0.5, edge), Engine.Vector2(0.5, edge)
  self.hintIsHigh = high
  self:PlaceHint()
end

-- On a narrow screen a long line makes room for the skills. The panel itself has no size before its first frame.
function UIBattleWindow:PlaceHint()
  local display = Engine.World.Current.Display
  local unit = self.gameObject:GetComponent(Engine.CanvasScaler):ScaleFor(Engine.Vector2(display.Width, display.Height))
  local half, free = self.m_comps.HintText.preferredWidth / 2 + HINT_RIM, display.Width / unit / 2 - SKILLS_REACH
  self.m_comps.Hint.anchoredPosition = self.hintIsHigh and Engine.Vector2(0, -128) or Engine.Vector2(math.min(0, free - half), 136)
end

-- what he presses -------------------------------------------------------------------------------------------------------

-- A long press asks whom he likes best.
function UIBattleWindow:Init()
  LocalBattle.Hush()
  self:HearPresses(self.m_comps.Auto.gameObject, function() self:OnAuto() end, function()
    if Windows.IsShown(UIAimWindow) then Windows.Hide(UIAimWindow) else Windows.Show(UIAimWindow) end
  end)
end

function UIBattleWindow:OnAuto()
  local me = Client.GDUtil.myPlayerNode
  BattleScene.Learn(BattleScene.SHOOTS)
  me.m_bAutoFight = not me.m_bAutoFight
  me.m_bHighAutoFight = me.m_bAutoFight and #me.m_lisTargetMonsterId > 0          -- or he would shoot on
end

local function changeBet(next, atTheEnd)
  local me, bets = Client.GDUtil.myPlayerNode, Client.ZERER_Config.Get().betInfo
  local now = me:GetMyBet()
  local wanted = next(bets, now)
  if wanted == now or wanted > me:GetPlayerCurMaxBetValue() then Client.LuaGlobalFunc.ShowTip(atTheEnd)
  else me:ChangeBetReq(wanted) end
end

function UIBattleWindow:OnLess() changeBet(function(bets, now) return bets:GetDecreasedBet(now) end, "已经是最低了") end
function UIBattleWindow:OnMore() changeBet(function(bets, now) return bets:GetIncreasedBet(now) end, "已经是最高了") end
function UIBattleWindow:OnSettings() Windows.Show(UICommonSettingWindow) end

function UIBattleWindow:OnBack()
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageTwoButton("现在离开猎场吗？", "离开", BattleScene.Leave, "留下")
end
