-- The hunter's chronicle: what he has ever done, feat by feat, each in stages, and the title that its points bring. The server counts.

class "Chronicle"

local PLACES = 20                       -- in a group, as the service sends them
local WAYS = { 1, 1, 1, 1, 1, 2, 3, 4, nil, 1, 5, 1 }                -- see `TaskWindow`; coming here is enough for one of them
local WINGS, SEA = 1, 1                 -- the effect that titles bring; where prey is

local isKnown, waits, title, points = false, false, 1, 0

function Chronicle.Forget() isKnown, waits = false, false end
function Chronicle.IsKnown() return isKnown and ZERER_HttpMediator.hasTold end
-- A reward is ready.
function Chronicle.HasReward() return Chronicle.IsKnown() and waits end
-- The one that he bears, and his points.
function Chronicle.Title() return title, points end

local function tables() return Client.ZERER_Config.Get() end
local function at(list, i) return list.variables[i].intValue end           -- of a cell with several numbers, from 0

local function stored(values, index)
  local found, group = values:TryGetValue(index // PLACES)
  return found and group[index % PLACES] or 0
end

-- How many stages he has reached, and the points that they bring.
local function reached(row)
  local has, stages, points = stored(Client.GDUtil.myPlayerNode.m_dicUserAchInfo, row.dataIndex), 0, 0
  while stages < row.targetNum.variables.Count and has >= at(row.targetNum, stages) do
    points, stages = points + at(row.point, stages), stages + 1
  end
  return stages, points, has
end

-- Answers where it ends.
function Chronicle.Know(me, bytes, from)
  if #bytes < from + 7 then return #bytes + 1 end
  local groups = string.unpack("<i4", bytes, from)
  from = from + 8
  me.m_bAchEnable = true
  for _ = 1, groups do
    local numbers = { string.unpack("<" .. ("i4"):rep(1 + 2 * PLACES), bytes, from) }
    for i = 0, PLACES - 1 do
      me:UpdateAchData(numbers[1], i, numbers[2 + i])
      me:UpdateAchStepData(numbers[1], i, numbers[2 + PLACES + i])
    end
    from = from + 4 * (1 + 2 * PLACES)
  end
  isKnown, waits, title, points = true, false, 1, 0
  for _, row in pairs(tables().achievementInfo.values) do
    local stages, brought = reached(row)
    points, waits = points + brought, waits or stages > stored(me.m_dicUserAchStepInfo, row.dataIndex)
  end
  while (tables().achievementTitle:GetTitleInfo(title + 1) or { point = math.huge }).point <= points do title = title + 1 end
  return from
end

-- What a stage asks for, from 0.
local function says(row, stage) return row.des.variables[0].content:format(Client.LuaUtil.GoldToString(at(row.targetNum, stage), 3)) end

-- Of each feat the stage that he is at: first what is ready, then what is close.
function Chronicle.Feats()
  local all = {}
  for _, row in pairs(tables().achievementInfo.values) do
    local stages, _, has = reached(row)
    local taken = stored(Client.GDUtil.myPlayerNode.m_dicUserAchStepInfo, row.dataIndex)
    local isOver = taken >= row.targetNum.variables.Count
    local stage = isOver and taken - 1 or taken
    local needs = at(row.targetNum, stage)
    all[#all + 1] = { index = row.dataIndex, stage = stage, icon = TaskWindow.ICONS[row.type] or "monster_" .. row.type, says = ("<color=#e9d3a1>%s</color>  %s"):format(row.name, says(row, stage)),
      done = math.min(has, needs), needs = needs, gifts = { { at(row.awardId, stage), at(row.awardNum, stage) } }, points = at(row.point, stage), way = row.type > #TaskWindow.ICONS and SEA or WAYS[row.type],
      isOver = isOver, isReached = not isOver and stages > taken, rest = "圆满" }
  end
  local function rank(feat) return feat.isReached and 2 or feat.isOver and -1 or feat.done / feat.needs end
  table.sort(all, function(a, b)
    local one, other = rank(a), rank(b)
    if one ~= other then return one > other end
    return a.index < b.index
  end)
  return all
end

-- titles ----------------------------------------------------------------------------------------------------------------

function Chronicle.WingName() return tables().wingClientInfo:GetWingName(WINGS) end

-- All of them, in order: { name, needs, gifts, wings }, the last being how far his wings have grown by then.
function Chronicle.Titles()
  local titles, all = tables().achievementTitle, {}
  for _, row in pairs(titles.values) do
    local gifts, effects = {}, titles:GetPropertyLevel(row.id)
    for i = 0, row.levelReward.variables.Count - 1 do gifts[i + 1] = { at(row.levelReward, i), at(row.num, i) } end
    local grown, wings = effects:TryGetValue(WINGS)
    all[row.id] = { name = row.name, needs = row.point, gifts = gifts, wings = grown and wings or 0 }
  end
  return all
end

local TOLD = "TitleTold_"
local function told() return TOLD .. Client.ZERER_GlobalData.m_iUserId end

-- What a rise brings, in two sentences.
local function tidings(from, to)
  local titles, gifts = Chronicle.Titles(), {}
  for i = from + 1, to do
    for _, gift in ipairs(titles[i].gifts) do gifts[#gifts + 1] = gift end
  end
  return (titles[to].wings > titles[from].wings and Chronicle.WingName() .. "上身！" or "大伙都这么叫你了。"), Gifts.SayAll(gifts)
end

-- In the lobby: one that he has reached since he was last told. Where nobody knows what he was told, he has heard of it elsewhere.
function Chronicle.Tell()
  local prefs, key = Client.PlayerPrefsUtil, told()
  local before = prefs.GetInt(key)
  if not Chronicle.IsKnown() or before == title then return end
  if before == 0 or before > title then return prefs.SetInt(key, title) end
  Windows.Get(LobbyPanel):OnceHeSeesIt(function()
    if prefs.GetInt(key) == title then return end                    -- the service has answered twice
    local now, what, gifts = title, tidings(before, title)
    Sound.Play("sound_ui_reward")
    LobbyStage.Greet()
    Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageOneButton(what .. "\n" .. gifts, "好嘞", function() prefs.SetInt(key, now) end, Chronicle.Titles()[title].name)
  end)
end

-- at the table ----------------------------------------------------------------------------------------------------------

-- He has reached a stage, from 1.
function Chronicle.Hear(index, stage)
  local row = tables().achievementInfo:GetAchInfoByDataIndex(index)
  if row and Windows.IsShown(UIBattleFeatWindow) then Windows.Get(UIBattleFeatWindow):Tell(row.name, says(row, stage - 1), "+" .. at(row.point, stage - 1)) end
end

-- Somebody bears a new title, and perhaps larger wings.
function Chronicle.HearTitle(seat, title, wings)
  local node, hunter, it = Client.GDUtil.tableItem.m_ArrSPlayers[seat], Client.GamePlayerManager.Get():GetCharacterByPos(seat), Chronicle.Titles()[title]
  if not node or not it then return end
  local grown = wings > node.m_iWingLevel
  node.m_iGunBasePropId, node.m_iWingLevel = wings > 0 and WINGS or 0, wings
  if hunter and grown then hunter:EquipWing(WINGS, wings) end
  if seat ~= Client.GDUtil.myPlay.m_iTableNumExtra then return LocalBattle.Announce(node.m_strNickName .. "如今人称" .. it.name) end
  Gifts.Keep(it.gifts)
  if Windows.IsShown(UIBattleFeatWindow) then
    Windows.Get(UIBattleFeatWindow):Tell(it.name, table.concat({ tidings(title - 1, title) }), nil, function() Client.PlayerPrefsUtil.SetInt(told(), title) end)
  end
end
