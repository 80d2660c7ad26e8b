-- Greets the player. The last account is filled in.

class("LoginPanel", Window)
local KNOWS_THE_WAY, GUEST = "KnowsTheWay", "GuestName"
LoginPanel.m_compsDes = "Account@InputField, Password@InputField, Enter@Image, Guide@Image, Channel@Image, Settings@Image, Version@Text"

function LoginPanel:Init()
  local account = Client.AccountDBManager.Get().curAccountDB.login
  local comps = self.m_comps
  comps.Account.text = account.accountName
  comps.Password.text = account.accountPwd
  comps.Account.onSubmit:AddListener(function() Engine.EventSystem.Current:SetSelected(comps.Password.gameObject) end)
  comps.Password.onSubmit:AddListener(function() self:OnEnter() end)
  if Client.AccountDBManager.Get():GetAccountList().Count == 0 and not Client.PlayerPrefsUtil.GetBool(KNOWS_THE_WAY) then       -- a newcomer learns to hunt first
    comps.Enter.sprite, comps.Guide.sprite = comps.Guide.sprite, comps.Enter.sprite
  end
  comps.Channel.gameObject:SetActive(Client.RPG_SdkManager.Get():GetSDK() ~= nil)
  comps.Version.text = "v" .. Client.Util.GetVersion()
end

-- He has hunted: from now on the way into the game stands out, whether he has a name or not.
function LoginPanel.LearnTheWay() Client.PlayerPrefsUtil.SetBool(KNOWS_THE_WAY, true) end

-- The return key is heard from behind a message, too.
local function isBusy() return Client.HttpUtil.IsWaiting or Windows.IsShown(UIAlertWindow) end

function LoginPanel:OnEnter()
  if not isBusy() then Agreement.Ask(function() self:LogIn() end) end
end

-- Who gives no name gets one, and keeps it. His account is known by it: a number makes it, and what he owns, his alone. Where nothing can be kept he would lose it unawares.
local function asGuest(enter)
  local prefs = Client.PlayerPrefsUtil
  prefs.Refresh()                                       -- a second game beside this one may have named him
  local isNew = prefs.GetString(GUEST) == ""
  if isNew then prefs.SetString(GUEST, ("%s%05d"):format(Client.ZERER_Config.Get().randomNickName:GetRandomNickName(), math.random(0, 99999))) end
  local function go() enter(prefs.GetString(GUEST)) end
  if not isNew or prefs.AreKept() then return go() end
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageOneButton("这台电脑存不下东西，磁盘可能满了。\n想留住收获，就在登录时起个名字。", "知道了", go)
end

-- Blanks around a name that was pasted would make somebody else of him.
function LoginPanel:LogIn() LoginPanel.Enter(self.m_comps.Account.text:match("^%s*(.-)%s*$"), self.m_comps.Password.text) end

-- Nobody here has ever said who he is, and no channel knows it.
function LoginPanel.IsGuest()
  return Client.AccountDBManager.Get().curAccountDB.login.accountName == "" and Client.RPG_SdkManager.Get():GetSDK() == nil
end

-- What he has written is filled in next time.
local function logIn(who, name, password, enter)
  ZERER_HttpMediator.Login(who, password, function()
    local accounts = Client.AccountDBManager.Get()
    accounts:DirectRecordTempInfoToCurAccount(name, password)
    accounts:OnLoginSuccess()
    LoginPanel.LearnTheWay()
    enter()
  end)
end

-- `enter`: what follows, also where there is no service.
function LoginPanel.Enter(name, password, enter)
  enter = enter or Client.ResLoader.LoadLobby
  if name ~= "" then logIn(name, name, password, enter)
  else asGuest(function(guest) logIn(guest, name, password, enter) end) end
end

-- He stands on the pier, and the service was away when he came. Now it may know him, and what is his.
function LoginPanel.ComeAgain()
  local last = Client.AccountDBManager.Get().curAccountDB.login
  LoginPanel.Enter(last.accountName, last.accountPwd, function()
    if Client.ZERER_GlobalData.m_iUserId == 0 then Client.LuaGlobalFunc.ShowTip("没有连接服务器，稍后再试") else Client.ResLoader.LoadLobby() end
  end)
end

function LoginPanel:OnChannel()
  if not isBusy() then Agreement.Ask(function() self:LogInByChannel() end) end
end

function LoginPanel:LogInByChannel() ZERER_HttpMediator.LoginByChannel(Client.ResLoader.LoadLobby) end

-- The hunt, without a server.
function LoginPanel:OnGuide()
  Agreement.Ask(function()
    Client.ZERER_GlobalData.newPlayerScenes = 84
    Client.LorqRpgConnect.ROOM_TYPE = 84
    Client.ResLoader.LoadBattleGuide()
  end)
end

-- A developer taps the version, again and again.
function LoginPanel:OnVersion()
  self.taps = (self.taps or 0) + 1
  if self.taps % 5 == 0 and Client.ZERER_UILoginDebugWindow.CanBeUnlocked() then Client.ZERER_UILoginDebugWindow.GetInstance():Show() end
end

function LoginPanel:OnSettings() Windows.Show(UICommonSettingWindow) end
