-- When cutscenes come, and their music. How one is written stands in content/Model/cutscene/README.md.

Cutscenes = { Arrival = 101 }

-- Pieces as long as their cutscene.
local music = { [Cutscenes.Arrival] = 1171 }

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
