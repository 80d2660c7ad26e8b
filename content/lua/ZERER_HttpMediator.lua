-- The web service, where there is one: who the player is there, and what he owns.

class "ZERER_HttpMediator"

local LOGIN, ACCOUNT = 4, 6
local entered

local function send(type, record)
  Client.DispatcherUtil.SendMsg(type, record, Client.ZERER_GlobalData.httpDispatcherKey, 10, true)
end

-- What is sent can be read on the way and stands in logs. So the password itself never is: only a digest that serves for
-- this one login, whose number goes along in the token's place.
local function proof(password, number)
  return Client.Util.MD5Service(Client.Util.MD5Service(password) .. number)
end

-- Calls `enter` once the player may go on: when the service lets him in, or at once when none can be reached.
function ZERER_HttpMediator.Login(name, password, enter)
  local me = Client.ZERER_GlobalData
  me.m_iUserId, me.m_szUserToken, me.nickname = 0, "", name
  Client.HttpUtil.Get(Client.CenterServerManage.m_urlWebUrl .. "version/getUpdateInfo.do", function(code)
    if code ~= 0 then return enter() end
    entered = enter
    local login = Client.AppLoginReqDef()
    me.m_szUserToken = ("%x%08x%08x"):format(os.time(), math.random(0, 0xffffffff), math.random(0, 0xffffffff))
    login.szUserName, login.szPwd = name, proof(password, me.m_szUserToken)
    send(LOGIN, login)
  end, 3, true)
end

function ZERER_HttpMediator.AskAccount()
  if Client.ZERER_GlobalData.m_szUserToken ~= "" then send(ACCOUNT, Client.RPGMsgHeadDef()) end
end

local answers = {}

answers[LOGIN] = function(bytes)
  local me = Client.ZERER_GlobalData
  me.m_iUserId, me.m_szUserToken, me.nickname = string.unpack("<i4zz", bytes)
  entered()
end

answers[ACCOUNT] = function(bytes)
  local me = Client.GDUtil.myPlayerNode
  local high, low, gems = string.unpack("<I4I4I4", bytes, 5)
  me.m_iCurGoldNum, me.m_iIntegral = high << 32 | low, gems
  Windows.Get(LobbyPanel):Refresh()
end

-- What it does not claim, the client handles.
function ZERER_HttpMediator:HandleNetMsgCheckLua(type) return answers[type] ~= nil end
function ZERER_HttpMediator:HandleNetMsg(type, bytes) answers[type](bytes) end

-- The service refuses, and says why.
function ZERER_HttpMediator:HandleInsideMsgCheckLua(name) return name == "baseErrorInfo" end
function ZERER_HttpMediator:HandleInsideMsg(_, refusal) Client.LuaGlobalFunc.ShowTip(refusal.data:sub(2)) end
