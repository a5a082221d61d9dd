-- The server that the login window proposes.

local servers = Module("ServerDataManager")

-- LoginData.ServerListData.m_state of a server that is closed.
local CLOSED = 1

local function find(fits)
  local list = LoginData.serverListData
  for i = 0, list.Count - 1 do
    if fits(list[i]) then return list[i] end
  end
end

-- The server list is in: the login window offers these servers instead of those to develop with. It may have filled its choice already.
function servers.SetServerData()
  local window, list = ServerTopWindow.Instance(), LoginData.serverListData
  if IsNil(window) or list.Count == 0 then return end
  local choice, filled = window.m_ServerPopList, false
  if not IsNil(choice) then
    filled = choice.items.Count > 0
    choice:Clear()
  end
  window.serverListData:Clear()
  for i = 0, list.Count - 1 do
    window.serverListData:Add(ServerTopWindow.ServerData.New(list[i].m_ip, list[i].m_name))
    if filled then choice:AddItem(list[i].m_name) end
  end
end

function servers.IsHaveServerByIp(address)
  return find(function(server) return server.m_ip == address end) ~= nil
end

-- Without a server of last time, a recommended one, else any that is open. Nothing else fills the address of the login.
function servers.SetFirstServer()
  local function open(server) return server.m_state ~= CLOSED end
  local server = find(function(server) return open(server) and server.m_type ~= 0 end) or find(open) or find(function() return true end)
  if server then ServerTopWindow.Instance():SetServerData(server.m_ip, server.m_name) end
end

-- The roles that the account has on each server, as the server sent them.
function servers.SetServerRoleData(text)
  servers.roles = text
end
