-- Shows an arrow beside the player that points to the destination during automatic travel.

local Every = 0.25
local untilLook, isShown = 0, false

local function guide()
  if IsNil(RoadGuide.Instance) then SceneObject.New("RoadGuide"):Add(typeof(RoadGuide)) end
  return RoadGuide.Instance
end

function MainUpdateCallbacks.Guide(delta)
  untilLook = untilLook - delta
  if untilLook > 0 then return end
  untilLook = Every
  local search, player = AutoSearchManager.instance, ObjManager.Instance.PlayerCha
  local leads = not IsNil(search) and search.isAutoSearching and not IsNil(player) and search.targetScnID == GameManager.gameManager.RunningScene
  if leads then
    local arrow = guide()
    arrow:SetStartTransform(player.Transform)
    arrow:SetTargetPosition(search.targetPos)
  elseif isShown and not IsNil(RoadGuide.Instance) then
    RoadGuide.Instance:SetInvalid()
  end
  isShown = leads
end
