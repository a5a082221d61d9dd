-- Modules are global tables that the game finds by name.

-- Returns the module with this name, or creates it. If the game exports a class of the same name, the module also contains the members of that class,
-- but its own functions take precedence.
function Module(name)
  local known = rawget(_G, name)
  if known == nil or rawget(known, "__kind") and getmetatable(known) == false then
    known = setmetatable({ __kind = known and known.__kind }, { __index = known })
    rawset(_G, name, known)
  end
  return known
end

-- Converts arguments, which the game passes as an array or nil, to multiple values.
local function spread(args)
  if not args then return end
  local values, count = {}, args.Length
  for i = 1, count do values[i] = args[i - 1] end
  return unpack(values, 1, count)
end

local missing = {}

-- Calls a function of a module. The module is given by its name or as a table. If it is a table, it is passed as the first argument.
local function dispatch(name, module, func, args)
  local handler = (module or _G[name] or missing)[func]
  if not handler then
    local text = tostring(name) .. "." .. tostring(func)
    if not missing[text] then print("Script function not found: " .. text) end
    missing[text] = true
    return
  end
  if module then return handler(module, spread(args)) end
  return handler(spread(args))
end

UIBehavior = dispatch
OnUIEvent = dispatch

-- Window events, keyed by the number that the component sends.
local window_events = {
  "Awake", "Start", "OnEnable", "OnDisable", "OnDestroy",
  "OnClick", "OnMouseOver", "OnMouseOut", "OnPress", "OnRelease", "OnDoubleClick",
  "OnTriggerEnter", "OnTweenFinished", "OnTypeWriterFinished",
  "OnInputChange", "OnInputSubmit", "OnInputSelect", "OnDeselect", "OnSelect",
  "OnDrag", "OnDragEnd", "HandleCloseUI",
}

function OnTableBetterCall(module, event, ...)
  local handler = module and module[window_events[event]]
  if handler then handler(module, ...) end
end

-- Events that the game raises by name: Events.On("SetChatItemData", function(index, name) ... end)
Events = { listeners = {} }

function Events.On(name, listener)
  local listeners = Events.listeners[name] or {}
  Events.listeners[name] = listeners
  table.insert(listeners, listener)
end

function OnEvent(name, args)
  for _, listener in ipairs(Events.listeners[name] or {}) do listener(spread(args)) end
end

function OnMainPlayerCreated()
  FinisherName.Prepare()
  ForgeUI.Forget()
end
