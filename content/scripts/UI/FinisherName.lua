-- Shows the name of the player's finisher when it starts: window "DaBiShaRoot". The window is created in advance and stays hidden until then.

local banner = Module("FinisherName")

function banner.Prepare()
  if not banner.window then UIManager.ShowUI(UIInfo.DaBiShaRoot) end
end

function banner:Awake(window) self.window = window end
function banner:OnDestroy() self.window = nil end

function banner:OnEnable()
  local running = UtilsForLua.GetMethodID(ObjManager.Instance.PlayerCha)
  local skill = GameManager.gameManager.MethodManager:GetModelPlayerSkillByMethodGroupID(running)
  if skill then self.window.List_Label[0].Text = skill.skillName end
end
