-- The editor for guild flags: window "TongFlagEditor". The game converts its sliders to a colour.

local editor = Module("FlagEditor")
local flags = Module("UITongFlagEditorPreviewLogic")

function editor:Awake(window)
  self.window, self.preview = window, window.List_Object[0]:Get(typeof(UITongFlagEditorPreviewLogic))
end

function editor:Start()
  local flag, word = Guild.flag, Guild.word
  local cloth, colour = flags.Read(flag)
  self.window.List_Input[0].Value = word
  self:Choose(cloth)
  local hue, strength, light = editor.ToHsb(colour)
  for i, value in ipairs({ hue, strength, light }) do self.window.List_Slider[i - 1].Value = value end
end

function editor:OnDestroy() self.window, self.preview = nil, nil end

function editor.ToHsb(colour)
  local most, least = math.max(colour.r, colour.g, colour.b), math.min(colour.r, colour.g, colour.b)
  local range = most - least
  if range <= 0 then return 0, 0, most end
  local hue
  if most == colour.r then hue = (colour.g - colour.b) / range % 6
  elseif most == colour.g then hue = (colour.b - colour.r) / range + 2
  else hue = (colour.r - colour.g) / range + 4 end
  return hue / 6, range / most, most
end

function editor:Choose(cloth)
  self.cloth = cloth
  self.window.List_Object[1].Transform.LocalPosition = self.window.Transform:Find("Cloth" .. cloth).LocalPosition
  self:Show()
end

function editor:Show()
  self.preview:InitPreview(0, flags.Write(self.cloth, self.window.List_Label[0].Colour), self.window.List_Input[0].Value)
end

function editor:OnInputChange() if self.cloth then self:Show() end end

function editor:OnClick(button)
  local cloth = tonumber(button.Name:match("^Cloth(%d)$"))
  if cloth then return self:Choose(cloth) end
  if button.Name == "OK" then Guild.Paint(flags.Write(self.cloth, self.window.List_Label[0].Colour), self.window.List_Input[0].Value) end
  UIManager.CloseUI(UIInfo.TongFlagEditor)
  UIManager.ShowUI(UIInfo.UETongMian)
end
