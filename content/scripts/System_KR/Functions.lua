-- Features that are unlocked during the story. Their buttons are hidden until then.

Functions = { Bag = 3, Forge = 5, Mount = 8, Skills = 9, Rewards = 14, buttons = {}, known = {}, news = {} }

function Functions.IsOpen(kind) return FunctionOpenManager.Instance:IsFunctionOpen(kind) end

function Functions.Forget() Functions.known, Functions.news = {}, {} end

-- Shows a button only while its feature is unlocked. Buttons that no longer exist are removed from the list.
function Functions.Bind(kind, button)
  local buttons = Functions.buttons[kind] or {}
  Functions.buttons[kind] = buttons
  for i = #buttons, 1, -1 do
    if IsNil(buttons[i]) then table.remove(buttons, i) end
  end
  table.insert(buttons, button)
  button.Active = Functions.IsOpen(kind)
end

local FirstNight = 14

-- Called when the server unlocks a feature. Features that are unlocked before the character enters the world, or during the prologue, are not
-- announced.
function HandleFunctionFlagChanged(kind, value)
  local isOpen = value ~= 0
  local isAwake = not IsNil(ObjManager.Instance.PlayerCha) and GameManager.gameManager.RunningScene ~= FirstNight
  if isOpen and isAwake and not Functions.known[kind] then table.insert(Functions.news, kind) end
  Functions.known[kind] = isOpen
  for _, button in ipairs(Functions.buttons[kind] or {}) do
    if not IsNil(button) then
      button.Active = isOpen
      local grid = button.Transform.Parent.Object:Get(typeof(GridLayout))
      if not IsNil(grid) then grid:Reposition() end
    end
  end
end

-- The button beside the skills that opens the skills window.
local book = Module("SkillBookButton")
function book:Awake(window)
  Functions.Bind(Functions.Skills, window.Object)
  SkillBook.AddMark(window.List_Object[0])
end
function book:OnClick() UIManager.ShowUI(UIInfo.SkillLearnUIRoot) end
