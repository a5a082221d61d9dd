-- The black bars of a cutscene, with the button to skip it: window "CutSceneSkip".

local frame = Module("CutSceneSkipLogic")

function frame:OnClick() DramaAnimManager.Instance:Skip() end

-- Called when the first frame of the cutscene is visible. The button is always shown.
function frame.SetSkipBtnShow() Cutscenes.Begin(DramaAnimManager.Instance:GetCutSceneID()) end

function frame.SetStopPlayingCutscene() end
