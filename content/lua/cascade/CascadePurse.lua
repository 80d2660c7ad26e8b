-- Whose money it is, and what to do without.

class "CascadePurse"

-- The last round of practice leads straight here, and the next press costs.
function CascadePurse:Start()
  if not CascadeWay.practised then return end
  CascadeWay.practised = false
  local box = Client.MOXA_MessageBox
  box.Show(self.transform.Parent.gameObject, "渔笼的门道，你都学会了！\n从这一笼起，花的是你自己的金币", 0, box.TYPE.MSG_BOX_OK, nil, 1)
end

function CascadePurse:SendExpeditionActiveMessage()
  local box = Client.MOXA_MessageBox
  box.Show(self.transform.Parent.gameObject, "星源就是你的金币，在狩猎中赚。\n现在就回码头去吗？", 0, box.TYPE.MSG_BOX_OK_CANCLE, function(button)
    if button == 1 then UIUtil.QuitGame() end
  end, 0)
end
