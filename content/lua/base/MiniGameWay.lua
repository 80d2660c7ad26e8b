-- The way from the lobby into a mini-game, whose curtain and server have names.

class "MiniGameWay"

-- Where nobody is known to the web service there is no server either.
function MiniGameWay.FindServer(name, room)
  local tables, where = Client.ZERER_Config.Get(), Client.ZERER_GlobalData
  local isKnown = where.m_szUserToken ~= ""
  where.m_szIp = isKnown and tables.gameServerList:FindServerIp(name) or ""
  where.m_iPort = isKnown and tables.gameServerPortList:FindRoomServerPort(room) or 0
  return isKnown
end

-- Who has never been there must wait for the curtain, too. The one that everybody has hangs until then.
local function fetch(key)
  local fetch = Client.AssetListDwnloader()
  fetch:PreloadAsset(key)
  fetch:DwnloadStart()
  if fetch:IsAllFinished() then return end
  local window = Client.UILoadingWindow.Get()
  window:OnStart()
  coroutine.yield(fetch)
  window:HideInstant()
end

-- `prepare` may tell the curtain more.
function MiniGameWay.Enter(name, prepare)
  Client.GlobalObject.Get():StartRoutine(function()
    fetch(name .. "_prefab")
    local curtain = Client[name].GetInstance()
    if prepare then prepare(curtain) end
    curtain:Show()
  end)
end
