-- Greets the player. The last account is filled in.

class("LoginPanel", Window)
LoginPanel.m_compsDes = "Account@InputField, Password@InputField, Enter@Image, Settings@Image, Version@Text"

function LoginPanel:Init()
  local account = Client.AccountDBManager.Get().curAccountDB.login
  local comps = self.m_comps
  comps.Account.text = account.accountName
  comps.Password.text = account.accountPwd
  comps.Version.text = "v" .. Client.Util.GetVersion()
end

function LoginPanel:OnEnter()
  local accounts = Client.AccountDBManager.Get()
  accounts:DirectRecordTempInfoToCurAccount(self.m_comps.Account.text, self.m_comps.Password.text)
  accounts:OnLoginSuccess()
  Client.ZERER_GlobalData.nickname = self.m_comps.Account.text
  Client.ResLoader.LoadLobby()
end

function LoginPanel:OnSettings() Windows.Show(UICommonSettingWindow) end
