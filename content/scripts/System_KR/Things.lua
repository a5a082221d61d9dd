-- Plants and ores that can be gathered, and changes to the player's items.

local growths = Module("ClientCollectObjManager")

-- Only nearby plants and ores show their names, because there are many of them.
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

-- The game calls this function by this misspelt name.
function growths.AddCollecrObj(id, _, thing) growing[id], looked = thing, LookEvery end

MainUpdateCallbacks.Growths = function(delta)
  looked = looked + delta
  if looked < LookEvery then return end
  looked = 0
  look()
end

-- Registers a listener for changes to the player's items: Goods.On(function() ... end). It is called at most once per frame.
Goods = { listeners = {} }

function Goods.On(listener) table.insert(Goods.listeners, listener) end

MainUpdateCallbacks.Goods = function()
  if not Goods.changed then return end
  Goods.changed = false
  for _, listener in ipairs(Goods.listeners) do listener() end
end

-- "heaps" contains the IDs of the items to consume, and "counts" how many of each.
function Goods.Ask(operation, id, data, heaps, counts)
  Packets.Send("CG_Item_Operate_Req", { wID = id, nOptType = operation, nData1 = data or 0, wNeedID = heaps, uExtData1 = counts })
end

local events = Module("ItemEventLogicManager")

function events.OnItemChanged() Goods.changed = true end

-- Companions follow their owner automatically. If both appear in the same place, the companion moves aside, because it would hide the character.
local SameSpot, TurnEvery = 0.3, 0.25
local besides = { { 2.4, -1.2 }, { -2.4, -1.2 }, { 2.4, 0 }, { -2.4, 0 } }
local waited, stoodX, stoodZ = 0, nil, nil

-- Returns whether no wall or bridge edge separates the place from the position beside it.
local function is_free(place, aside)
  for step = 1, 3 do
    if not SceneMng.Instance:IsPass(math.floor(place.x + aside[1] * step / 3), math.floor(place.z + aside[2] * step / 3)) then return false end
  end
  return true
end

MainUpdateCallbacks.Companions = function(delta)
  waited = waited + delta
  if waited < TurnEvery then return end
  waited = 0
  local player = ObjManager.Instance.PlayerCha
  local companion = not IsNil(player) and player.myPartner
  if not companion or IsNil(companion) then return end
  local place = player.Transform.Position
  local stands = place.x == stoodX and place.z == stoodZ
  stoodX, stoodZ = place.x, place.z
  if not stands or Vector3.Distance(place, companion.Transform.Position) > SameSpot then return end
  for _, aside in ipairs(besides) do
    if is_free(place, aside) then return companion:SetPositionWLP(place.x + aside[1], place.z + aside[2]) end
  end
end
