-- A code that the player's phone pays by. There are two services to choose from, each with an order of its own.

class("UIPayWindow", Window)
UIPayWindow.m_compsDes = "Close@Image, Code@RawImage, Price@Text, Service@Toggle, Wallet@Toggle"

local SIZE = 424

-- Those whose codes he has seen since it opened: whichever he pays, he wants no other.
function UIPayWindow:OnEnable()
  Window.OnEnable(self)
  self.orders = {}
end

-- `info` is a QRCodePppyInfo.
function UIPayWindow:Ask(info)
  local comps, pack = self.m_comps, Client.ZERER_Config.Get().shopItemInfo:GetShopItemInfoByItemId(info.itemID)
  self.order, self.orders[info.orderId] = info.orderId, true
  comps.Price.text = pack and pack.name .. "  ¥" .. pack.price or ""
  self:Clear()
  self.picture = Client.LuaQRCodeUtil.GetQRCodeTextureFromStr(SIZE, SIZE, info.QRstr)
  comps.Code.texture = self.picture
  self.way = info.pppyWay
  self:ShowWay()
  info.pppyStartCheckOrderCallback(0)
end

function UIPayWindow:ShowWay()
  self.m_comps.Service.isOn, self.m_comps.Wallet.isOn = self.way == 0, self.way ~= 0
end

-- The other service has no order for him: the code that he sees still belongs to this one, and he may ask again.
function UIPayWindow:KeepWay()
  Orders.KeepWay(self.way)
  self:ShowWay()
end

function UIPayWindow:Clear()
  if self.picture then Client.ResLoader.Destroy(self.picture) end
  self.picture = nil
end

function UIPayWindow:Init()
  self.m_comps.Wallet.onValueChanged:AddListener(function(on)
    local way = on and 1 or 0
    if way ~= self.way then Client.RPG_SdkManager.Get():ChangePppyWay(way) end
  end)
end

function UIPayWindow:OnDisable()
  Window.OnDisable(self)
  self:Clear()
end

function UIPayWindow:OnPaid(order)
  if self.orders[order] then self:Hide() end
end
