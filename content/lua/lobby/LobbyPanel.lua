-- Who the player is, what he has, and where he can go.

class("LobbyPanel", Window)
LobbyPanel.m_compsDes = "PlayerName@Text, Gold@Text, Gems@Text, Start@Image, Settings@Image, Back@Image, Bag@Image, Tasks@Image, Mail@Image"

function LobbyPanel:OnEnable() self:Refresh() end
function LobbyPanel:OnDisable() end

function LobbyPanel:Refresh()
  local me, comps = Client.GDUtil.myPlayerNode, self.m_comps
  local name = Client.ZERER_GlobalData.nickname
  comps.PlayerName.text = name ~= "" and name or "无名猎手"
  comps.Gold.text = Client.LuaUtil.GoldToString(me and me:GetCurGoldNum() or 0, 3)
  comps.Gems.text = Client.LuaUtil.GoldToString(me and me:GetCurGemNum() or 0, 3)
end

local function closed() Client.LuaGlobalFunc.ShowTip("尚未开放") end
LobbyPanel.OnBag, LobbyPanel.OnMail = closed, closed

local ROOM = 84

-- To the first room, with others.
function LobbyPanel:OnStart()
  local tables, where = Client.ZERER_Config.Get(), Client.ZERER_GlobalData
  where.m_szIp, where.m_iPort = tables.gameServerList:FindServerIp("hunt"), tables.gameServerPortList:FindRoomServerPort(ROOM)
  Client.LorqRpgConnect.ROOM_TYPE = ROOM
  Client.ResLoader.LoadSceneFromID(ROOM)
end

function LobbyPanel:OnTasks() Windows.Show(UITrialWindow) end
function LobbyPanel:OnSettings() Windows.Show(UICommonSettingWindow) end
function LobbyPanel:OnBack() Client.ResLoader.LoadLogin() end
