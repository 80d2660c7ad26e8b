-- Who the player is, what he has, and where he can go.

class("LobbyPanel", Window)
LobbyPanel.m_compsDes = "Player@Image, PlayerName@Text, Rank@Text, Badge@Image, Level@Text, Gold@Text, Gems@Text, " ..
  "Start@Image, Place@Image, View@Image, Where@Text, Opened@Image, Trap@Image, Bottles@Image, Ashore@Image, Settings@Image, Back@Image, Bag@Image, Season@Image, Waits@Image, Chronicle@Image, Earned@Image, Tasks@Image, Shop@Image, MoreGems@Image, Present@Image, What@Image, Lies@Image"

local function isKnown() return Client.ZERER_GlobalData.m_szUserToken ~= "" end

function LobbyPanel:OnEnable()
  self:Refresh()
  if not isKnown() then Client.LuaGlobalFunc.ShowTip("没有连接服务器") end
  self:AwaitMidnight()
end
function LobbyPanel:OnDisable() end

-- Who stays on the pier is greeted there, and sees the new day's tasks. When it begins only the service knows. While that is away
-- somebody asks for it already.
function LobbyPanel:AwaitMidnight()
  local OFTEN = 300
  self.this:StartRoutine(function()
    while true do
      coroutine.yield(Engine.WaitSeconds(OFTEN))
      if ZERER_HttpMediator.hasTold then ZERER_HttpMediator.AskAccount() end
    end
  end)
end

function LobbyPanel:Update()
  if self.isOld then self:Refresh() end
end

function LobbyPanel:Refresh()
  self.isOld = false
  local me, comps = Client.GDUtil.myPlayerNode, self.m_comps
  local name = Client.ZERER_GlobalData.nickname
  comps.PlayerName.text = name ~= "" and name or "无名猎手"
  local level = me and me.m_iCurExpLevel or 0
  comps.Badge.gameObject:SetActive(level > 0)
  comps.Level.text = tostring(level)
  self:WriteOwned(comps.Gold, me and me:GetCurGoldNum() or 0)
  self:WriteOwned(comps.Gems, me and me:GetCurGemNum() or 0)
  comps.MoreGems.gameObject:SetActive(isKnown())
  comps.Ashore.gameObject:SetActive(isKnown() and WEKO_GameWindow.HasBottles())
  comps.Waits.gameObject:SetActive(Season.HasReward())
  comps.Earned.gameObject:SetActive(Chronicle.HasReward() or Album.HasReward())
  comps.Rank.text = Chronicle.IsKnown() and Chronicle.Titles()[Chronicle.Title()].name or ""
  if Season.IsKnown() then LobbyStage.Light((Season.Level())) end
  self:ShowPresent()
  Places.Picture(comps.View, Places.Chosen())
  comps.Where.text = Client.ZERER_Config.Get().roomInfo:GetRoomName(Places.Chosen())
  comps.Opened.gameObject:SetActive(Places.HasNew())
  if not Windows.IsShown(UIBagWindow) then LobbyStage.Dress() end
end

-- What happens before his eyes waits until he has looked round for a moment, with neither curtain nor window before the pier.
-- He may leave before that, or during it: who tells him something notes it only when he has seen it.
function LobbyPanel:OnceHeSeesIt(act)
  local LOOKS_ROUND, curtain = 0.8, Client.UILoadingWindow.Get()
  local function sees()
    return not (curtain:IsVisible() or Client.MOXA_UILoadRoot.CheckIsActive() or Client.WEKO_UILoadRoot.CheckIsActive()
      or Windows.IsShown(UIAlertWindow) or Client.UIManager.Get():GetStackTopWindow())
  end
  self.this:StartRoutine(function()
    repeat
      while not sees() do coroutine.yield() end
      coroutine.yield(Engine.WaitSeconds(LOOKS_ROUND))
    until sees()
    act()
  end)
end

-- Today's, or else what comes tomorrow.
function LobbyPanel:ShowPresent()
  local comps, waits = self.m_comps, Greeting.HasPresent()
  comps.Present.gameObject:SetActive(Greeting.IsKnown())
  comps.Lies.gameObject:SetActive(waits)
  if not Greeting.IsKnown() then return end
  comps.Present.transform:Find("Label"):GetComponent(Engine.Text).text = waits and "今天" or "明天"
  self:ShowProp(comps.What, Greeting.Presents(Greeting.Next())[1][1])
end

-- While the bag lies open beside the hunter, only the upper row stays.
function LobbyPanel:ShowWays(show)
  for _, way in ipairs { "Start", "Place", "Trap", "Bottles", "Back", "Bag", "Chronicle", "Season", "Tasks", "Shop" } do self.m_comps[way].gameObject:SetActive(show) end
end

function LobbyPanel:OnBag() Windows.Show(UIBagWindow) end
function LobbyPanel:OnSeason()
  if Season.IsKnown() then Windows.Show(UISeasonWindow) else Client.LuaGlobalFunc.ShowTip("没有连接服务器") end
end
function LobbyPanel:OnChronicle()
  if Chronicle.IsKnown() then Windows.Show(UIChronicleWindow) else Client.LuaGlobalFunc.ShowTip("没有连接服务器") end
end
LobbyPanel.OnPlayer = LobbyPanel.OnChronicle
function LobbyPanel:OnPresent() Windows.Show(UIGreetingWindow) end
function LobbyPanel:OnShop() Windows.Show(UIShopWindow) end
function LobbyPanel:OnMoreGems() Windows.Show(UIShopWindow):Turn(true) end

-- To the table where he was last, with others.
function LobbyPanel:OnStart() Places.Sail(Places.Chosen()) end
function LobbyPanel:OnPlace() Windows.Show(UIPlaceWindow) end

function LobbyPanel:OnTrap() CascadeWay.Enter() end

function LobbyPanel:OnBottles()
  MiniGameWay.FindServer("bottles", 263)
  MiniGameWay.Enter("WEKO_UILoadRoot")
end

function LobbyPanel:OnTasks() Windows.Show(UITrialWindow) end
function LobbyPanel:OnSettings() Windows.Show(UICommonSettingWindow) end
function LobbyPanel:OnBack() ZERER_HttpMediator.LogOut() end
