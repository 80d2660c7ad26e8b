-- Mends a released client without a new one: runs when the lobby's or a battle's main script starts.

class "CommonFix"

function CommonFix:DoHotfix(version) end
