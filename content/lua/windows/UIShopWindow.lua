-- The stall: props for gems, in the lobby and at the table. Gems themselves are the second page, for who is known to the web service.

class("UIShopWindow", Window)
UIShopWindow.m_compsDes = "Close@Image, Tabs@ToggleGroup, Props@Toggle, Gems@Toggle, Purse@Text, List@ScrollView, Packs@GridLayoutGroup"

function UIShopWindow:Init()
  self.had = {}
  self.m_comps.Props.onValueChanged:AddListener(function() self:Refresh() end)
end

function UIShopWindow:OnEnable()
  Window.OnEnable(self)
  local where = Client.ZERER_GlobalData
  self.m_comps.Tabs.gameObject:SetActive(where.m_szUserToken ~= "" and (where.IsLobby() or ZERER_HttpMediator.IsAtTable()))
  self:Turn(false)
end

-- To the page of gems, or to the other one.
function UIShopWindow:Turn(toGems)
  self.m_comps.Props.isOn, self.m_comps.Gems.isOn = not toGems, toGems
  self:Refresh()
end

local function goods()
  local tables, all = Client.ZERER_Config.Get(), {}
  for _, row in pairs(tables.shopInfo.values) do
    local id = row.goods_id
    all[#all + 1] = { id = id, name = tables.propInfo:GetPropName(id), says = tables.propInfo:GetPropDes(id), price = row.buy_price, count = row.buy_group_num }
  end
  return all
end

function UIShopWindow:Refresh(hasBought)
  if hasBought then Sound.Play("sound_ui_level_up") end
  local me = Client.GDUtil.myPlayerNode
  self.gems = me:GetCurGemNum()
  self.isTold = self:WriteOwned(self.m_comps.Purse, self.gems)
  local toGems = self.m_comps.Gems.isOn
  self.m_comps.List.gameObject:SetActive(not toGems)
  self.m_comps.Packs.gameObject:SetActive(toGems)
  if toGems then self:ShowPacks() else self:ShowProps(me) end
end

-- For money.
function UIShopWindow:ShowPacks()
  self:Fill(self.m_comps.Packs, Orders.Packs(), function(cell, pack)
    self:ShowThing(cell.Icon, pack.icon)
    cell.Name.text, cell.Count.text = pack.name, pack.awardNum
    cell.More.text = pack.presentPercent > 0 and "多送 " .. pack.presentPercent .. "%" or ""
    cell["Buy/Label"].text = "¥" .. pack.price
    cell:OnPress(function() Orders.Buy(pack) end, "Buy")
  end)
end

function UIShopWindow:ShowProps(me)
  self:Fill(self.m_comps.List, goods(), function(cell, good)
    self:ShowThing(cell.Icon, "prop_" .. good.id)
    local has, had = me:GetPropNum(good.id), cell.gameObject.ActiveInHierarchy and self.had[good.id]
    if had and has > had then
      self:HasChanged()
      self:Land(cell.Icon.transform)
    end
    self.had[good.id] = has
    cell.Name.text, cell.Says.text = good.name, good.says
    cell.Count.text = good.count > 1 and "×" .. good.count or ""
    cell.Has.text = has > 0 and "有 " .. has or ""
    cell["Buy/Label"].text = good.price
    cell:OnPress(function() self:Buy(good) end, "Buy")
  end)
end

-- At the table its server sells, and the answer changes gems and pack.
function UIShopWindow:Buy(good)
  if not self:SeesIt() then return self:HasChanged() end  -- an impatient finger buys one pack, not two
  self:HasChanged()
  if not self.isTold then Client.LuaGlobalFunc.ShowTip("没有连接服务器")
  elseif good.price > self.gems then Client.LuaGlobalFunc.ShowTip("还差 " .. good.price - self.gems .. " 颗宝石")
  elseif Client.ZERER_GlobalData.IsLobby() then ZERER_HttpMediator.Buy(Wardrobe.PROP, good.id)
  else
    if Windows.IsShown(UIBattleBeltWindow) then Windows.Get(UIBattleBeltWindow):Expect(good.id) end
    Client.GDUtil.myPlayerNode:BuyProp(good.id, good.count, 0, 0)
  end
end

function UIShopWindow:Update()
  local me = Client.GDUtil.myPlayerNode
  if me and me:GetCurGemNum() ~= self.gems then self:Refresh() end
end
