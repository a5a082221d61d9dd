-- The player's buffs below the portrait. Each icon draws itself. This script refreshes them.

local strip = Module("UIBuffState")

local changed = false

function strip:Awake(window)
  self.places = window.List_Object
  changed = true
end

function strip:OnDestroy()
  self.places = nil
end

-- Several buffs can change in one frame, so the icons are refreshed once.
function strip.AddOneBuffState() changed = true end
function strip.RemoveBuffState() changed = true end

MainUpdateCallbacks.Buffs = function()
  if not changed or not strip.places then return end
  changed = false
  for place = 0, strip.places.Length - 1 do strip.places[place]:Send("ShowBuff", place) end
end
