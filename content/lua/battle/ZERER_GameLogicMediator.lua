-- The room's connection, for the scripts: only they leave a battle.

class "ZERER_GameLogicMediator"

local TO_LOGIN = 1

function ZERER_GameLogicMediator:HandleInsideMsgCheckLua(message) return message == "quitGame" end

function ZERER_GameLogicMediator:HandleInsideMsg(_, where)
  Client.BaseSendMsg.SendEscapeReq(0, Client.GDUtil.globalParams.m_strKey)
  if where[0] == TO_LOGIN then Client.ResLoader.LoadLogin() else Client.LorqRpgConnect.RpgExit() end
end
