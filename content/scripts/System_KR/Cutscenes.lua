-- Starts cutscenes and their music. content/Model/cutscene/README.md describes how to make a cutscene.

Cutscenes = { Arrival = 101, Beacon = 102 }

-- The music of each cutscene, keyed by the cutscene's id. Each piece is as long as its cutscene.
local music = { [Cutscenes.Arrival] = 1171, [Cutscenes.Beacon] = 1172 }

-- If a mission is given, it is completed when the cutscene ends.
function Cutscenes.Play(cutscene, mission)
  if not IsNil(DramaAnimManager.Instance) then DramaAnimManager.Instance:StartPlayCutScene(cutscene, mission or -1) end
end

-- Called when the first frame of a cutscene is visible.
function Cutscenes.Begin(cutscene)
  Cutscenes.hasMusic = music[cutscene] ~= nil
  if Cutscenes.hasMusic then UtilsForLua.PlaySceneBGMByID(music[cutscene]) end
end

Module("ClientCI").CutSceneFinish = function()
  if Cutscenes.hasMusic then UtilsForLua.PlaySceneMusic() end
  Cutscenes.hasMusic = false
end

-- The last mission is completed by its cutscene, which starts when the player reaches the great lantern or returns to it.
local LastMission, Pass, Complete, Every = 8, 102, 2, 0.5
local untilLook, wasShown = Every, false

local function light_beacon()
  local pass = GameManager.gameManager.RunningScene == Pass and SceneObject.Find("MaplePass")
  if pass then pass.Transform:Find("Beacon").Object.Active = true end
end

MainUpdateCallbacks.Cutscenes = function(delta)
  untilLook = untilLook - delta
  if untilLook > 0 then return end
  untilLook = Every
  -- Once the mission is done, the beacon keeps burning.
  if Missions.done[LastMission] then light_beacon() end
  if Missions.Book():GetMissionState(LastMission) ~= Complete then wasShown = false return end
  local player = ObjManager.Instance.PlayerCha
  if wasShown or GameManager.gameManager.RunningScene ~= Pass or IsNil(player) or player:IsDie() or not Hints.IsCalm() then return end
  wasShown = true
  -- The cutscene hides the beacon at first and shows it again later, so it must be active beforehand.
  light_beacon()
  Cutscenes.Play(Cutscenes.Beacon, LastMission)
end
