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

-- A companion runs after its hero by itself. Where both appear at the same spot, it steps beside him: it would hide him from his player.
local SameSpot, TurnEvery = 0.3, 0.25
local besides = { { 2.4, -1.2 }, { -2.4, -1.2 }, { 2.4, 0 }, { -2.4, 0 } }
local waited, stoodX, stoodZ = 0, nil, nil

-- Neither through a wall nor off a bridge.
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
