-- What can be gathered, and what the player gains.

local growths = Module("ClientCollectObjManager")

-- Only what is near enough to go for shows its name: the lake is full of herbs.
local Sight, LookEvery = 20, 0.5
local growing, looked = {}, 0

local function look()
  local player = ObjManager.Instance.PlayerCha
  if IsNil(player) then return end
  local here = player.Transform.Position
  for id, thing in pairs(growing) do
    if IsNil(thing) then growing[id] = nil
    else thing.IsMissionCollectObj = Vector3.Distance(here, thing.Transform.Position) <= Sight and thing:CheckMission() end
  end
end

-- The first spelling is what the game says.
function growths.AddCollecrObj(id, _, thing) growing[id], looked = thing, LookEvery end

MainUpdateCallbacks.Growths = function(delta)
  looked = looked + delta
  if looked < LookEvery then return end
  looked = 0
  look()
end

-- Who wants to know that the player's things changed: Goods.On(function() ... end). However many change, it is called once a frame.
Goods = { listeners = {} }

function Goods.On(listener) table.insert(Goods.listeners, listener) end

MainUpdateCallbacks.Goods = function()
  if not Goods.changed then return end
  Goods.changed = false
  for _, listener in ipairs(Goods.listeners) do listener() end
end

-- What a window asks the server to do with a thing.
function Goods.Ask(operation, id, data, heaps, counts)
  Packets.Send("CG_Item_Operate_Req", { wID = id, nOptType = operation, nData1 = data or 0, wNeedID = heaps, uExtData1 = counts })
end

local events = Module("ItemEventLogicManager")

function events.OnItemChanged() Goods.changed = true end
