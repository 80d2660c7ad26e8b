-- What the bottles say. Who closes it goes back to the lobby.

class("WEKO_GameWindow", Window)
WEKO_GameWindow.m_compsDes = "Close@Image, News@Text"

local MOST = 8

function WEKO_GameWindow:ctor() self.news = {} end

function WEKO_GameWindow:Add(text)
  table.insert(self.news, 1, text)
  self.news[MOST + 1] = nil
  self.m_comps.News.text = table.concat(self.news, "\n")
end

function WEKO_GameWindow:OnClose() WEKO_GameMain:Leave() end
