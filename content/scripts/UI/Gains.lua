-- Shows what the player receives. Items appear line by line beside the character in the window "Gains", coins and experience as floating numbers.
-- Lines wait until no other window is open.

local gains = Module("Gains")

-- In seconds: how long a line stays, and the delay before the next one, normally and when many are waiting.
local SECONDS, APART, HURRIED = 3.2, 0.35, 0.12

-- The position beside the character. While the chat is open, the lines are above the character and to the right of the chat.
local BESIDE, HEIGHT = -180, -60
local AFTER_CHAT, ABOVE = 527, 100

-- The gains that have not been shown yet. They are stored in the module, because opening the window runs this file again and would clear a local
-- variable.
gains.waiting = gains.waiting or {}

local Coins, Experience, Thing = 0, 1, 5

-- Seconds between two floating numbers so that they do not overlap. Amounts received in the meantime are added up.
local FLOATS = 1.2
gains.floating = gains.floating or { [Coins] = { won = 0, pause = 0 }, [Experience] = { won = 0, pause = 0 } }

-- Shows a gain. Returns false if gains of this kind are not shown here.
function gains.Win(what, count, id)
  local number = gains.floating[what]
  if number then number.won = number.won + count
  elseif what == Thing then gains.Show(id, count)
  else return false end
  return true
end

local function float_numbers(delta)
  for what, number in pairs(gains.floating) do
    if number.pause > 0 then number.pause = number.pause - delta
    elseif number.won > 0 then
      UtilsForLua.ShowNoticeByBillBoard(number.won, what)
      number.won, number.pause = 0, FLOATS
    end
  end
end

function gains.Show(kind, count)
  for _, gain in ipairs(gains.waiting) do
    if gain.kind == kind then
      gain.count = gain.count + count
      return
    end
  end
  table.insert(gains.waiting, { kind = kind, count = count })
  -- Cutscenes and scene changes close the window, but may keep it in memory.
  if IsNil(gains.window) or not gains.window.Object.Active then UIManager.ShowUI(UtilsForLua.GetUIPathData("Gains")) end
end

-- In the window's lists, each line and its icon have the same index.
function gains:Awake(window)
  self.window, self.next, self.pause = window, 0, 0
  for i = 0, window.List_Object.Length - 1 do window.List_Object[i].Active = false end
end

function gains:OnDestroy() self.window = nil end

function gains:Place()
  local side, height = BESIDE, HEIGHT
  self.hasChat = ChatWindow.isOpen
  if self.hasChat then side, height = math.max(BESIDE, AFTER_CHAT - UIRootAdapter.GetLogicWidth() / 2), ABOVE end
  self.window.List_Object[0].Transform.Parent.LocalPosition = Vector3.New(side, height, 0)
end

MainUpdateCallbacks.Gains = function(delta)
  float_numbers(delta)
  if IsNil(gains.window) then return end
  local isCovered = UIManager.Instance:IsPopUIShow()
  gains.window.Object:Get(typeof(Panel)).Alpha = isCovered and 0 or 1
  if isCovered or not gains.window.Object.Active then return end
  if gains.hasChat ~= ChatWindow.isOpen then gains:Place() end
  gains.pause = gains.pause - delta
  if gains.pause > 0 or #gains.waiting == 0 then return end
  gains.pause = #gains.waiting > 3 and HURRIED or APART
  gains:Add(table.remove(gains.waiting, 1))
end

-- New lines appear at the bottom and move the others up.
function gains:Add(gain)
  self:Place()
  local window, line = self.window, self.next
  local lines = window.List_Object.Length
  self.next = (line + 1) % lines
  UtilsForLua.SetSpriteNameByItemID(window.List_Sprite[line], gain.kind)
  window.List_Label[line].Text = SItemUnitClient.GetItemTextColorByModelID(gain.kind) .. SItemUnitClient.GetItemName(gain.kind) .. "[-]  +" .. gain.count
  local fresh = window.List_Object[line]
  fresh.Active = false -- Restarts the line's tweens.
  fresh.Active = true
  for i = 0, lines - 1 do
    window.List_Object[i].Transform.LocalPosition = Vector3.New(0, 34 * ((line - i) % lines), 0)
  end
  self.ending = self.ending or {}
  if self.ending[line] then Task.Stop(self.ending[line]) end
  self.ending[line] = Task.Start(function()
    Task.Seconds(SECONDS)
    self.ending[line] = nil
    if not IsNil(fresh) then fresh.Active = false end
  end)
end
