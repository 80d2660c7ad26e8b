-- The battle's messages, for its panels. A panel hears one by having a function of that name: UIBattleWindow:addUIMoney(info).

class "ZERER_GameUdpMediator"

local own = {}

-- Who comes near the hunter is announced, and stays hidden for a moment: the sand stirs there. Where a dread lord lives nobody comes
-- into sight by himself.
local announced
function own.createMonsterTips(content)
  if #content > 1 then content[1]:SetBodyActive(true) else announced = content[0] end
end

-- A boss that has come stays hidden until somebody calls it in.
function own.createMonster(content)
  local monster, seconds = content[0], announced and announced.appearTipTime or 0
  announced = nil
  if monster:IsBoss() then monster:InitAfterAim()
  elseif seconds >= 1 then Client.GameHitEffectManager.Get():PlayEffect("eff_stir_prefab", monster:GetBodyPos(), math.floor(seconds * 60)) end
end

function own.initPlayer(hunter)
  local level = Client.LevelStartor
  if Client.ZERER_GlobalData.isTeamUpGuide then TeamUpGuideGameLevelStartor.TakePlace(hunter)
  elseif level.Get().domain == level.EDomain.ChallengeBoss then ChallengeBossLevelStartor.Arm(hunter) end
end

-- A boss's show begins on a word of ours; the modes without a server say it themselves.
function own.monsterDead(content)
  local level = Client.LevelStartor
  if level.Get().domain == level.EDomain.Battle and Client.ZERER_Config.Get().monsterInfo:IsBossMonster(content[1]) then LocalBattle.ShowDeath(content[1]) end
end

-- The bombs of others: their shows run for them alone. Two kinds bring an effect that all see.
local BLASTS, lying = { [3100] = "eff_others_3100_prefab", [3081] = "eff_others_3081_prefab" }, {}

-- [seat, type, how its show comes, whether it has begun, bet, notice, monster]
function own.KillPerformMonster(what)
  if what[3] == 0 and what[0] ~= Client.GDUtil.myPlay.m_iTableNumExtra and BLASTS[what[1]] then lying[what[6].m_lLocalMonsterId] = { BLASTS[what[1]], what[6]:GetBodyPos() } end
end

-- [which, what it pays, ..., whether it was its last explosion, seat]
function own.bombSettle(what)
  local effect, place = table.unpack(lying[what[0]] or {})
  if not effect then return end
  Client.GameHitEffectManager.Get():PlayEffect(effect, place, 150)
  Client.SoundManager.Get():PlayAudioItem("sound_eff_explosion_2", place, false)
  if what[3] then lying[what[0]] = nil end
end

-- Whom an explosion takes along pays, too, unless a show counts the gold up. At a table the bomb's price is for all of them.
-- [amount, bet, place, seat, ..., who tells of it, ..., type]
local EXPLOSION = 6
function own.goldNumAppear(what)
  if what[5] ~= EXPLOSION or Client.GameManager.Get().isMonsterPerforming or ZERER_HttpMediator.IsAtTable() then return end
  Client.GDUtil.myPlayerNode:AddCurGoldNum(what[0] * what[1], "爆炸")
  ZERER_GameUdpMediator:HandleInsideMsg("addUIMoney", { iPos = what[3], iMonsterType = what[7] })         -- he sees it when the coins come
end

-- Seat, life, and what has changed of it.
function own.playerOnHurt(content)
  local hunter = Client.GamePlayerManager.Get():GetCharacterByPos(content[0])
  hunter.m_iNowHp = content[1]
  if content[1] <= 0 then hunter:PlayDead() end
end

function own.playerHpRecover(content)
  local hunter = Client.GamePlayerManager.Get():GetCharacterByPos(content[0])
  hunter.m_iNowHp = content[1]
  if hunter.isDead then hunter:SetReviveParam() end
end

-- What has fallen and come to him, or that he has enough of it.
function own.tipsFollowPlayer(what) Client.LuaGlobalFunc.ShowTip(what[0]) end

-- By seat, for the names over their hats.
local titles = {}
function own.showPlayerTitle(what) titles[what[0]] = what[1] end
function ZERER_GameUdpMediator.TitleOf(seat)
  local title = Chronicle.Titles()[titles[seat]]
  return title and title.name or ""
end

-- He can't shoot any more, or not like this.
function own.stopAutoFire() Client.GDUtil.myPlayerNode.m_bAutoFight = false end

-- The room's connection may have lasted; it brings this one back.
function own.socketNotLink() ZERER_GameLogicMediator.Reconnect() end

local listeners = {}      -- by message, the names of the panels that hear it

