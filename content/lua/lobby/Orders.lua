-- Gems for money. The channel or the player's phone pays; the web service hears of it, and gives the gems.

class "Orders"

local USUAL = 0                           -- the payment service
local SECONDS, PATIENCE = 2, 300          -- between two questions, and how long one waits for an order whose code is shown no more

-- What is for sale; the client knows the prices from here.
function Orders.Packs()
  local packs = {}
  for _, row in pairs(Client.ZERER_Config.Get().shopItemInfo.values) do
    packs[#packs + 1] = row
    Client.ZERER_GlobalData.SetPiboPointServerConfigData(row.itemId, row.price)
  end
  return packs
end

function Orders.Buy(pack)
  local sdk = Client.RPG_SdkManager.Get()
  local function fail(why)
    Client.LuaGlobalFunc.ShowTip(why)
    if Windows.IsShown(UIPayWindow) then Windows.Get(UIPayWindow):KeepWay() else Orders.KeepWay(USUAL) end
  end
  sdk:Pppy(pack.price, pack.itemId, fail, function(result)
    if result == 0 then Orders.Await(sdk:GetOrderNoToCheck()) else Client.LuaGlobalFunc.ShowTip("现在不能购买") end
  end)
end

-- Which of the two services the next code is for. He chooses it beside a code: who can't get one must not stay with his last choice.
function Orders.KeepWay(way)
  Client.PlayerPrefsUtil.SetInt("pppyway", way)
  Client.RPG_SdkManager.Get():SetPppyWay(way)
end

-- Until the service says that the order is paid, and the player is where one can tell him.
function Orders.Await(order)
  local buyer, left = Client.ZERER_GlobalData.m_iUserId, PATIENCE / SECONDS          -- 0: he paid in an earlier run
  local number = order:gsub("%W", function(sign) return ("%%%02X"):format(sign:byte()) end)
  local function ask()
    Client.HttpUtil.Get(Client.CenterServerManage.m_urlWebUrl .. "data/checkOrder.do?orderNo=" .. number, function(code, answer)
      local user = Client.ZERER_GlobalData.m_iUserId
      if buyer ~= 0 and user ~= 0 and user ~= buyer then return end                     -- somebody else has logged in
      if code == 0 and answer == "paid" and Client.UIManager.Get() then return Orders.OnPaid(order) end
      left = Windows.IsShown(UIPayWindow) and Windows.Get(UIPayWindow).orders[order] and PATIENCE / SECONDS or left - 1
      local root = Client.GlobalObject.Get()
      if left > 0 and root then root:DelayCall(ask, SECONDS) end
    end)
  end
  ask()
end

function Orders.OnPaid(order)
  Client.LuaGlobalFunc.ShowTip("宝石到账了")
  Sound.Play("sound_ui_reward")
  ZERER_HttpMediator.AskAccount()
  if Windows.IsShown(UIPayWindow) then Windows.Get(UIPayWindow):OnPaid(order) end
end
