-- The chronicle: above the titles on their way, below the feats.

class("UIChronicleWindow", TaskWindow)
UIChronicleWindow.m_compsDes = "Close@Image, Points@Text, Learnt@RectTransform, Titles@RectTransform, Next@Text, Feats@ScrollView, Album@Image, Ready@Image"

UIChronicleWindow.m_mask = "4"          -- it covers most of the pier: what is left of that is blurred

local BRIGHT, PALE = Engine.Color.Parse("#ffffff"), Engine.Color.Parse("#ffffff60")

function UIChronicleWindow:OnEnable()
  TaskWindow.OnEnable(self)
  self.m_comps.Feats.verticalNormalizedPosition = 1
end

function UIChronicleWindow:OnAlbum()
  self:Hide()
  Windows.Show(UIAlbumWindow)
end

function UIChronicleWindow:Refresh()
  self.m_comps.Ready.gameObject:SetActive(Album.HasReward())
  self:ShowTitles()
  self:ShowTasks(self.m_comps.Feats, Chronicle.Feats(), function(feat) ZERER_HttpMediator.TakeFeat(feat.index, feat.stage) end)
end

-- All take the same room, however much they need.
function UIChronicleWindow:ShowTitles()
  local titles, comps = Chronicle.Titles(), self.m_comps
  local title, points = Chronicle.Title()
  local next, steps = titles[title + 1], #titles - 1
  local way = next and (points - titles[title].needs) / (next.needs - titles[title].needs) or 0
  comps.Points.text = tostring(points)
  comps.Learnt.anchorMax = Engine.Vector2((title - 1 + way) / steps, 1)
  comps.Next.text = next and ("再攒 %d 点，大伙就叫你%s%s"):format(next.needs - points, next.name, next.wings > titles[title].wings and (next.wings == 1 and "，还送你一对" .. Chronicle.WingName() or "，" .. Chronicle.WingName() .. "也长一截") or "")
    or "海上没有人不知道你。"
  self:Fill(comps.Titles, titles, function(cell, it, i)
    local place, at = cell.gameObject.transform, Engine.Vector2((i - 1) / steps, 0.5)
    place.anchorMin, place.anchorMax, place.anchoredPosition = at, at, Engine.Vector2(0, 0)
    self:ShowThing(cell.Icon, i > 1 and it.wings > titles[i - 1].wings and "wings" or "star")
    cell.Icon.color = i <= title and BRIGHT or PALE
    cell.Count.text = it.name
    cell:OnPress(function()
      Client.LuaGlobalFunc.ShowTip(i <= title and "人称" .. it.name or ("%d 点：%s，%s"):format(it.needs, it.name, Gifts.SayAll(it.gifts)))
    end)
  end)
end
