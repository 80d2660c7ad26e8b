-- The life of the boss on the field. The client hides it with the boss; UIBattleWindow shows it with the next one.

class("UIBattleBossWindow", Window)
UIBattleBossWindow.m_compsDes = "Bar@RectTransform, Life@RectTransform, Lost@RectTransform, BossName@Text, Stays@Text, Where@RectTransform, Back@RectTransform, Face@Image"

function UIBattleBossWindow:OnEnable() self:Follow(nil) end
function UIBattleBossWindow:OnDisable() self:Follow(nil) end

function UIBattleBossWindow:Follow(boss)
  self.boss, self.life, self.lost = boss, 1, 1
  self.m_comps.Bar.gameObject:SetActive(boss ~= nil)
  if Windows.IsShown(UIBattleWindow) then Windows.Get(UIBattleWindow):RaiseHint(boss ~= nil) end
  local eye = Client.CameraCtrl.Get()
  local hotAir = eye and eye.Camera and eye.Camera:GetComponent(Client.AddNiuQuFeature)
  if hotAir then hotAir.Enabled = boss ~= nil and not Client.AppSetting.IsCurrentQualitySettingLow() end
  self.m_comps.Where.gameObject:SetActive(false)
  self.leaves, self.seconds, self.m_comps.Stays.text = nil, nil, ""
  if not boss then return end
  self.m_comps.BossName.text = Client.ZERER_Config.Get().monsterInfo:GetMonsterName(boss.m_iType)
  self:ShowThing(self.m_comps.Face, "monster_" .. boss.m_iType)
end

function UIBattleBossWindow:removeMonster(content)
  if self.boss and self.boss:IsDestroyStatus() then self:Follow(nil) end
end

-- How long he stays: the server says it now and then, in between it is counted here. Sixty frames are a second.
function UIBattleBossWindow:bossTimeRefresh(frames) self.leaves = Engine.Time.Game + frames / 60 end

function UIBattleBossWindow:CountDown()
  local seconds = math.max(0, math.ceil(self.leaves - Engine.Time.Game))
  if seconds == self.seconds then return end
  self.seconds, self.m_comps.Stays.text = seconds, ("%d:%02d"):format(seconds // 60, seconds % 60)
end

-- For who is so far away and does not see him; the arrow stands that far from the hunter, where his eyes are, and off the buttons.
local FAR, AROUND = 26, 7
function UIBattleBossWindow:PointAtBoss()
  local comps, panel = self.m_comps, self.transform
  local wide, high = panel.rect.width / 2, panel.rect.height / 2
  Client.Util.UIBattleBossWindow_Update(self, nil, nil, self.boss, nil, nil, self.boss:IsInScreen(), false, false, panel, comps.Where, comps.Back,
    70 - wide, wide - 70, 180 - high, high - 160, FAR, AROUND)
end

-- What was just lost stays light for a moment, so that one sees what a shot did.
function UIBattleBossWindow:Update()
  local boss, comps = self.boss, self.m_comps
  if not boss then return end
  self:PointAtBoss()
  if self.leaves then self:CountDown() end
  local life = boss.m_iMaxHp > 0 and math.max(0, boss.m_iNowHp / boss.m_iMaxHp) or 1
  if life ~= self.life then self.life, comps.Life.anchorMax = life, Engine.Vector2(life, 1) end
  if self.lost ~= life then
    self.lost = math.max(life, self.lost - Engine.Time.Delta * 0.25)
    comps.Lost.anchorMax = Engine.Vector2(self.lost, 1)
  end
end
