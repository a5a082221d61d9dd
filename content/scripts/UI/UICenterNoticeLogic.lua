-- The notices in the centre of the screen: window "CentreNotice".

local notices = Module("UICenterNoticeLogic")

local SECONDS = 2.5

-- The normal position above the character, and a lower one for when a window is open, because the notice would cover its contents. Photo mode has its
-- buttons at the lower position, so it uses the normal one.
local MIDDLE, LOWEST = 134, -322
local EDGES = 24                       -- How much taller the background is than the text.

-- The first label shows the notice. The first object is only visible while there is one, and the first sprite is its background.
function notices:Awake(window)
  self.label = window.List_Label[0]
  self.board = window.List_Object[0]
  self.band = window.List_Sprite[0]
  self.board.Active = false
end

function notices:OnDestroy()
  self.label, self.board, self.band = nil, nil, nil
end

-- Whether a notice covers the latest chat messages.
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

-- The dictionary ids of the messages for gains without an icon, keyed by type.
local SENTENCES = {
  [2] = 5340, [3] = 5342, [4] = 5343, [6] = 6943, [7] = 7100, [8] = 7754, [9] = 9649, [10] = 9653, [11] = 10476, [12] = 13361,
}

-- Coins, experience and items are shown beside the character instead.
function notices:AddTypeNotice(kind, amount, id)
  if Gains.Win(kind, tonumber(amount), id) then return end
  self:AddStrNotice(SENTENCES[kind] and UtilsForLua.GetDicTextWithArgs(SENTENCES[kind], { amount }) or amount)
end
