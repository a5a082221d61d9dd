-- Shared code of the two target bars: the narrow one for most characters, and the wide one for strong enemies.
-- The lists of both windows start with the same widgets. Labels: name, level, health as numbers. Sprites: health, recently lost health, poise.
-- Objects: the board, which is only visible with a target.

local Attribute = GlobalDefine.CharAtb

-- Seconds for which lost health stays visible.
local SECONDS = 1

function TargetBarShare(current, most)
  return most > 0 and math.max(0, math.min(1, current / most)) or 0
end

-- Creates a module whose window shows one character. "layer(bar, share)" can divide the health into layers: it returns how full the current layer is,
-- and whether it has changed.
function TargetBar(name, layer)
  local bar = Module(name)

  function bar:Awake(window)
    self.board = window.List_Object[0]
    self.name, self.level, self.figures = window.List_Label[0], window.List_Label[1], window.List_Label[2]
    self.health, self.lost, self.poise = window.List_Sprite[0], window.List_Sprite[1], window.List_Sprite[2]
    if self.Take then self:Take(window) end
  end

  -- The window can be kept and opened again in another scene, without a target.
  function bar:OnEnable()
    self.board.Active = false
    bar.ChangeTarget(self.target)
  end

  function bar:OnDestroy()
    self.board, self.name, self.level, self.figures, self.health, self.lost, self.poise = nil, nil, nil, nil, nil, nil, nil
    self.passed = nil
  end

  function bar.ChangeTarget(character)
    bar.target = character
    if not bar.name or IsNil(character) then return end
    bar.board.Active = true
    bar.name.Text = character.Name
    bar.level.Text = GlobalFunction.GetRevivalLevel(character:GetChaAtb(Attribute.ChgAtb_Level))
    if bar.ShowFace then bar:ShowFace(character) end
    bar.full = nil
    bar.ChangeHP(character:GetChaAtb(Attribute.ChgAtb_HP), character:GetChaAtb(Attribute.ChgAtb_MaxHP))
    bar.ChangePZ(character:GetChaAtb(Attribute.ChgAtb_PZ), character:GetChaAtb(Attribute.ChgAtb_MaxPZ))
  end

  function bar.IsSameTarget(character)
    return character ~= nil and bar.target == character
  end

  function bar.ChangeHP(current, most)
    if not bar.health then return end
    local full, fresh = TargetBarShare(current, most), false
    if layer then full, fresh = layer(bar, full) end
    local before = fresh and 1 or bar.full or full
    bar.from = bar.full and math.max(before, fresh and 1 or bar.lost.FillAmount) or full
    bar.full, bar.passed = full, 0
    bar.health.FillAmount = full
    bar.lost.FillAmount = bar.from
    bar.figures.Text = math.max(0, current) .. "/" .. most
  end

  function bar.ChangePZ(current, most)
    if bar.poise then bar.poise.FillAmount = TargetBarShare(current, most) end
  end

  MainUpdateCallbacks[name] = function(delta)
    -- Releases a character that has left so that its memory can be freed.
    if bar.target and IsNil(bar.target) then bar.target = nil end
    if not bar.passed then return end
    bar.passed = bar.passed + delta
    local way = math.min(1, bar.passed / SECONDS)
    bar.lost.FillAmount = bar.from + (bar.full - bar.from) * way * way
    if way == 1 then bar.passed = nil end
  end

  return bar
end
