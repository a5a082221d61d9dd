-- The settings window: "SystemSetting". Graphics, sound, potions, auto-combat and the button for changing the character.

local settings = Module("SystemSetting")

-- The preference keys, which the game also reads.
local Level, Music, Sounds = "GameQualityLevel", "MusicLoudness", "SoundLoudness"
local Skills, Finisher, Range = "AutoFightUseSkill", "AutoFightUseEX", "AutoFightRange"

-- The search range of auto-combat in metres. At the maximum it is unlimited.
local Nearest, Farthest = 5, 40

-- Returns a volume from 0 to 1. It is stored as a whole percentage.
local function share(key) return Preferences.GetInt(key, 100) / 100 end

local function sounds() return GameManager.gameManager and GameManager.gameManager.SoundManager end

local function apply_loudness()
  local manager = sounds()
  if IsNil(manager) then return false end
  manager.m_bgmVolume = share(Music)
  manager.m_sfxVolume = share(Sounds)
  return true
end

-- Applies the saved volumes as soon as the sound manager exists. It is created after the scripts have started.
MainUpdateCallbacks.Loudness = function()
  if apply_loudness() then MainUpdateCallbacks.Loudness = nil end
end

function settings:Awake(window)
  self.window = window
  self.pages = { window.List_Object[0], window.List_Object[1], window.List_Object[2] }
  local level = Preferences.GetInt(Level, 1)
  for i = 0, 3 do window.List_Toggle[i].Value = i == level end
  window.List_Toggle[4].Value = Preferences.GetInt(Skills, 1) > 0
  window.List_Toggle[5].Value = Preferences.GetInt(Finisher, 0) > 0
  window.List_Slider[0].Value = share(Music)
  window.List_Slider[1].Value = share(Sounds)
  local range = Preferences.GetInt(Range, -1)
  window.List_Slider[2].Value = range < 0 and 1 or (range - Nearest) / (Farthest - Nearest)
  self:ShowRange(range)
  self.ready = true
end

function settings:Start() self:Show(1) end

function settings:OnDestroy()
  self.window, self.pages, self.ready = nil, nil, false
  Preferences.Save()
end

function settings:Show(page)
  for i, object in ipairs(self.pages) do
    object:Send(i == page and "ShowPanel" or "HidePanel")
    local tab = self.window.List_Object[#self.pages + i - 1].Transform
    tab:Find("Normal").Object.Active = i ~= page
    tab:Find("HighLight").Object.Active = i == page
  end
end

function settings:ShowRange(range)
  self.window.List_Label[0].Text = range < 0 and UtilsForLua.GetDicText(20137) or UtilsForLua.GetDicTextWithArgs(20138, { tostring(range) })
end

function settings:ChangeRange(value)
  local range = value >= 1 and -1 or math.floor(Nearest + value * (Farthest - Nearest) + 0.5)
  Preferences.Set(Range, range)
  self:ShowRange(range)
end

function settings:ChangeLevel(level)
  if not self.window.List_Toggle[level].Value or Preferences.GetInt(Level, 1) == level then return end
  Preferences.Set(Level, level)
  ConfigGameSetting.OnPlayerPreferenceDataChange(Level)
end

function settings:OnInputChange(widget)
  if not self.ready then return end
  local name, window = widget.Name, self.window
  local level = tonumber(name:match("^Level(%d)$"))
  if level then self:ChangeLevel(level)
  elseif name == "Skills" then Preferences.Set(Skills, window.List_Toggle[4].Value and 1 or 0)
  elseif name == "Finisher" then Preferences.Set(Finisher, window.List_Toggle[5].Value and 1 or 0)
  elseif name == "Distance" then self:ChangeRange(window.List_Slider[2].Value)
  else
    local isMusic = name == "Music"
    Preferences.Set(isMusic and Music or Sounds, math.floor(window.List_Slider[isMusic and 0 or 1].Value * 100 + 0.5))
    apply_loudness()
  end
end

function settings:OnClick(button)
  if button.Name == "Close" then UIManager.CloseUI(UIInfo.SystemSetting)
  elseif button.Name == "Roles" then
    MessageBoxLogic.OpenOKCancelBox(UtilsForLua.GetDicText(20130), "", function() GameManager.gameManager:ReChooseRole() end)
  else self:Show(tonumber(button.Name))
  end
end
