-- The season: what the village asks the player for, line by line, and the level that it brings. The web service counts and pays.

class "Season"

local LINES, REWARDS = 10, 3
local NUMBERS = 2 + 2 * LINES + 2

local isKnown, paid = false, 0          -- whether the service has told of it; bits: the trials that have paid today
local inGold = 0                        -- bits: the rewards of his level that he had already, and got gold for
local won = {}                          -- trials that he has won and the service has not heard of

function Season.Forget() isKnown, paid, won = false, 0, {} end

local function tables() return Client.ZERER_Config.Get() end

-- Answers where it ends. Of a level that the tables don't hold nothing can be shown.
function Season.Know(me, bytes, at)
  isKnown = false
  if #bytes < at + 4 * NUMBERS - 1 then return #bytes + 1 end
  local numbers, mine = { string.unpack("<" .. ("i4"):rep(NUMBERS), bytes, at) }, me.m_userRevelation
  mine.iExpNum, mine.iLevelNum = numbers[1], numbers[2]
  mine.iTaskData = Engine.Make.Array("int", { table.unpack(numbers, 3, 2 + LINES) })
  mine.iTaskArchive = Engine.Make.Array("int", { table.unpack(numbers, 3 + LINES, 2 + 2 * LINES) })
  for i = 0, REWARDS - 1 do mine.iLevelReward[i] = numbers[NUMBERS - 1] >> i & 1 end
  inGold = numbers[NUMBERS - 1] >> 8
  isKnown, paid = tables().revelationLevelInfo:Find(mine.iLevelNum) ~= nil, numbers[NUMBERS]
  for trial in pairs(won) do
    if paid >> trial & 1 == 1 then won[trial] = nil end
  end
  return at + 4 * NUMBERS
end

function Season.IsKnown() return isKnown and ZERER_HttpMediator.hasTold end

-- the tasks -------------------------------------------------------------------------------------------------------------

local function says(row)
  return tables().taskInfo:GetTaskInfoById(row.taskId).taskDes:format(Client.LuaUtil.GoldToString(row.taskParam.variables[0].intValue, 3))
end

-- One of each line that is open, see `TaskWindow`.
function Season.Tasks()
  local me, all = Client.GDUtil.myPlayerNode, {}
  local mine = me.m_userRevelation
  for _, task in pairs(me:GetCurRevelationTaskInfoList(true) or {}) do
    local row, needs = task.revelationTaskInfo, task.revelationTaskParam[0]
    local isOver = mine.iTaskArchive[row.taskLine] >= task.revelationTaskLineLength
    local done = isOver and needs or math.min(needs, mine.iTaskData[row.taskLine])
    local gifts = {}
    for i = 0, row.taskAwardId.Count - 1 do gifts[i + 1] = { row.taskAwardId[i], row.taskAwardNum[i] } end
    all[#all + 1] = { line = row.taskLine, step = row.taskLineIndex, icon = TaskWindow.ICONS[row.taskId], says = says(row), done = done, needs = needs, gifts = gifts, points = row.taskAwardExp,
      way = tables().taskInfo:GetTaskInfoById(row.taskId).taskType, isOver = isOver, isReached = not isOver and done == needs, term = row.loop == 1 and "今天" or "整季", rest = row.loop == 1 and "明天有新的" or "" }
  end
  return all
end

-- Something is ready to be taken.
function Season.HasReward()
  if not Season.IsKnown() then return false end
  for _, task in ipairs(Season.Tasks()) do
    if task.isReached then return true end
  end
  return Client.GDUtil.myPlayerNode:CanGetRevelationLevelReward()
end

-- At the table: he has done enough for a step.
function Season.Hear(line, step)
  for _, row in pairs(tables().revelationTaskInfo.values) do
    if row.taskLine == line and row.taskLineIndex == step then
      Sound.Play("sound_ui_reward")
      LocalBattle.Announce("渔汛：" .. says(row) .. "，办到了！回码头领谢礼", true)
    end
  end
end

-- the level -------------------------------------------------------------------------------------------------------------

-- How far he has come in it, what it needs, and its rewards: { at, prop, count, isTaken, isReached, isHad: taken as it is }.
function Season.Level()
  local mine = Client.GDUtil.myPlayerNode.m_userRevelation
  local row, rewards = tables().revelationLevelInfo:Find(mine.iLevelNum), {}
  for i = 0, REWARDS - 1 do
    local at = row.rewardPoint[i]
    rewards[#rewards + 1] = { at = at, prop = row.rewardID[i], count = row.num[i], isTaken = mine.iLevelReward[i] ~= 0, isReached = mine.iExpNum >= at, isHad = mine.iLevelReward[i] ~= 0 and inGold >> i & 1 == 0 }
  end
  return mine.iLevelNum, mine.iExpNum, row.needExp, rewards
end

-- What a level has brought to the pier; empty where there is no such level.
function Season.Light(level) return tables().revelationLevelInfo:GetRevelationLevelFuncName(level) end

-- How far it is to the next one.
function Season.Next()
  local level, has, needs = Season.Level()
  local light = Season.Light(level + 1)
  if light == "" then return "码头上的灯都亮了。谢礼照样有。" end
  return has < needs and "再攒 " .. needs - has .. " 点，村里就在码头上挂起" .. light or "收下谢礼，码头上就挂起" .. light
end

-- the trials ------------------------------------------------------------------------------------------------------------

-- What the first win of a day brings, and whether he has had it. None without the service.
function Season.Thanks(trial)
  if not isKnown then return nil end
  local award = tables().worldparamInfo:GetKeyValue("trialAward").value.variables[trial - 1].intArr
  return award[0], award[1], paid >> trial & 1 == 1
end

-- He has won: `words` say it, and what it brings.
function Season.Win(trial, words)
  local prop, count, isPaid = Season.Thanks(trial)
  if not prop then return words end
  won[trial] = true                                                    -- paid already, but perhaps it is after midnight
  Season.Report()
  return isPaid and words or words .. "\n今天的谢礼：" .. Gifts.Say(prop, count)
end

-- Again in the lobby, once the service is there, should it not have heard it.
function Season.Report()
  for trial in pairs(won) do ZERER_HttpMediator.WinTrial(trial) end
end
