-- The album: a card for each kind of prey, which rises by how often he had a part in one. The web service counts.

class "Album"

local caught, taken, isKnown

function Album.Forget() caught, taken, isKnown = {}, {}, false end
Album.Forget()

function Album.Know(bytes, from)
  if #bytes < from + 3 then return end
  local count
  count, from = string.unpack("<i4", bytes, from)
  for _ = 1, count do
    local kind, times, levels
    kind, times, levels, from = string.unpack("<i4i4i4", bytes, from)
    caught[kind], taken[kind] = times, levels
  end
  isKnown = true
end

local function tables() return Client.ZERER_Config.Get() end

-- Places where somebody finds it, for who has never had one.
local function lives(kind)
  local names = {}
  for _, place in ipairs(Places.All()) do
    if tables().roomInfo:RoomContainsMonster(place.roomId, kind) then names[#names + 1] = place.roomName end
  end
  return "还没抓过。它在" .. table.concat(names, "、") .. "出没。"
end

-- In the table's order; `level` is the one that he is at, from 0. See also `TaskWindow`.
function Album.Cards()
  local cards, all, info = {}, {}, tables().monsterInfo
  for _, row in pairs(tables().achiCardLevelUp:getAchievementCardList()) do
    local card = cards[row.cardid]
    if not card then
      card = { kind = row.cardid, levels = {} }
      cards[row.cardid], all[#all + 1] = card, card
    end
    card.levels[row.level] = row
  end
  for _, card in ipairs(all) do
    local has, level = caught[card.kind] or 0, taken[card.kind] or 0
    local row = card.levels[math.min(level + 1, #card.levels)]
    card.has, card.level, card.name, card.icon = has, level, info:GetMonsterName(card.kind), "monster_" .. card.kind
    card.about = has > 0 and info:GetMonsterDescribe(card.kind) or lives(card.kind)
    card.says, card.needs, card.done, card.way = "抓到 " .. Client.LuaUtil.GoldToString(row.num, 3) .. " 只", row.num, math.min(has, row.num), 1
    card.gifts = { { row.reward.variables[0].intValue, row.rewardNum.variables[0].intValue } }
    card.isOver = level == #card.levels
    card.isReached, card.rest = not card.isOver and has >= row.num, "集满了"
  end
  return all
end

-- A card's reward is ready.
function Album.HasReward()
  if not isKnown then return false end
  for _, card in ipairs(Album.Cards()) do
    if card.isReached then return true end
  end
  return false
end

-- At the table: the first of a kind, step 1, or a new level. Of small fry only the levels are news.
function Album.Hear(kind, step)
  local RICH, info = 3, tables().monsterInfo
  if step == 1 and info:GetMonsterGrade(kind) < RICH or not Windows.IsShown(UIBattleFeatWindow) then return end
  Windows.Get(UIBattleFeatWindow):Tell(info:GetMonsterName(kind), step == 1 and "头一回抓到，图鉴里添了一张" or "图鉴升了一级，回码头领谢礼", "")
end
