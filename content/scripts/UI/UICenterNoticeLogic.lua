-- The notices in the middle of the screen: window "CentreNotice".

local notices = Module("UICenterNoticeLogic")

local SECONDS = 2.5

-- Its middle above the hero; its lower end while a window is open, whose lines it would cover there. Whoever takes photos has his buttons below.
local MIDDLE, LOWEST = 134, -322
local EDGES = 24                       -- what the band is higher than its text

-- The first label shows the text; the first object is switched on while there is one, and its band is the first sprite.
function notices:Awake(window)
  self.label = window.List_Label[0]
  self.board = window.List_Object[0]
  self.band = window.List_Sprite[0]
  self.board.Active = false
end

function notices:OnDestroy()
  self.label, self.board, self.band = nil, nil, nil
end

-- A notice stands where the last lines of chat are.
function notices:IsLow()
  if IsNil(self.board) or not self.board.Active then return false end
  local windows = UIManager.Instance
  return windows:IsPopUIShow() and not windows:IsUIShow(UIInfo.CameraUI) or windows:IsUIShow(UIInfo.ChatInfoRoot) or windows:IsUIShow(UIInfo.MessageBox)
    or windows:IsDeathUIShow()
end

function notices:Place()
  self.band.Height = self.label.Height + EDGES
  self.board.Transform.LocalPosition = Vector3.New(0, self:IsLow() and LOWEST + self.band.Height / 2 or MIDDLE, 0)
end

function notices:AddStrNotice(text)
  if not self.label then return end
  self.label.Text = text
  self.board.Active = true
  self:Place()
  if self.hiding then Task.Stop(self.hiding) end
  self.hiding = Task.Start(function()
    Task.Seconds(SECONDS)
    if self.board then self.board.Active = false end
  end)
end

MainUpdateCallbacks.CentreNotice = function()
  if not IsNil(notices.board) and notices.board.Active then notices:Place() end
end

-- The sentences of gains that have no picture, by their kind.
local SENTENCES = {
  [2] = 5340, [3] = 5342, [4] = 5343, [6] = 6943, [7] = 7100, [8] = 7754, [9] = 9649, [10] = 9653, [11] = 10476, [12] = 13361,
}

-- Coins, experience and things have a place of their own, beside the hero.
function notices:AddTypeNotice(kind, amount, id)
  if Gains.Win(kind, tonumber(amount), id) then return end
  self:AddStrNotice(SENTENCES[kind] and UtilsForLua.GetDicTextWithArgs(SENTENCES[kind], { amount }) or amount)
end
