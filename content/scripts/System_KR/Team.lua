-- The player's team. Fills the game's own lists, and keeps the state of each member.

Team = { members = {}, listeners = {} }

-- The types of messages from the server. The next line has the type for answering an invitation, and the two possible answers.
local Captain, Removed, Called, Question, Joined, Fares = 1, 2, 6, 9, 12, 13
local Accept, Yes, No = 4, 0, 1

-- Seconds that the server waits for the answer to an invitation.
Team.PATIENCE = 60

function Team.OnChange(listener) table.insert(Team.listeners, listener) end

local function changed()
  for _, listener in ipairs(Team.listeners) do listener() end
end

local function manager() return ClientGroupManager.Instance end
local function same(a, b) return tostring(a) == tostring(b) end

local function find(id)
  for place, member in ipairs(Team.members) do
    if same(member.id, id) then return place, member end
  end
end

function Team.IsMe(id)
  local player = ClientCI.GetClientCI()
  return player ~= nil and player:IsMyself(id)
end

function Team.Has(id) return find(id) ~= nil end

local function read(news)
  return { id = news.nCharID, name = Chat.Readable(news.szName), level = news.nData1 or 0, face = news.nData2 or 0, health = news.nData3 or 0, most = news.nData4 or 0 }
end

local function answer(id, decision) Packets.Send("CG_Group", { nFlag = Accept, nCharID = id, nData = decision }) end

local tell = {}

tell[Joined] = function(news)
  if find(news.nCharID) then return end
  local member = read(news)
  table.insert(Team.members, member)
  manager():AddUnit(member.id, member.name)
  manager():UpdateGroupMemberInfo(member.id, member.level, member.face)
  if #Team.members > 1 and not Team.IsMe(member.id) then Chat.AddSystem(UtilsForLua.GetDicTextWithArgs(20120, { member.name })) end
end

tell[Removed] = function(news)
  local place, member = find(news.nCharID)
  if place then
    table.remove(Team.members, place)
    Chat.AddSystem(UtilsForLua.GetDicTextWithArgs(20121, { member.name }))
  elseif same(news.nCharID, 0) then
    Team.members = {}
  end
  manager():Remove(news.nCharID)
end

tell[Captain] = function(news)
  local place, member = find(news.nCharID)
  if not place then return end
  table.remove(Team.members, place)
  table.insert(Team.members, 1, member)
  manager():SetCaptain(member.id, Team.IsMe(member.id))
  Chat.AddSystem(UtilsForLua.GetDicTextWithArgs(20122, { member.name }))
end

tell[Fares] = function(news)
  local place, member = find(news.nCharID)
  if not place then return end
  local now = read(news)
  Team.members[place] = now
  if now.level ~= member.level then manager():UpdateGroupMemberInfo(now.id, now.level, now.face) end
end

tell[Question] = function(news)
  local other = read(news)
  if news.nData5 == 1 then
    manager():AddGroupMsg(other.id, other.name, other.level, other.face, 0)
    Chat.AddSystem(UtilsForLua.GetDicTextWithArgs(20124, { other.name }))
    return
  end
  local text = UtilsForLua.GetDicTextWithArgs(20123, { Chat.Plain(other.name), tostring(other.level) })
  MessageBoxLogic.OpenOKCancelBox(text, UtilsForLua.GetDicText(5149), function() answer(other.id, Yes) end, function() answer(other.id, No) end, Team.PATIENCE)
end

tell[Called] = function()
  -- Ignore the summons while the player is dead, because dead players have to choose how to revive first.
  local player = ObjManager.Instance.PlayerCha
  if IsNil(player) or player:IsDie() then return end
  if manager().bAutoAcceptTransTogether then manager():MsgBoxReqTransToCaptainOK() else manager():CheckTransToCaptain(0) end
end

-- Following: the character walks behind the leader automatically until the player moves or becomes the leader.
local Follow, EndFollow, FollowWish, EndWish = 10, 11, 7, 8

function Team.Follow(starts) Packets.Send("CG_Group", { nFlag = starts and FollowWish or EndWish }) end

tell[Follow] = function()
  Team.isFollowing = true
  ClientCI.GetClientCI():BeginAutoFollow()
end

tell[EndFollow] = function()
  Team.isFollowing = false
  ClientCI.GetClientCI():StopAutoFollow()
end

Module("GroupManager").StartHalfFollow = function()
  ClientCI.GetClientCI():StopAutoFollow()
  Team.Follow(false)
end

Packets.On("GC_Group", function(news)
  local handle = tell[news.nFlag]
  if not handle then return print("Unknown team message: " .. tostring(news.nFlag)) end
  handle(news)
  changed()
end)

-- Called when the character leaves the game, and therefore the team.
function Team.Forget()
  Team.members, Team.isFollowing = {}, false
  changed()
end
