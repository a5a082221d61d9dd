-- Settings that the game reads from the scripts, and the key bindings.

Settings = {}

function IsTVSDK() return false end
function IsEnablePathFinderThread() return false end
function IsEnableLocalDirSmooth() return true end
function GetMinAttackDistance() return 2.5 end
function GetMinJoyStickRotation() return 30 end
function GetStuckResetDistance() return 6 end
function GetLongPathPreSendLong() return 5 end

-- All keys that scripts use or bind for the game. Printable keys are given by their character, and Enter is "\r". If you change a key, also change
-- the other places that mention keys: F and Tab in src/Client/UI/Hud/SkillBarKeys.cs, the key caps in ui/prefab/mainbaseui.bundle/JoyStickRoot.json
-- (those of skills update automatically), the strings 5590, 20001, 20211 and 20354 in tables/StrDictionary.json, and README.md.
Settings.Keys = {
  Forward = "w", Back = "s", Left = "a", Right = "d", Attack = "j", SideStep = " ",
  Skill1 = "1", Skill2 = "2", Skill3 = "3", Skill4 = "4", Skill5 = "5", Skill6 = "6", Skill7 = "7", Skill8 = "8", Finisher = "k",
  Bag = "b", Ride = "m", Rest = "r", Home = "h", Chat = "\r",
}

function Settings.IsPressed(name) return InputState.KeyPressed(Settings.Keys[name]:byte()) end

-- The keys that the game itself handles, in the order it expects.
local bound = {
  "Forward", "Back", "Left", "Right", "Attack", "SideStep",
  "Skill1", "Skill2", "Skill3", "Skill4", "Skill5", "Skill6", "Skill7", "Skill8", "Finisher",
}

function Settings.BindKeys()
  if not KeyBoardManager then return end
  local board = KeyBoardManager.Instance()
  for slot, name in ipairs(bound) do board:SetKeyData(slot - 1, Settings.Keys[name]:byte()) end
end
