-- What the player owns, beside his hunter, who tries on at once what is chosen. Back in the lobby he wears what was taken along.

class("UIBagWindow", Window)
UIBagWindow.m_compsDes = "Heroes@Toggle, Bows@Toggle, Pets@Toggle, Props@Toggle, List@ScrollView, Hero@Image, Bow@Image, Pet@Image, " ..
  "Card@RectTransform, Stars@RectTransform, Facts@RectTransform, Raise@Image, Take@Image, Back@Image, Sparks@RectTransform"

local TABS = { Heroes = Wardrobe.HERO, Bows = Wardrobe.BOW, Pets = Wardrobe.PET, Props = Wardrobe.PROP }
local WORN = { Hero = Wardrobe.HERO, Bow = Wardrobe.BOW, Pet = Wardrobe.PET }
local SPARKS, BURST, SEES_IT = 22, 1.2, 0.6
local NUMBERS = { "一", "二", "三", "四", "五" }

function UIBagWindow:Init()
  self.card = new(Cell, self.m_comps.Card.gameObject)
  for name, sort in pairs(TABS) do
    self.m_comps[name].onValueChanged:AddListener(function(on) if on then self:ShowPage(sort) end end)
  end
end

function UIBagWindow:OnEnable()
  Window.OnEnable(self)
  Windows.Get(LobbyPanel):ShowWays(false)
  for name, sort in pairs(TABS) do self.m_comps[name]:SetWithoutNotify(sort == Wardrobe.HERO) end     -- while they are off none speaks for the others
  self:ShowPage(Wardrobe.HERO)
end

function UIBagWindow:OnDisable()
  Window.OnDisable(self)
  self.burst = nil
  self:Fill(self.m_comps.Sparks, {})
  if not Windows.IsShown(LobbyPanel) then return end
  Windows.Get(LobbyPanel):ShowWays(true)
  LobbyStage.StepAside(false)
  LobbyStage.Dress()
end

-- First what he wears.
function UIBagWindow:ShowPage(sort)
  self.sort, self.id = sort, Wardrobe.Worn(sort)
  self.m_comps.List.verticalNormalizedPosition = 1
  self:Refresh()
end

function UIBagWindow:Choose(thing)
  if thing.id == self.id then return end
  self.id = thing.id
  self:Refresh()
end

function UIBagWindow:Refresh(hasBought)
  local all, chosen = Wardrobe.All(self.sort), nil
  for _, thing in ipairs(all) do
    if thing.id == self.id then chosen = thing end
  end
  chosen = chosen or all[1]
  self:Fill(self.m_comps.List, all, function(cell, thing)
    self:ShowThing(cell.Icon, thing.icon)
    cell.Name.text, cell.Count.text = thing.name, thing.count and "×" .. thing.count or thing.left or ""
    cell.InUse.gameObject:SetActive(thing.id == Wardrobe.Worn(self.sort))
    cell.Lock.gameObject:SetActive(thing.star == 0)
    cell.Chosen.gameObject:SetActive(thing == chosen)
    cell:OnPress(function() self:Choose(thing) end)
  end)
  for name, sort in pairs(WORN) do
    self:ShowThing(self.m_comps[name].transform:Find("Icon"):GetComponent(Engine.Image), Wardrobe.Icon(sort, Wardrobe.Worn(sort)))
  end
  self:ShowCard(chosen)
  LobbyStage.Dress(chosen)
  if hasBought and chosen then self:Celebrate() end
end

-- The new star lands, gold bursts out behind the hunter, and he waves.
function UIBagWindow:Celebrate()
  self:HasChanged()
  Sound.Play("sound_ui_level_up")
  LobbyStage.Greet()
  local star = self:CellsOf(self.m_comps.Stars)[self.thing.star]
  if star then self:Land(star.Mark.transform) end
  local sparks = {}
  for i = 1, SPARKS do sparks[i] = i end
  self.burst = Engine.Time.Game
  self:Fill(self.m_comps.Sparks, sparks, function() end)
  self:Update()
