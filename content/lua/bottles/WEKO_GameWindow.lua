-- The beach with today's bottles. A press fishes one out; what lies beside its letter is the player's.

class("WEKO_GameWindow", Window)
WEKO_GameWindow.m_compsDes = "Close@Image, Says@Text, News@Text, Bottle1@Image, Bottle2@Image, Bottle3@Image, " ..
  "Letter@Image, Paper@Image, Words@Text, Gift@Image, Count@Text, Keep@Image"

local MOST, UNROLLS = 3, 0.25
local NUMBERS = { "一个瓶子", "两个瓶子", "三个瓶子" }
local NO_MORE, LOST = "今天的瓶子都捞完了，明天潮水再送三个来", "没有连接服务器，瓶子漂不过来"

-- The lobby reminds him of today's bottles until he has opened them all. It is the service that knows when a day begins.
local function opened() return "BottlesOpened_" .. Client.ZERER_GlobalData.m_iUserId end
local function today() return Greeting.Days() end
function WEKO_GameWindow.HasBottles() return Client.PlayerPrefsUtil.GetInt(opened()) ~= today() end

local function rest(left) return left > 0 and "还有" .. NUMBERS[left] or NO_MORE end
local function bottle(window, i) return window.m_comps["Bottle" .. i].gameObject end

function WEKO_GameWindow:Init()
  for i = 1, MOST do bottle(self, i):SetActive(false) end
end

function WEKO_GameWindow:Say(text) self.m_comps.Says.text = text end
function WEKO_GameWindow:Tell(news) self.m_comps.News.text = news end

-- Until the server tells again what lies there, nobody fishes.
function WEKO_GameWindow:Lose()
  self.isLost = true
  self:Say(LOST)
end

-- So many lie there today.
function WEKO_GameWindow:Ashore(left)
  self.awaits, self.isLost, self.left = false, false, left
  if left == 0 then Client.PlayerPrefsUtil.SetInt(opened(), today()) end
  for i = 1, MOST do bottle(self, i):SetActive(i <= left) end
  self:Say(left == MOST and "潮水送来了" .. NUMBERS[left] .. "，捞一个看看" or rest(left))
end

function WEKO_GameWindow:Update()
  local now, paper = Engine.Time.Game, self.m_comps.Paper.transform
  for i = 1, MOST do
    local glass = bottle(self, i).transform:Find("Glass")
    glass.anchoredPosition = Engine.Vector2(0, 9 * math.sin(now * 1.7 + i * 2))
    glass.LocalEulerAngles = Engine.Vector3(0, 0, -24 + 7 * math.sin(now * 1.1 + i))
  end
  if self.unrolled then paper.LocalScale = Engine.Vector3(1, math.min(1, (now - self.unrolled) / UNROLLS), 1) end
end

-- The bottle leaves the water at once; its letter comes from the server.
function WEKO_GameWindow:FishOut(i)
  if self.awaits or self.isLost then return end
  self.awaits = true
  Sound.Play("sound_ui_click")
  bottle(self, i):SetActive(false)
  self:Say("捞上来了，塞子有点紧……")
  WEKO_GameMain.Open()
end
function WEKO_GameWindow:OnBottle1() self:FishOut(1) end
function WEKO_GameWindow:OnBottle2() self:FishOut(2) end
function WEKO_GameWindow:OnBottle3() self:FishOut(3) end

function WEKO_GameWindow:Read(left, prop, count, words)
  self.awaits, self.left = false, left
  if left == 0 then Client.PlayerPrefsUtil.SetInt(opened(), today()) end
  if words == "" then return self:Ashore(left) end
  local comps = self.m_comps
  comps.Words.text = words
  self:ShowProp(comps.Gift, prop)
  comps.Count.text = Client.ZERER_Config.Get().propInfo:GetPropName(prop) .. " ×" .. Client.LuaUtil.GoldToString(count, 3)
  comps.Letter.gameObject:SetActive(true)
  self.unrolled = Engine.Time.Game
  Sound.Play("sound_ui_open")
end

function WEKO_GameWindow:OnKeep()
  self.m_comps.Letter.gameObject:SetActive(false)
  self.unrolled = nil
  Sound.Play("sound_ui_count")
  local left, lie = self.left, 0
  for i = 1, MOST do lie = lie + (bottle(self, i).ActiveSelf and 1 or 0) end
  if left > lie and not self.isLost then self:Ashore(left) end                -- midnight: the tide has brought others meanwhile
  self:Say(self.isLost and LOST or rest(left))
end

-- The escape key leads here, too, while a letter is open.
function WEKO_GameWindow:OnClose()
  if self.unrolled then self:OnKeep() else WEKO_GameMain.Leave() end
end
