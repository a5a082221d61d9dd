-- The guild window: "TongMainUEUI". Players without a guild can create one here.

local window = Module("GuildWindow")

local Here, Away = Colour.New(0.93, 0.88, 0.78, 1), Colour.New(0.66, 0.64, 0.61, 1)

function window:Awake(module)
  self.module = module
  module.List_Input[0].Value = Guild.name
  self:Show()
end

function window:OnEnable() self:Show() end
function window:OnDestroy() self.module = nil end

function window:Show()
  if IsNil(self.module) then return end
  local objects, isMember = self.module.List_Object, Guild.id > 0
  objects[0].Active, objects[1].Active = not isMember, isMember
  objects[2].Active = Guild.IsLeader()
  objects[3]:Get(typeof(UITongFlagEditorPreviewLogic)):InitPreview(Guild.id, Guild.flag, Guild.word)
  if not isMember then return end
  self.module.List_Input[0].Value = ""
  self.module.List_Label[0].Text = Guild.name
  self.module.List_Label[1].Text = UtilsForLua.GetDicTextWithArgs(#Guild.members == 1 and 20173 or 20172, { tostring(#Guild.members) })
  self:ShowMembers(self.module.List_Grid[0], objects[4])
end

function window:ShowMembers(grid, template)
  for i = grid.Transform.ChildCount, #Guild.members + 1, -1 do grid.Transform:Child(i - 1).Object.Active = false end
  for i, member in ipairs(Guild.members) do
    local row = i <= grid.Transform.ChildCount and grid.Transform:Child(i - 1) or SceneObject.Copy(template, grid.Transform, nil, tostring(i)).Transform
    row.Object.Active = true
    local name = row:Find("Name").Object:Get(typeof(Label))
    name.Text, name.Colour = member.name, member.isHere and Here or Away
    row:Find("Level").Object:Get(typeof(Label)).Text = UtilsForLua.GetDicTextWithArgs(5222, { tostring(member.level) })
    row:Find("Leader").Object.Active = member.leads
    local face = row:Find("Face").Object:Get(typeof(Sprite))
    face.SpriteName, face.Alpha = GCGame.Utils.GetHeadNameByHeadPicID(member.face), member.isHere and 1 or 0.45
  end
  grid:Reposition()
end

function window:OnClick(button)
  local member = Guild.members[tonumber(button.Name)]
  if member then
    if member.isHere and not Team.IsMe(member.id) then ClickMenu.OpenFor(ClickMenu.OnGuild, member.id, member.name, member.level) end
  elseif button.Name == "Close" then UIManager.CloseUI(UIInfo.UETongMian)
  elseif button.Name == "Paint" then
    if Guild.id == 0 then Guild.name = self.module.List_Input[0].Value end
    UIManager.ShowUI(UIInfo.TongFlagEditor)
  elseif button.Name == "Found" then Guild.Found(self.module.List_Input[0].Value:match("^%s*(.-)%s*$"))
  elseif button.Name == "Leave" then
    MessageBoxLogic.OpenOKCancelBox(UtilsForLua.GetDicTextWithArgs(20174, { Chat.Plain(Guild.name) }), UtilsForLua.GetDicText(20171), function() Guild.Leave() end)
  end
end

Guild.OnChange(function() window:Show() end)
