-- The bag: window "BackPackMenu". The left side shows the equipment, the warehouse or the shop.

local bag = Module("BackPackManager")

local Page = GlobalDefine.BackPackActiveFuncType
local Kind = ItemCell.ItemCellType
local Wish = GlobalDefine.ItemOperateType
local Attribute = GlobalDefine.CharAtb

-- The last page has more cells than there are slots. The remaining cells are locked.
local BagPlaces, PerPage, Cells = 150, 28, 168
local FirstShelf, ShelfPlaces, PerShelf = 251, 125, 25
local FirstWorn, WornPlaces = 551, 8
local Titles = { [Page.Bag] = 20601, [Page.SelfShop] = 20602, [Page.WareHouse] = 20603 }
local Hints = {
  [Page.SelfShop] = 20604,
  [Page.WareHouse] = 20605,
}

-- Bits that select what item tooltips show: 1 buttons, 2 gems, 4 only the buttons for moving items into or out of the warehouse.
local TipOfBag, TipOfWarehouse = 3, 7

-- The item types that each tab shows.
local function isForForge(type) return type >= 1000 and type <= 1299 end
local filters = {
  function() return true end,
  SItemUnitClient.IsItemEquip,
  isForForge,
  function(type) return not SItemUnitClient.IsItemEquip(type) and not isForForge(type) end,
}

function bag.ShowUI(page)
  page = Titles[page] and page or Page.Bag
  if bag.IsOpen() then return bag:Turn(page) end
  bag.wished = page
  UIManager.ShowUI(UIInfo.BackPackMenu)
end

-- Opens the requested page, or the equipment page if none was requested, as when the bag is opened from the menu bar.
function bag:Begin()
  self:Turn(self.wished or Page.Bag)
  self.wished = nil
end

-- Returns whether the bag is visible. It is hidden, but not closed, while another window is shown in its place.
function bag.IsOpen() return UIManager.Instance:IsUIShow(UIInfo.BackPackMenu) end

function bag.ShowUIForStack() bag.ShowUI(bag.page) end

-- Objects: bag, equipment, warehouse, shop, left edge of tooltips, the dot for a page, the template of a shop row. Labels: title, number of items,
-- coins, combat power, six attributes, hint, the shop button.
function bag:Awake(window)
  self.window, self.labels = window, window.List_Label
  self.grid = window.List_Object[0]:Get(typeof(ItemCellGridManager))
  self.role = window.List_Object[1]:Get(typeof(EquipPosModuelManager))
  self.shelves = window.List_Object[2]:Get(typeof(WareHouseCellGridManager))
  self.filter = 1
end

function bag:Start()
  self.grid:Init(Cells, PerPage, 1)
  self.grid:InitItemCellGrid(Kind.CellType_BackPack_InBackPack, SItemUnitClient.IsItemInBag)
  self.grid:SetUnLockedSlotNum(BagPlaces)
  self.grid.PageSign:Init(Cells / PerPage, self.window.List_Object[5])
  self.role:Init(WornPlaces, WornPlaces, FirstWorn)
  self.role:InitItemCellGrid(Kind.CellType_Equip_InBackPack, SItemUnitClient.IsItemInEquip)
  self.hasStarted = true
  self:Begin()
  self:Choose(1)
end

function bag:OnEnable()
  if self.hasStarted then self:Begin() end
end

function bag:OnDestroy()
  ItemTipsManager.CloseUI()
  self.window, self.labels, self.grid, self.role, self.shelves, self.hasShelves, self.offers, self.columns, self.hasStarted = nil
end

function bag:Turn(page)
  self.page = page
  self.window.List_Object[1].Active = page == Page.Bag
  self.window.List_Object[2].Active = page == Page.WareHouse
  self.window.List_Object[3].Active = page == Page.SelfShop
  self.labels[0].Text, self.labels[10].Text = UtilsForLua.GetDicText(Titles[page]), Hints[page] and UtilsForLua.GetDicText(Hints[page]) or ""
  self.labels[11].Text = UtilsForLua.GetDicText(page == Page.Bag and 20602 or 20606)
  if page == Page.WareHouse and not self.hasShelves then
    self.hasShelves = true
    self.shelves:Init(ShelfPlaces, PerShelf, FirstShelf)
    self.shelves:InitItemCellGrid(Kind.CellType_ItemCell_WareHouse, SItemUnitClient.IsItemInWareHouse)
    self.shelves:SetUnLockedSlotNum(ShelfPlaces)
    self.shelves.PageSign:Init(ShelfPlaces / PerShelf, self.window.List_Object[5])
  end
  if page == Page.SelfShop and not self.offers then self:ShowOffers() end
  self:Refresh()
