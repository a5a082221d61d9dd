-- What the player has just won, line by line beside the hero: window "Gains".

local gains = Module("Gains")

-- Each line gets its moment; in a rush they come faster.
local SECONDS, APART, HURRIED = 3.2, 0.35, 0.12

-- In the module, for the window runs this file once more.
gains.waiting = gains.waiting or {}

-- Coins and experience are no things: their sign, and the text for an amount.
local Thing = 5
local riches = { [0] = { sign = "icon_coin", text = 20176 }, [1] = { sign = "icon_star", text = 20177 } }

-- Whether there is a line for it.
function gains.Win(what, count, id)
  if what ~= Thing and not riches[what] then return false end
  gains.Show(what == Thing and id or -1 - what, count)
  return true
end

function gains.Show(kind, count)
  for _, gain in ipairs(gains.waiting) do
    if gain.kind == kind then
      gain.count = gain.count + count
      return
    end
  end
  table.insert(gains.waiting, { kind = kind, count = count })
  if IsNil(gains.window) then UIManager.ShowUI(UtilsForLua.GetUIPathData("Gains")) end
end

-- Lines and their pictures stand in the lists in the same order.
function gains:Awake(window)
  self.window, self.next, self.pause = window, 0, 0
  for i = 0, window.List_Object.Length - 1 do window.List_Object[i].Active = false end
end

function gains:OnDestroy() self.window = nil end

MainUpdateCallbacks.Gains = function(delta)
  if IsNil(gains.window) then return end
  gains.pause = gains.pause - delta
  if gains.pause > 0 or #gains.waiting == 0 then return end
  gains.pause = #gains.waiting > 3 and HURRIED or APART
  gains:Add(table.remove(gains.waiting, 1))
end

-- The newest line is the lowest; the others move up.
function gains:Add(gain)
  local window, line = self.window, self.next
  local lines = window.List_Object.Length
  self.next = (line + 1) % lines
  local other = riches[-1 - gain.kind]
  local things, signs = window.List_Sprite[line], window.List_Sprite[line + lines]
  things.Object.Active, signs.Object.Active = not other, other ~= nil
  if other then
    signs.SpriteName = other.sign
    window.List_Label[line].Text = UtilsForLua.GetDicTextWithArgs(other.text, { tostring(gain.count) })
  else
    UtilsForLua.SetSpriteNameByItemID(things, gain.kind)
    window.List_Label[line].Text = SItemUnitClient.GetItemTextColorByModelID(gain.kind) .. SItemUnitClient.GetItemName(gain.kind) .. "[-]  +" .. gain.count
  end
  local fresh = window.List_Object[line]
  fresh.Active = false -- Its tweens begin anew.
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
