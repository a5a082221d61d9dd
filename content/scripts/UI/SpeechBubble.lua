-- Sets the text of speech bubbles. Emoji and links in chat messages are not supported yet.

local speech = Module("GlobalFunction")

-- Colour codes in text typed by players are not interpreted.
local function write(text, isTyped, label, width)
  label.Markup = not isTyped
  label.Width, label.Height = math.floor(width), 20
  label.Text = text
end

function speech.SetChatTextByString(text, label, faces, links, link, width) write(text, false, label, width) end

function speech.SetChatTextByTable(chat, label, faces, links, link, width) write(chat.text or "", chat.typed, label, width) end
