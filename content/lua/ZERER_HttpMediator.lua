-- The web service, where there is one: who the player is there, and what he owns.

class "ZERER_HttpMediator"

local HEAD = ("\0"):rep(36)                 -- who asks: the client fills it in as it signs
local LOGIN, ACCOUNT, BUY, WEAR, TASK, REWARD, TRIAL, FEAT, PRESENT, CARD = 4, 6, 61, 62, 63, 64, 65, 66, 67, 68
local AWAITED = { [BUY] = true, [TASK] = true, [REWARD] = true, [FEAT] = true, [PRESENT] = true, [CARD] = true }          -- he sees that the answer is on its way
local entered = function() Client.ResLoader.LoadLobby() end          -- unless somebody has asked for more
local awaitsAccount = false
local lastUser
local sales = {}          -- what he has asked for and heard nothing of: { number, sort, id, had }, by what it is

local function send(type, record)
  Client.DispatcherUtil.SendMsg(type, record, Client.ZERER_GlobalData.httpDispatcherKey, 10, true)
end

-- What is sent can be read on the way and stands in logs. So the password itself never is: only a digest that serves for
-- this one login, whose number goes along in the token's place.
local function proof(password, number)
  return Client.Util.MD5Service(Client.Util.MD5Service(password) .. number)
end

-- Both ways in begin here. Whoever played before is forgotten; `enter` is called once the service lets the player in, and
-- `alone` at once when it can't be reached.
local function begin(name, enter, ask, alone)
  local me = Client.ZERER_GlobalData
  lastUser = me.m_iUserId ~= 0 and me.m_iUserId or lastUser
  me.m_iUserId, me.m_szUserToken, me.nickname = 0, "", name
  me.m_iSdkLogin, me.m_iSdkLoginOpenId = 0, ""
  Wardrobe.Forget()
  Client.FactoryPlayerNode.m_propList:ClearUserProp()
  Season.Forget()
  Chronicle.Forget()
  Greeting.Forget()
  Album.Forget()
  sales, entered = {}, enter
  Client.HttpUtil.Get(Client.CenterServerManage.m_urlWebUrl .. "version/getUpdateInfo.do", function(code)
    if code == 0 then ask(me) else alone() end
  end, 3, true)
end

function ZERER_HttpMediator.Login(name, password, enter)
  begin(name, enter, function(me)
    local login = Client.GameNetProtocolHttp.AppLoginReqDef()
    me.m_szUserToken = ("%x%08x%08x"):format(os.time(), math.random(0, 0xffffffff), math.random(0, 0xffffffff))
    login.szUserName, login.szPwd = name, proof(password, me.m_szUserToken)
    send(LOGIN, login)
  end, enter)
end

-- The player is known to the channel that brought this build; the client asks there, and then the service.
function ZERER_HttpMediator.LoginByChannel(enter)
  begin("", enter, function() Client.RPG_SdkManager.Get():GetSDK():Login() end, function() Client.LuaGlobalFunc.ShowTip("没有连接服务器") end)
end

-- Back to the login; the channel leads there by itself.
function ZERER_HttpMediator.LogOut()
  if Client.ZERER_GlobalData.m_iSdkLogin == 1 then Client.RPG_SdkManager.Get():GetSDK():Logout() else Client.ResLoader.LoadLogin() end
end

function ZERER_HttpMediator.IsAtTable()
  local level = Client.LevelStartor
  return level.Get() ~= nil and level.Get().domain == level.EDomain.Battle
end

local answers = {}
local digits = "^%s*(%x%x+)%s*$"

