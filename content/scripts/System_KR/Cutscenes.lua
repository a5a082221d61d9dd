-- When cutscenes come, and their music. How one is written stands in content/Model/cutscene/README.md.

Cutscenes = { Arrival = 101, Beacon = 102 }

-- Pieces as long as their cutscene.
local music = { [Cutscenes.Arrival] = 1171, [Cutscenes.Beacon] = 1172 }

-- With a mission, its end ends the mission too.
function Cutscenes.Play(cutscene, mission)
  if not IsNil(DramaAnimManager.Instance) then DramaAnimManager.Instance:StartPlayCutScene(cutscene, mission or -1) end
end

-- The first picture stands.
function Cutscenes.Begin(cutscene)
  Cutscenes.hasMusic = music[cutscene] ~= nil
  if Cutscenes.hasMusic then UtilsForLua.PlaySceneBGMByID(music[cutscene]) end
end

Module("ClientCI").CutSceneFinish = function()
  if Cutscenes.hasMusic then UtilsForLua.PlaySceneMusic() end
  Cutscenes.hasMusic = false
end

-- The last mission ends with its lantern: as soon as the hero has reached it, or is there again.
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
  -- For those who have lit it, it burns on.
  if Missions.done[LastMission] then light_beacon() end
  if Missions.Book():GetMissionState(LastMission) ~= Complete then wasShown = false return end
  local player = ObjManager.Instance.PlayerCha
  if wasShown or GameManager.gameManager.RunningScene ~= Pass or IsNil(player) or player:IsDie() or not Hints.IsCalm() then return end
  wasShown = true
  -- The story puts it out until its time has come.
  light_beacon()
  Cutscenes.Play(Cutscenes.Beacon, LastMission)
end
