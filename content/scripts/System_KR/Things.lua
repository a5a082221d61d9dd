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

-- A companion runs after its hero by itself, and rests beside him: behind him, its name and its words would hide him from his player.
local Aside, Behind, Within, Far = 2.4, 1.2, 0.9, 3.5
local restX, restZ, rests

MainUpdateCallbacks.Companions = function()
  local player = ObjManager.Instance.PlayerCha
  local companion = not IsNil(player) and player.myPartner
  if not companion or IsNil(companion) then return end
  local place = player.Transform.Position
  if place.x ~= restX or place.z ~= restZ then
    restX, restZ, rests = place.x, place.z, false
    return
  end
  local far = Vector3.Distance(place, companion.Transform.Position)
  -- Both arrive at the same spot.
  if far < Within then companion:SetPositionWLP(place.x + Aside, place.z - Behind)
  elseif not rests and far < Far then companion:TryRunTo(Vector3.New(place.x + Aside, place.y, place.z - Behind)) end
  rests = true
end
