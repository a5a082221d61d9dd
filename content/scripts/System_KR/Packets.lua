-- Sends and receives messages as tables with the fields of their declarations.
-- Packets.On("GC_SOMETHING", function(message) ... end)
-- Packets.Send("CG_SOMETHING", { field = value })

local protocol = require("protocol")

Packets = { listeners = {} }

function Packets.On(name, listener) Packets.listeners[protocol.id(name)] = listener end

function Packets.Send(name, message)
  ClientNetMngForLua.Instance:SendMessage(protocol.id(name), LuaMessageBuffer.New(protocol.encode(name, message)))
end

function RecNetPacket(id, body)
  local listener = Packets.listeners[id]
  if listener then listener(protocol.decode(id, body)) end
end
