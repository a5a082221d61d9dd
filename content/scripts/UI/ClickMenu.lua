-- The menu with actions for another player: window "ClickMenu". The IDs of the situations and buttons are defined by the game.

local menu = Module("ClickMenu")

menu.OnRoleInfo, menu.OnGuild, menu.OnChat = 0, 1, 5

local LookAt, Whisper, IntoGuild, CopyName, Invite, Join, Lead, ThrowOut = 1, 2, 4, 7, 8, 9, 11, 12
local captions = { [LookAt] = 4910, [IntoGuild] = 4915, [Whisper] = 4911, [CopyName] = 4918, [Invite] = 4912, [Join] = 4913, [Lead] = 4919, [ThrowOut] = 4920 }

-- There is no friends list yet, so its actions are missing.
local others = { LookAt, Whisper, Invite, Join, IntoGuild, CopyName }
local situations = {
  [menu.OnGuild] = { LookAt, Whisper, Invite, Join },
  [7] = { LookAt, Whisper, Lead, ThrowOut, IntoGuild, CopyName }, [8] = { LookAt, Whisper, CopyName },
}

local WIDTH, HEADER, STEP, MARGIN = 190, 40, 40, 10

function menu:Awake(window)
  self.window = window
  UIEventDefaultHandler.RegisterClickEmptyAreaToCloseUI(3, UIInfo.ClickMenu)
end

function menu:OnDestroy()
  self.window = nil
  UIEventDefaultHandler.UnRegisterClickEmptyAreaToCloseUI(3, UIInfo.ClickMenu)
end

function menu.OpenFor(situation, id, name, level)
  if not IsNil(menu.window) then return end
  UIManager.ShowUI(UIInfo.ClickMenu, function(success)
    if success then ClickMenu.Instance:ConfigClickMenu(situation, id, name, 0, 0, level or 0) end
  end)
end

-- Returns whether an action applies to the player. Members of the team or guild cannot be invited again, and only guild leaders can invite players to
-- their guild.
function menu:IsFor(what)
  if what == IntoGuild then return Guild.IsLeader() and not Guild.Has(self.id) end
  return what ~= Invite and what ~= Join or not Team.Has(self.id)
end

-- Called by the game with the player that the menu is for.
function menu.ConfigClickButtonsForCS(situation, id, name, _, level)
  local self = menu
  if IsNil(self.window) then return end
  self.id, self.target = int64.New(id), name
  self.shown = {}
  for _, what in ipairs(situations[situation] or others) do
    if self:IsFor(what) then table.insert(self.shown, what) end
  end
  self.window.List_Label[0].Text = name
  for i = 0, self.window.List_Button.Length - 1 do
    local button, what = self.window.List_Button[i], self.shown[i + 1]
    button.Object.Active = what ~= nil
    if what then button.Transform:Find("Label").Object:Get(typeof(Label)).Text = UtilsForLua.GetDicText(captions[what]) end
  end
  self:Place(#self.shown)
end

-- Places the menu beside the mouse pointer, but keeps all of it on the screen.
function menu:Place(count)
  local height = HEADER + count * STEP + MARGIN
  local view = UIRootAdapter.GetLogicHeight()
  local unit = view / GameWindow.Height
  local finger = KitCamera.LastPosition
  local x, y = (finger.x - GameWindow.Width / 2) * unit + WIDTH / 2 + 30, finger.y * unit - view / 2 + height / 2
  local edge = GameWindow.Width * unit / 2 - WIDTH / 2 - 12
  x = math.min(x, edge)
  y = math.max(12 - view / 2 + height, math.min(view / 2 - 12, y))
  self.window.List_Sprite[0].Height = height
  self.window.List_Object[0].Transform.LocalPosition = Vector3.New(x, y, 0)
end

function menu:OnClick(button)
  local what = self.shown and self.shown[tonumber(button.Name)]
  if not what then return end
  if what == Whisper then
    UIManager.CloseUI(UIInfo.ClickMenu)
    ChatWindow.Whisper(self.id, self.target)
  elseif what == LookAt then
    UIManager.CloseUI(UIInfo.ClickMenu)
    OtherPlayer.LookAt(self.id)
  elseif what == IntoGuild then
    UIManager.CloseUI(UIInfo.ClickMenu)
    Guild.Invite(self.id)
  elseif what == CopyName then
    UIManager.CloseUI(UIInfo.ClickMenu)
    GameWindow.Clipboard = self.target
  else
    self.window:OnButtonClickForCS(what)
  end
end

-- Opens the menu after a click on a player in the world. A click on an enemy only selects them as the target.
local OTHER_PLAYER = 1

Module("ClientCI").OnClickObj = function(object)
  local other = not IsNil(object) and object:Get(typeof(ClientCha))
  local player = ObjManager.Instance.PlayerCha
  if IsNil(other) or IsNil(player) or other == player or other.clientChaType ~= OTHER_PLAYER or ClientCha.IsEnemy(player, other) then return end
  menu.OpenFor(menu.OnRoleInfo, other:GetcharID(), other.Name, 0)
end
