-- What the player has of heroes, bows and companions, with their stars, and what goes with him on the next hunt. The web
-- service keeps it; without one he has what every newcomer has.

class "Wardrobe"

local PROP, HERO, BOW, PET = 0, 1, 2, 3           -- as the web service counts them
Wardrobe.PROP, Wardrobe.HERO, Wardrobe.BOW, Wardrobe.PET = PROP, HERO, BOW, PET

local WOODEN_BOW = 30000
local NO_TASKS = { 0, 0, 0, 0, 0, 0, 0, 0, 0, 0 }
local DAY, HOUR = 24 * 3600, 3600
local owned, worn
local ownBow                            -- waits until a lent one goes back
local lent = {}                         -- bows that he has to give back, and when, by the game's time: nobody's clock is right

-- All that he has is told at once.
function Wardrobe.LookAnew() owned = { [HERO] = { [1] = 1 }, [BOW] = { [WOODEN_BOW] = 1 }, [PET] = { [1] = 1 } } end

function Wardrobe.Forget()
  Wardrobe.LookAnew()
  lent = {}
  worn, ownBow = { [HERO] = 1, [BOW] = WOODEN_BOW, [PET] = 1 }, WOODEN_BOW
end
Wardrobe.Forget()

-- 0: not his yet, or no longer.
function Wardrobe.Star(sort, id)
  local isOver = sort == BOW and lent[id] and lent[id] <= Engine.Time.Frame
  return not isOver and owned[sort][id] or 0
end
-- Whose bow has gone back takes his own again.
function Wardrobe.Worn(sort) return sort == BOW and Wardrobe.Star(BOW, worn[BOW]) == 0 and ownBow or worn[sort] end
-- For good.
function Wardrobe.IsHis(sort, id) return owned[sort][id] ~= nil and not (sort == BOW and lent[id]) end

-- One thing that the web service told of; it goes to where the client looks for it, too.
function Wardrobe.Know(me, sort, id, count, isWorn, waits)
  if sort == PROP then return me:RefreshProp(id, count, 0, 0) end
  owned[sort][id] = count
  if isWorn then worn[sort] = id end
  if waits then ownBow = id end
  if sort == BOW then
    me:UnlockWeapon(id, 0, false)
    me:UpdateWeapon(id, count, true)
  elseif sort == PET then me:PetUnlock(id, count, 0, NO_TASKS, NO_TASKS, false) end
end

-- For how long he has some bows. Answers where it ends.
function Wardrobe.KnowLent(me, bytes, from)
  if #bytes < from + 3 then return #bytes + 1 end
  local count = string.unpack("<i4", bytes, from)
  lent = {}
  for i = 1, count do
    local bow, ends, left = string.unpack("<i4i4i4", bytes, from + 12 * i - 8)
    lent[bow] = Engine.Time.Frame + left
    me:UnlockWeaponTimeStamp(bow, ends, true)
  end
  Wardrobe.SayGoodbye()
  return from + 4 + 12 * count
end

local KEPT, READS = "LentBows_", 0.5

