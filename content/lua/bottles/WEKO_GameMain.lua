-- Bottles drift ashore, three a day. The smallest game that a script can be: it connects, asks, shows what it hears, and
-- leaves. `this` is its host, a NivoGame_Main.

class "WEKO_GameMain"

local ASHORE, OPEN, LETTER = 160, 161, 162
local HEAD = 12                               -- bytes that the host fills in
local PAUSE = 2                               -- seconds between two tries to reach the server

function WEKO_GameMain:StartUp()
  local game = new(WEKO_GameMain)
  WEKO_GameMain.running = game
  Engine.GameObject("NivoGame"):AddComponent(Client.NivoGame_Main):BindLuaTable(game)
end

function WEKO_GameMain:Awake()
  self.window = Windows.Show(WEKO_GameWindow)
  Sound.PlayMusic("sound_bgm_lobby")
  Sound.Play("sound_env_surf")
  self.this:InitGame { strVersionNum = "V1.01", iNowVerType = 3, iSendKeepTime = 100 }
  if Client.ZERER_GlobalData.m_szIp == "" then
    self:HandleNotLinkServer()
    return
  end
  self.this:InitMainMsgCenter()
  self.this:InitBullMsgCenter()
end

function WEKO_GameMain:HandleSocketLinkSuccess() self.this:SendAuthenReq() end
function WEKO_GameMain:HandleCommBullMsg(text) self.window:Tell(text) end
-- Once the server is back it tells anew what lies there.
function WEKO_GameMain:HandleNotLinkServer()
  self.window:Lose()
  if Client.ZERER_GlobalData.m_szIp ~= "" then self.this:LuaInvoke(PAUSE, "Reconnect") end
end

function WEKO_GameMain.Reconnect() WEKO_GameMain.running.this:ReConnect() end

function WEKO_GameMain:HandleNetMsg(type, bytes)
  if type == ASHORE then self.window:Ashore((string.unpack("<i4", bytes, HEAD + 1)))
  elseif type == LETTER then self.window:Read(string.unpack("<i4i4i4z", bytes, HEAD + 1)) end
end

function WEKO_GameMain.Open()
  Client.LuaDispatcherUtil.SendMsgTo(OPEN, ("\0"):rep(HEAD), Client.GDUtil.globalParams.m_strKey)
end

function WEKO_GameMain:HandleKickOutServerMsg(reason)
  self.window:Say(reason)
  self.this:LuaInvoke(3, "Leave")
end

function WEKO_GameMain.Leave()
  local game = WEKO_GameMain.running.this
  game:Destory()
  game:QuitGame()
end
