-- The first script that runs. It makes classes possible; everything else is a class in a script of its own name,
-- which loads when that name is first used.
--
--   class("ShopWindow", Window)              -- a global class; the second is what it inherits from
--   ShopWindow.m_compsDes = "btnBuy@Button, txtPrice@Text"
--   function ShopWindow:Init() self.m_comps.txtPrice.text = "5" end
--
--   singleton("DataCenterShop")              -- DataCenterShop.GetInstance()

local singletons = {}
local missing = {}      -- names that no script has

function class(name, base)
  local c = { __className = name }
  c.__index = c
  setmetatable(c, { __index = base })
  rawset(_G, name, c)
  return c
end

-- A new instance. `ctor`, where a class has one, gets the other arguments.
function new(c, ...)
  if type(c) ~= "table" then error("there is no such class", 2) end
  local instance = setmetatable({}, c)
  if instance.ctor then instance:ctor(...) end
  return instance
end

-- A class with one instance, made on first use. It ends with the scene unless it `stays`.
function singleton(name, base, stays)
  local c = class(name, base)
  singletons[c] = { stays = stays }
  function c.GetInstance()
    local own = singletons[c]
    if not own.instance then own.instance = new(c) end
    return own.instance
  end
  return c
end

local function clear(own)
  local instance = own.instance
  own.instance = nil
  if not instance or not instance.OnClear then return end
  local ok, problem = pcall(instance.OnClear, instance)
  if not ok then Engine.Log.Error(tostring(problem)) end
end

-- The client calls it when a scene begins and when it ends.
function ClearAllSingletonInstances()
  missing = {}          -- while a scene ends or the network is away, scripts can't be found that are there
  local ending = {}
  for _, own in pairs(singletons) do
    if not own.stays then ending[#ending + 1] = own end
  end
  for _, own in ipairs(ending) do clear(own) end      -- which may load further singletons
end

-- The client calls it when a player logs in.
function ClearPrivilegeAdditionSingleton()
  local own = singletons[rawget(_G, "DataCenterPrivilegeAddition") or false]
  if own then clear(own) end
end

-- Each instance gets a list of components of its own; the client fills it from `m_compsDes`.
function copy_comps(instance)
  if not instance.m_comps and not instance.m_compsDes then return end
  local comps = {}
  for name, comp in pairs(instance.m_comps or {}) do comps[name] = comp end
  instance.m_comps = comps
end

setmetatable(_G, {
  __index = function(_, name)
    if missing[name] or type(name) ~= "string" or not name:find("^%u") then return nil end
    if not package.find(name) then
      missing[name] = true
      return nil
    end
    require(name)
    return rawget(_G, name)
  end,
})
