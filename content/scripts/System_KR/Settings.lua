-- What the game asks the scripts about itself, and the keys.

Settings = {}

function IsTVSDK() return false end
function IsEnablePathFinderThread() return false end
function IsEnableLocalDirSmooth() return true end
function GetMinAttackDistance() return 2.5 end
function GetMinJoyStickRotation() return 30 end
function GetStuckResetDistance() return 6 end
function GetLongPathPreSendLong() return 5 end

-- Slots 0 to 14: forward, back, left, right, attack, side-step, eight skills, special. Printable keys are their letter.
local keys = { "w", "s", "a", "d", "j", " ", "1", "2", "3", "4", "5", "6", "7", "8", "k" }

function Settings.BindKeys()
  if not KeyBoardManager then return end
  local board = KeyBoardManager.Instance()
  for slot, key in ipairs(keys) do board:SetKeyData(slot - 1, key:byte()) end
end
