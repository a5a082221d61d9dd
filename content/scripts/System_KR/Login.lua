-- Chooses the server that is preselected on the login screen.

local servers = Module("ServerDataManager")

-- The value of LoginData.ServerListData.m_state for a closed server.
local CLOSED = 1

local function find(fits)
  local list = LoginData.serverListData
  for i = 0, list.Count - 1 do
    if fits(list[i]) then return list[i] end
  end
end

-- Called when the server list has been loaded. Replaces the development servers, which the login screen may have listed already.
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

-- Called if the player has not logged in before, or if the last server is no longer in the list. Selects a recommended server, or else any open one.
-- If all are closed, selects the first one, because the login needs an address.
function servers.SetFirstServer()
  local function open(server) return server.m_state ~= CLOSED end
  local server = find(function(server) return open(server) and server.m_type ~= 0 end) or find(open) or find(function() return true end)
  if server then ServerTopWindow.Instance():SetServerData(server.m_ip, server.m_name) end
end

-- Stores the account's characters on each server, as sent by the server.
function servers.SetServerRoleData(text)
  servers.roles = text
end
