-- What the player's finisher is called, when he begins it: window "DaBiShaRoot", which waits hidden until then.

local banner = Module("FinisherName")

local FinisherSlot = 10

function banner.Prepare()
  if not banner.window then UIManager.ShowUI(UIInfo.DaBiShaRoot) end
end

function banner:Awake(window) self.window = window end
function banner:OnDestroy() self.window = nil end

function banner:OnEnable()
  local player = ClientCI.GetClientCI()
  local skill = player and GameManager.gameManager.MethodManager:GetModelPlayerSkillByID(player.SkillManager.OwnSkillInfo[FinisherSlot])
  if skill then self.window.List_Label[0].Text = skill.skillName end
end
