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

-- The sentences of gains that have no picture, by their kind.
local SENTENCES = {
  [2] = 5340, [3] = 5342, [4] = 5343, [6] = 6943, [7] = 7100, [8] = 7754, [9] = 9649, [10] = 9653, [11] = 10476, [12] = 13361,
}

-- Coins, experience and things have a place of their own, beside the hero.
function notices:AddTypeNotice(kind, amount, id)
  if Gains.Win(kind, tonumber(amount), id) then return end
  self:AddStrNotice(SENTENCES[kind] and UtilsForLua.GetDicTextWithArgs(SENTENCES[kind], { amount }) or amount)
end
