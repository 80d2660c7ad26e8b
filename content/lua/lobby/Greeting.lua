-- Whoever comes to the pier is given something, once a day, week after week: the first is for newcomers, two others follow in turns.
-- The web service counts.

class "Greeting"

local WEEK = 7

local isKnown, isGreeted, waits = false, false, false
local came, had, inGold = 0, 0, 0       -- on how many days he has come, how many presents he has had, and bits: this week's that he got gold for
local brought = {}                      -- what he had earned on an earlier day and left here

function Greeting.Forget() isKnown = false end

-- Answers where it ends.
function Greeting.Know(bytes, from)
  if #bytes < from + 15 then return #bytes + 1 end
  local today, count
  came, had, today, count, from = string.unpack("<i4i4i4i4", bytes, from)
  today, inGold = today & 1, today >> 8
  if today == 1 and not waits then Greeting.Arrive() end              -- midnight
  isKnown, waits, brought = true, today == 1, {}
  for i = 1, count do
    local prop, amount
    prop, amount, from = string.unpack("<i4i4", bytes, from)
    brought[i] = { prop, amount }
  end
  return from
end

function Greeting.IsKnown() return isKnown and ZERER_HttpMediator.hasTold end
-- Today's present lies there.
function Greeting.HasPresent() return Greeting.IsKnown() and waits end
function Greeting.Brought() return brought end
-- On how many he has come: one more each midnight.
function Greeting.Days() return came end

-- Who comes back is greeted when he enters the lobby; a newcomer looks round first.
function Greeting.Arrive() isGreeted = false end

function Greeting.Open()
  if isGreeted or not Greeting.HasPresent() or came < 2 then return end
  isGreeted = true
  Windows.Get(LobbyPanel):OnceHeSeesIt(function()
    if waits then Windows.Show(UIGreetingWindow) end
  end)
end

local function tables() return Client.ZERER_Config.Get() end

-- By number, from 0: the pool that it is from, the event for its words, and the day of that.
local function place(number)
  if number < WEEK then return tables().rpg_seven_day_happy_task_award_pool_config, 1, number + 1 end
  return tables().fourteenDayHappy1TaskAwardPoolConfig, 2, (number - WEEK) % (2 * WEEK) + 1
end

-- The one that waits, or else tomorrow's.
function Greeting.Next() return had end

-- { prop, count } each.
function Greeting.Presents(number)
  local pool, _, day = place(number)
  local ids, counts, all = pool:GetAwardIds(day), pool:GetAwardNums(day), {}
  for i = 0, #ids - 1 do all[i + 1] = { ids[i], counts[i] } end
  return all
end

-- What somebody of the village says as he hands it over.
function Greeting.Says(number)
  local _, event, day = place(number)
  return tables().seven_day_happy_bubble_content:GetTaskBubbleDes(event, day, came)
end

-- The week that he is in. On the evening of its last day it still is.
function Greeting.Week()
  local first, days = (waits and had or had - 1) // WEEK * WEEK, {}
  for i = 1, WEEK do
    local number = first + i - 1
    days[i] = { number = number, isTaken = number < had, isHad = number < had and inGold >> i - 1 & 1 == 0, isToday = number == (waits and had or had - 1), gifts = Greeting.Presents(number) }
  end
  return days
end
