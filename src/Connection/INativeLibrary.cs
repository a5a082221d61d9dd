namespace Connection;

/// <summary>
/// The operations of the connection library "native". Call them from the main thread only; each returns when done, a
/// login or entry within a few seconds.
/// </summary>
public interface INativeLibrary
{
    int Login(string? user, string? password, string? address, int port, int version, string? deviceId, int platform);

    /// <summary>
    /// Logs in with user and password, or with the token where those are missing. On success the four buffers hold
    /// zero-padded UTF-8 text, the server id in decimal.
    /// </summary>
    int LoginAll(
        string? user, string? password, string? token, string? opcode, string? channelId, string? eventLogChannelId,
        byte[] gameUserId, byte[] channelUserId, byte[] serverId, byte[] accessToken,
        string? address, int port, int version, string? deviceId, int platform);

    int LoginByToken(
        string? token, string? opcode, string? channelId, string? eventLogChannelId,
        byte[] gameUserId, byte[] channelUserId, byte[] serverId, byte[] accessToken,
        string? address, int port, int version, string? deviceId, int platform);

    /// <summary>By which the server's pages know who asks, as long as the session lasts; empty without one.</summary>
    string AccessToken { get; }

    /// <summary>0 when the game was entered with the selected character.</summary>
    int EnterGame();

    int LeaveGame();
    void ReleaseNetWork();

    /// <summary>The list arrives as a received packet, like the answers to the next three.</summary>
    int CharListReq();

    int SelectReq(int slot);
    int DeleteReq(int slot);
    int CreateReq(int slot, int headIcon, int model, byte[] name, int nameLength);

    /// <summary>Sends one frame, which is copied before the call returns. Negative when it was refused.</summary>
    int SendCmd(byte[] frame, int size);

    /// <summary>
    /// Writes received packets as whole records, a little-endian 32-bit length before each. Returns the bytes written;
    /// what does not fit stays queued.
    /// </summary>
    int RecvAllCmds(byte[] buffer, int capacity);

    /// <summary>See <see cref="SlotStatus"/>.</summary>
    int RequestSlotStatus();

    /// <summary>Asks the server to keep the place of a player whose client is in the background.</summary>
    int SetClientToBack(int flag, int dropTime);

    /// <summary>The place in the login queue, from 0.</summary>
    int GetConnectionPosition();

    /// <summary>Leaves the login queue.</summary>
    int ReleaseConnection();

    int Talk_CharID(byte[] text, int length);

    /// <summary>Converts between the codes "gbk" and "utf-8"; the result ends in a zero byte.</summary>
    int conver(byte[] destination, byte[] source, int sourceLength, string targetCode, string sourceCode);

    int SetProxyAddr(string? address, int port);
}

/// <summary>Results of a login. Any other value is a failure without a message of its own.</summary>
public static class LoginResult
{
    public const int Success = 0;
    public const int Failed = 1;
    public const int TimedOut = 2;
    public const int Queued = 3;
    public const int NetworkError = -1;
    public const int WrongVersion = -2;
    public const int TokenRefused = -102;
    public const int WrongPassword = -103;
    public const int Banned = -109;
    public const int NoNewAccounts = -240;
}

/// <summary>Values of <see cref="INativeLibrary.RequestSlotStatus"/>. Up to 49 is connected, 101 and more is lost.</summary>
public static class SlotStatus
{
    public const int Connected = 0;
    public const int Reconnecting = 50;
    public const int Lost = 101;

    /// <summary>Lost because the account logged in elsewhere.</summary>
    public const int Replaced = 102;
}
