-- The photos shared by players: window "PhotoFeed". The pictures are stored on the game server and cached in a local folder.

local feed = Module("PhotoFeed")
local json = require("cjson")

local PerPage, Folder = 6, "/Feed/"
local LongestSide = 1280 -- The maximum width and height of uploaded photos, in pixels.
local Day, Megabyte = 86400, 1048576

local function path() return UtilsForLua.GetUIPathData("PhotoFeed") end

-- Callbacks, keyed by the number that is passed to the game. The game sends -1 and a number when it no longer needs that callback.
local waiting, last = {}, 0
local function on(answer)
  last = last + 1
  waiting[last] = answer
  return last
end
local function hear(id, ...)
  if id == -1 then waiting[...] = nil
  elseif waiting[id] then waiting[id](...) end
end

-- The feed is on the same server as the patches.
local function connect()
  local server = PlatformHelper.Instance():GetResDonwloadUrl():match("^%a+://[^/]+") or ""
  local moments = Moments.New()
  moments:SetLuaFunction(hear)
  moments.downLoadPath = Folders.Persistent .. Folder
  moments:InitialNetHttp()
  moments.wwwurl = server .. "/feed"
  moments:InitCos("", "photos", "", "", server, false)
  moments:SetTakeInfo(false, Folder, 80, LongestSide, LongestSide, 640, 640)
  moments:DeleteDirectory(Folders.Persistent .. Folder, 20, 30 * Day, 50 * Megabyte, 30 * Megabyte, -1, -1)
  feed.moments, feed.server = moments, server
end

-- Opens the feed, optionally with the latest photo ready to be shared.
function feed.Open(withPhoto)
  feed.withPhoto = withPhoto
  UIManager.ShowUI(path())
end

-- Labels: message, page. Objects: list of photos, new photo, enlarged photo, page buttons.
function feed:Awake(window)
  self.window, self.labels, self.objects, self.photos, self.page = window, window.List_Label, window.List_Object, {}, 0
  connect()
  self.moments:SetTakePhotoCallBackFuncID(on(function(picture, photo) self:Compose(picture, photo) end))
  if self.withPhoto then self.moments:OpenCamera(false) end
  self.withPhoto = nil
  self:Load()
end

local function forget(photos)
  for _, photo in ipairs(photos) do
    if photo.picture then EngineObject.Destroy(photo.picture) end
  end
end

function feed:OnDestroy()
  forget(self.photos)
  for _, name in ipairs { "window", "labels", "objects", "photos", "moments", "photo" } do self[name] = nil end
  waiting = {}
end

function feed:Ask(question, answer)
  if self.server == "" then return self:Fail() end
  self.moments:HttpRequest(json.encode(question), on(function(text)
    local isRead, result = pcall(json.decode, text)
    if IsNil(self.window) then return end
    if isRead and type(result) == "table" then answer(result) else self:Fail() end
  end), on(function() self:Fail() end))
end

function feed:Fail()
  if not IsNil(self.window) then self.labels[0].Text = UtilsForLua.GetDicText(20622) end
end

function feed:Load()
  self:Ask({ action = "list" }, function(result)
    forget(self.photos)
    self.photos = result.photos or {}
    self:Fill()
  end)
end

function feed:Fill()
  local pages = math.max(1, math.ceil(#self.photos / PerPage))
  self.page = math.max(0, math.min(self.page, pages - 1))
  self.labels[0].Text = #self.photos == 0 and self.objects[0].Active and UtilsForLua.GetDicText(20626) or ""
  self.labels[1].Text = pages > 1 and ("%d of %d"):format(self.page + 1, pages) or ""
  self.objects[3].Active, self.objects[4].Active = self.page > 0, self.page < pages - 1
  for i = 0, PerPage - 1 do
    local card, photo = self.objects[0].Transform:Find("Card" .. i), self.photos[self.page * PerPage + i + 1]
    card.Object.Active = photo ~= nil
    if photo then
      card:Find("Who").Object:Get(typeof(Label)).Text = photo.author
      card:Find("Words").Object:Get(typeof(Label)).Text = photo.text
      card:Find("Delete").Object.Active = photo.own
      local widget = card:Find("Picture").Object:Get(typeof(TextureWidget))
      widget.Texture = photo.picture
      if not photo.picture and not photo.isComing then self:Fetch(photo) end
    end
  end
end

-- Downloads each photo only once, because the page is refreshed after every download.
function feed:Fetch(photo)
  photo.isComing = true
  self.moments:HttpDownLoad(self.server .. "/photos/" .. photo.photo, on(function(file, code)
    if code > 1 or IsNil(self.window) then return end
    self.moments:QueneWWWLoad(file, on(function(request)
      local picture = Picture.New(2, 2)
      if IsNil(self.window) or not picture:Load(request.Bytes, LongestSide) then return end
      photo.picture = picture
      self:Fill()
    end))
  end), -1)
end

-- Shows a new photo so that the player can add a caption.
function feed:Compose(picture, photo)
  if IsNil(self.window) then return end
  if not picture then return UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicText(20623)) end
  self.photo = photo
  self.window.List_Texture[0].Texture = picture
  self:Turn(true)
end

function feed:Turn(toNew)
  self.objects[0].Active, self.objects[1].Active = not toNew, toNew
  self:Fill()
end

function feed:Send()
  if not self.photo then return end
  local words = self.window.List_Input[0].Value
  local file = self.photo
  self.photo = nil
  self.moments:FileUpload(file, -1, on(function(code, _, name)
    if IsNil(self.window) then return end
    if code ~= "0" then
      self.photo = file
      return UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicText(20624))
    end
    self:Ask({ action = "show", photo = name, text = words }, function()
      self.window.List_Input[0].Value = ""
      self.page = 0
      self:Turn(false)
      self:Load()
    end)
  end), -1)
end

function feed:OnInputSubmit() self:Send() end

function feed:Delete(photo)
  MessageBoxLogic.OpenOKCancelBox(UtilsForLua.GetDicText(20625), "", function()
    if IsNil(self.window) then return end
    self.moments:DeleteUgcFile(photo.photo, -1, on(function() if not IsNil(self.window) then self:Load() end end))
  end)
end

function feed:OnClick(button)
  local name = button.Name
  local card = tonumber(button.Transform.Parent.Name:match("^Card(%d)$"))
  local photo = card and self.photos[self.page * PerPage + card + 1]
  if name == "Close" then UIManager.CloseUI(path())
  elseif name == "Take" then UIManager.ShowUI(UIInfo.CameraUI)
  elseif name == "Pick" or name == "Other" then self.moments:OpenPhotoLibrary(false)
  elseif name == "Back" then self:Turn(false)
  elseif name == "Send" then self:Send()
  elseif name == "Earlier" or name == "Later" then
    self.page = self.page + (name == "Later" and 1 or -1)
    self:Fill()
  elseif name == "Shade" then self.objects[2].Active = false
  elseif photo and name == "Delete" then self:Delete(photo)
  elseif photo and photo.picture then
    self.window.List_Texture[1].Texture = photo.picture
    self.objects[2].Active = true
  end
end

function feed:HandleCloseUI() UIManager.CloseUI(path()) end
