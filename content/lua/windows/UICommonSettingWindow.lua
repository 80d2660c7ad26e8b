-- Sound, music, quality, the window, and how bosses come; the way back and the way out.

class("UICommonSettingWindow", Window)
UICommonSettingWindow.m_compsDes =
  "Window@RectTransform, Sound@Slider, Music@Slider, Low@Toggle, Middle@Toggle, High@Toggle, Framed@Toggle, Whole@Toggle, Bosses@ToggleGroup, Watch@Toggle, Skip@Toggle, ToLogin@Image, Quit@Image, Close@Image"

-- Each player's own, and set by a toggle beside a boss that comes, too.
local function skipsBosses() return "SKIP_ALL_BOSS_COMING_" .. Client.ZERER_GlobalData.m_iUserId end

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
  comps.Skip.onValueChanged:AddListener(function(on) Client.PlayerPrefsUtil.SetBool(skipsBosses(), on) end)
end

function UICommonSettingWindow:OnEnable()
  Window.OnEnable(self)
  -- At the login nobody knows whose choice it would be.
  local isLogin = Client.ZERER_GlobalData.IsLogin()
  for _, part in ipairs { "ToLogin", "Bosses" } do self.m_comps[part].gameObject:SetActive(not isLogin) end
  self.m_comps.Window.sizeDelta = Engine.Vector2(880, isLogin and 696 or 788)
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
  local skips = Client.PlayerPrefsUtil.GetBool(skipsBosses())
  self.m_comps.Skip:SetWithoutNotify(skips)
  self.m_comps.Watch:SetWithoutNotify(not skips)
end

function UICommonSettingWindow:OnToLogin()
  self:Hide()
  ZERER_HttpMediator.LogOut()
end

function UICommonSettingWindow:OnQuit()
  Client.ZERER_LuaUIAlertPanel.GetInstance():ShowMessageTwoButton("现在关掉游戏吗？", "关掉", function() Engine.World.Current:Quit() end, "留下")
end
