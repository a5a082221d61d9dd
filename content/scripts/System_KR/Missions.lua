-- The state of the player's missions for other scripts. The game's MissionManager keeps the missions themselves.

-- Mission states and types, as sent by the server.
local CanAccept, Doing, Done = 1, 2, 4
local Story, Escort = 1, 6

Missions = { offered = {}, done = {}, listeners = {} }

function Missions.Book() return GameManager.gameManager.MissionManager end

-- Registers a listener for changes: Missions.On(function(isDone, isOffered) ... end)
function Missions.On(listener) table.insert(Missions.listeners, listener) end

function Missions.Forget() Missions.offered, Missions.done, Missions.escort = {}, {}, nil end

-- Returns the ids of the player's current missions as a table.
function Missions.Own()
  local own, ids = {}, Missions.Book():GetAllMissionID()
  for i = 0, ids.Count - 1 do own[i + 1] = ids[i] end
  return own
end

local events = SpeechBubbleManager.SpeechEvent

local function tell_people(event, mission) GlobalFunction.TriggerEventToAllCha(event, 0, mission, 0) end

-- The server sends this message after login and after each change. It contains completed missions and those that villagers offer.
Packets.On("GC_AllMissionState", function(message)
  local book, before, states = Missions.Book(), Missions, message.missionState or {}
  local offered, done = {}, {}
  for i = 1, #states, 2 do
    if states[i + 1] == Done then
      done[states[i]] = true
      book:SetMissionHaveDone(states[i])
    else
      offered[states[i]] = true
    end
  end
  local isPlaying = not IsNil(ObjManager.Instance.PlayerCha)
  for mission in pairs(before.offered) do
    if isPlaying and not offered[mission] and book:IsHaveMission(mission) then tell_people(events.SPEECHEVENT_MISSIONACCEPT, mission) end
  end
  local isDone, isOffered = false, false
  for mission in pairs(offered) do isOffered = isOffered or isPlaying and not before.offered[mission] end
  for mission in pairs(done) do
    if isPlaying and not before.done[mission] then
      isDone = true
      tell_people(events.SPEECHEVENT_MISSIONFINISH, mission)
    end
  end
  Missions.offered, Missions.done, Missions.escort = offered, done, nil
  for _, mission in ipairs(Missions.Own()) do
    local text = Tables.MissionDictionary[mission]
    if text and text.MissionType == Escort then Missions.escort = mission end
    -- Missions without automatic travel do not lead the player back to turn them in, so claim their reward as soon as they are completed.
    if isPlaying and text and not text.IsAcceptAutoFindPath then book:CompleteMission(mission) end
  end
  for _, listener in ipairs(Missions.listeners) do listener(isDone, isOffered) end
end)

-- Adds missions that were accepted automatically, and removes abandoned ones, without letting the game start the next mission by itself.
Packets.On("GC_Mission_Update", function(message)
  local book = Missions.Book()
  if message.state == CanAccept then return book:AbandonMissionOver(message.missionID) end
  if message.state ~= Doing then return end
  local mayLead = book.bCanAutoDoNextMission
  book.bCanAutoDoNextMission = false
  book:AddMissionToUser(message.missionID, message.num, 1)
  book.bCanAutoDoNextMission = mayLead
end)

-- Icons above villagers who offer a mission or are waiting for the player.
local marks = Module("UIHeadInfoHolder")
local Waits, Gives, Nothing = 100, 201, 0

function marks.GetNpcMissionNeedShowState(missions, role)
  local book, sign = Missions.Book(), Nothing
  for i = 0, missions.Length - 1 do
    local mission = missions[i]
    local text = Tables.MissionDictionary[mission]
    if text then
      local state = book:GetMissionState(mission)
      if (state == 2 or state == 1 and text.MissionType == Story) and text.CompleteNpcDataID == role then return Waits end
      if Missions.offered[mission] and text.AcceptNpcDataID == role then sign = Gives end
    end
  end
  return sign
end

Missions.On(function()
  local people = ClientCha_NPC.GetAllMissionNPC()
  for i = 0, people.Length - 1 do people[i]:InitNPCOverHeadMask() end
end)

-- Functions that the game calls.
local manager = Module("MissionManager")

function manager.GetAllMissionID() return Missions.Own() end
function manager.ClearUpMissionData() Missions.Forget() end

-- When automatic travel to monsters ends, auto-combat begins.
MainUpdateCallbacks.Missions = function()
  local data = GameManager.gameManager.PlayerDataPool
  if not data.m_IsMainPlayerDoingAI then return end
  data.m_IsMainPlayerDoingAI = false
  ClientCI.GetClientCI():BeginAutoFight(nil)
