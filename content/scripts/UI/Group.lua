-- The team window: window "Group". The game draws the rows. This script refreshes them and shows the buttons that apply.

local window = Module("Group")

local HELP = 20140

function window:Awake(module)
  self.module = module
  HelpUILogic.SetHelpUIDictionaryID(HELP)
  self:Show()
end

function window:OnDestroy()
  self.module = nil
  HelpUILogic.ForgetHelp(HELP)
end

function window:Show()
  if IsNil(self.module) then return end
  local objects, manager = self.module.List_Object, ClientGroupManager.Instance
  for place = 0, 3 do
    local row = objects[place]
    row.Active = true
    row:Send("Refresh", manager.GroupUnitList)
    local member = Team.members[place + 1]
    if member then row.Transform:Find("Face").Object:Get(typeof(Sprite)).SpriteName = GCGame.Utils.GetHeadNameByHeadPicID(member.face) end
  end
  for place = 4, 7 do
    objects[place].Active = true
    objects[place]:Send("Refresh", manager.GroupMsgUnitList)
  end
  objects[8].Active = manager:GetGroupNum() > 0
  objects[9].Active = manager:GetGroupNum() == 0
  objects[14].Active = manager:GetGroupNum() == 0
  objects[10].Active = manager:IsCaptain()
  objects[12].Active = not manager:IsCaptain()
  objects[12].Transform:Find("Label").Object:Get(typeof(Label)).Text = UtilsForLua.GetDicText(Team.isFollowing and 20179 or 20178)
  objects[13]:Get(typeof(Label)).Text = UtilsForLua.GetDicText(manager:IsCaptain() and 20188 or 20189)
  objects[11].Active = manager.GroupMsgUnitList.Count == 0
  self.module.Object:Send("ResetMsgPageText")
end

-- Lists players to invite. There is no friends list yet, so only guild members appear.
function window.AddGuests(grid, row, kind)
  if IsNil(window.module) then return end
  local count = 0
  for _, member in ipairs(kind == 2 and Guild.members or {}) do
    if member.isHere and not Team.IsMe(member.id) and not Team.Has(member.id) then
      GroupInviteItemLogic.CreateItem(grid, row, tostring(member.id), member.id, member.name, member.level, member.face)
      count = count + 1
    end
  end
  local none = window.module.List_Object[15]
  none.Active = count == 0
  none:Get(typeof(Label)).Text = UtilsForLua.GetDicText(Guild.id > 0 and 20190 or 20191)
end

function window:OnClick() Team.Follow(not Team.isFollowing) end

Team.OnChange(function() window:Show() end)

-- Refreshes the window when a request expires, the page changes or the player becomes the leader.
MainUpdateCallbacks.Group = function(_, unscaled)
  if IsNil(window.module) then return end
  local manager = ClientGroupManager.Instance
  local now = manager.GroupMsgUnitList.Count * 100 + manager.nCurPage + (manager:IsCaptain() and 0.5 or 0)
  if now ~= window.known then window:Show() end
  window.known = now
end
