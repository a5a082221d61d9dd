/*
 * Downloads the server list as JSON, sorts its entries into the lists in LoginData and hands the
 * result to the launch or to an open server window. SDKGetHostCallback starts GetServerList, which
 * tries two addresses in turn and passes the text to ReadServerList. The first valid list in a
 * scene moves the launch on to the version check or the update notice, and later ones refresh the
 * server window. TryGetServerRoleList is a separate request whose reply goes to the scripts
 * unread.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Engine;
using GCGame;
using GCGame.Table;
using static UserBehaviorDefine;

// The server list, and the account's characters on all servers.
public partial class LoginUILogic
{
    const int ServerListText = 13583, RoleListText = 9701, RoleListAddressRow = 473;
    /// <summary>
    /// In GetServerList a try is a round over two addresses, so 3 tries make up to 6 requests of 4
    /// seconds each. In TryGetServerRoleList a try is a single request.
    /// </summary>
    const int Tries = 3, ListSeconds = 4;
    /// <summary>
    /// Both limits belong to the login servers: 100 and 199 are login servers, while 99 and 200 are
    /// game servers.
    /// </summary>
    const int FirstLoginServer = 100, LastLoginServer = 199, Closed = 1;

    /// <summary>The address for requesting the characters if the tables do not contain one.</summary>
    const string RoleListAddress = "https://localhost:8020/Client/RequestServerList/";

    /// <summary>1 once this scene has received its first server list.</summary>
    int repeatingServerListState;

    /// <summary>
    /// ReadServerList only adds entries, so without this a repeated request would list servers
    /// twice. The chosen LoginData.loginServerData is not reset here.
    /// </summary>
    static void ClearServerLists()
    {
        LoginData.serverListData.Clear();
        LoginData.serverPageData.Clear();
        LoginData.loginserverListData.Clear();
    }

    public void SDKGetHostCallback() => StartTask(GetServerList());

    IEnumerator GetServerList()
    {
        SDKCallback.Instance().gameEvent(EnumIndex.RequestServerList);
        // Null means that no usable reply has arrived yet, which is the condition for going on
        // with the next address.
        string? list = null;
        var region = LoginData.serverRegionData;
        for (var round = 0; round < Tries && list is null; round++)
            foreach (var (name, address) in new[] { ("first", region?.serverlist_url), ("second", region?.serverlist_url_tx) })
            {
                // This leaves only the inner loop. The condition of the outer loop then ends the
                // rounds.
                if (list is not null) break;
                using var request = new WebRequest("GET", address ?? "") { TimeoutSeconds = ListSeconds };
                request.Send();
                yield return request;
                // An error or an HTML page leaves the list null, so the next address is tried. Any
                // other text ends the tries, even if ReadServerList rejects it afterwards.
                if (request.Error.Length > 0) Log.Info($"Get server list {name} {request.Error}");
                // Ignore HTML pages. They are the login pages of networks that require a login of their own.
                else if (!request.Text.Contains("<html>", StringComparison.Ordinal)) list = request.Text;
            }

        // Both failures open the same error message, but tip 22 is set only if no address gave a
        // reply.
        if (list is null || !ReadServerList(list))
        {
            if (list is null) SetState(22);
            TVSDKGetHostFailedUI(ServerListText);
            yield break;
        }
        // Close the error message of an earlier attempt.
        if (m_UpdateMessageType == UpdateMessageType.Notify_TVSDKGetHostFailed) ShowNotice(false);
        // The version check must run once per scene, so a list that arrives later only updates the
        // window.
        if (repeatingServerListState != 0)
        {
            UpdateServerWindow();
            yield break;
        }
        // Set only after a valid list. After a failed attempt it is still 0, and the next success
        // continues the launch.
        repeatingServerListState = 1;
        SetProgress(0.5f);
        SetState(23);
        if (Utils.IsScanLogin()) ShowUpdateNotice();
        else yield return BeginCheckAppVersion();
    }

    /// <summary>Reads the server list. Returns false if it contains no login server or no game server.</summary>
    internal static bool ReadServerList(string text)
    {
        // Clearing comes before parsing, so an unreadable reply leaves the lists empty instead of
        // keeping old servers.
        ClearServerLists();
        if (Parse(text) is not { } entries)
        {
            Log.Warning("update server list fail: ");
            return false;
        }
        foreach (var entry in entries)
        {
            // A null result does not match the pattern. One invalid entry is skipped this way and
            // the remaining ones are still read.
            if (ReadServer(entry) is not var (server, id))
            {
                Log.Warning($"Skipping an invalid entry in the server list: {entry?.ToJsonString()}");
                continue;
            }
            // Inserting at the front reverses the order: game servers A, B, C in the reply end up
            // as C, B, A. Closed login servers are dropped, but closed game servers stay in their
            // list.
            if (id is < FirstLoginServer or > LastLoginServer) LoginData.serverListData.Insert(0, server);
            else if (server.m_state != Closed) LoginData.loginserverListData.Add(server);
        }
        var logins = LoginData.loginserverListData;
        // Takes one of the open login servers through Dice. If there are none, loginServerData
        // keeps its previous value and the method returns false.
        if (logins.Count > 0) LoginData.loginServerData = logins[Dice.Range(0, logins.Count)];
        if (logins.Count > 0 && LoginData.serverListData.Count > 0) return true;
        Log.Warning($"update server list fail: LoginData.loginserverListData.Count:{logins.Count}LoginData.serverListData.Count :{LoginData.serverListData.Count}");
        return false;
    }

    /// <summary>
    /// Returns null both for text that is not JSON and for JSON whose root is not an array.
    /// </summary>
    static JsonArray? Parse(string text)
    {
        try
        {
            return JsonText.Read(text) as JsonArray;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// Returns null for an unusable entry. A missing field or a null entry raises
    /// NullReferenceException, and a value of the wrong type raises one of the other exceptions
    /// caught below. The fields boNo, status and recommend must be JSON numbers, the others
    /// strings.
    /// </summary>
    static (LoginData.ServerListData Server, int Id)? ReadServer(JsonNode? entry)
    {
        try
        {
            string Text(string key) => entry![key]!.GetValue<string>();
            string Number(string key) => entry![key]!.GetValue<int>().ToString(CultureInfo.InvariantCulture);
            // A missing name must not prevent players from using a server, so show its ID instead.
            var name = entry!["serverName"]?.GetValue<string>() ?? Text("serverId");
            var server = new LoginData.ServerListData(Number("boNo"), name, Text("ip1"), Text("port1"), Number("status"), Number("recommend"),
                Text("serverId"), Text("ip2"), Text("port2"));
            Log.Info($"GetServerList name：{server.m_name}，id：{server.m_id}，port：{server.m_port}，ip2：{server.m_ip_proxy}，port2：{server.m_port_proxy}");
            // The ID arrives as text. If it is not an integer, the entry cannot be sorted into a
            // list and is rejected.
            return int.TryParse(server.m_serverId, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id) ? (server, id) : null;
        }
        catch (Exception e) when (e is NullReferenceException or InvalidOperationException or FormatException)
        {
            return null;
        }
    }

    /// <summary>Passes a later server list to a window that is already open.</summary>
    static void UpdateServerWindow()
    {
        if (!LuaManager.GetInstance().Lives(out var scripts)) return;
        // The scripts need the new data first, because the choice of a server in either branch
        // below follows from it.
        scripts.CallFunction("ServerDataManager.SetServerData");
        if (ServerTopWindow.Instance().Lives(out var window)) window.ChooseServer();
        else scripts.CallFunction("ServerDataManager.SetFirstServer");
    }

    /// <summary>Requests the account's characters on every server. Scripts handle the reply.</summary>
    public IEnumerator TryGetServerRoleList()
    {
        // The ID is held in a byte buffer that may be padded with zeros. Untrimmed, each of them
        // would appear as %00 in the address.
        var account = Encoding.UTF8.GetString(ClientNetMng.gameUID).Trim('\0');
        var address = $"{TableManager.GetGameDefineByID(RoleListAddressRow, 0)?.DATA ?? RoleListAddress}?accountID={Uri.EscapeDataString(account)}";
        var error = "";
        // Only transport errors lead to another try, which follows at once. Any reply ends the
        // method, whatever it contains.
        for (var left = Tries; left > 0; left--)
        {
            using var request = new WebRequest("GET", address);
            request.Send();
            yield return request;
            error = request.Error;
            if (error.Length > 0)
            {
                Log.Warning("****wwwServerRoleList.error****" + error);
                continue;
            }
            if (LuaManager.GetInstance().Lives(out var scripts)) scripts.CallFunction("ServerDataManager.SetServerRoleData", [request.Text]);
            yield break;
        }
        // Reached only when all three requests have failed, with the error of the last one.
        SetState(22);
        Log.Warning("update  server role list fail: " + error);
        TVSDKInitFailedUI(RoleListText);
    }
}
