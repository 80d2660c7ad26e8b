-- For who can't pay a bet.

class "CascadePurse"

function CascadePurse:SendExpeditionActiveMessage()
  local box = Client.MOXA_MessageBox
  box.Show(self.transform.Parent.gameObject, "星源就是你的金币，在狩猎中赚。\n现在就回港口去吗？", 0, box.TYPE.MSG_BOX_OK_CANCLE, function(button)
    if button == 1 then UIUtil.QuitGame() end
  end, 0)
end
