-- The player's guild, and the requests that scripts send about it.

-- If the player is not in a guild, the name and flag are a draft for a new one.
Guild = { id = 0, name = "", members = {}, flag = -254305279, word = "", listeners = {} }

-- The request types of CG_TongCommonOperation. The next line has the result type of an invitation, and the two answers to it.
local Found, Leave, Paint, Invite, Answer = 4, 6, 11, 20, 21
local SomebodyInvites, Yes, No = 17, 1, 2

function Guild.OnChange(listener) table.insert(Guild.listeners, listener) end

local function changed()
  for _, listener in ipairs(Guild.listeners) do listener() end
end

local function bytes(text) return LuaMessageBuffer.New(text).buffer end
local function ask(wish, fields)
  fields.operType = wish
  Packets.Send("CG_TongCommonOperation", fields)
end

function Guild.Found(name)
  ask(Found, { param1 = Guild.flag, stringParam1 = bytes(ConverUtil.utf8ToGbkString(name)), stringParam2 = Guild.word })
end

function Guild.Paint(flag, word)
  if Guild.id > 0 then return ask(Paint, { param1 = flag, stringParam2 = word }) end
  Guild.flag, Guild.word = flag, word
end

function Guild.Leave() ask(Leave, {}) end
function Guild.Invite(id) ask(Invite, { int64Param1 = id }) end

function Guild.Has(id)
  for _, member in ipairs(Guild.members) do
    if tostring(member.id) == tostring(id) then return true end
  end
  return false
end

function Guild.IsLeader() return Guild.members[1] ~= nil and Team.IsMe(Guild.members[1].id) end

Packets.On("GC_Tong_MyTongData", function(guild)
  Guild.id = guild.nTongID or 0
  if Guild.id > 0 then
    Guild.name, Guild.flag, Guild.word = Chat.Readable(guild.szName), guild.nTongIconID or 1, guild.szTongIconText or ""
  else
    Guild.name, Guild.members = "", {}
  end
  changed()
end)

Packets.On("GC_TongALLMember_Data", function(list)
  Guild.members = {}
  for _, member in ipairs(list.nMemberInfo or {}) do
    table.insert(Guild.members, {
      id = member.nCharID, name = Chat.Readable(member.szName), level = member.nLevel or 0, face = member.nProfession or 0,
      leads = member.nOfficer == 0, isHere = member.nOnline == 1,
    })
  end
  changed()
end)

Packets.On("GC_TongCommonOperation_Rst", function(news)
  if news.rstTyp ~= SomebodyInvites then return end
  local function answer(decision) ask(Answer, { param1 = decision, int64Param1 = news.int64Param1 }) end
  local text = UtilsForLua.GetDicTextWithArgs(20170, { Chat.Plain(Chat.Readable(news.stringParam1)), Chat.Plain(Chat.Readable(news.stringParam2)) })
  MessageBoxLogic.OpenOKCancelBox(text, UtilsForLua.GetDicText(20171), function() answer(Yes) end, function() answer(No) end, Team.PATIENCE)
end)

-- Called when the player logs out or returns to character selection.
function Guild.Forget()
  Guild.id, Guild.name, Guild.members, Guild.word = 0, "", {}, ""
  changed()
end
