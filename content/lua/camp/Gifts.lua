-- What the player is given, as a prop and how many: gold, gems, what he uses up. A bow is lent, its number is for how many days;
-- a companion stays. Who has it for good gets gold instead, and is told so.

class "Gifts"

local GOLD, GEM = 0, 1
local MONEY = { [GOLD] = "icon_gold", [GEM] = "icon_gem" }

-- What he really gets, or has got as it is; of a bow or a companion also what it is to the wardrobe.
local function mine(prop, count, isHad)
  local sort, id = Wardrobe.Given(prop)
  if sort and not isHad and Wardrobe.IsHis(sort, id) then return GOLD, Wardrobe.Instead(sort, id) * count end
  return prop, count, sort, id
end

-- The atlas, and the picture in it.
function Gifts.Icon(prop, isHad)
  local prop, _, sort, id = mine(prop, 1, isHad)
  if MONEY[prop] then return "ui_spriteatlas", MONEY[prop] end
  return "things_spriteatlas", sort and Wardrobe.Icon(sort, id) or "prop_" .. prop
end

-- "300", "3 天"
function Gifts.Amount(prop, count, isHad)
  local _, count, sort = mine(prop, count, isHad)
  return sort == Wardrobe.PET and "归你" or Client.LuaUtil.GoldToString(count, 3) .. (sort and " 天" or "")
end

-- "金币 ×300", "铜钟 ×2", "鲸骨弓借你 3 天"
function Gifts.Say(prop, count)
  local what, _, sort = mine(prop, count)
  local name, amount = Client.ZERER_Config.Get().propInfo:GetPropName(what), Gifts.Amount(prop, count)
  return sort == Wardrobe.PET and name .. "从此跟着你" or sort and name .. "借你 " .. amount or name .. " ×" .. amount
end

-- Several, each { prop, count }.
function Gifts.SayAll(gifts)
  local all, counts = {}, {}
  for _, gift in ipairs(gifts) do
    local prop, count = table.unpack(gift)
    if not counts[prop] then all[#all + 1] = prop end
    counts[prop] = (counts[prop] or 0) + count
  end
  for i, prop in ipairs(all) do all[i] = Gifts.Say(prop, counts[prop]) end
  return table.concat(all, "，")
end

-- The bow or the companion among them, by sort and id; none where he has it already, or there is none.
function Gifts.ToWear(gifts)
  for _, gift in ipairs(gifts) do
    local _, _, sort, id = mine(table.unpack(gift))
    if sort then return sort, id end
  end
end

-- At the table: its server has given them, and tells only his gold by itself.
function Gifts.Keep(gifts)
  local me = Client.GDUtil.myPlayerNode
  for _, gift in ipairs(gifts) do
    local prop, count = table.unpack(gift)
    if prop == GEM then me:AddGem(count) elseif prop ~= GOLD then me:AddProp(prop, count, 0, 0) end
  end
end

-- How he hears that he has got them.
function Gifts.Thanks(gifts) return "谢礼：" .. Gifts.SayAll(gifts) .. (Gifts.ToWear(gifts) and "，背包里带上它" or "") end
