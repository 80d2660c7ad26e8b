-- The album: all kinds of prey, dark where he has never had one, and below them the one that he looks at.

class("UIAlbumWindow", TaskWindow)
UIAlbumWindow.m_compsDes = "Close@Image, Cards@GridLayoutGroup, About@Text, Step@RectTransform"

local SEEN, UNSEEN = Engine.Color.Parse("#ffffff"), Engine.Color.Parse("#0b2a36")

function UIAlbumWindow:OnEnable()
  self.kind = nil
  TaskWindow.OnEnable(self)
end

-- It was opened from there.
function UIAlbumWindow:OnClose()
  self:Hide()
  Windows.Show(UIChronicleWindow)
end

function UIAlbumWindow:Refresh()
  local cards = Album.Cards()
  local chosen
  for _, card in ipairs(cards) do
    if card.kind == self.kind or not self.kind and card.isReached and not chosen then chosen = card end
  end
  chosen = chosen or cards[1]
  self.kind = chosen.kind
  self:Fill(self.m_comps.Cards, cards, function(cell, card)
    self:ShowThing(cell.Icon, card.icon)
    cell.Icon.color = card.has > 0 and SEEN or UNSEEN
    cell.Name.text = card.has > 0 and card.name or "？"
    cell.Count.text = card.has > 0 and "×" .. Client.LuaUtil.GoldToString(card.has, 3) or ""
    cell.InUse.gameObject:SetActive(card.isOver)
    cell.Ready.gameObject:SetActive(card.isReached)
    cell.Chosen.gameObject:SetActive(card == chosen)
    cell:OnPress(function()
      self.kind = card.kind
      self:Refresh()
    end)
  end)
  self.m_comps.About.text = chosen.about
  self:ShowTasks(self.m_comps.Step, { chosen }, function(card) ZERER_HttpMediator.TakeCard(card.kind, card.level) end)
  self:CellsOf(self.m_comps.Step)[1].Icon.color = chosen.has > 0 and SEEN or UNSEEN
end
