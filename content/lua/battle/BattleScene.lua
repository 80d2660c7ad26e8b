-- What every battle's main script does.

class "BattleScene"

BattleScene.panels = { "UIBattleWindow", "UIBattleHpWindow", "UIBattleBossWindow", "UIBattleSkillWindow", "UIBattleBombWindow", "UIBattlePrizeWindow" }
-- Only where a server holds the table.
BattleScene.atTable = { "UIBattleBeltWindow", "UIBattlePrizeBar", "UIBattleFeatWindow" }
-- And where it holds a match.
BattleScene.atMatch = { "UIBattleMatchWindow", "UIBattleFeatWindow" }
-- Opened by a press; they hear the battle, too.
BattleScene.windows = { "UIPotWindow", "UIDrawWindow", "UIRankWindow", "UIBattleMatchRankWindow" }
local GROUND = Engine.Layers.Number("GameScene")

-- What a newcomer has done once.
BattleScene.SHOOTS, BattleScene.WALKS = "KnowsHowToShoot", "KnowsHowToWalk"
function BattleScene.Knows(what) return Client.PlayerPrefsUtil.GetBool(what) end
function BattleScene.Learn(what)
  if not BattleScene.Knows(what) then Client.PlayerPrefsUtil.SetBool(what, true) end
end

function BattleScene.OpenPanels(names)
  for _, name in ipairs(names or BattleScene.panels) do
    if _G[name] then Windows.Show(_G[name]) end
  end
end

-- Back to where he came from. A server hears that he has gone.
function BattleScene.Leave()
  local level = Client.LevelStartor
  if level.Get().domain == level.EDomain.Battle then Client.InsideMsgUtil.SendInsideMsg("quitGame", Engine.Make.Array("int", { 0 }))
  elseif level.Get().domain == level.EDomain.BattleGuide then Client.ResLoader.LoadLogin()
  else Client.ResLoader.LoadLobby() end
end

-- A press on the ground sends the hunter there. What it does to monsters is the client's business.
function BattleScene:Update()
  local pointer = Client.InteractiveManager.Get()
  if not pointer or pointer.MOUSE_BUTTON_STATE ~= Client.InteractiveManager.MouseButtonState.DOWN or Client.ZERER_GlobalData.isStopControl then return end
  local hit = pointer.HIT_3D_GO
  if IsNil(hit) or hit.Layer ~= GROUND or Engine.EventSystem.Current:IsPointerOverObject() then return end
  BattleScene.Learn(BattleScene.WALKS)
  Windows.Hide(UIAimWindow)                     -- he has changed his mind
  local hunter = Client.GamePlayerManager.Get():GetSelfCharacter()
  if hunter then hunter:OnClickTerrain(pointer.HIT_3D_POINT) end
end
