-- Gems for money. The channel or the player's phone pays; the web service hears of it, and gives the gems.

class "Orders"

local SECONDS, PATIENCE = 2, 300          -- between two questions, and how long an order may stay open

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
    if Windows.IsShown(UIPayWindow) then Windows.Get(UIPayWindow):KeepWay() end
  end
  sdk:Pppy(pack.price, pack.itemId, fail, function(result)
    if result == 0 then Orders.Await(sdk:GetOrderNoToCheck()) else Client.LuaGlobalFunc.ShowTip("现在不能购买") end
  end)
end

-- Until the service says that the order is paid, and the player is where one can tell him.
function Orders.Await(order)
  local left = PATIENCE / SECONDS
  local number = order:gsub("%W", function(sign) return ("%%%02X"):format(sign:byte()) end)
  local function ask()
    Client.HttpUtil.Get(Client.CenterServerManage.m_urlWebUrl .. "data/checkOrder.do?orderNo=" .. number, function(code, answer)
      if code == 0 and answer == "paid" and Client.UIManager.Get() then return Orders.OnPaid(order) end
      left = left - 1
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
