-- Greets the player. The last account is filled in, the others are a press away.

class("LoginPanel", Window)
local KNOWS_THE_WAY, GUEST = "KnowsTheWay", "GuestName"
local MOST_ROWS, ROW, GAP = 5, 72, 8                    -- further ones come by scrolling
LoginPanel.m_compsDes =
  "Account@InputField, Password@InputField, Others@Image, Known@Image, Names@ScrollView, Enter@Image, Guide@Image, Channel@Image, Settings@Image, Version@Text"

function LoginPanel:Init()
  local comps = self.m_comps
  self:FillIn()
  self:ListNames()
  comps.Account.onSubmit:AddListener(function() Engine.EventSystem.Current:SetSelected(comps.Password.gameObject) end)
  comps.Password.onSubmit:AddListener(function() self:OnEnter() end)
  if Client.AccountDBManager.Get():GetAccountList().Count == 0 and not Client.PlayerPrefsUtil.GetBool(KNOWS_THE_WAY) then       -- a newcomer learns to hunt first
    comps.Enter.sprite, comps.Guide.sprite = comps.Guide.sprite, comps.Enter.sprite
  end
  self:Unfold(false)
  comps.Version.text = "v" .. Client.Util.GetVersion()
end

function LoginPanel:FillIn()
  local account = Client.AccountDBManager.Get().curAccountDB.login
  self.m_comps.Account.text, self.m_comps.Password.text = account.accountName, account.accountPwd
end

-- Who plays on this device: a press fills in the form, the cross forgets him.
function LoginPanel:ListNames()
  local accounts, comps = Client.AccountDBManager.Get(), self.m_comps
  local names = accounts:GetAccountList()
  comps.Others.gameObject:SetActive(names.Count > 0)
  if names.Count == 0 then self:Unfold(false) end
  local place = comps.Names.rectTransform
  place.sizeDelta = Engine.Vector2(place.sizeDelta.X, math.min(names.Count, MOST_ROWS) * (ROW + GAP) - GAP)
  self:Fill(comps.Names, names, function(cell, name)
    cell.Name.text = name
    cell:OnPress(function()
      accounts:SetCurAccount(name)
      self:FillIn()
      self:OnKnown()
    end)
    cell:OnPress(function() self:AskToForget(name) end, "Forget")
  end)
end

-- His password would be gone with him.
function LoginPanel:AskToForget(name)
  local function forget()
    local accounts = Client.AccountDBManager.Get()
    accounts:DeleteAccount(name)
    if accounts.curAccountDB.login.accountName == name then
      accounts:SetCurAccount("")
      self:FillIn()
    end
    accounts:Save()
    self:ListNames()
  end
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageTwoButton("忘掉“" .. name .. "”吗？\n账号还在，下次要自己输入密码。", "忘掉", forget, "留着")
end

-- Half of the channel's button would look out behind the list.
function LoginPanel:Unfold(isOpen)
  self.m_comps.Known.gameObject:SetActive(isOpen)
  self.m_comps.Channel.gameObject:SetActive(not isOpen and Client.RPG_SdkManager.Get():GetSDK() ~= nil)
  self.this.escClose = isOpen                           -- the escape key folds the list, not the panel
end

function LoginPanel:OnOthers() self:Unfold(not self.m_comps.Known.gameObject.ActiveSelf) end
function LoginPanel:OnKnown()
  self:Unfold(false)
  self:HasChanged()                                     -- the channel's button is where the list was
end
LoginPanel.OnClose = LoginPanel.OnKnown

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
  if self:SeesIt() and not isBusy() then Agreement.Ask(function() self:LogInByChannel() end) end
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
