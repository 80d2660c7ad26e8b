-- What a server has to say to the player.

class("UICommonAlertWindow", UIAlertWindow)

function UICommonAlertWindow:ShowTip(_, title, text, button)
  local message = Client.LuaUIAlertMessage()
  message.iMsgType, message.strTitle, message.strContent, message.strClose = 1, title, text, button
  self.this:Show()
  self:Ask(message)
end
