-- Photo mode: window "CameraUI".

local photo = Module("PhotoMode")

local filters = { Plain = "", Old = "LOMO", Dawn = "WarmToned", Moon = "ColdToned", Glow = "HDREffect" }

-- For each check box, the preference that the game reads and the value to store while the box is ticked.
local choices = { People = { "keyCameraOther", 1 }, Villagers = { "keyCameraNPC", 1 }, Weapon = { "keyCameraLook", 0 }, Depth = { "keyCameraDOF", 1 } }
local usual = { keyCameraDOF = 1 }

local function photographer() return GameManager.Photographer end

-- Objects: the controls, the finished photo.
function photo:Awake(window)
  self.window, self.objects = window, window.List_Object
  for i = 0, window.List_Toggle.Length - 1 do
    local box = window.List_Toggle[i]
    local choice = choices[box.Name]
    box.Value = choice ~= nil and Preferences.GetInt(choice[1], usual[choice[1]] or 0) == choice[2]
  end
  photographer():StartScreenPhoto()
  -- The character looks into the camera.
  local hero, camera = ObjManager.Instance.PlayerCha, GameManager.gameManager.ActiveScene.MainCamera
  if not IsNil(hero) and not IsNil(camera) then hero:SetChaRotation(Vector3.New(0, camera.Transform.Euler.y + 180, 0), false, false) end
  -- Clears the target so that its ring is not in the photo.
  if not IsNil(hero) then hero:SendTargetChaID(0) end
  self:Filter("Plain")
  self.ready = true
end

function photo:OnDestroy()
  self.window, self.objects, self.ready = nil, nil, false
  if not IsNil(GameManager.gameManager) then photographer():FinishScreenPhoto() end
end

function photo:Filter(name)
  photographer():ClearAllFliter()
  if filters[name] ~= "" then photographer():OpenEffect(filters[name]) end
  local row = self.objects[0].Transform:Find("Bottom")
  for each in pairs(filters) do
    row:Find(each):Find("Normal").Object.Active = each ~= name
    row:Find(each):Find("HighLight").Object.Active = each == name
  end
end

function photo:OnInputChange(widget)
  if not self.ready then return end
  local name = widget.Name
  local checked = widget:Get(typeof(Toggle)).Value
  if name == "Names" then return HeadInfoManager.ShowOrHideNameBoard(checked) end
  local key, value = unpack(choices[name])
  Preferences.Set(key, checked and value or 1 - value)
  photographer():RefreshObjShowOrHide()
end

-- Shows or hides notices, tooltips and combat numbers. Notices and tooltips have a camera of their own, and the numbers are attached to the main
-- camera.
local function showNotices(shown)
  UIManager.Instance.UIMsgCamera.Camera.Enabled = shown
  local camera = GameManager.gameManager.ActiveScene.MainCamera
  local numbers = not IsNil(camera) and camera.Transform:Find("GPUBillboardBuffer") or nil
  if not IsNil(numbers) then numbers.Object.Active = shown end
end

-- Hides everything in front of the world before the photo is taken.
function photo:Take()
  self.objects[0].Active = false
  showNotices(false)
  Task.Start(function()
    -- Waits until the names that were hidden by the controls are visible again.
    Task.Seconds(0.2)
    photographer():GetScreenTexture("PhotoMode.OnTaken")
  end)
end

function photo.OnTaken()
  showNotices(true)
  if IsNil(photo.window) then return end
  photo.window.List_Texture[0].Texture = photographer().texture
  photo.objects[1].Active = true
end

function photo:OnClick(button)
  local name = button.Name
  if filters[name] then self:Filter(name)
  elseif name == "Take" then self:Take()
  elseif name == "Close" then self:Close()
  else
    if name ~= "Again" then photographer():SavePhoto() end
    self.objects[1].Active, self.objects[0].Active = false, true
    if name == "Show" then PhotoFeed.Open(true) end
  end
end

function photo:HandleCloseUI() self:Close() end
function photo:Close() UIManager.CloseUI(UIInfo.CameraUI) end

-- The death of the character or a scene change ends the pose, so the window has to close too.
MainUpdateCallbacks.PhotoMode = function()
  if photo.ready and not photographer().inPose then photo:Close() end
end
