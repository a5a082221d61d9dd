-- The forge: window "ForgeMenu". Enhances and refines equipment, and sockets gems.

local forge = Module("ForgeUI")

local Kind = ItemCell.ItemCellType
local Wish = GlobalDefine.ItemOperateType
local Work = GlobalDefine.ForgeActiveFuncType
local Trait = GlobalDefine.ItemTraitType

local FirstWorn, WornPlaces, FirstGem, GemsPerPlace, GemRows = 551, 8, 450, 4, 10
local Dust = 1203
local tabs = { TabStrengthen = Work.Reinforce, TabRefine = Work.Refine, TabGems = Work.Gem }

-- Requests that have not been answered yet, keyed by item id. The cost of the next level is unknown until the answer arrives.
local asked = {}

-- Seconds for which the button stays disabled after an answer so that players can see the new price before they pay it.
local ToRead, unread = 0.5, 0

MainUpdateCallbacks.Forge = function(_, unscaled)
  if unread <= 0 then return end
  -- On a slow machine, a single frame can last longer than the whole pause, so no frame counts for more than a third of it.
  unread = unread - math.min(unscaled, ToRead / 3)
  if unread <= 0 then forge:Refresh() end
end

-- Opens the forge on a page, optionally with the item in an equipment slot.
function forge.Open(work, place)
  forge.work, forge.place = work or forge.work or Work.Reinforce, place or forge.place
  if IsNil(forge.window) then UIManager.ShowUI(UIInfo.ForgeMenu) else forge:Refresh() end
end

local function newCell(kind, slot, root)
  local cell = ItemCell.CreateCell(forge.window.List_Object[8], kind, slot, root)
  cell.Object.Active = true
  return cell
end

-- Objects: equipped items, selected item, three pages, list of gems, socketed gems, required material, template of a cell.
function forge:Awake(window)
  self.window, self.labels, self.objects = window, window.List_Label, window.List_Object
end

function forge:Start()
  self.worn, self.set = {}, {}
  for i = 0, WornPlaces - 1 do self.worn[i] = newCell(Kind.CellType_Equip_InForge, i, self:Place(self.objects[0], i)) end
  for i = 0, GemsPerPlace - 1 do self.set[i] = newCell(Kind.CellType_GemItem_InForge, i, self:Place(self.objects[6], i)) end
  self.shown = newCell(Kind.CellType_ItemCell_IgnoreClick, 0, self.objects[1])
  self.need = newCell(Kind.CellType_ItemCell_IgnoreClick, 0, self.objects[7])
  self.objects[0]:Get(typeof(GridLayout)):Reposition()
  self.objects[6]:Get(typeof(GridLayout)):Reposition()
  self.gems = self.objects[5]:Get(typeof(GemInfoGridManager))
  self.gems:Init(GemRows, GemRows, 1)
  self.gems:InitItemCellGrid(Kind.CellType_ItemCell_GemInfo, SItemUnitClient.IsItemInBag)
  self.gems:SetHeadInfo(UtilsForLua.GetDicText(20607), UtilsForLua.GetDicText(20608))
  self.work = self.work or Work.Reinforce
  self:Refresh()
end

-- Adds an object to a grid as the parent of a single cell.
function forge:Place(grid, i)
  local place = SceneObject.New("Place" .. i)
  place.Layer = grid.Layer
  place.Transform:SetParent(grid.Transform, false)
  return place
end

-- Opening the forge from an item tooltip adds the bag to the window stack so that closing the forge reopens the bag. This removes it again if the
-- forge is closed in another way.
local function forget_bag() UIManager.moduleStack:DeleteStack(UIInfo.BackPackMenu, "BackPackManager.ShowUIForStack") end

function forge:OnDestroy()
  for _, name in ipairs { "window", "labels", "objects", "worn", "set", "shown", "need", "gems" } do self[name] = nil end
  forget_bag()
end

local function show(cell, item)
  cell:SetData(item)
  cell:UpdateCell()
end

function forge:IsAwake(item) return not asked[item.ID] and unread <= 0 end

function forge:Refresh()
  local player = ClientCI.GetClientCI()
  if IsNil(self.window) or not self.worn or not player then return end
  local first
  for i = 0, WornPlaces - 1 do
    local item = player:GetItemByPos(FirstWorn + i)
    show(self.worn[i], item)
    first = first or item and FirstWorn + i
  end
  if not self.place or not player:GetItemByPos(self.place) then self.place = first end
  local item = self.place and player:GetItemByPos(self.place)
  for i = 0, WornPlaces - 1 do self.worn[i]:SetSelected(item ~= nil and FirstWorn + i == self.place) end
  show(self.shown, item)
  self.labels[0].Text = item and SItemUnitClient.GetItemName(item.ModelID) or UtilsForLua.GetDicText(20609)
  self.labels[1].Text = item and "" or UtilsForLua.GetDicText(20610)
  for name, work in pairs(tabs) do
    local tab = self.window.Transform:Find(name)
    tab:Find("HighLight").Object.Active = work == self.work
    tab:Find("Normal").Object.Active = work ~= self.work
    self.objects[work + 1].Active = item ~= nil and work == self.work
  end
  if not item then return end
  if self.work == Work.Reinforce then self:ShowStrength(item, player)
  elseif self.work == Work.Refine then self:ShowFineness(item, player)
  else self:ShowGems(player)
  end
