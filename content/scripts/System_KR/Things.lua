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

-- Bits of a change.
local New, Gone, Known = 0x1, 0x2, 0x80000
local function has(change, bit) return math.floor(change / bit) % 2 == 1 end

-- The game tells how many there are now; how many there were is kept here.
local counts = {}

function events.OnItemChanged(item, _, change)
  Goods.changed = true
  local before = not has(change, New) and counts[item.ID] or 0
  counts[item.ID] = not has(change, Gone) and item.Num or nil
  if not has(change, Gone) and not has(change, Known) and item.Num > before then Gains.Show(item.ModelID, item.Num - before) end
end
