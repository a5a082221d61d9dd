-- Shows the latest chat messages at the bottom of the main screen. Clicking them or their icon opens the chat window, and so does Enter.

local strip = Module("ChatStrip")

local STAYS, FADES = 8, 0.6            -- Seconds until the messages start to fade out, and the duration of the fade.
local LINE, EDGES = 19, 8              -- The height of a line, and of the top and bottom margins together.

function strip:Awake(window)
  self.window = window
  self.quiet = 0
  self:Show()
end

function strip:OnDestroy() self.window = nil end

function strip:Show()
  if IsNil(self.window) then return end
  for i = 0, self.window.List_Label.Length - 1 do
    local label = self.window.List_Label[i]
    local entry = Chat.latest[#Chat.latest - self.window.List_Label.Length + 1 + i]
    label.Text = entry and strip.Compose(entry.channel, entry.line) or ""
    if entry then label.Colour = Chat.looks[entry.channel].colour end
  end
  self.window.List_Sprite[0].Height = #Chat.latest * LINE + EDGES
end

function strip.Compose(channel, line)
  local from = line.name
  if line.to then from = "> " .. line.to end
  return "[" .. Chat.NameOf(channel) .. "] " .. (from and from .. ": " or "") .. line.text
end

Chat.OnLine(function(_, line)
  if not line or line.isQuiet or line.kind == ChatItem.UI_CHAT_TYPE.UI_CHAT_TIME_STAMP then return end
  strip.quiet = 0
  strip:Show()
end)

-- Clicking the messages opens the chat for reading, and the character keeps moving. The icon and Enter also activate the input field.
function strip:OnClick(button) ChatWindow.Open(nil, button.Name == "Sign") end

-- If there have been no new messages for a while, hides them so that clicks reach the world again. They are also hidden while a notice covers them.
MainUpdateCallbacks.ChatStrip = function(_, unscaled)
  if IsNil(strip.window) then return end
  local isCovered = UICenterNoticeLogic:IsLow()
  strip.window.List_Object[1].Active = not isCovered
  if not isCovered then strip.quiet = strip.quiet + unscaled end
  local alpha = (isCovered or ChatWindow.isOpen or #Chat.latest == 0) and 0 or math.max(0, math.min(1, 1 - (strip.quiet - STAYS) / FADES))
  if strip.alpha ~= alpha then
    strip.alpha = alpha
    strip.window.List_Sprite[0].Alpha = alpha
    strip.window.List_Object[0].Active = alpha > 0
  end
  if Settings.IsPressed("Chat") and UIManager.HeroHearsKeys(strip.window.Object) then ChatWindow.Open(nil, true) end
end