end

-- Shows only the items of one tab.
function bag:Choose(filter)
  self.filter = filter
  local right = self.window.List_Object[0].Transform.Parent
  for i = 1, #filters do
    local tab = right:Find("Tab" .. i)
    tab:Find("HighLight").Object.Active = i == filter
    tab:Find("Normal").Object.Active = i ~= filter
  end
  self:Refresh()
end

function bag:Refresh()
  local player = ClientCI.GetClientCI()
  if IsNil(self.window) or not player then return end
  self.grid:RefreshItem(filters[self.filter])
  self.grid:RefreshUI()
  self.role:RefreshItem(nil)
  if self.page == Page.WareHouse then
    self.shelves:RefreshItem(nil)
    self.shelves:RefreshUI()
  end
  self.labels[1].Text = player.BagItemList.Count .. "/" .. BagPlaces
  self:ShowValues(player)
end

function bag:ShowValues(player)
  self.labels[2].Text = tostring(player:GetBigtAtb(GlobalDefine.CharBigAtb.ChgBigAtb_Money))
  self.role:SetPlayerName(ObjManager.Instance.PlayerCha.Name)
  self.role:SetPlayerLevel(UtilsForLua.GetDicTextWithArgs(5222, { tostring(player:GetAtb(Attribute.ChgAtb_Level)) }))
  self.ShowPower()
  for i, name in ipairs { "MaxHP", "MaxMP", "AP", "DP", "CritHit", "MaxPZ" } do
    self.labels[i + 3].Text = tostring(player:GetAtb(Attribute["ChgAtb_" .. name]))
  end
end

-- Updates the displayed combat power, which the server sends shortly after the attributes.
function bag.ShowPower()
  local player = ClientCI.GetClientCI()
  if player and not IsNil(bag.window) then bag.labels[3].Text = tostring(player:GetFlags(GlobalDefine.WlpFlag.BattlePower, 4)) end
end

-- Lists the items that the character's class can use, sorted by price.
function bag:ShowOffers()
  self.offers = {}
  local calling = ClientCI.GetClientCI():GetAtb(Attribute.ChgAtb_Profesion)
  for _, offer in pairs(Tables.ItemShop) do
    if GCGame.Utils.CanBeUsedForProfession(Tables.ItemBase[offer.Item].RoleLimit or 0, calling) then table.insert(self.offers, offer) end
  end
  table.sort(self.offers, function(a, b) return a.Money ~= b.Money and a.Money < b.Money or a.Money == b.Money and a.Id < b.Id end)
  local list = self.window.List_Grid[0]
  for _, offer in ipairs(self.offers) do
    local row = SceneObject.Copy(self.window.List_Object[6], list.Transform)
    row.Name, row.Active = "Offer" .. offer.Id, true
    local cell = row.Transform:Find("Cell").Object:Get(typeof(ItemCell))
    cell:SetData(SItemUnitClient.GetSItemDataByModelID(offer.Item))
    cell:UpdateCell()
    -- Clicking the icon shows details, clicking the rest of the row buys the item.
    cell.cellType, cell.Object:Get(typeof(BoxCollider)).Enabled = Kind.CellType_ItemCell_LuaExt, true
    row.Transform:Find("Name").Object:Get(typeof(Label)).Text = Tables.ItemBase[offer.Item].Name
    row.Transform:Find("Price").Object:Get(typeof(Label)).Text = tostring(offer.Money)
  end
  self:ArrangeOffers()
end

