-- Settings: window "SystemSetting". The picture's level, loudness, medicine, and the way back to the roles.

local settings = Module("SystemSetting")

-- Where they are stored, and what the game reads.
local Level, Music, Sounds = "GameQualityLevel", "MusicLoudness", "SoundLoudness"

-- Kept as whole hundredths.
local function share(key) return Preferences.GetInt(key, 100) / 100 end

local function sounds() return GameManager.gameManager and GameManager.gameManager.SoundManager end

-- What the player chose last time.
function settings.ApplyLoudness()
  local manager = sounds()
  if IsNil(manager) then return end
  manager.m_bgmVolume = share(Music)
  manager.m_sfxVolume = share(Sounds)
end

function settings:Awake(window)
  self.window = window
  self.pages = { window.List_Object[0], window.List_Object[1] }
  local level = Preferences.GetInt(Level, 1)
  for i = 0, window.List_Toggle.Length - 1 do window.List_Toggle[i].Value = i == level end
  window.List_Slider[0].Value = share(Music)
  window.List_Slider[1].Value = share(Sounds)
  self.ready = true
end

function settings:Start() self:Show(1) end

function settings:OnDestroy() self.window, self.pages, self.ready = nil, nil, false end

function settings:Show(page)
  for i, object in ipairs(self.pages) do
    object:Send(i == page and "ShowPanel" or "HidePanel")
    local tab = self.window.List_Object[i + 1].Transform
    tab:Find("Normal").Object.Active = i ~= page
    tab:Find("HighLight").Object.Active = i == page
  end
end

function settings:OnInputChange(widget)
  if not self.ready then return end
  local level = tonumber(widget.Name:match("^Level(%d)$"))
  if level then
    if not self.window.List_Toggle[level].Value or Preferences.GetInt(Level, 1) == level then return end
    Preferences.Set(Level, level)
    ConfigGameSetting.OnPlayerPreferenceDataChange(Level)
  else
    local isMusic = widget.Name == "Music"
    Preferences.Set(isMusic and Music or Sounds, math.floor(self.window.List_Slider[isMusic and 0 or 1].Value * 100 + 0.5))
    settings.ApplyLoudness()
  end
end

function settings:OnClick(button)
  if button.Name == "Close" then UIManager.CloseUI(UIInfo.SystemSetting)
  elseif button.Name == "Roles" then
    MessageBoxLogic.OpenOKCancelBox(UtilsForLua.GetDicText(20130), "", function() GameManager.gameManager:ReChooseRole() end)
  else self:Show(tonumber(button.Name))
  end
end
