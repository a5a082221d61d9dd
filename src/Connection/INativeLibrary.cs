namespace Connection;

/// <summary>
/// The functions of the connection library "native". Call them from the main thread only. They block until done, which can take a few seconds for
/// logging in or entering the game.
/// </summary>
public interface INativeLibrary
{
    int Login(string? user, string? password, string? address, int port, int version, string? deviceId, int platform);

    /// <summary>
    /// Logs in with user name and password, or with the token if either is missing. On success, the four buffers contain zero-padded UTF-8 text. The
    /// server ID is a decimal number.
    /// </summary>
    int LoginAll(
        string? user, string? password, string? token, string? opcode, string? channelId, string? eventLogChannelId,
        byte[] gameUserId, byte[] channelUserId, byte[] serverId, byte[] accessToken,
        string? address, int port, int version, string? deviceId, int platform);

    int LoginByToken(
        string? token, string? opcode, string? channelId, string? eventLogChannelId,
        byte[] gameUserId, byte[] channelUserId, byte[] serverId, byte[] accessToken,
        string? address, int port, int version, string? deviceId, int platform);

    /// <summary>
    /// Gets the token that identifies the player to the server's web pages while the session lasts, or an empty string if there is no session.
    /// </summary>
    string AccessToken { get; }

    /// <summary>Enters the game with the selected character. Returns 0 on success.</summary>
    int EnterGame();

    int LeaveGame();
    void ReleaseNetWork();

    /// <summary>Requests the character list. It arrives as a packet, as do the results of the next three methods.</summary>
    int CharListReq();

    int SelectReq(int slot);
    int DeleteReq(int slot);
    int CreateReq(int slot, int headIcon, int model, byte[] name, int nameLength);

    /// <summary>Sends one frame, which is copied before the call returns. Returns a negative value if it was rejected.</summary>
    int SendCmd(byte[] frame, int size);

    /// <summary>
    /// Writes received packets to the buffer, each after its length as a little-endian 32-bit integer. Returns the number of bytes written. Packets
    /// that do not fit completely stay in the queue.
    /// </summary>
    int RecvAllCmds(byte[] buffer, int capacity);

    /// <summary>Returns the state of the connection, see <see cref="SlotStatus"/>.</summary>
    int RequestSlotStatus();

    /// <summary>
    /// Tells the server that the client has moved to the background, or has returned if <paramref name="flag"/> is 0. In the background, the server
    /// keeps the player's session for <paramref name="dropTime"/> milliseconds.
    /// </summary>
    int SetClientToBack(int flag, int dropTime);

    /// <summary>Returns the position in the login queue, from 0.</summary>
    int GetConnectionPosition();

    int ReleaseConnection();

    int Talk_CharID(byte[] text, int length);

    /// <summary>Converts text between the encodings "gbk" and "utf-8". The result is zero-terminated.</summary>
    int conver(byte[] destination, byte[] source, int sourceLength, string targetCode, string sourceCode);

    int SetProxyAddr(string? address, int port);
}

/// <summary>The results of a login. Any other value is a failure without its own message.</summary>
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

/// <summary>The values of <see cref="INativeLibrary.RequestSlotStatus"/>. Up to 49 means connected, and 101 or more means lost.</summary>
public static class SlotStatus
{
    public const int Connected = 0;
    public const int Reconnecting = 50;
    public const int Lost = 101;

    /// <summary>The connection was lost because the account logged in elsewhere.</summary>
    public const int Replaced = 102;
}
