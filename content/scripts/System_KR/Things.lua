-- What can be gathered, and what the player gains.

local growths = Module("ClientCollectObjManager")

-- The first spelling is what the game says.
function growths.AddCollecrObj(_, _, thing) thing.IsMissionCollectObj = thing:CheckMission() end

local events = Module("ItemEventLogicManager")

-- Bits of a change.
local New, Gone, Known = 0x1, 0x2, 0x80000
local function has(change, bit) return math.floor(change / bit) % 2 == 1 end

-- The game tells how many there are now; how many there were is kept here.
local counts = {}

function events.OnItemChanged(item, _, change)
  local before = not has(change, New) and counts[item.ID] or 0
  counts[item.ID] = not has(change, Gone) and item.Num or nil
  if not has(change, Gone) and not has(change, Known) and item.Num > before then Gains.Show(item.ModelID, item.Num - before) end
end
