-- The hunter on the lobby's deck wears what was chosen. His stage holds a figure of each hero and of each companion, and every
-- hand all bows; those that are not chosen are switched off. A bow's or hero's own child "3" comes with the third star.

class "LobbyStage"

local function showOnly(place, name)
  for i = 0, place.ChildCount - 1 do
    local child = place:GetChild(i)
    child.gameObject:SetActive(child.gameObject.Name == name)
  end
  return place:Find(name)
end

local function showStars(thing, star)
  for level = 2, 5 do
    local look = thing and thing:Find(tostring(level))
    if look then look.gameObject:SetActive(star >= level) end
  end
end

-- He waves, for joy.
function LobbyStage.Greet()
  if LobbyStage.hero then LobbyStage.hero:GetComponent(Engine.Animator):SetTrigger("Greet") end
end

-- He turns to his player, for him to see what he has put on.
function LobbyStage.Appear()
  if LobbyStage.hero then LobbyStage.hero:GetComponent(Client.DisplayActorModel):ShowAppear() end
end

-- Between the bag's two halves a narrow window has just room for him and his bow, once he steps aside, and for his companion before him.
function LobbyStage.StepAside(aside)
  local node, display = Client.LobbyNode.Get(), Engine.World.Current.Display
  if not node or IsNil(node.heroSlot) then return end
  local isNarrow = aside and display.Width < 1.5 * display.Height
  local stage, none = node.heroSlot.transform, Engine.Vector3(0, 0, 0)
  stage:Find("Heroes").LocalPosition = isNarrow and Engine.Vector3(-0.14, 0, 0) or none
  stage:Find("Pets").LocalPosition = isNarrow and Engine.Vector3(0.66, 0, -0.45) or none
end

-- The village hangs a lantern between the pennants for each level of the season.
function LobbyStage.Light(level)
  local lanterns = Engine.GameObject.Find("Lanterns").transform
  for i = 0, lanterns.ChildCount - 1 do lanterns:GetChild(i).gameObject:SetActive(i < level - 1) end
end

-- The one that this level brings, before his eyes.
function LobbyStage.Hang(level)
  local panel, SEES_THE_PIER = Windows.Get(LobbyPanel), 0.3
  local lantern = Engine.GameObject.Find("Lanterns").transform:GetChild(level - 2)
  lantern.gameObject:SetActive(false)
  panel.this:DelayCall(function()
    lantern.gameObject:SetActive(true)
    panel:Land(lantern)
    LobbyStage.Greet()
  end, SEES_THE_PIER)
end

-- What is worn, but for `tried`, which he only tries on.
function LobbyStage.Dress(tried)
  local node = Client.LobbyNode.Get()
  if not node or IsNil(node.heroSlot) then return end
  local id = { Wardrobe.Worn(Wardrobe.HERO), Wardrobe.Worn(Wardrobe.BOW), Wardrobe.Worn(Wardrobe.PET) }
  if tried and tried.sort ~= Wardrobe.PROP then id[tried.sort] = tried.id end
  local function star(sort) return Wardrobe.Star(sort, id[sort]) end

  local stage = node.heroSlot.transform
  local hero = showOnly(stage:Find("Heroes"), Wardrobe.Icon(Wardrobe.HERO, id[1]))
  LobbyStage.hero = hero.gameObject
  Engine.GameObject.Find("TurnsHunter"):GetComponent(Client.UITouchModel).rotateModel = hero:GetComponent(Client.UIRotateModel)
  showStars(hero:Find("Hips/Chest/Stars"), star(Wardrobe.HERO))
  showOnly(hero:Find("Hips/Chest/Wings"), tostring(Chronicle.IsKnown() and Chronicle.Titles()[Chronicle.Title()].wings or 0))
  local bow = showOnly(hero:Find("Hips/Chest/RightArm/RightForearm/RightHand"), Wardrobe.Icon(Wardrobe.BOW, id[2]))
  showStars(bow, star(Wardrobe.BOW))
  showOnly(stage:Find("Pets"), Wardrobe.Icon(Wardrobe.PET, id[3]))
end
