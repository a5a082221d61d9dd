-- Dialogue in cutscenes: window "CutSceneDialog".

local talk = Module("CutSceneDialogLogic")

-- Portraits, keyed by the character's id in RoleAttr.
local pictures = { [101] = "keeper", [102] = "ferryman", [104] = "watcher", [105] = "apprentice", [106] = "herbalist" }

function talk:Awake(window) self.window = window end
function talk:OnDestroy() self.window = nil end

function talk.ShowDialog() if talk.window then talk.window.List_Object[0].Active = true end end
function talk.HideDialog() if talk.window then talk.window.List_Object[0].Active = false end end

function talk.NpcDialogUI(npc, text, name)
  if not talk.window then return end
  local picture, known = pictures[npc], Tables.RoleAttr[npc]
  local face = talk.window.List_Texture[0]
  face.Object.Active = picture ~= nil
  if picture then face.Texture = ResourceManager.LoadResource("Texture/NpcDialog/" .. picture, typeof(Texture)) end
  talk.window.List_Label[0].Text = name and name ~= "" and name or known and known.Name or ""
  talk.window.List_Label[1].Text = text
  talk.ShowDialog()
end
