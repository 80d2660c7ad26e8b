-- Where the channel has a user agreement, the player accepts it before his first hunt.

class "Agreement"

local AGREED = "QUMOUserAgreementAgreed"

function Agreement.Ask(enter)
  local page, kept = Client.AppSetting.GetUserAgreementUrl(), Client.PlayerPrefsUtil
  if page == "" or kept.GetPersistentInt(AGREED) == 1 then return enter() end
  local function agree()
    kept.SetPersistentInt(AGREED, 1)
    enter()
  end
  local function refuse() Client.ZERER_UIPreLoginAgreementRefuseWindow.GetInstance():Show() end
  local function read()
    Engine.Device.OpenPage(page)
    Agreement.Ask(enter)
  end
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageTwoButton("进入游戏前，请阅读并同意用户协议。", "同意", agree, "不同意", refuse, "用户协议", "阅读协议", read)
end
