-- Bottles drift ashore, with what others have won in the cascade. The smallest game that a script can be: it connects, shows
-- what it hears, and leaves. `this` is its host, a NivoGame_Main.

class "WEKO_GameMain"

function WEKO_GameMain:StartUp()
  local game = new(WEKO_GameMain)
  WEKO_GameMain.running = game
  Engine.GameObject("NivoGame"):AddComponent(Client.NivoGame_Main):BindLuaTable(game)
end

function WEKO_GameMain:Awake()
  self.window = Windows.Show(WEKO_GameWindow)
  self.this:InitGame { strVersionNum = "V1.01", iNowVerType = 3, iSendKeepTime = 100 }
  if Client.ZERER_GlobalData.m_szIp == "" then
    self:HandleNotLinkServer()
    return
  end
  self.this:InitMainMsgCenter()
  self.this:InitBullMsgCenter()
end

function WEKO_GameMain:HandleSocketLinkSuccess() self.this:SendAuthenReq() end
function WEKO_GameMain:HandleAuthenSuccessMsg() self.window:Add("海面很静，等等看……") end
function WEKO_GameMain:HandleCommBullMsg(text) self.window:Add(text) end
function WEKO_GameMain:HandleNotLinkServer() self.window:Add("没有连接服务器") end

function WEKO_GameMain:HandleKickOutServerMsg(reason)
  self.window:Add(reason)
  self.this:LuaInvoke(3, "Leave")
end

function WEKO_GameMain.Leave()
  local game = WEKO_GameMain.running.this
  game:Destory()
  game:QuitGame()
end