-- What is asked once he is logged in. Where the service can't be reached he hears that, stays where he is and may try again:
-- a request of the channel's own would lead him back to the login, or out of a hunt.
local function ask(type, ...)
  local hex, asker, isAwaited = Client.HexUtil, Client.UIManager.Get(), AWAITED[type] or type == ACCOUNT and awaitsAccount
  if Client.ZERER_GlobalData.m_szUserToken == "" then return false end
  local sort, id = ...
  local signed = hex.m_aesDec:Encrypt(string.pack("<i4", type) .. HEAD .. string.pack("<" .. ("i4"):rep(select("#", ...)), ...))
  Client.HttpUtil.Get(Client.CenterServerManage.GetHandleRpgMsgUrl() .. hex.GetHexString(signed), function(code, text)
    if IsNil(asker) then return end                       -- he has gone on, and the next place asks anew
    local reply = code == 0 and text:match(digits)
    if not reply then
      if isAwaited then Client.LuaGlobalFunc.ShowTip("没有连接服务器，稍后再试") end
      if type == ACCOUNT then ZERER_HttpMediator.AskAgain() elseif type == WEAR then ZERER_HttpMediator.WearLater(sort, id) end
      return
    end
    reply = hex.m_httpDataPack:unPack(reply)
    if reply:byte() == 255 then Client.LuaGlobalFunc.ShowTip(reply:sub(2)) else answers[type](reply) end
  end, 10, isAwaited or false)
  return true
end

-- Who enters the lobby knows nothing yet, and waits for it.
function ZERER_HttpMediator.EnterLobby() ZERER_HttpMediator.hasTold, awaitsAccount, sales = false, true, {} end

function ZERER_HttpMediator.AskAccount()
  ask(ACCOUNT)
  awaitsAccount = false
end

-- The service will be back; then the lobby knows him again.
function ZERER_HttpMediator.AskAgain()
  local PAUSE = 4
  if not ZERER_HttpMediator.hasTold and Windows.IsShown(LobbyPanel) then Windows.Get(LobbyPanel).this:DelayCall(ZERER_HttpMediator.AskAccount, PAUSE) end
end

local function has(sort, id)
  return sort == Wardrobe.PROP and Client.GDUtil.myPlayerNode:GetPropNum(id) or sort == Wardrobe.BOW and Wardrobe.Left(id) and "lent" or Wardrobe.Star(sort, id)
end

-- One more star, the thing itself, or a pack of props. Asked again after an answer that was lost, it costs once: the number
-- stays until he hears of it, or sees that he has it.
function ZERER_HttpMediator.Buy(sort, id)
  local what = sort .. "/" .. id
  sales[what] = sales[what] or { number = math.random(0x7fffffff), sort = sort, id = id, had = has(sort, id) }
  if not ask(BUY, sales[what].number, sort, id) then Client.LuaGlobalFunc.ShowTip("没有连接服务器") end
end

function ZERER_HttpMediator.Wear(sort, id) ask(WEAR, sort, id) end

-- The service has not heard of it, and would undo it with its next answer.
function ZERER_HttpMediator.WearLater(sort, id)
  local PAUSE = 4
  Client.GlobalObject.Get():DelayCall(function()
    if Client.ZERER_GlobalData.IsLobby() and Wardrobe.Worn(sort) == id then ZERER_HttpMediator.Wear(sort, id) end
  end, PAUSE)
end

-- The season's: a step of a line of tasks, a reward of a level, a trial that he has won. Each is paid once, however often he asks.
function ZERER_HttpMediator.TakeTask(line, step) ask(TASK, line, step) end
function ZERER_HttpMediator.TakeReward(reward, level) ask(REWARD, reward, level) end
function ZERER_HttpMediator.WinTrial(trial) ask(TRIAL, trial) end

-- The chronicle's, once as well: the reward of a feat's stage.
function ZERER_HttpMediator.TakeFeat(index, stage) ask(FEAT, index, stage) end

-- The reward of a card's level, once as well.
function ZERER_HttpMediator.TakeCard(kind, level) ask(CARD, kind, level) end

-- Today's, once.
function ZERER_HttpMediator.TakePresent(number) ask(PRESENT, number) end