end

-- Lists the attributes and what the next level adds to them.
local function gains(item, kind, gain)
  local lines = {}
  for i = 0, item.TraitNum - 1 do
    local trait = item:GetTrait(i)
    if trait.Type == kind then
      local now, more = trait.Data + trait.ExtData, gain(trait.AtbType)
      local name = GlobalFunction.GetAtbName(trait.AtbType, false)
      table.insert(lines, more > trait.ExtData and ("%s  %d → %d"):format(name, now, trait.Data + more) or ("%s  %d"):format(name, now))
    end
  end
  return table.concat(lines, "\n")
end

function forge:ShowStrength(item, player)
  local row, labels = Tables.ItemBase[item.ModelID], self.labels
  local limit = row.ReinforceLimit or 0
  local next = item.ReinforceLevel < limit and Tables.ItemReinfoce[item.ReinforceLevel + 1]
  labels[2].Text = UtilsForLua.GetDicTextWithArgs(20611, { tostring(item.ReinforceLevel), tostring(limit) })
  labels[3].Text = gains(item, Trait.Base, function(atb) return next and item:GetReinforceNextLevlAddValue(atb) or 0 end)
  self.objects[7].Active = next ~= nil and next ~= false
  local has = next and player:GetItemNum(next.Materials1) or 0
  labels[4].Text = next and UtilsForLua.GetDicTextWithArgs(20612, { tostring(next.Num1), tostring(has) })
    or UtilsForLua.GetDicText(limit > 0 and 20613 or 20614)
  local canPay = next and int64.Number(player:GetBigtAtb(GlobalDefine.CharBigAtb.ChgBigAtb_Money)) >= next.Price
  labels[5].Text = next and (canPay and "" or "[fe3737]") .. next.Price or ""
  if next then show(self.need, SItemUnitClient.GetSItemDataByModelID(next.Materials1)) end
  self.window.List_Button[0].Enabled = canPay and has >= next.Num1 and self:IsAwake(item) or false
end

-- Selects stacks of spirit dust for the next level, the least valuable first. Returns their ids and counts, and whether they are enough.
function forge:Dust(item, player, missing)
  local heaps, ids, counts = {}, {}, {}
  for _, heap in pairs(self:Bag(player)) do
    if heap.Type == Dust then table.insert(heaps, heap) end
  end
  local function worth(heap) return Tables.ItemBase[heap.ModelID].RefineExp end
  table.sort(heaps, function(a, b) return worth(a) < worth(b) end)
  for _, heap in ipairs(heaps) do
    if missing <= 0 then break end
    local count = math.min(heap.Num, math.ceil(missing / worth(heap)))
    missing = missing - count * worth(heap)
    table.insert(ids, heap.ID)
    table.insert(counts, count)
  end
  return ids, counts, missing <= 0
end

function forge:Bag(player)
  local things = {}
  for place = 1, 150 do
    local item = player:GetItemByPos(place)
    if item then table.insert(things, item) end
  end
  return things
end

