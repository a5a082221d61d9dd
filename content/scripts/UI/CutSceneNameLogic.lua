-- Introduces a character by name in a cutscene: window "CutSceneName".

local board = Module("CutSceneNameLogic")

function board:Awake(window) self.window = window end
function board:OnDestroy() self.window = nil end

function board.SetUIActive(shown) if board.window then board.window.List_Object[0].Active = shown end end

function board.SetName(name)
  if not board.window then return end
  board.window.List_Label[0].Text = name
  board.SetUIActive(true)
end

-- Sets the positions of the name and its background.
function board.SetPos(places)
  if not board.window then return end
  board.window.List_Label[0].Transform.LocalPosition = places[0]
  board.window.List_Sprite[0].Transform.LocalPosition = places[1]
end
