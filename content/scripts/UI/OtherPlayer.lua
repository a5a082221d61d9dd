-- Another player's profile: window "OtherPlayerMenu". The game opens it when the answer arrives, and this script shows its contents.

local other = Module("OtherPlayer")

-- The type of the request, and the ids of two attributes.
local Player, Level, Calling = 1, 1, 3
local FirstWorn, WornPlaces = 551, 8

function other.LookAt(id) Packets.Send("CG_ASK_OTHER_PLAYER_DATA", { viewtype = Player, charID = id }) end

Packets.On("GC_OTHER_PLAYER_DATA", function(player)
  if not player.name or player.name == "" then return end
  other.player = player
  other:Show()
end)

function other:Awake(window)
  self.window = window
  ObjectListener.On(window.List_Texture[0].Object).Dragged = function(_, delta) self:OnDrag(delta) end
end

function other:Start()
  self.window.Object:Send("InitEquipCell")
  self.isReady = true
  self:Show()
end

function other:OnDestroy()
  self:Clear()
  self.window, self.isReady = nil, false
end

function other:Clear()
  if not IsNil(self.model) then EngineObject.Destroy(self.model.Object) end
  self.model = nil
end

local function valueOf(player, kind)
  for _, value in ipairs(player.atbs or {}) do
    if value.atbtype == kind then return value.atbvalue end
  end
  return 0
end

function other:Show()
  local player = self.player
  if not self.isReady or not player then return end
  local labels = self.window.List_Label
  labels[0].Text = Chat.Readable(player.name)
  labels[1].Text = UtilsForLua.GetDicTextWithArgs(5222, { tostring(valueOf(player, Level)) })
  labels[2].Text = UtilsForLua.GetDicTextWithArgs(20175, { tostring(player.power) })
  labels[3].Text = player.tongname and Chat.Readable(player.tongname) or ""
  local worn = {}
  for _, item in ipairs(player.item or {}) do
    local thing = SItemUnitClient.GetSItemDataByModelID(item.wModelID)
    if thing then thing.Pos, worn[item.wNewPos] = item.wNewPos, thing end
  end
  for place = 0, WornPlaces - 1 do
    local cell = self.window.List_Object[0].Transform:Find(tostring(place)):Child(0).Object:Get(typeof(ItemCell))
    if cell:SetData(worn[FirstWorn + place]) then cell:UpdateCell() end
  end
  self:Dress(player)
end

function other:Dress(player)
  self:Clear()
  local clothes = {}
  for slot, visual in ipairs(player.equips or {}) do clothes[slot] = visual end
  self.model = FakeModelObj.CreateFakeModelRT(clothes, valueOf(player, Calling), 0, player.ModelID, "OtherPlayer", player.nHairColor or 0, player.nEquipColor or 0, 0, 0)
  if not IsNil(self.model) then self.window.List_Texture[0].Texture = self.model.FakeModelObjRT end
end

function other:OnDrag(delta)
  if not IsNil(self.model) then self.model:OnDragPlayer(self.window.List_Texture[0].Object, delta) end
end

function other:OnClick() UIManager.CloseUI(UIInfo.OtherPlayerMenu) end