end

-- A character that the player escorts for a mission exists only in this client. It follows the player, and is created again after a login, a scene
-- change or the player's death. At the destination it goes to the fire and stays there while the player is nearby.
local Every, Close, Near, Lost, There, Sits, Answer = 0.3, 0.9, 2.4, 25, 0.5, 0.7, 3
local Fire = { x = 0.25, z = -4.2, facing = 20 } -- Relative to the destination.
local companion, led, untilLook, ridden = 0, nil, 0, 0

local function send_home()
  if companion ~= 0 then ObjManager.Instance:RemoveObj(companion, 0) end
  companion, led = 0, nil
end

-- Makes the player dismount, because the escorted character cannot keep up. Players who pull a cart are not affected.
local function walk(player)
  local search = AutoSearchManager.instance
  if not IsNil(search) then search.autoMountTime = 0 end
  ridden = player:IsOnMount() and not player:IsEnbleFlag(GlobalDefine.RoleFlagType.ESCORT) and ridden + Every or 0
  -- The game ignores a request that follows another one too quickly. A second request before the answer to the first would make the player mount
  -- again.
  if ridden < Sits then return end
  ridden = 0
  if not GameManager.gameManager.MountDataMgr:MountUpDown(false) then return end
  ridden = -Answer
  UICenterNoticeLogic:AddStrNotice(UtilsForLua.GetDicTextWithArgs(20650, { Tables.RoleAttr[led.TypeParam].Name }))
end

local function lead(own, player)
  local cha = own.m_clientObjID ~= 0 and ObjManager.Instance:GetObj(own.m_clientObjID) or nil
  if IsNil(cha) then
    if not player:IsDie() then own.m_clientObjID = Missions.Book():CreateClientNPC(own.m_nMissionID) end
    return
  end
  companion, led = own.m_clientObjID, Tables.MissionDictionary[own.m_nMissionID]
  walk(player)
  local here, there = cha.Transform.Position, player.Transform.Position
  local far = Vector3.Distance(here, there)
  if far > Lost then cha:SetPositionWLP(there.x, there.z)
  elseif far < Close then cha:RunTo(Vector3.New(there.x + Close, there.y, there.z - Close))
  elseif far > Near then cha:RunToTarget(player.objID)
  else cha:StopRun() end
end

local function rest(player)
  local cha = ObjManager.Instance:GetObj(companion)
  if IsNil(cha) or not Missions.Book():IsMissionHaveDone(led.Id) or not IsNil(player.myPartner) then return send_home() end
  local here = cha.Transform.Position
  if Vector3.Distance(here, player.Transform.Position) > Lost then return send_home() end
  local place = Vector3.New(led.ExploreX + Fire.x, here.y, led.ExploreZ + Fire.z)
  if Vector3.Distance(here, place) > There then cha:RunTo(place) else cha:SetChaRotation(Vector3.New(0, Fire.facing, 0), false, false) end
end

-- Players who are on their way to a villager, or are talking to one, turn in the mission in that conversation. Otherwise, the mission is completed
-- when both the player and the escorted character have arrived.
local UnderWay, Moment, free = 1, 1, 0

local function is_under_way()
  local search, cha = AutoSearchManager.instance, ObjManager.Instance:GetObj(companion)
  return Talk.partner or Talk.waiting or IsNil(cha) or not IsNil(search) and search.isAutoSearching
    or Vector3.Distance(cha.Transform.Position, ObjManager.Instance.PlayerCha.Transform.Position) > Near + Close
end

function manager.GetMissionState(mission)
  return mission == Missions.escort and free < Moment and UnderWay or Missions.Book():GetMissionState(mission)
end

-- The game looks for this function in a module with a misspelt name, and removes the character that it returns. This is right when the player dies,
-- but not at the destination, where the character should stay.
Module("MissionManger").GetClientObjIDCurOwnMission = function(mission)
  if ObjManager.Instance.PlayerCha:IsDie() then return Missions.Book():GetClientObjIDCurOwnMission(mission) end
end

MainUpdateCallbacks.Companion = function(delta)
  if not Missions.escort and companion == 0 then return end
  untilLook = untilLook - delta
  if untilLook > 0 then return end
  untilLook = Every
  local own, player = Missions.escort and Missions.Book():GetCurOwnMissionByMissionID(Missions.escort), ObjManager.Instance.PlayerCha
  if IsNil(player) then companion = 0
  elseif own then
    lead(own, player)
    free = is_under_way() and 0 or free + Every
  elseif companion ~= 0 then rest(player) end
end
