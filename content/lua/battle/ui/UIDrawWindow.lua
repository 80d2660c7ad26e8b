-- Every catch puts something by. Some of them open the draw, and what has come together says for which prizes: six cards are
-- shown, turned over and mixed, and he takes one.

class("UIDrawWindow", Window)
UIDrawWindow.m_compsDes = "Close@Image, Levels@RectTransform, Filled@RectTransform, Amount@Text, Cards@RectTransform, Draw@Image, Wait@Text"

local ROOM, LEVELS = 84, 5
local STARS = { "一", "二", "三", "四", "五" }
local FULL = 0.94                           -- where the last level stands on the bar
local SHOWN, TURNS = 1.4, 0.3              -- seconds
local LEFT, STAYS = 0.9, 2.4                -- until the others turn, too, and how long they stay
local LIT, DIM = Engine.Color.Parse("#ffffff"), Engine.Color.Parse("#5f6f76")

local function table_() return Client.ZERER_Config.Get().lotteryInfo end
local function gold(amount) return Client.LuaUtil.GoldToString(amount, 3) end

-- From how much gold on there is something to draw.
function UIDrawWindow.LeastPool() return table_():GetLevNeedGoldNum(ROOM, 1) end

-- The row of prizes that he could draw from now; 0 for none.
function UIDrawWindow.Level()
  local me = Client.GDUtil.myPlayerNode
  if me.m_iNeedAwardFishNum == 0 or me.m_iCurAwardFishNum < me.m_iNeedAwardFishNum then return 0 end
  if me.m_iCurAwardPoolGoldNum < UIDrawWindow.LeastPool() then return 0 end
  return table_():GetCurLotteryLev(ROOM, me.m_iCurAwardPoolGoldNum)
end

-- Whoever closed it before he had chosen finds his cards as they lay.
function UIDrawWindow:OnEnable()
  Window.OnEnable(self)
  self:Refresh()
  if not UIDrawWindow.laid then return end
  self.draws = true
  self.m_comps.Draw.gameObject:SetActive(false)
  self:ShowCards(UIDrawWindow.laid)
  for _, card in ipairs(self:CellsOf(self.m_comps.Cards)) do card.Back.gameObject:SetActive(true) end
  self:LetHimChoose()
end

-- His bow goes on catching while he looks.
function UIDrawWindow:Update()
  self.looks = (self.looks or 0) + 1
  if self.looks % 30 ~= 0 or self.draws then return end
  local me = Client.GDUtil.myPlayerNode
  if me and (me.m_iCurAwardPoolGoldNum ~= self.pool or me.m_iCurAwardFishNum ~= self.caught) then self:Refresh() end
end

-- Where a pool stands among the levels, each of which takes the same room.
local function share(pool)
  local from = 0
  for level = 1, LEVELS do
    local need = table_():GetLevNeedGoldNum(ROOM, level)
    if pool < need then return (level - 1 + (pool - from) / (need - from)) / LEVELS end
    from = need
  end
  return 1
end

function UIDrawWindow:Refresh()
  local me, comps, level = Client.GDUtil.myPlayerNode, self.m_comps, UIDrawWindow.Level()
  local pool, catches = me.m_iCurAwardPoolGoldNum, me.m_iNeedAwardFishNum - me.m_iCurAwardFishNum
  self.level, self.cards, self.chosen, self.draws = level, nil, nil, false
  self.pool, self.caught = pool, me.m_iCurAwardFishNum
  comps.Amount.text = "彩池 " .. gold(pool)
  comps.Filled.anchorMax = Engine.Vector2(share(pool) * FULL, 1)
  local levels = {}
  for i = 1, LEVELS do levels[i] = table_():GetLevNeedGoldNum(ROOM, i) end
  self:Fill(comps.Levels, levels, function(mark, need, i)
    local place, at = mark.gameObject.transform, Engine.Vector2(i / LEVELS * FULL, 0)
    place.anchorMin, place.anchorMax, place.anchoredPosition = at, at, Engine.Vector2(0, 58)
    self:ShowThing(mark.Mark, need <= pool and "star" or "star_open")
    mark.Need.text = gold(need)
  end)
  -- What there is to be had
  local row, prizes = table_():GetLotteryInfoItem(ROOM, math.max(1, level)), {}
  for i = 1, 6 do prizes[i] = { prop = row:GetPropID(i - 1), count = row:GetPropNum(i - 1) } end
  self:ShowCards(prizes)
  comps.Draw.gameObject:SetActive(level > 0)
  local needs = {}
  if catches > 0 then table.insert(needs, "再捕 " .. catches .. " 次") end
  if level == 0 then table.insert(needs, "彩池攒到 " .. gold(levels[1]) .. " ") end
  if #needs > 0 then comps.Wait.text = table.concat(needs, "，") .. "就能翻牌"
  elseif level < LEVELS then comps.Wait.text = "现在翻是" .. STARS[level] .. "星；攒到 " .. gold(levels[level + 1]) .. " 是" .. STARS[level + 1] .. "星。"
  else comps.Wait.text = "五星！翻吧。" end
