-- The chat window, with a page for each channel. The list creates its rows while scrolling and requests their contents here.

local chat = Module("ChatWindow")

chat.channel = Chat.Near

local VISIBLE = 194                    -- The height of the list.
local FIELD, FIELD_AT, NAME = 296, -42, 100 -- Width and position of the input field, and the width of the name beside it.
local LOOK_EVERY = 0.25                -- Seconds between checks of whether the player has scrolled to the latest message.

function chat:Awake(window)
  self.window = window
  self.view = window.List_Object[0]:Get(typeof(Games.KRChat.ChatLoopScrollView))
  self.input = window.List_Input[0]
  self.unread, self.wait = 0, 0
end

function chat:Start()
  self.started = true
  self:Choose(self.channel)
end

-- A closed window is only hidden. It has to be filled again, because it does not receive messages while it is hidden.
function chat:OnEnable()
  self.isOpen = true
  if self.started then self:Choose(self.channel) end
end

function chat:OnDisable() self.isOpen = false end

function chat:OnDestroy()
  self.isOpen, self.started = false, false
  self.window, self.view, self.input, self.reader = nil, nil, nil, nil
end

-- Opens the window, or switches the channel if it is already open. If "types" is true, the input field is activated. The System channel has none, so
-- the Nearby channel opens instead.
function chat.Open(channel, types)
  if types and not channel and chat.channel == Chat.System then channel = Chat.Near end
  chat.channel = channel or chat.channel
  chat.types = types
  if not chat.isOpen then return UIManager.ShowUI(UIInfo.ChatInfoRoot) end
  if channel then chat:Choose(channel) end
  if types then chat:Write() end
  chat.types = nil
end

-- Activates the input field without selecting its text so that typing continues the message.
function chat:Write()
  local begun = self.input.Value
  self.input.IsSelected = true
  self.input.Value = ""
  self.input.Value = begun
end

-- Closes any full window first, because it would cover the input field.
function chat.Whisper(id, name)
  local covers = UIManager.Instance:GetUIPathDataByLayer(UIPathData.UIType.TYPE_POP)
  if covers then UIManager.CloseUI(covers) end
  Chat.partner = { id = id, name = name }
  chat.Open(Chat.Private, true)
end

function chat:Choose(channel)
  self.channel, self.unread = channel, 0
  for i, other in ipairs(Chat.order) do
    local tab = self.window.List_Object[i].Transform
    tab:Find("Normal").Object.Active = other ~= channel
    tab:Find("HighLight").Object.Active = other == channel
  end
  local speaks = channel ~= Chat.System
  self.window.List_Object[6].Active = speaks
  self.window.List_Object[7].Active = not speaks
  self:ShowPartner()
  self:Fill()
  if self.types and speaks then self:Write() end
  self.types = nil
end

-- Returns who receives the next message on a page: a name, false if nobody is selected yet, or true for a whole channel.
local function reader(channel) return channel ~= Chat.Private or Chat.partner ~= nil and Chat.partner.name end

-- Keeps an unfinished message with the player it was meant for so that nobody else gets it. A message without a recipient goes to the first player
-- who is selected.
function chat:TurnTo(whom)
  if whom == self.reader then return end
  if self.reader ~= nil then Chat.begun[self.reader] = self.input.Value end
  if type(whom) == "string" then Chat.begun[whom], Chat.begun[false] = Chat.begun[whom] or Chat.begun[false], nil end
  self.reader, self.input.Value = whom, Chat.begun[whom] or ""
end

-- Shows the recipient of private messages beside the input field, which shrinks to make room.
function chat:ShowPartner()
  local isPrivate = self.channel == Chat.Private
  local whispers = isPrivate and Chat.partner ~= nil
  self:TurnTo(reader(self.channel))
  local name, field = self.window.List_Object[8], self.input.Transform
  name.Active = whispers
  if whispers then name:Get(typeof(Label)).Text = UtilsForLua.GetDicTextWithArgs(20117, { Chat.partner.name }) end
  local room = whispers and NAME or 0
  field.Object:Get(typeof(Sprite)).Width = FIELD - room
  field.LocalPosition = Vector3.New(FIELD_AT + room / 2, 0, 0)
  self.input.label:UpdateAnchors()
  self.input.defaultText = UtilsForLua.GetDicText(isPrivate and not whispers and 20116 or 20115)
  if self.input.Value == "" then self.input.label.Text = self.input.defaultText end