-- What he had to give back since he was last told he hears of once: it stays noted until he has seen it.
function Wardrobe.SayGoodbye()
  local prefs, key = Client.PlayerPrefsUtil, KEPT .. Client.ZERER_GlobalData.m_iUserId
  local function gone()
    local bows = {}
    for bow in prefs.GetString(key):gmatch("%d+") do
      bow = tonumber(bow)
      if not lent[bow] and not owned[BOW][bow] then bows[#bows + 1] = bow end
    end
    return bows
  end
  local function note(bows)
    for bow in pairs(lent) do bows[#bows + 1] = bow end
    prefs.SetString(key, table.concat(bows, ","))
  end
  note(gone())
  if #gone() == 0 then return end
  Windows.Get(LobbyPanel):OnceHeSeesIt(function()
    local names, bows = {}, Client.ZERER_Config.Get().weaponClientInfo
    for i, bow in ipairs(gone()) do names[i] = bows:GetWeaponName(bow) end
    if #names == 0 then return end
    Client.LuaGlobalFunc.ShowTip(table.concat(names, "，") .. "借期到了，已经还回去。现在带着" .. bows:GetWeaponName(Wardrobe.Worn(BOW)))
    coroutine.yield(Engine.WaitSeconds(READS))
    note {}
  end)
end

-- "3 天", "5 小时"; none where it stays his.
function Wardrobe.Left(bow)
  local left = (lent[bow] or 0) - Engine.Time.Frame
  if not lent[bow] or left <= 0 then return nil end
  return left > DAY and math.ceil(left / DAY) .. " 天" or math.ceil(left / HOUR) .. " 小时"
end

-- He takes it along from now on.
function Wardrobe.Wear(sort, id)
  worn[sort] = id
  ZERER_HttpMediator.Wear(sort, id)
end

-- A server at whose table he has just sat down, and which does not know his choice, hears it; not what is only assumed here.
function Wardrobe.Bring()
  if not ZERER_HttpMediator.hasTold then return end
  local me, hero, bow = Client.GDUtil.myPlayerNode, Wardrobe.Worn(HERO), Wardrobe.Worn(BOW)
  if me.m_iCurRoleId ~= hero then me:EquipRoleReq(hero) end
  if Client.ZERER_GlobalData.curEquipWeaponId ~= bow then me:UseEquipmentReq(bow) end
end

-- the tables ------------------------------------------------------------------------------------------------------------

local function tables() return Client.ZERER_Config.Get() end

local kinds = {
  [HERO] = { table = "heroClientInfo", id = "heroId", name = "heroName", icon = "hero_" },
  [BOW] = { table = "weaponClientInfo", id = "weaponId", name = "weaponName", icon = "weapon_" },
  [PET] = { table = "petInfo", id = "petId", name = "petName", icon = "pet_" },
  [PROP] = { table = "propInfo", id = "prop_id", name = "one", icon = "prop_" },
}

function Wardrobe.Icon(sort, id) return kinds[sort].icon .. id end

-- Bows and companions are given as props, too: the sort and the id of what a prop brings. None for any other.
function Wardrobe.Given(prop)
  local row = tables().propInfo:Find(prop)
  if not row then return nil end
  if row:ItemIsWeaponOrWeaponDebris() then return BOW, prop end
  if not row:ItemIsPetOrPetDebris() then return nil end
  for _, pet in pairs(tables().petInfo.values) do
    if pet.packageId == prop then return PET, pet.petId end
  end
end

-- Gold for who has it: a companion's once, a bow's for each day.
function Wardrobe.Instead(sort, id)
  for _, row in pairs(tables()[kinds[sort].table].values) do
    if row[kinds[sort].id] == id then return sort == BOW and row.dayGoldValue or row.repeatCompensate.values[0].itemCount end
  end
end

-- Gold for one more star; the first one brings the thing itself. None beyond the last.
local function price(sort, row, star)
  if star >= row.starLimit then return nil end
  if sort == PET then return star == 0 and row.unlockParam or row.upStarPiece.variables[star - 1].intValue end
  local costs = star == 0 and row.unlockCost or row.levelUpCost
  return costs.variables[math.max(0, star - 1)].intArr[1]
end

-- Everything of a sort that there is; of props only what he has.
function Wardrobe.All(sort)
  local all, kind, me = {}, kinds[sort], Client.GDUtil.myPlayerNode
  for _, row in pairs(tables()[kind.table].values) do
    local thing = { sort = sort, id = row[kind.id], name = row[kind.name], icon = kind.icon .. row[kind.id] }
    if sort == PROP then
      thing.says, thing.count = row.three, me:GetPropNum(thing.id)
    else
      thing.says, thing.star, thing.stars = row.des, Wardrobe.Star(sort, thing.id), row.starLimit
      thing.left = sort == BOW and Wardrobe.Left(thing.id) or nil
      thing.price, thing.row = price(sort, row, thing.left and 0 or thing.star), row
    end
    if sort ~= PROP or row.in_pack == 1 and thing.count > 0 then all[#all + 1] = thing end
  end
  return all
end

-- At the star that he has, a fact is { name, value, value with one more star, what fills the bar }.
local function ofStar(list, star) return list.variables[math.min(star, #list.variables) - 1].intValue end

local facts = {
  [HERO] = function(row, star, more)
    local moves = tables().characterInfo:FindCharacterInfoFromHeroId(row.heroId, 1)
    return {
      { "体力", ofStar(row.hp, star), ofStar(row.hp, more), 2800 },
      { "脚程", moves.moveSpeed, moves.moveSpeed, 9 },
      { "射程", moves.attackeStartDistance, moves.attackeStartDistance, 20 },
      { "手速", moves.attackSpeed, moves.attackSpeed, 1.6 },
    }
  end,
  [BOW] = function(row, star, more)
    return {
      { "箭力", ofStar(row.attack, star), ofStar(row.attack, more), 110 },
      { "弦数", row.modelNum, row.modelNum, 3 },
      { "体力", ofStar(row.hp, star), ofStar(row.hp, more), 600 },
      { "回血", ofStar(row.suckBlood, star), ofStar(row.suckBlood, more), 10 },
    }
  end,
  [PET] = function(row, star, more)
    return {
      { "力气", ofStar(row.petPower, star), ofStar(row.petPower, more), 55 },
      { "歇息", ofStar(row.attackCD, star), ofStar(row.attackCD, more), 14 },
      { "脚程", row.moveSpeed, row.moveSpeed, 11 },
    }
  end,
}

function Wardrobe.Facts(thing)
  local star, all = math.max(1, thing.star), {}
  for _, fact in ipairs(facts[thing.sort](thing.row, star, thing.price and thing.star > 0 and not thing.left and star + 1 or star)) do
    if fact[3] > 0 then all[#all + 1] = fact end
  end
  return all
end

-- What one uses up in a hunt; the other props go with a skill's button.
Wardrobe.BELT = { 606, 607, 608, 605, 368, 604, 364, 365 }

function Wardrobe.IsInBelt(thing)
  for _, id in ipairs(Wardrobe.BELT) do
    if thing.sort == PROP and thing.id == id then return true end
  end
  return false
end

-- What the next star hangs on it, where it does.
function Wardrobe.NextLook(thing)
  local row = thing.row
  for i = 0, #row.unlockStar.variables - 1 do
    local star, says = row.unlockStar.variables[i].intValue, row:GetShowExternalDesc(i)
    if star > thing.star and says then return star, says end
  end
end
