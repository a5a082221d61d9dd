-- A stage in the list of the mount window. Clicking it shows the mount of that stage.

local row = Module("MountRow")

function row:OnClick(tapped) MountStage:ShowRow(tapped) end