end

-- Selects the sender of a private message for a reply, unless the player is already writing to somebody.
function chat:Hear(line)
  local whom = reader(Chat.Private)
  if (whom == self.reader and self.input.Value or Chat.begun[whom] or "") ~= "" then return end
  Chat.partner = { id = line.sender, name = line.name }
  if self.isOpen and self.started then self:ShowPartner() end
end

function chat:Fill()
  self.view:clear()
  local data = self.view:GetChatItemManager()
  for i, line in ipairs(Chat.Lines(self.channel)) do data:ShowNewChat(i - 1, line.kind) end
  self.view:reset()
  self:ShowUnread(0)
end

function chat:ShowUnread(count)
  self.unread = count
  self.view:updateUnreadMessageText(count > 0, count)
end

-- Whether at least the beginning of the latest message is visible.
function chat:IsAtEnd()
  local newest = self.view:GetItemObject(#Chat.Lines(self.channel) - 1)
  return not IsNil(newest) and -newest.Transform.LocalPosition.y - self.view.scrollView.Transform.LocalPosition.y < VISIBLE
end

Chat.OnLine(function(channel, line)
  if channel == Chat.Private and line and line.kind == ChatItem.UI_CHAT_TYPE.UI_CHAT_OTHER then chat:Hear(line) end
  if not chat.isOpen or not chat.started or channel ~= chat.channel then return end
  if not line then return chat:Fill() end
  local data = chat.view:GetChatItemManager()
  data:ShowNewChat(data:GetDataCount(), line.kind)
  chat.view:UpdateData()
  if chat:IsAtEnd() then return end
  chat:ShowUnread(chat.unread + 1)
end)

-- Called when a row becomes visible.
Events.On("SetChatItemData", function(index)
  if IsNil(chat.view) then return end
  local line, item = Chat.Lines(chat.channel)[index + 1], chat.view:GetItemObject(index)
  if not line or IsNil(item) then return end
  local parts = item.Transform
  parts:Find("Text").Object:Get(typeof(Label)).Text = line.text
  if not line.name then return end
  local name = line.to and UtilsForLua.GetDicTextWithArgs(20117, { line.to }) or line.name
  parts:Find("Name").Object:Get(typeof(Label)).Text = name .. "  " .. line.at
  parts:Find("Face").Object:Get(typeof(Sprite)).SpriteName = GCGame.Utils.GetHeadNameByHeadPicID(line.face)
end)

function chat:Send()
  local text = self.input.Value:match("^%s*(.-)%s*$")
  if text ~= "" and not reader(self.channel) then return UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicText(20116)) end
  self.input.Value = ""
  if text == "" then return end
  Chat.Say(self.channel, text, self.channel == Chat.Private and Chat.partner.id or nil)
end

function chat:OnInputSubmit() self:Send() end

function chat:OnClick(button)
  local page = tonumber(button.Name)
  if page then self:Choose(Chat.order[page])
  elseif button.Name == "Close" then UIManager.CloseUI(UIInfo.ChatInfoRoot)
  elseif button.Name == "Send" then self:Send()
  elseif button.Name == "Unread" then self.view:lockScreenReset() self:ShowUnread(0)
  elseif button.Name == "Face" then self:AskAbout(button.Transform.Parent.Object)
  end
end

function chat:AskAbout(item)
  local line = Chat.Lines(self.channel)[10001 - tonumber(item.Name)]
  if line and line.sender and line.kind == ChatItem.UI_CHAT_TYPE.UI_CHAT_OTHER then ClickMenu.OpenFor(ClickMenu.OnChat, line.sender, line.name, line.level) end
end

MainUpdateCallbacks.ChatWindow = function(_, unscaled)
  if not chat.isOpen or chat.unread == 0 then return end
  chat.wait = chat.wait - unscaled
  if chat.wait > 0 then return end
  chat.wait = LOOK_EVERY
  if chat:IsAtEnd() then chat:ShowUnread(0) end
end
