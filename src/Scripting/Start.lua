-- The second chunk that runs in every state, after all classes have been bound. Sets up module loading and tasks.

local host = script.Host
script = nil

package.loaders[1] = function(name)
  local preload = package.preload[name]
  if preload then return preload end
  local text = host.Load(name)
  if not text then return "\n\tno script '" .. name .. "'" end
  local chunk, message = load(text, "@" .. name)
  if not chunk then error("error loading module '" .. name .. "':\n\t" .. message, 0) end
  return chunk
end

function print(...)
  local texts = { ... }
  for i = 1, select("#", ...) do texts[i] = tostring(texts[i]) end
  host.Print(table.concat(texts, "\t"))
end

-- Returns whether a value is nil or a destroyed game object.
IsNil = host.IsNil
-- Returns the .NET type of a bound class or an object.
typeof = host.TypeOf

-- Tasks are functions that can wait. The game resumes them.
--   local blink = Task.Start(function() while true do Task.Seconds(0.5) Toggle() end end)
--   Task.Stop(blink)
Task = {}

local running, create, resume, yield, status = coroutine.running, coroutine.create, coroutine.resume, coroutine.yield, coroutine.status
local stopped = setmetatable({}, { __mode = "k" })

local function step(task, ...)
  if stopped[task] then return end
  local fine, kind, value = resume(task, ...)
  if not fine then error(debug.traceback(task, tostring(kind)), 0) end
  if status(task) == "dead" then return end
  host.Wait(kind, value, function() step(task) end)
end

function Task.Start(body, ...)
  local task = create(body)
  step(task, ...)
  return task
end

function Task.Stop(task) stopped[task] = true end

local function wait(kind, value)
  if not running() then error("only tasks can wait. Use Task.Start", 3) end
  yield(kind, value)
end

function Task.Frame() wait(0) end
function Task.Seconds(seconds) wait(1, seconds) end
function Task.FrameEnd() wait(2) end
-- Waits for a game operation, such as loading a bundle.
function Task.Until(operation) wait(3, operation) end
