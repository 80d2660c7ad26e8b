-- Sound, music, quality and the window; the way back and the way out.

class("UICommonSettingWindow", Window)
UICommonSettingWindow.m_compsDes =
  "Sound@Slider, Music@Slider, Low@Toggle, Middle@Toggle, High@Toggle, Framed@Toggle, Whole@Toggle, ToLogin@Image, Quit@Image, Close@Image"

local levels = { Low = "low", Middle = "middle", High = "high" }

function UICommonSettingWindow:Init()
  local sounds, comps = Client.SoundManager.Get(), self.m_comps
  comps.Sound.value = sounds.EFFECT_VOLUME
  comps.Sound.onValueChanged:AddListener(function(volume) Client.SoundManager.Get().EFFECT_VOLUME = volume end)
  comps.Music.onValueChanged:AddListener(function(volume)
    local settings = Client.SettingManager.Get()
    settings.fBGMusicVolume = volume
    if volume > 0 and not settings.bEnableBGMusic then settings.bEnableBGMusic = true end
  end)
  for name, level in pairs(levels) do
    local quality = Client.EQualitySetting[level]
    comps[name].onValueChanged:AddListener(function(on)
      if not on then return end
      Client.AppSetting.SetQualitySetting(quality, true)
      Client.PlayerPrefsUtil.SetBool("ChoseQuality", true)          -- from now on nobody else chooses
      Client.SettingManager.Get().bEffectsQualityLevel = false
    end)
  end
  comps.Whole.onValueChanged:AddListener(function(on) Engine.World.Current.Display.FullScreen = on end)
end

function UICommonSettingWindow:OnEnable()
  Window.OnEnable(self)
  self.m_comps.ToLogin.gameObject:SetActive(not Client.ZERER_GlobalData.IsLogin())
  -- The trap has a button that takes all music away. Moving this up brings it back.
  local settings = Client.SettingManager.Get()
  self.m_comps.Music:SetWithoutNotify(settings.bEnableBGMusic and settings.fBGMusicVolume or 0)
end

-- A key fills the screen, too, and a slow device chooses a plainer picture.
function UICommonSettingWindow:Update()
  for name in pairs(levels) do self.m_comps[name]:SetWithoutNotify(Client.AppSetting["IsCurrentQualitySetting" .. name]()) end
  local isWhole = Engine.World.Current.Display.FullScreen
  self.m_comps.Whole:SetWithoutNotify(isWhole)
  self.m_comps.Framed:SetWithoutNotify(not isWhole)
end

function UICommonSettingWindow:OnToLogin()
  self:Hide()
  ZERER_HttpMediator.LogOut()
end

function UICommonSettingWindow:OnQuit()
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageTwoButton("现在关掉游戏吗？", "关掉", function() Engine.World.Current:Quit() end, "留下")
end
