-- What can be gathered, and what the player gains.

local growths = Module("ClientCollectObjManager")

-- The first spelling is what the game says.
function growths.AddCollecrObj(_, _, thing) thing.IsMissionCollectObj = thing:CheckMission() end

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
