-- The frame of what is told, with a way out: window "CutSceneSkip".

local frame = Module("CutSceneSkipLogic")

function frame:OnClick() DramaAnimManager.Instance:Skip() end

-- Called when the first picture stands. The button is there from the beginning.
function frame.SetSkipBtnShow() Cutscenes.Begin(DramaAnimManager.Instance:GetCutSceneID()) end

function frame.SetStopPlayingCutscene() end
