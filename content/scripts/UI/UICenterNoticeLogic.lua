-- The notices in the middle of the screen: window "CentreNotice".

local notices = Module("UICenterNoticeLogic")

local SECONDS = 2.5

-- Above the hero; at the lower edge while a window is open, for its title and its first lines stand there.
local USUAL, LOW = 134, -298

-- The first label shows the text; the first object is switched on while there is one.
function notices:Awake(window)
  self.label = window.List_Label[0]
  self.board = window.List_Object[0]
  self.board.Active = false
end

function notices:OnDestroy()
  self.label, self.board = nil, nil
end

function notices:AddStrNotice(text)
  if not self.label then return end
  self.label.Text = text
  self.board.Active = true
  if self.hiding then Task.Stop(self.hiding) end
  self.hiding = Task.Start(function()
    Task.Seconds(SECONDS)
    if self.board then self.board.Active = false end
  end)
end

MainUpdateCallbacks.CentreNotice = function()
  if IsNil(notices.board) or not notices.board.Active then return end
  notices.board.Transform.LocalPosition = Vector3.New(0, UIManager.Instance:IsPopUIShow() and LOW or USUAL, 0)
end

-- What the player has won has a place of its own, beside the hero.
function notices:AddTypeNotice(kind, amount, id)
  if not Gains.Win(kind, tonumber(amount), id) then self:AddStrNotice(amount) end
end
