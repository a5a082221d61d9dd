-- Draws guild flags in windows and above characters. A flag is one number: the lowest byte is the cloth, the others are the colour of the letters.

local preview = Module("UITongFlagEditorPreviewLogic")

local Byte, Cloths = 256, 8

-- The game passes numbers above 2^31 as negative ones.
function preview.Read(flag)
  if flag < 0 then flag = flag + 4294967296 end
  local blue, green, red = math.floor(flag / Byte) % Byte, math.floor(flag / Byte ^ 2) % Byte, math.floor(flag / Byte ^ 3) % Byte
  return math.max(1, math.min(Cloths, flag % Byte)), Colour.New(red / 255, green / 255, blue / 255, 1)
end

function preview.Write(cloth, colour)
  local function level(share) return math.floor(share * 255 + 0.5) end
  local flag = cloth + Byte * level(colour.b) + Byte ^ 2 * level(colour.g) + Byte ^ 3 * level(colour.r)
  return flag < 2147483648 and flag or flag - 4294967296
end

function preview.New() return {} end

function preview.InitPreview(flag, _, style, word)
  local window = flag and flag.uiLogicModule
  if IsNil(window) then return end
  local cloth, colour = preview.Read(style)
  window.List_Sprite[0].SpriteName = "guild_flag_" .. cloth
  window.List_Label[0].Text = word
  window.List_Label[0].Colour = colour
end