local function listenersOf(message)
  local names = listeners[message]
  if not names then
    names = {}
    for _, panels in ipairs { BattleScene.panels, BattleScene.atTable, BattleScene.atMatch, BattleScene.windows } do
      for _, name in ipairs(panels) do
        if _G[name] and _G[name][message] and not names[name] then names[name], names[#names + 1] = true, name end
      end
    end
    listeners[message] = names
  end
  return names
end

-- Net messages that only the scripts know, by their numbers.
local news = {}

-- The answer to his login.
news[2] = function(bytes)
  if #bytes > 1 and bytes:byte(2) & 3 ~= 0 then ZERER_GameLogicMediator.Arrived() end
end

-- An arrow of his that has reached nothing is free. He hears it once.
local MISSED, missed = "KnowsThatMissesAreFree", false
news[6] = function(bytes)
  if missed or #bytes < 28 or bytes:byte(2) > 0 or bytes:byte(27) ~= 1 or bytes:byte(3) ~= Client.GDUtil.myPlayerNode.m_iTableNumExtra then return end
  missed = true
  if Client.PlayerPrefsUtil.GetBool(MISSED) then return end
  Client.PlayerPrefsUtil.SetBool(MISSED, true)
  LocalBattle.Announce("这一箭落空了：落空的箭不花钱")
end

-- An animal's state: who is slowed walks on like that until he sets out anew.
local SLOWED = 1
news[55] = function(bytes)
  if #bytes < 12 then return end
  local sub, id, what = string.unpack("<BxI4I4", bytes, 3)
  local monster = what >> 25 == SLOWED and Client.GameMonsterManager.Get():GetMonster(id, sub)
  if monster then monster:SetMoveSpeed(monster.monsterInfo.moveSpeed * Client.GDUtil.tableItem.m_fishSpeStatusData:GetSpeed(id, sub)) end
end

-- Relief for somebody who has nothing left to shoot with.
news[70] = function(bytes)
  if #bytes < 8 then return end
  local seat, _, gold = string.unpack("<BBxI4", bytes, 2)
  local me = Client.GDUtil.myPlayerNode
  if seat ~= me.m_iTableNumExtra then return end
  me:AddCurGoldNum(gold, "救济金")
  Client.LuaGlobalFunc.ShowTip("渔村接济了你 " .. gold .. " 金币")
end

-- The season's tasks: the line, and the step that he has done enough for.
news[90] = function(bytes)
  if #bytes >= 8 then Season.Hear(bytes:byte(3), (string.unpack("<i4", bytes, 5))) end
end

-- Of what the client handles itself, the chronicle's: a feat that he has reached, somebody's new title, and a card of his album.
local chronicle = {
  [53] = function(_, feat, stage) Chronicle.Hear(feat, stage) end,
  [54] = function(seat, title, wings)
    ZERER_GameUdpMediator:HandleInsideMsg("showPlayerTitle", { [0] = seat, title })
    Chronicle.HearTitle(seat, title, wings)
  end,
  [55] = function(_, kind, step) Album.Hear(kind, step) end,
}
news[252] = function(bytes)
  local hear = chronicle[bytes:byte(2)]
  if hear and #bytes >= 12 then hear(string.unpack("<Bxi4i4", bytes, 3)) end
end

local function toWindow(window, step)
  return function(bytes)
    if Windows.IsShown(window) then Windows.Get(window)[step](Windows.Get(window), bytes) end
  end
end

-- The draw: refused or not, then six cards, then the one that he gets. They lie there whether he looks or not. The pot: what he has reached.
news[49] = toWindow(UIDrawWindow, "HearAnswer")
news[50] = function(bytes)
  UIDrawWindow.Lay(bytes)
  toWindow(UIDrawWindow, "ShowLaid")()
end
news[51] = function(bytes)
  UIDrawWindow.laid = nil
  if Windows.IsShown(UIDrawWindow) then Windows.Get(UIDrawWindow):HearPrize(bytes) else UIDrawWindow.TellPrize(bytes) end
end
news[157] = function(bytes)
  local refused, pot, gold = string.unpack("<BBxxxxi8", bytes, 3)
  if refused ~= 0 then return end
  Client.GDUtil.myPlayerNode:AddCurGoldNum(gold, "聚宝罐")
  local prize = { pot = pot <= 3 and pot or 0, gold = gold }
  if Windows.IsShown(UIPotWindow) then Windows.Get(UIPotWindow):HearPrize(prize) else Client.LuaGlobalFunc.ShowTip(UIPotWindow.Say(prize)) end
end

function ZERER_GameUdpMediator:HandleNetMsgCheckLua(type)
  ZERER_GameUdpMediator.heard = Engine.Time.Real
  return news[type] ~= nil
end
function ZERER_GameUdpMediator:HandleNetMsg(type, bytes) news[type](bytes) end

function ZERER_GameUdpMediator:HandleInsideMsgCheckLua(message) return own[message] ~= nil or #listenersOf(message) > 0 end

function ZERER_GameUdpMediator:HandleInsideMsg(message, content)
  if own[message] then own[message](content) end
  for _, name in ipairs(listenersOf(message)) do
    local panel = _G[name]
    if Windows.IsShown(panel) then
      local window = Windows.Get(panel)
      window[message](window, content)
    end
  end
end
