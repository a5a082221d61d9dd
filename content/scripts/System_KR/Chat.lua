-- Chat messages by channel. The chat strip on the main screen and the chat window show them.

Chat = { Near = 9, World = 6, Team = 3, Private = 1, System = 5, listeners = {}, latest = {}, begun = {} }

Chat.order = { Chat.Near, Chat.World, Chat.Team, Chat.Private, Chat.System }

-- The dictionary id of each channel's name, and the channel's colour.
Chat.looks = {
  [Chat.Near] = { name = 20110, colour = Colour.New(0.93, 0.88, 0.78, 1) },
  [Chat.World] = { name = 20111, colour = Colour.New(0.94, 0.84, 0.6, 1) },
  [Chat.Team] = { name = 20112, colour = Colour.New(0.53, 0.85, 0.76, 1) },
  [Chat.Private] = { name = 20113, colour = Colour.New(0.9, 0.72, 0.98, 1) },
  [Chat.System] = { name = 20114, colour = Colour.New(1, 0.78, 0.4, 1) },
}

local MAX, SPARE = 5000, 500          -- The number of lines kept per channel, and how many are removed at once.
local PAUSE = 300                      -- Seconds without a message after which the next one gets a timestamp.
local SPEECH = 6                       -- Seconds that a speech bubble stays visible.
local LATEST = 4

local lines = {}
for _, channel in ipairs(Chat.order) do lines[channel] = {} end

function Chat.Lines(channel) return lines[channel] end

function Chat.NameOf(channel) return UtilsForLua.GetDicText(Chat.looks[channel].name) end

-- Registers a listener for new lines. When old lines are removed, it is called without a line: Chat.OnLine(function(channel, line) ... end)
function Chat.OnLine(listener) table.insert(Chat.listeners, listener) end

local function tell(channel, line)
  for _, listener in ipairs(Chat.listeners) do listener(channel, line) end
end

local function add(channel, line)
  local list = lines[channel]
  if #list >= MAX + SPARE then
    for i = 1, MAX do list[i] = list[i + SPARE] end
    for i = #list, MAX + 1, -1 do list[i] = nil end
    tell(channel)
  end
  local now = os.time()
  if now - (list.at or 0) >= PAUSE then
    local stamp = { kind = ChatItem.UI_CHAT_TYPE.UI_CHAT_TIME_STAMP, text = os.date("%H:%M", now) }
    table.insert(list, stamp)
    tell(channel, stamp)
  end
  list.at = now
  table.insert(list, line)
  if not line.isQuiet then table.insert(Chat.latest, { channel = channel, line = line }) end
  if #Chat.latest > LATEST then table.remove(Chat.latest, 1) end
  tell(channel, line)
end

function Chat.AddSystem(text)
  if text ~= "" then add(Chat.System, { kind = ChatItem.UI_CHAT_TYPE.UI_CHAT_SYSTEM, text = text }) end
end

local function readable(bytes) return bytes and ConverUtil.gbkToUtf8String(bytes) or "" end

-- Prevents names and messages written by players from changing colours. A zero-width space breaks up anything that looks like a colour code.
function Chat.Plain(text) return (text:gsub("%[(%x%x%x%x%x%x)", "[\226\128\139%1")) end
Chat.Readable = readable

Packets.On("GC_CHAT", function(chat)
  local channel = chat.chatType == 2 and Chat.Private or chat.chatType
  local text = readable(chat.chatInfo):gsub("%c", " ")
  if not lines[channel] or text == "" then
    print("Cannot read the chat message on channel " .. tostring(chat.chatType))
    return
  end
  if channel == Chat.System then return Chat.AddSystem(text) end
  local player = ClientCI.GetClientCI()
  local mine = player ~= nil and chat.senderGuid ~= nil and player:IsMyself(chat.senderGuid)
  local line = {
    kind = mine and ChatItem.UI_CHAT_TYPE.UI_CHAT_SELF or ChatItem.UI_CHAT_TYPE.UI_CHAT_OTHER,
    text = text, sender = chat.senderGuid, name = readable(chat.senderName), face = chat.senderIcon or 0,
    level = chat.senderLevel or 0, at = os.date("%H:%M"), to = mine and chat.receiveName and readable(chat.receiveName) or nil,
  }
  add(channel, line)
  if channel == Chat.Near and line.sender then GlobalFunction.ShowSpeechBubble(line.sender, { text = text, typed = true }, SPEECH) end
end)

-- Lines that only this client shows, such as loot. They appear in the chat window, but not on the main screen.
Events.On("AddLocalChat", function(_, text)
  if text ~= "" then add(Chat.System, { kind = ChatItem.UI_CHAT_TYPE.UI_CHAT_SYSTEM, text = text, isQuiet = true }) end
end)

function Chat.Say(channel, text, whom)
  text = GCGame.Utils.StrFilter_Chat(text)
  Packets.Send("CG_CHAT", { chatType = channel, chatInfo = LuaMessageBuffer.New(ConverUtil.utf8ToGbkString(text)).buffer, receiveGuid = whom })
end

-- Called when the player logs out or returns to character selection.
function Chat.Forget()
  for _, channel in ipairs(Chat.order) do lines[channel] = {} end
  Chat.latest, Chat.begun, Chat.partner = {}, {}, nil
end
