-- Taps on the cells of all windows. Each window says what its kinds of cells do:
--   ItemCells[ItemCell.ItemCellType.CellType_ItemCell_WareHouse] = function(cell, twice) ... end

ItemCells = {}

local function tell(object, twice)
  local cell = object:Get(typeof(ItemCell))
  local handler = not IsNil(cell) and ItemCells[cell.cellType]
  if handler then handler(cell, twice) end
end

local taps = Module("ItemCellLuaExt")

function taps.OnClick(object) tell(object, false) end
function taps.OnDoubleClick(object) tell(object, true) end

-- Who wants to know that the player's things changed: Goods.On(function() ... end). However many change, it is called once a frame.
Goods = { listeners = {} }

function Goods.On(listener) table.insert(Goods.listeners, listener) end

Module("ItemEventLogicManager").OnItemChanged = function() Goods.changed = true end

MainUpdateCallbacks.Goods = function()
  if not Goods.changed then return end
  Goods.changed = false
  for _, listener in ipairs(Goods.listeners) do listener() end
end

-- What a window asks the server to do with a thing.
function Goods.Ask(operation, id, data, heaps, counts)
  Packets.Send("CG_Item_Operate_Req", { wID = id, nOptType = operation, nData1 = data or 0, wNeedID = heaps, uExtData1 = counts })
end
