-- The first chunk that runs in every state. Removes functions that downloaded scripts must not use, and returns the function that creates the lookup
-- tables of a bound class.

local rawget, rawset, type, setmetatable, error, tostring = rawget, rawset, type, setmetatable, error, tostring

-- Disable access to files, processes, native code and precompiled bytecode.
newproxy, loadfile, dofile = nil
os = { clock = os.clock, date = os.date, difftime = os.difftime, time = os.time }
string.dump = nil
package.loadlib, package.cpath, package.path, package.config = nil
package.loaded.os = os
for name in pairs(package.preload) do package.preload[name] = nil end
for name in pairs(package.loaded) do
  if name:find("^jit%.") then package.loaded[name] = nil end
end
for i = #package.loaders, 1, -1 do package.loaders[i] = nil end
package.searchpath = nil

local compile, jit_on, jit_off, jit_flush = load, jit.on, jit.off, jit.flush
function load(chunk, name, _, env)
  if env == nil then return compile(chunk, name, "t") end
  return compile(chunk, name, "t", env)
end
loadstring = load

-- Compiled code ignores hooks, so compilation is off while a hook is set.
local sethook = debug.sethook
debug = {
  traceback = debug.traceback, getinfo = debug.getinfo, getlocal = debug.getlocal, gethook = debug.gethook,
  sethook = function(...)
    if select("#", ...) == 0 then
      sethook()
      jit_on()
    else
      jit_off()
      jit_flush()
      sethook(...)
    end
  end,
}
package.loaded.debug = debug
jit = { version = jit.version, os = jit.os, arch = jit.arch }
package.loaded.jit = jit

-- Nested coroutines share the thread's stack, so check that enough of it is left.
local check_stack, resume, wrap = check_stack, coroutine.resume, coroutine.wrap
_G.check_stack = nil
function coroutine.resume(...)
  check_stack()
  return resume(...)
end
function coroutine.wrap(body)
  local step = wrap(body)
  return function(...)
    check_stack()
    return step(...)
  end
end

local kinds = {} -- The metatables of the bound classes, keyed by class number.

-- The parameters are the class table with all methods, the getters and setters of instance and static properties, the operators, the finaliser, the
-- numbers of the class and its base class, and the name of the class.
return function(class, get, set, static_get, static_set, meta, drop, kind, base_kind, name)
  local base = kinds[base_kind]
  local parent
  if base then
    parent = base.class
    setmetatable(get, { __index = base.get })
    setmetatable(set, { __index = base.set })
    setmetatable(static_get, { __index = base.static_get })
    setmetatable(static_set, { __index = base.static_set })
    for key, operator in pairs(base.operators) do
      if meta[key] == nil then meta[key] = operator end
    end
  end
  local operators = {}
  for key, operator in pairs(meta) do operators[key] = operator end

  setmetatable(class, {
    __index = function(_, key)
      local read = static_get[key]
      if read then return read() end
      local inherited = parent and parent[key]
      if type(inherited) == "function" then rawset(class, key, inherited) end
      return inherited
    end,
    __newindex = function(_, key, value)
      local write = static_set[key]
      if write then return write(value) end
      if static_get[key] then error(name .. "." .. key .. " is read-only", 2) end
      rawset(class, key, value)
    end,
    __call = function(_, ...) return class.New(...) end,
    __metatable = false,
  })
  rawset(class, "__kind", kind)

  local item, set_item = class.get_Item, class.set_Item
  function meta.__index(object, key)
    local read = get[key]
    if read then return read(object) end
    local method = class[key]
    if method ~= nil then return method end
    if item and type(key) == "number" then return item(object, key) end
    if static_get[key] then return nil end
    error(name .. " has no member '" .. tostring(key) .. "'", 2)
  end
  function meta.__newindex(object, key, value)
    local write = set[key]
    if write then return write(object, value) end
    write = static_set[key]
    if write then return write(value) end
    if set_item and type(key) == "number" then return set_item(object, key, value) end
    error(name .. " has no writable member '" .. tostring(key) .. "'", 2)
  end
  meta.__gc = drop
  meta.__metatable = false
  -- Generic types also get a name without brackets, which is easier to use in scripts: Singleton_ObjManager for "Singleton<ObjManager>".
  if name:find("<", 1, true) then rawset(_G, (name:gsub("[<,.]%s*", "_"):gsub(">", "")), class) end
  kinds[kind] = { class = class, get = get, set = set, static_get = static_get, static_set = static_set, operators = operators }
  return meta
end