end

function UIDrawWindow:ShowPrize(card, prize, isLeft)
  self:ShowProp(card.Icon, prize.prop)
  card.Icon.color = isLeft and DIM or LIT
  card.Count.text = Gifts.Amount(prize.prop, prize.count)
end

function UIDrawWindow:ShowCards(prizes)
  self:Fill(self.m_comps.Cards, prizes, function(card, prize, i)
    self:ShowPrize(card, prize)
    card.Back.gameObject:SetActive(false)
    card.gameObject.transform.LocalScale = Engine.Vector3(1, 1, 1)
    card:OnPress(function() self:Take(i) end)
  end)
end

function UIDrawWindow:OnDraw()
  self.draws = true
  self.m_comps.Draw.gameObject:SetActive(false)
  Client.GDUtil.myPlayerNode:LotteryReq(self.level)
end

-- the server's answers --------------------------------------------------------------------------------------------------

function UIDrawWindow:HearAnswer(bytes)
  if bytes:byte(2) ~= 0 then self:Refresh() end
end

function UIDrawWindow.Lay(bytes)
  UIDrawWindow.laid = {}
  for i = 1, 6 do UIDrawWindow.laid[i] = { prop = string.unpack("<I2", bytes, 1 + 2 * i), count = string.unpack("<I4", bytes, 13 + 4 * i) } end
end

function UIDrawWindow:ShowLaid()
  self:ShowCards(UIDrawWindow.laid)
  self.m_comps.Wait.text = "看清楚了吗？"
  self.this:StartRoutine(function()
    coroutine.yield(Engine.WaitSeconds(SHOWN))
    Sound.Play("sound_ui_cards")
    for _, card in ipairs(self:CellsOf(self.m_comps.Cards)) do self:Turn(card, function() card.Back.gameObject:SetActive(true) end) end
    self:LetHimChoose()
  end)
end

function UIDrawWindow:LetHimChoose() self.cards, self.m_comps.Wait.text = UIDrawWindow.laid, "挑一张" end

-- By its width: it gets narrow, its face changes, it gets wide again.
function UIDrawWindow:Turn(card, change)
  self.this:StartRoutine(function()
    local since, place, changed = 0, card.gameObject.transform, false
    while since < TURNS do
      since = since + Engine.Time.FrameDelta
      local now = since / TURNS
      if now > 0.4 and not changed then changed = true change() end
      place.LocalScale = Engine.Vector3(now < 0.4 and 1 - now / 0.4 or math.min(1, (now - 0.4) / 0.6), 1, 1)
      coroutine.yield()
    end
    place.LocalScale = Engine.Vector3(1, 1, 1)
  end)
end

function UIDrawWindow:Take(i)
  if not self.cards or self.chosen then return end
  self.chosen, self.m_comps.Wait.text = i, "就是它了……"
  Client.GDUtil.myPlayerNode:ChooseLotteryAward(i - 1)
end

local function answer(bytes) return string.unpack("<Bxxxxxxi4i4", bytes, 2) end
local function tell(prop, count) Client.LuaGlobalFunc.ShowTip("翻到了：" .. Gifts.Say(prop, count)) end

-- Whoever has chosen and left hears what he has got.
function UIDrawWindow.TellPrize(bytes)
  local refused, prop, count = answer(bytes)
  if refused == 0 then tell(prop, count) end
end

function UIDrawWindow:OnDisable()
  Window.OnDisable(self)
  if self.unseen then tell(table.unpack(self.unseen)) end
  self.unseen = nil
end

function UIDrawWindow:HearPrize(bytes)
  local refused, prop, count = answer(bytes)
  if refused ~= 0 or not self.chosen then return self:Refresh() end
  local cards, left, isFound = self:CellsOf(self.m_comps.Cards), {}, false
  local function show(i, prize, isLeft)
    self:Turn(cards[i], function()
      cards[i].Back.gameObject:SetActive(false)
      self:ShowPrize(cards[i], prize, isLeft)
    end)
  end
  self.unseen = { prop, count }
  show(self.chosen, { prop = prop, count = count })
  self.m_comps.Wait.text = "归你了！"
  Sound.Play("sound_ui_reward")
  for _, prize in ipairs(self.cards) do
    if not isFound and prize.prop == prop and prize.count == count then isFound = true
    else table.insert(left, math.random(#left + 1), prize) end
  end
  self.this:StartRoutine(function()
    coroutine.yield(Engine.WaitSeconds(LEFT))
    self.unseen = nil
    Sound.Play("sound_ui_cards")
    for i = 1, #cards do
      if i ~= self.chosen then show(i, table.remove(left), true) end
    end
    coroutine.yield(Engine.WaitSeconds(STAYS))
    self:Refresh()
  end)
end
