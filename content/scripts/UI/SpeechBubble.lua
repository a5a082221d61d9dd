-- What people say over their heads. Small pictures and links come with the chat; until then they stay out.

local speech = Module("GlobalFunction")

-- What players typed shows as it stands.
local function write(text, isTyped, label, width)
  label.Markup = not isTyped
  label.Width, label.Height = math.floor(width), 20
  label.Text = text
end

function speech.SetChatTextByString(text, label, faces, links, link, width) write(text, false, label, width) end

function speech.SetChatTextByTable(chat, label, faces, links, link, width) write(chat.text or "", chat.typed, label, width) end
