-- The cascade's tutorial: says what pays, what it costs and how to leave, and lets the player find out the rest.

class "OpalisGuideLevelStartor"

function OpalisGuideLevelStartor:Init() Client.ZERER_GlobalData.CLIENT_BET = 1 end

function OpalisGuideLevelStartor:SetupGuideRes(main)
  self.main, CascadeWay.tutorial, CascadeWay.practised = main, main, true
  Client.MOXA_GoLobby.GetInstance():Display()
  -- Only who came through a channel is asked who he is.
  if Client.ZERER_GlobalData.m_iSdkLogin == 1 then main:StartVerifyId() else self:ReportBattleGuideOk() end
end

-- Nobody needs to be asked, or he has answered.
function OpalisGuideLevelStartor:ReportBattleGuideOk()
  Client.MOXA_GuideRoomPanel.GetInstance():Display()
  self.main:StartGuide()
end

-- A press beside the light.
function OpalisGuideLevelStartor:HideAwardWindow() end
