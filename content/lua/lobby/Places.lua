-- Where one can hunt with others: which places there are, which of them are open to him, and where he goes.

class "Places"

local FIRST = 84

local BEST_FOR = { [84] = "鱼群多，一桶火药响一大片", [86] = "贵客多一倍，冻住了慢慢射", [90] = "一天两百箭，比谁射得准" }

local function mine(what) return "Place" .. what .. Client.ZERER_GlobalData.m_iUserId end
local function isMatch(room) return Client.ZERER_Config.Get().roomInfo:IsMatchRoom(room) end

-- Those that a server holds.
function Places.All()
  local tables, all = Client.ZERER_Config.Get(), {}
  for _, rooms in ipairs { tables.roomInfo:GetNormalRoomInfoList(), tables.roomInfo:GetMatchModeRoomInfoList() } do
    for _, place in pairs(rooms) do
      if tables.gameServerPortList:FindRoomServerPort(place.roomId) > 0 then all[#all + 1] = place end
    end
  end
  return all
end

-- The hunter's level that opens it; 0 for one that always was.
function Places.OpensAt(room)
  local row = Client.ZERER_Config.Get().functionUnlock:FindByBundleId(room)
  return row and row.unlockLevel or 0
end

-- Why one would go there, and not to the other.
function Places.BestFor(room) return BEST_FOR[room] or "" end

function Places.IsOpen(room)
  local me = Client.GDUtil.myPlayerNode
  return Places.OpensAt(room) <= (me and me.m_iCurExpLevel or 0)
end

-- Where the red button leads: to where he was last. Until the service has told his level, that place is as open as it was.
function Places.Chosen()
  local room = Client.PlayerPrefsUtil.GetInt(mine "Chosen")
  for _, place in ipairs(Places.All()) do
    if place.roomId == room and (Places.IsOpen(room) or not ZERER_HttpMediator.hasTold) then return room end
  end
  return FIRST
end

-- The red button leads to a hunt, not to a match.
function Places.Choose(room)
  if not isMatch(room) then Client.PlayerPrefsUtil.SetInt(mine "Chosen", room) end
  Client.PlayerPrefsUtil.SetBool(mine(room .. "Seen"), true)
end

-- One has opened, and he has not been there yet.
function Places.HasNew()
  for _, place in ipairs(Places.All()) do
    if Places.OpensAt(place.roomId) > 0 and Places.IsOpen(place.roomId) and not Client.PlayerPrefsUtil.GetBool(mine(place.roomId .. "Seen")) then return true end
  end
  return false
end

-- What a rise to this level opens; empty when nothing.
function Places.Opened(before, now)
  local says = ""
  for _, place in ipairs(Places.All()) do
    local at = Places.OpensAt(place.roomId)
    if at > before and at <= now then says = says .. (says == "" and "。" or "") .. (isMatch(place.roomId) and "新玩法：" or "新猎场：") .. place.roomName .. "！" end
  end
  return says
end

function Places.Picture(image, room) Client.ComponentExtension.SetSpriteFromAtlasSync(image, "places_spriteatlas", "place_" .. room) end

-- What somebody catches whom the service does not know would be nobody's.
function Places.Sail(room)
  local tables, where = Client.ZERER_Config.Get(), Client.ZERER_GlobalData
  if where.m_iUserId == 0 then return LoginPanel.ComeAgain() end
  where.m_szIp, where.m_iPort = tables.gameServerList:FindServerIp("hunt"), tables.gameServerPortList:FindRoomServerPort(room)
  Client.LorqRpgConnect.ROOM_TYPE = room
  Client.ResLoader.LoadSceneFromID(room)
end
