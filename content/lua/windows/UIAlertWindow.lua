-- The client's message box. It shows one message at a time; the others wait.

class("UIAlertWindow", Window)
UIAlertWindow.m_compsDes = "Title@Text, Content@Text, Confirm@Image, Cancel@Image, Close@Image, Never@Image"

local function label(button, text, otherwise)
  button.gameObject:GetComponentInChildren(Engine.Text).text = text ~= "" and text or otherwise
end

-- What is long gets smaller, so that its end is read, too.
local function write(label, text)
  local LARGE, SMALL = 34, 20
  label.text, label.fontSize = text, LARGE
  while label.fontSize > SMALL and label.preferredHeight > label.rectTransform.rect.height do label.fontSize = label.fontSize - 2 end
end

function UIAlertWindow:ctor() self.waiting = {} end

-- Whether it can't wait for an answer: what follows by itself in a moment is happening already.
local function isUrgent(message) return message.showTop or message.fShowTime > 0 and message.callBackClose ~= nil end

-- `message` is a LuaUIAlertMessage.
function UIAlertWindow:Ask(message)
  Curtain.LetSee(self)
  if self.message and not (isUrgent(message) and not isUrgent(self.message)) then
    table.insert(self.waiting, isUrgent(message) and 1 or #self.waiting + 1, message)
    return
  end
  if self.message then table.insert(self.waiting, 1, self.message) end
  self.message = message
  local comps, kind = self.m_comps, message.iMsgType
  comps.Title.text = message.strTitle
  write(comps.Content, message.strContent)
  comps.Confirm.gameObject:SetActive(kind == 2)
  comps.Cancel.gameObject:SetActive(kind == 2)
  comps.Close.gameObject:SetActive(kind ~= 2)
  comps.Never.gameObject:SetActive(message.strNoMoreOption ~= "")
  label(comps.Confirm, message.strConfirm, "确定")
  label(comps.Cancel, message.strCancel, "取消")
  label(comps.Close, message.strClose, "知道了")
  label(comps.Never, message.strNoMoreOption, "")
  if message.fShowTime > 0 then
    self.this:DelayCall(function() if self.message == message then self:OnClose() end end, message.fShowTime)
  end
end

-- The callback may ask the next question.
function UIAlertWindow:Answer(callback)
  self.message = nil
  if #self.waiting > 0 then self:Ask(table.remove(self.waiting, 1)) else self:Hide() end
  if callback then callback() end
end

function UIAlertWindow:OnConfirm() self:Answer(self.message.callBackConfirm) end
function UIAlertWindow:OnCancel() self:Answer(self.message.callBackCancel) end
function UIAlertWindow:OnClose() self:Answer(self.message.callBackClose) end

-- By the escape key: the answer that changes least.
function UIAlertWindow:Refuse()
  if not self.message then return end
  if self.message.iMsgType == 2 then self:OnCancel() else self:OnClose() end
end

function UIAlertWindow:OnNever()
  local never = self.message.callBackNoMoreOption
  self:OnClose()
  if never then never() end
end