answers[LOGIN] = function(bytes)
  local me = Client.ZERER_GlobalData
  me.m_iUserId, me.m_szUserToken, me.nickname = string.unpack("<xi4zz", bytes)
  if me.m_iUserId ~= lastUser then me.m_iServerID, me.m_iCentServerID = 0, 0 end       -- the room where somebody else was stuck
  Client.PlayerPrefsUtil.SetPersistentString("QUMOLastLoginUtc_" .. me.m_iUserId, os.time() * 1000 .. "")       -- reports tell how long he played
  -- A channel that was asked twice answers twice, and he is on his way already.
  local curtain = Client.UILoadingWindow.Get()
  if not (curtain and curtain:IsVisible()) then entered() end
end

-- All that he owns; it may come twice. At the table, where only gems can be bought meanwhile, its server knows the rest.
answers[ACCOUNT] = function(bytes)
  local me = Client.GDUtil.myPlayerNode
  if not me then return end
  local refused, level, high, low, gems, sale, things, at = string.unpack("<xBI2I4I4I4I4I4", bytes)
  Client.GameRecord.getInstance():SetLevel(level)          -- it tells how far newcomers come
  local rest = Chronicle.Know(me, bytes, Season.Know(me, bytes, at + 16 * things))
  if ZERER_HttpMediator.IsAtTable() then me.m_iIntegral = gems end
  if not Client.ZERER_GlobalData.IsLobby() then return end
  me.m_iCurGoldNum, me.m_iIntegral, me.m_iCurExpLevel = high << 32 | low, gems, level
  if not ZERER_HttpMediator.hasTold then Season.Report() end
  ZERER_HttpMediator.hasTold = true
  Wardrobe.LookAnew()
  me:ClearUserProp()
  for _ = 1, things do
    local sort, id, count, worn
    sort, id, count, worn, at = string.unpack("<i4i4i4i4", bytes, at)
    Wardrobe.Know(me, sort, id, count, worn == 1, worn == 2)
  end
  Album.Know(bytes, Greeting.Know(bytes, Wardrobe.KnowLent(me, bytes, rest)))
  for what, asked in pairs(sales) do
    if asked.number == sale or has(asked.sort, asked.id) ~= asked.had then sales[what] = nil end
  end
  for _, window in ipairs { LobbyPanel, UIBagWindow, UIShopWindow, UISeasonWindow, UITrialWindow, UIChronicleWindow, UIGreetingWindow, UIAlbumWindow } do
    if Windows.IsShown(window) then Windows.Get(window):Refresh(refused == 0 and sale ~= 0) end
  end
  Greeting.Open()
  Chronicle.Tell()
end
answers[BUY], answers[WEAR], answers[TRIAL] = answers[ACCOUNT], answers[ACCOUNT], answers[ACCOUNT]

local function toWindow(name)
  return function(bytes)
    answers[ACCOUNT](bytes)
    if Windows.IsShown(_G[name]) then Windows.Get(_G[name]):Hear(bytes:byte(2) == 0) end
  end
end
answers[TASK], answers[REWARD], answers[FEAT] = toWindow("UISeasonWindow"), toWindow("UISeasonWindow"), toWindow("UIChronicleWindow")
answers[PRESENT], answers[CARD] = toWindow("UIGreetingWindow"), toWindow("UIAlbumWindow")

-- What it does not claim, the client handles.
function ZERER_HttpMediator:HandleNetMsgCheckLua(type) return answers[type] ~= nil end
function ZERER_HttpMediator:HandleNetMsg(type, bytes) answers[type](bytes) end

-- The service refuses, and says why. Who wanted to go on from the tutorial finds the login.
function ZERER_HttpMediator:HandleInsideMsgCheckLua(name) return name == "baseErrorInfo" end
function ZERER_HttpMediator:HandleInsideMsg(_, refusal)
  local why = refusal.data:sub(2)
  if Client.ZERER_GlobalData.m_iUserId ~= 0 or Windows.IsShown(LoginPanel) then return Client.LuaGlobalFunc.ShowTip(why) end
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageOneButton(why, "回到登录", Client.ResLoader.LoadLogin)
end
