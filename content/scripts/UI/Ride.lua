-- The button for mounting and dismounting. It glows while the player is riding.

local ride = Module("Ride")

function MountUpDown() GameManager.gameManager.MountDataMgr:MountUpDown(true) end

local menu = Module("MenuGroupInMainLogic")

function menu.MountUpDown(isMounted)
  if not IsNil(ride.glow) then ride.glow:SetActive(isMounted) end
  if MountStage then MountStage:ShowRide(isMounted) end
end

function ride:Awake(window)
  self.window, self.glow = window, window.List_Object[0]
  Functions.Bind(Functions.Mount, window.Object)
  menu.MountUpDown(UtilsForLua.IsMainPlayerMountUp())
end

function ride:OnDestroy() self.window, self.glow = nil end

-- The button that opens the mount window.
local button = Module("MountButton")

function button:Awake(window) Functions.Bind(Functions.Mount, window.Object) end

function button:OnClick() UIManager.ShowUI(UIInfo.MountUI) end

MainUpdateCallbacks.Ride = function()
  if Settings.IsPressed("Ride") and not IsNil(ride.window) and UIManager.HeroHearsKeys(ride.window.Object) then MountUpDown() end
end
