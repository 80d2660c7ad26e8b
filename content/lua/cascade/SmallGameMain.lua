-- The cascade with its server.

class "SmallGameMain"

-- Its money is the lobby's, and is shown as it is.
function SmallGameMain:Init() Client.ZERER_GlobalData.CLIENT_BET = 1 end

-- The purse, and so the panel that it belongs to.
function SmallGameMain:SetGoldObj(purse)
  Client.LuaManager.AddLuaBehaviour(CascadePurse, purse.transform.Parent.gameObject)
end

-- The client hands on what it does not read itself. Nothing of it matters here.
function SmallGameMain:HandleNetMsg() end