function forge:ShowFineness(item, player)
  local limit = Tables.ItemBase[item.ModelID].RefineLimit or 0
  local next = item.RefineLevel < limit and Tables.ItemRefine[item.RefineLevel + 1]
  local labels = self.labels
  -- If the item cannot be refined, only the explanation is shown.
  local page = self.objects[3].Transform
  for i = 0, page.ChildCount - 1 do page:Child(i).Object.Active = limit > 0 end
  labels[8].Object.Active = true
  labels[6].Text = UtilsForLua.GetDicTextWithArgs(20615, { tostring(item.RefineLevel), tostring(limit) })
  labels[7].Text = gains(item, Trait.Refine, function(atb) return next and item:GetRefineNextLevelAddValue(atb) or 0 end)
  local gone = next and item:GetCurLevelLeftRefineExp() or 0
  self.window.List_ProgressBar[0].Value = next and gone / next.Materials1 or limit > 0 and 1 or 0
  self.dust = nil
  if next then
    local ids, counts, isEnough = self:Dust(item, player, next.Materials1 - gone)
    if #ids > 0 then self.dust = { ids = ids, counts = counts } end
    labels[8].Text = UtilsForLua.GetDicText(isEnough and 20616 or #ids > 0 and 20617 or 20618)
  else
    labels[8].Text = UtilsForLua.GetDicText(limit > 0 and 20619 or 20620)
  end
  self.window.List_Button[1].Enabled = self.dust ~= nil and self:IsAwake(item)
end

function forge:ShowGems(player)
  for i = 0, GemsPerPlace - 1 do show(self.set[i], player:GetItemByPos(self:GemPlace(i))) end
  self.gems:RefreshItem(SItemUnitClient.IsItemGem)
  self.gems:RefreshUI()
  self.gems:ResetPosition()
end

function forge:GemPlace(i) return FirstGem + (self.place - FirstWorn) * GemsPerPlace + i end

-- Returns to the bag if the forge was opened from there.
function forge:HandleCloseUI()
  local came_from_bag = UIManager.moduleStack:IsInModule(UIInfo.BackPackMenu)
  UIManager.CloseUI(UIInfo.ForgeMenu)
  forget_bag()
  if came_from_bag then BackPackManager.ShowUIForStack() end
end

function forge:OnClick(button)
  local name = button.Name
  if name == "Close" then self:HandleCloseUI()
  elseif tabs[name] then
    self.work = tabs[name]
    self:Refresh()
  elseif name == "Do" then
    local item = self.place and ClientCI.GetClientCI():GetItemByPos(self.place)
    if not item or not self:IsAwake(item) then return end
    if self.work == Work.Reinforce then
      asked[item.ID] = Wish.Reinforce
      Goods.Ask(Wish.Reinforce, item.ID)
    elseif self.dust then
      asked[item.ID] = Wish.Refine
      Goods.Ask(Wish.Refine, item.ID, 0, self.dust.ids, self.dust.counts)
    end
    self:Refresh()
  end
end

Packets.On("GC_Item_Operate_Rst", function(answer)
  if asked[answer.wID] ~= answer.nOptType then return end
  asked[answer.wID], unread = nil, ToRead
  forge:Refresh()
end)

-- Forgets the pending requests when the scene changes, because the server will not answer them any more.
function forge.Forget()
  asked = {}
  forge:Refresh()
end

ItemCells[Kind.CellType_Equip_InForge] = function(cell)
  if not cell.itemData then return end
  forge.place = cell.itemData.Pos
  forge:Refresh()
end

ItemCells[Kind.CellType_GemItem_InForge] = function(cell)
  if cell.itemData then Goods.Ask(Wish.UnEquipGemItem, cell.itemData.ID) end
end

-- Uses the first free socket, or replaces the last gem.
ItemCells[Kind.CellType_ItemCell_GemInfo] = function(cell)
  if not cell.itemData or not forge.place then return end
  local player, place = ClientCI.GetClientCI(), forge:GemPlace(GemsPerPlace - 1)
  for i = GemsPerPlace - 1, 0, -1 do
    if not player:GetItemByPos(forge:GemPlace(i)) then place = forge:GemPlace(i) end
  end
  Goods.Ask(Wish.EquipGemItem, cell.itemData.ID, place)
end

Goods.On(function() forge:Refresh() end)

-- Called by the buttons of item tooltips.
local ways = Module("ItemTipsButtonLogic")

function ways.FillInJump(work) forge.Open(work) end
function ways.ReinforceJump(work, place) forge.Open(work, place) end
function ways.RefineJump(work, place) forge.Open(work, place) end

-- Combines several items into a better one after a confirmation. The bag stays open here, so it must not be reopened afterwards.
function ways.CombineJump(model)
  UIManager.moduleStack:PopModule(false)
  local function text(id, ...) return UtilsForLua.GetDicTextWithArgs(id, { ... }) end
  for _, recipe in pairs(Tables.ItemCombine) do
    if tonumber(recipe.Combination) == model then
      local name, count = Tables.ItemBase[model].Name, tonumber(recipe.CombinationNum)
      if ClientCI.GetClientCI():GetItemNum(model) < count then return UICenterNoticeLogic:AddStrNotice(text(20157, recipe.CombinationNum, name)) end
      return MessageBoxLogic.OpenOKCancelBox(text(20156, recipe.CombinationNum, name, tostring(recipe.Cost), Tables.ItemBase[tonumber(recipe.Result)].Name), text(7660),
        function() Packets.Send("CG_ItemCombine", { combineID = recipe.Id }) end)
    end
  end
  UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicText(20155))
end

function ways.UseJump(model)
  if Tables.ItemBase[model].Type == Dust then forge.Open(Work.Refine) else forge.Open(Work.Reinforce) end
end