end

function UIBagWindow:Update()
  LobbyStage.StepAside(true)
  if not self.burst then return end
  local share = (Engine.Time.Game - self.burst) / BURST
  if share >= 1 then
    self.burst = nil
    return self:Fill(self.m_comps.Sparks, {})
  end
  local out = 1 - (1 - share) ^ 3
  for i, spark in ipairs(self:CellsOf(self.m_comps.Sparks)) do
    local angle, far, place = i * 2.4, 260 + i * 53 % 240, spark.Mark.transform
    place.anchoredPosition = Engine.Vector2(math.cos(angle) * far * out, math.sin(angle) * far * out - 260 * share * share)
    place.LocalScale = Engine.Vector3(1, 1, 1) * (1 - share ^ 2) * (0.6 + i % 3 * 0.3)
    place.LocalEulerAngles = Engine.Vector3(0, 0, angle * 60 + share * 200)
  end
end

function UIBagWindow:ShowCard(thing)
  local card, comps = self.card, self.m_comps
  comps.Card.gameObject:SetActive(thing ~= nil)
  self.thing = thing
  if not thing then return end
  card.Title.text, card.About.text = thing.name, thing.says

  local stars = {}
  for i = 1, thing.stars or 0 do stars[i] = i <= thing.star and "star" or "star_open" end
  self:Fill(comps.Stars, stars, function(cell, star) self:ShowThing(cell.Mark, star) end)

  local isGear = thing.sort ~= Wardrobe.PROP
  self:Fill(comps.Facts, isGear and Wardrobe.Facts(thing) or {}, function(cell, fact)
    local name, now, more, most = table.unpack(fact)
    cell.Label.text, cell.Value.text = name, ("%g"):format(now) .. (more ~= now and (" <color=#5fd0a0>%+g</color>"):format(more - now) or "")
    cell.Now.transform.anchorMax = Engine.Vector2(math.min(1, math.min(now, more) / most), 1)
    cell.More.transform.anchorMax = Engine.Vector2(math.min(1, math.max(now, more) / most), 1)
  end)

  local star, look
  if isGear then star, look = Wardrobe.NextLook(thing) end
  card.Next.text = thing.left and "借来的，还剩 " .. thing.left .. "；买下就归你。" or look and NUMBERS[star] .. "星起，" .. look
    or isGear and "" or Wardrobe.IsInBelt(thing) and "出海时挂在腰带上，按一下就用。" or "出海时，按它的技能就会用上。"
  card.Raise.gameObject:SetActive(thing.price ~= nil)
  if thing.price then
    card.What.text = (thing.star == 0 or thing.left) and "买下" or "升到" .. NUMBERS[thing.star + 1] .. "星"
    card["Raise/Label"].text = Client.LuaUtil.GoldToString(thing.price, 3)
  end
  card.Take.gameObject:SetActive(isGear and thing.star > 0 and thing.id ~= Wardrobe.Worn(thing.sort))
end

function UIBagWindow:OnTake()
  Wardrobe.Wear(self.thing.sort, self.thing.id)
  self:Refresh()
  LobbyStage.Appear()
end

function UIBagWindow:OnRaise()
  if not self:SeesIt(SEES_IT) then return self:HasChanged() end                       -- who goes on tapping has not seen the next price
  local short = self.thing.price - Client.GDUtil.myPlayerNode:GetCurGoldNum()
  if short > 0 then Client.LuaGlobalFunc.ShowTip("还差 " .. Client.LuaUtil.GoldToString(short, 3) .. " 金币")
  else ZERER_HttpMediator.Buy(self.thing.sort, self.thing.id) end
end

-- A press on what he wears leads to its page.
function UIBagWindow:OnHero() self.m_comps.Heroes.isOn = true end
function UIBagWindow:OnBow() self.m_comps.Bows.isOn = true end
function UIBagWindow:OnPet() self.m_comps.Pets.isOn = true end
function UIBagWindow:OnBack() self:Hide() end
