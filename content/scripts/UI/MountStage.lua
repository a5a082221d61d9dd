-- The 3D mount in the mount window. Players can drag to turn it, and click a stage in the list to see its model.

local stage = Module("MountStage")

-- Every four stages share a model.
local StagesPerBody, FirstBody, Slots = 4, 21, 13
local Front, Low = Vector3.New(0, 40, 0), Vector3.New(0, -0.35, 0)

-- The screen height in pixels above which the mount is rendered at twice the resolution, because it covers almost half of the screen.
local LargeScreen = 1130

local function bodyOf(level) return FirstBody + math.floor((math.max(level, 1) - 1) / StagesPerBody) end

function stage:Awake(window)
  self.picture, self.rows, self.ride = window.List_Texture[0], window.List_Grid[0], window.List_Label[0]
  self:ShowRide(UtilsForLua.IsMainPlayerMountUp())
  self:Show(GameManager.gameManager.MountDataMgr.curDevelop)
end

-- Marks a stage as selected in the list.
function stage:Mark(level)
  local grid = self.rows.Transform
  for i = 1, grid.ChildCount do grid:Child(i - 1):Find("Chosen").Object.Active = i == level end
end

function stage:Show(level)
  self:Mark(level)
  local body = bodyOf(level)
  if body == self.body or IsNil(self.picture) then return end
  self:Clear()
  local bare = {}
  for slot = 1, Slots do bare[slot] = 0 end
  self.model = FakeModelObj.CreateFakeModelRT(bare, 0, body, 0, "MountInWindow", 0, 0, GameWindow.Height > LargeScreen and 1 or 0, 0)
  if IsNil(self.model) then return end
  self.body = body
  self.model:SetCameraSizeByModel(body)
  self.model:SetRotate(Front)
  self.model:SetLocalPos(Low)
  self.picture.Texture = self.model.FakeModelObjRT
end

-- Called by the window when it opens and after each training.
function stage.ShowLevel(level) stage:Show(level) end

function stage:ShowRow(row) self:Show(self.rows:IndexOf(row.Transform) + 1) end

function stage:OnDrag(delta)
  if not IsNil(self.model) then self.model:OnDragPlayer(self.picture.Object, delta) end
end

function stage:ShowRide(isMounted)
  if not IsNil(self.ride) then self.ride.Text = UtilsForLua.GetDicText(isMounted and 20031 or 20030) end
end

function stage:Clear()
  if not IsNil(self.model) then EngineObject.Destroy(self.model.Object) end
  self.model, self.body = nil, nil
end

function stage:OnDestroy()
  self:Clear()
  self.picture, self.rows, self.ride = nil, nil, nil
end
