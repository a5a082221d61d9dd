-- What people say over their heads. Small pictures and links come with the chat; until then they stay out.

local speech = Module("GlobalFunction")

function speech.SetChatTextByString(text, label, faces, links, link, width)
  label.Width, label.Height = math.floor(width), 20
  label.Text = text
end

-- What players typed shows as it stands.
function speech.SetChatTextByTable(chat, label, ...)
  label.Markup = not chat.typed
  speech.SetChatTextByString(chat.text or "", label, ...)
end
