-- Who the player looks at: window "TargetFrameRoot". Several bosses' bars have a module of their own.

local frame = Module("TargetFrameLogic")

local Attribute = GlobalDefine.CharAtb

-- The window's lists: labels name, level and health in figures; sprites health, poise and head; the whole board, which shows with a target.
function frame:Awake(window)
  self.board = window.List_Object[0]
  self.name, self.level, self.figures = window.List_Label[0], window.List_Label[1], window.List_Label[2]
  self.health, self.poise = window.List_Sprite[0], window.List_Sprite[1]
end

-- A closed window may be kept and opened again in another scene, where the target isn't.
function frame:OnEnable()
  self.board.Active = false
  frame.ChangeTarget(self.target)
end

function frame:OnDestroy()
  self.board, self.name, self.level, self.figures, self.health, self.poise = nil, nil, nil, nil, nil, nil
end

function frame.ChangeTarget(character)
  frame.target = character
  if not frame.name or IsNil(character) then return end
  frame.board.Active = true
  frame.name.Text = character.Name
  frame.level.Text = UtilsForLua.GetDicTextWithArgs(5222, { tostring(character:GetChaAtb(Attribute.ChgAtb_Level)) })
  frame.ChangeHP(character:GetChaAtb(Attribute.ChgAtb_HP), character:GetChaAtb(Attribute.ChgAtb_MaxHP))
  frame.ChangePZ(character:GetChaAtb(Attribute.ChgAtb_PZ), character:GetChaAtb(Attribute.ChgAtb_MaxPZ))
end

function frame.IsSameTarget(character)
  return character ~= nil and frame.target == character
end

local function share(current, most)
  return most > 0 and math.max(0, math.min(1, current / most)) or 0
end

function frame.ChangeHP(current, most)
  if not frame.health then return end
  frame.health.FillAmount = share(current, most)
  frame.figures.Text = current .. "/" .. most
end

function frame.ChangePZ(current, most)
  if frame.poise then frame.poise.FillAmount = share(current, most) end
end