-- Narrow windows fit fewer columns.
function bag:ArrangeOffers()
  local list = self.window.List_Grid[0]
  local columns = math.max(1, math.floor(self.window.List_Sprite[0].Width / list.cellWidth))
  if columns == self.columns then return end
  self.columns, list.maxPerLine = columns, columns
  list:Reposition()
  local area = list.Transform.Parent.Object
  self.window.List_Object[3]:Get(typeof(ScreenAnchor)):Place()
  area:Get(typeof(Panel)):UpdateAnchors()
  area:Get(typeof(ScrollArea)):ResetPosition()
end

-- Adjusts the columns of the shop when the player resizes the game window.
MainUpdateCallbacks.Shop = function()
  if bag.columns and bag.page == Page.SelfShop and not IsNil(bag.window) then bag:ArrangeOffers() end
end

local function buy(offer)
  ItemBatchFunc.ShowItemBatchUI(ItemBatchFuncType.Item_Buy, function(count)
    Packets.Send("CG_ItemShop_bug", { nShopID = offer.Id, nItemID = offer.Item, nNums = count })
  end, SItemUnitClient.GetSItemDataByModelID(offer.Item), offer.Money)
end

function bag:OnClick(button)
  local name = button.Name
  if name == "Close" then UIManager.CloseUI(UIInfo.BackPackMenu)
  elseif name == "Tidy" then Goods.Ask(self.page == Page.WareHouse and Wish.MoveItemToWareHouse or Wish.MoeItemToBag, 0)
  elseif name == "Shop" then self:Turn(self.page == Page.Bag and Page.SelfShop or Page.Bag)
  elseif name:find("^Tab") then self:Choose(tonumber(name:sub(4)))
  elseif name:find("^Offer") then buy(Tables.ItemShop[tonumber(name:sub(6))])
  end
end

-- Tooltips are placed beside the character, where they cover no cells. An object in the window marks their left edge. DefaultBegin is the left edge
-- that a single tooltip has by default.
local DefaultBegin = -1.1

local function canEquip(item)
  local player, limit = ClientCI.GetClientCI(), Tables.ItemBase[item.ModelID].RoleLimit or 0
  return player:GetAtb(Attribute.ChgAtb_Level) >= item.NeedLevel
    and GCGame.Utils.CanBeUsedForProfession(limit, player:GetAtb(Attribute.ChgAtb_Profesion))
end

local function showTip(cell, twice)
  local item = cell.itemData
  if not item or IsNil(bag.window) then return end
  if twice and bag.page == Page.WareHouse then
    if SItemUnitClient.IsItemInBag(item.Pos) then ItemTipsManager.HandleTipsMoveItemToWareHouse(item) else ItemTipsManager.HandleTipsMoveItemToBag(item) end
    return
  end
  if twice and bag.page == Page.Bag and SItemUnitClient.IsItemEquip(item.Type) then
    if not SItemUnitClient.IsItemInBag(item.Pos) then return ItemTipsManager.HandleTipsUnEquip(item) end
    if canEquip(item) then return ItemTipsManager.HandleTipsEquip(item) end
    -- Otherwise show the tooltip, which marks the level or profession that does not match.
  end
  local begin = bag.window.List_Object[4].Transform.Position.x
  ItemTipsCmpManager.ShowUI(item, Vector3.New(1, 0, 0), bag.page == Page.WareHouse and TipOfWarehouse or TipOfBag, DefaultBegin - begin)
end

for _, kind in ipairs { "CellType_BackPack_InBackPack", "CellType_Equip_InBackPack", "CellType_ItemCell_WareHouse", "CellType_ItemCell_LuaExt" } do ItemCells[Kind[kind]] = showTip end

Goods.On(function() bag:Refresh() end)

-- The bag button on the main screen, and its key.
local button = Module("BagButton")

function button:Awake(window)
  self.window = window
  Functions.Bind(Functions.Bag, window.Object)
end

function button:OnDestroy() self.window = nil end

function button:OnClick()
  if bag.IsOpen() then UIManager.CloseUI(UIInfo.BackPackMenu) else bag.ShowUI(Page.Bag) end
end

MainUpdateCallbacks.Bag = function()
  if Settings.IsPressed("Bag") and not IsNil(button.window) and UIManager.HearsKeys(button.window.Object) then button:OnClick() end
end
