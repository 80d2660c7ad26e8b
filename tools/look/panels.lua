-- Opens a panel for ./play --panel. Most only need to be shown. Who speaks when he is asked to gets something to say here.

local name, hasScript = ...
local trap = Client.MOXA_GameView

local function message(kind, text, confirm, cancel)
  local message = Client.LuaUIAlertMessage()
  message.iMsgType, message.strTitle, message.strContent, message.strConfirm, message.strCancel = kind, "温馨提示", text, confirm, cancel
  return message
end

local opens = {
  -- These two play by themselves from here.
  MOXA_GameView = function() trap.GetInstance():OnBtnGua() end,
  UIBattleWindow = function() Windows.Get(UIBattleWindow):OnAuto() end,
  UILoadingWindowRoot = function() Client.UILoadingWindow.Get():ShowInstant() end,
  UITipWindow = function() Client.LuaGlobalFunc.ShowTip("潮水要来了，收好你的箭") end,
  UIAlertWindow = function() Windows.Show(UIAlertWindow):Ask(message(2, "现在离开猎场吗？", "离开", "留下")) end,
  UICommonAlertWindow = function() Windows.Show(UICommonAlertWindow):Ask(message(1, "服务器十分钟后休息一会儿。", "", "")) end,
  UIPayWindow = function() Windows.Show(UIPayWindow):Ask(Client.QRCodePppyInfo(1002, 0, "1", "https://pay.example/order/1", nil, function() end)) end,
  UICommonMsgWindow = function() Client.UICommonMsgWindow.GetInstance():ShowMsgInfo("请求超时,请检查网络并重试") end,
  UIGuideWindow = function() Windows.Show(UIGuideWindow):Lead(Windows.Get(UIBattleWindow).m_comps.Auto, function() return false end) end,
  UIBattleBossWindow = function() Windows.Show(UIBattleBossWindow):Follow(Client.GameMonsterManager.Get().m_lisMonsters[0]) end,
  UIBattleBombWindow = function() Windows.Show(UIBattleBombWindow):bombCalculateBet { [0] = 120, 1200, false, 1 } end,
  UIBattlePrizeWindow = function() Windows.Show(UIBattlePrizeWindow):Turn(Client.GDUtil.myPlay.m_iTableNumExtra, 3805, 64000) end,
  UIBattleFeatWindow = function() Windows.Show(UIBattleFeatWindow):Tell("眼明手快", "抓住 10 只稀罕的猎物", "+10") end,
  WEKO_GameWindow = function()
    local beach = Windows.Show(WEKO_GameWindow)
    beach:Ashore(3)
    beach:Read(2, 606, 1, "钟要等鱼群来了再敲。\n敲早了，船上的人只打得着水花。\n——老渔")
  end,
  MOXA_PassAll = function() Client.MOXA_PassAll.Show(trap.GetInstance().transform.Parent, nil) end,
  MOXA_DlgBigWin = function()
    local rounds = Client.MOXA_GamePlayerNode.GetInstance().m_listBigWin
    for i = 1, 12 do
      local round = Client.MOXABigWinInfoDef()
      round.iTime, round.iCarom, round.iMaxLineNum, round.iAllWinMoney = os.time() - (12 - i) * 400, i % 5 + 2, 4 + i, i * 12000
      rounds:Add(round)
    end
    Client.MOXA_DlgBigWin.Show(trap.GetInstance().transform.Parent)
  end,
  MOXA_Result = function()
    local result = Client.MOXA_Result.MOXA_ResultInfo()
    result.iAllWinMoney, result.iAllWinTimes, result.ptSelfMoney = 64000, 1600, trap.GetInstance().money_num.transform.Position
    trap.GetInstance().m_dlgResult:ShowResult(result)
  end,
  MOXA_AnimChangeLV = function() Client.MOXA_AnimChangeLV.Show(trap.GetInstance().transform.Parent, nil, nil) end,
  MOXA_MessageBox = function() Client.MOXA_MessageBox.Show(trap.GetInstance().transform.Parent.gameObject, "星源不够了。\n现在就回码头去吗？", 0, 0, nil, 0) end,
}

-- A panel that no script loads. Some of the trap's belong to its tutorial, and are shown in the same place.
local function singleton()
  local class = Client[name]
  if not class or not class.GetInstance then return nil end
  if name:find("^MOXA") and not class.s_panelInfo then class.s_panelInfo = Client.SingletonPanelInfo(name .. "_prefab", trap.GetInstance().transform.Parent.gameObject) end
  local panel = class.GetInstance()
  if panel and name:find("^MOXA") then panel:Display() elseif panel then panel.gameObject:SetActive(true) end
  return panel
end

if opens[name] then opens[name]()
elseif not singleton() then
  if hasScript and _G[name].Hide then return Windows.Show(_G[name]) end
  -- A part of panels: by itself, over what is there.
  local panels = Client.UIManager.Get():GetShowPanelList()
  local place = Client.ZERER_GlobalData.IsMOXA() and trap.GetInstance() or panels[panels.Count - 1]
  Client.ResLoader.LoadPrefabInstance(name .. "_prefab", place.transform, false):SetActive(true)
end
