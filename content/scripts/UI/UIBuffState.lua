-- The strip of the player's buffs, below the portrait. Each place draws itself; this tells them when to.

local strip = Module("UIBuffState")

local changed = false

function strip:Awake(window)
  self.places = window.List_Object
  changed = true
end

function strip:OnDestroy()
  self.places = nil
end

-- Many buffs may come and go in one frame.
function strip.AddOneBuffState() changed = true end
function strip.RemoveBuffState() changed = true end

MainUpdateCallbacks.Buffs = function()
  if not changed or not strip.places then return end
  changed = false
  for place = 0, strip.places.Length - 1 do strip.places[place]:Send("ShowBuff", place) end
end
