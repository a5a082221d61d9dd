-- A stage in the mount window's list: a tap shows it beside the list.

local row = Module("MountRow")

function row:OnClick(tapped) MountStage:ShowRow(tapped) end
