-- Handles clicks on item cells in all windows. Each window registers a handler for its kinds of cells:
-- ItemCells[ItemCell.ItemCellType.CellType_ItemCell_WareHouse] = function(cell, twice) ... end

ItemCells = {}

local function tell(object, twice)
  local cell = object:Get(typeof(ItemCellBase))
  local handler = not IsNil(cell) and ItemCells[cell.cellType]
  if handler then handler(cell, twice) end
end

local taps = Module("ItemCellLuaExt")

function taps.OnClick(object) tell(object, false) end
function taps.OnDoubleClick(object) tell(object, true) end
