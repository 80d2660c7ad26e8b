-- The room's connection, for the scripts: only they leave a battle, and bring a lost connection back.

class "ZERER_GameLogicMediator"

local TO_LOGIN = 1
local TRIES, PAUSE = 8, 1.5

local own, lost, waiting, seated = {}, 0, false, false

function own.quitGame(where)
  Client.BaseSendMsg.SendEscapeReq(0, Client.GDUtil.globalParams.m_strKey)
  if where[0] == TO_LOGIN then Client.ResLoader.LoadLogin() else Client.LorqRpgConnect.RpgExit() end
end

-- The way back to the table is covered: what stands behind it is no longer true.
local function cover(text, percent)
  local panel = Client.ZERER_UILoadPanel.GetInstance()
  if not panel:IsVisible() then
    local row, tips = Client.ZERER_Config.Get().loadingTips:FindByRoomId(Client.LorqRpgConnect.ROOM_TYPE), {}
    for tip in (row and row.tips or ""):gmatch("[^|]+") do tips[#tips + 1] = tip end
    panel:Show(tips)
  end
  panel:OnLoadPercent(text, percent)
end

-- Nothing is covered any more.
function ZERER_GameLogicMediator.BackAtTable()
  if Client.ZERER_UILoadPanel.CheckIsActive() then Client.ZERER_UILoadPanel.GetInstance():Hide() end
end

-- The player keeps his place: he logs in anew and sits down again, and the battle's connection follows. A battle that lets
-- nobody in is not tried for ever.
function ZERER_GameLogicMediator.Reconnect()
  if waiting then return end
  if lost >= TRIES then
    ZERER_GameLogicMediator.BackAtTable()
    Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageExit("猎场暂时进不去，请稍后再来。", 5)
    return
  end
  waiting, lost = true, lost + 1
  cover("连接断了，正在重连……", lost / TRIES / 2)
  Client.TimerManager.Get():AddEvent(function()
    waiting = false
    local room = Client.GDUtil.globalParams
    Client.DispatcherUtil.GetDispatcherCenter():ChangeConnect(room.m_strIP, room.m_iPort, room.m_strIntranetIP, room.m_iIntranetPort)
  end, PAUSE, 1, true)
end

own.socketNotLink = ZERER_GameLogicMediator.Reconnect

function own.userSitDownSuccess()
  seated = true
  if Client.ZERER_UILoadPanel.CheckIsActive() then cover("正在回到座位……", 0.8) end
end

-- The battle has let him in.
function ZERER_GameLogicMediator.Arrived()
  lost = 0
  ZERER_GameLogicMediator.BackAtTable()
end

-- Who gets no seat can only go back.
function own.userSitDownError(why) Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageExitToLogin(why) end
function own.userSitDownErrorNotExpect(code) own.userSitDownError("入座失败,错误编号:" .. code .. "！") end

function ZERER_GameLogicMediator:ctor() lost, waiting, seated = 0, false, false end

-- Who never sat here has nothing to lose. After some tries the client itself gives up, with a message that leads out.
local function hopes() return seated and lost < TRIES end

function ZERER_GameLogicMediator:HandleInsideMsgCheckCSharp(message) return message ~= "socketNotLink" or not hopes() end
function ZERER_GameLogicMediator:HandleInsideMsgCheckLua(message) return own[message] ~= nil and (message ~= "socketNotLink" or hopes()) end

function ZERER_GameLogicMediator:HandleInsideMsg(message, content) own[message](content) end
