/*
 * Reads the reply about the account's characters and acts on it in two stages. ParseFromBytes
 * reads the packet through the shared PackParser, stores it only if it is complete, and shows the
 * result of a create, select or delete request. DoProcessing then runs at most once per stored
 * packet: it enters the game, or copies the list to LoginData.loginRoleList and opens the next
 * window. The number of characters is kept between packets, because a later creation derives the
 * new character's index from it.
 */
using System.Text;
using static WLPNetwork.Packet.PNLCMD_PLAYER_CHARACTER_RPL_RST;

namespace WLPNetwork.Packet;

/// <summary>Handles the list of the account's characters, and the replies to requests to create, select or delete one.</summary>
public class PNLCMD_PLAYER_CHARACTER_RPL_Handler : IPacketHandler
{
    const int TextTitle = 4985;
    const int NewbieScene = 14;
    const int LastServerID = 9999;

    // The event types of the login message boxes.
    const int EventSelect = 2;
    const int EventCreate = 3;
    const int EventDelete = 4;

    PNLCMD_PLAYER_CHARACTER_RPL_T m_ChaRplCmd = new();
    /// <summary>
    /// Survives replies of other kinds, since EnterWithNewRole needs the count from the last list.
    /// </summary>
    PNL_CHARACTER_GETALL_T m_DataGetAll;
    /// <summary>
    /// Runs parallel to m_saveCI: the same index in both arrays means the same character.
    /// </summary>
    SIMPLEFILE_T[] m_SimpleFile = [];
    SAVECI_DATA[] m_saveCI = [];
    /// <summary>
    /// True from a complete parse until DoProcessing takes the packet.
    /// </summary>
    bool m_IsParsed;

    /// <summary>
    /// Returns the number of bytes read, the negative code of PackParser.Init, or TooShort if the
    /// packet ended early.
    /// </summary>
    public int ParseFromBytes(byte[] packBuf, int nPackBufSize)
    {
        // Cleared first, so that DoProcessing does not act on the previous packet if this one
        // turns out to be unusable.
        m_IsParsed = false;
        var started = PackParser.Init(packBuf, nPackBufSize);
        if (started < 0) return started;

        var head = ReadHead();
        var command = (PNLCHARCMD)head.cmdcharacter;
        var isCreated = command == PNLCHARCMD.PNL_CHARCMD_CREATE && head.nRst == (short)RST_SUCCEED;
        // A name follows the head only after a successful creation. Reading it in other cases
        // would take bytes that are not there.
        var newName = isCreated ? ReadName() : [];
        // Starts with the stored list, so that a reply without a list keeps the known count.
        var list = m_DataGetAll;
        SIMPLEFILE_T[] files = [];
        SAVECI_DATA[] saved = [];
        if (command == PNLCHARCMD.PNL_CHARCMD_GETALL) (list, files, saved) = ReadCharacters();

        // Taken before Clear, which ends the use of the parser for this packet. IsTooShort is read
        // after it.
        var size = PackParser.GetParsedSize();
        PackParser.Clear();
        // Nothing has been stored up to here, so an incomplete packet leaves the fields for the
        // list and the head unchanged.
        if (PackParser.IsTooShort) return PackParser.TooShort;

        (m_ChaRplCmd, m_DataGetAll, m_SimpleFile, m_saveCI, m_IsParsed) = (head, list, files, saved, true);
        // Messages are shown while parsing, so they also appear for failures that DoProcessing
        // ignores.
        ShowResult(command, head.nRst);
        if (isCreated)
            SDKCallback.Instance().RoleCreate(head.nCharId.ToString(), Encoding.UTF8.GetString(newName), 1, head.nCreateTime);
        return size;
    }

    public int DoProcessing()
    {
        // A second call without a new packet ends here, which keeps a request such as
        // SendEnterGame from being sent twice.
        if (!m_IsParsed) return 0;
        m_IsParsed = false;
        var isSuccess = m_ChaRplCmd.nRst == (short)RST_SUCCEED;
        switch ((PNLCHARCMD)m_ChaRplCmd.cmdcharacter)
        {
            case PNLCHARCMD.PNL_CHARCMD_CREATE when isSuccess:
                EnterWithNewRole();
                break;
            // Unlike creation and selection, the list is taken whatever the result code says.
            // Deletion has no case, since its message has already been shown.
            case PNLCHARCMD.PNL_CHARCMD_GETALL:
                TakeRoleList();
                break;
            case PNLCHARCMD.PNL_CHARCMD_SELECT when isSuccess:
                ClientNetMng.SendEnterGame();
                break;
        }
        (m_SimpleFile, m_saveCI) = ([], []);
        return 0;
    }

    /// <summary>Requests the list again after a failure that may be due to an outdated list.</summary>
    public static void RefreshCharList(int nRst)
    {
        // Success and the two failures named here do not lead to a new request. Every other code
        // does.
        if (nRst is not ((int)RST_SUCCEED or (int)RST_FAILINVALIDPARAM or (int)RST_FAILEXITST)) ClientNetMng.SendCharListRequest();
    }

    static void ShowResult(PNLCHARCMD command, int result)
    {
        int? kind = command switch
        {
            PNLCHARCMD.PNL_CHARCMD_CREATE => EventCreate,
            PNLCHARCMD.PNL_CHARCMD_SELECT => EventSelect,
            PNLCHARCMD.PNL_CHARCMD_DELETE => EventDelete,
            _ => null
        };
        // The character list and unknown commands have no event type, so they neither open a
        // message nor trigger a refresh.
        if (kind is not { } eventType) return;
        RefreshCharList(result);
        LoginMessage.ShowLoginMessageBox(result, eventType, Games.GlobeDefine.GameDefine_Globe.MESSAGEBOX_TYPE.TYPE_OK, TextTitle);
    }

    void EnterWithNewRole()
    {
        SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.RoleCreateSuccess);
        // The server adds new characters at the end of the list, so the index of this one is the previous number of characters.
        int position = m_DataGetAll.nNum;
        // Holds the index, not the ID from the server. This matches TakeRoleList, which also
        // numbers the characters from 0: with 2 known characters, the new one gets 2.
        PlayerPreferenceData.LastRoleGUID = (ulong)position;
        // Read before the next line clears the flag, so that BeginsWithFirstNight affects only
        // this one character.
        var skipsNewbieScene = PlayerPreferenceData.SkipNewBieCopyScene && !GameStart.BeginsWithFirstNight;
        GameStart.BeginsWithFirstNight = false;
        // The reply to this selection comes back to this handler, and DoProcessing then sends the
        // request to enter the game.
        if (skipsNewbieScene) ClientNetMng.SendSelectChar(position);
        // The index can equal the length of the list, so it has to be checked before use.
        if (position < LoginData.loginRoleList.Count)
            GameManager.gameManager.PlayerDataPool.currentRoleData = LoginData.loginRoleList[position];
        if (!skipsNewbieScene) ClientNetMng.EnterScene(NewbieScene);
    }

    void TakeRoleList()
    {
        // Only while no server ID is set does the platform learn the server from this reply, and
        // only for IDs from 1 to 9999.
        if (LoginServerID() == 0 && m_ChaRplCmd.nServerID is >= 1 and <= LastServerID)
            SDKCallback.Instance().enterServer((int)m_ChaRplCmd.nServerID, ServerTopWindow.LoginServerName);
        if (GameManager.gameManager != null) GameManager.gameManager.isSDKGameStart = false;
        SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.GetAllRolesSuccess);

        // Each reply carries the complete list, so the old entries are replaced and not extended.
        LoginData.loginRoleList.Clear();
        for (var i = 0; i < m_SimpleFile.Length; i++)
        {
            var (file, saved) = (m_SimpleFile[i].CData, m_saveCI[i]);
            LoginData.loginRoleList.Add(new LoginData.PlayerRoleData(
                (ulong)i, file.nIcon, Encoding.UTF8.GetString(file.szName), saved.bLevel, file.nModel, saved.Equip,
                saved.nFashionHairColor, saved.nFashionEquipColor, saved.nLingYunBuffID, saved.nFaXiangBuffID));
        }

        // An open server window takes precedence and continues by itself. Character selection is
        // opened here only if neither character window exists yet.
        if (ServerChooseController.Instance() != null)
            ServerChooseController.Instance()!.EnterAccountScn();
        // When players return from the world, the login scene is still loading. It opens character selection itself after its movie.
        else if (LoginUILogic.LoginSelectType != LoginUILogic.LoginSelect.RoleChoose
            && RoleChooseController.Instance() == null && RoleCreateController.Instance() == null && LoginUILogic.Instance() != null)
            LoginUILogic.Instance()!.EnterChooseRole();
    }

    /// <summary>
    /// The buffer may be padded with zero bytes, so "12" followed by zeros gives 12. Text that is
    /// not a number gives 0, which TakeRoleList treats as not set.
    /// </summary>
    static uint LoginServerID() =>
        uint.TryParse(Encoding.UTF8.GetString(ClientNetMng.serverID).Trim('\0'), out var id) ? id : 0;

    /// <summary>
    /// Initialisers run in the order in which they are written, so this order is the packet layout.
    /// Moving a line would shift the fields after it.
    /// </summary>
    static PNLCMD_PLAYER_CHARACTER_RPL_T ReadHead()
    {
        var head = new PNLCMD_PLAYER_CHARACTER_RPL_T
        {
            cmd = PackParser.ToUInt16(),
            cmdcharacter = PackParser.ToUInt16(),
            nRst = PackParser.ToInt16(),
            nCharId = PackParser.ToUInt64(),
            nCreateTime = PackParser.ToUInt32(),
            nServerID = PackParser.ToUInt32()
        };
        PackParser.BlockCopy(head.szUserID, 0, head.szUserID.Length);
        return head;
    }

    /// <summary>
    /// The count is a single byte, so there are at most 255 characters. If the data runs out, the
    /// loop stops and leaves empty entries, which ParseFromBytes discards with the rest of the
    /// packet.
    /// </summary>
    static (PNL_CHARACTER_GETALL_T, SIMPLEFILE_T[], SAVECI_DATA[]) ReadCharacters()
    {
        var list = new PNL_CHARACTER_GETALL_T
        {
            nType = PackParser.ToByte(),
            nRecoverMask = PackParser.ToByte(),
            nNum = PackParser.ToByte()
        };
        var files = new SIMPLEFILE_T[list.nNum];
        var saved = new SAVECI_DATA[list.nNum];
        for (var i = 0; i < list.nNum && !PackParser.IsTooShort; i++) (files[i], saved[i]) = ReadCharacter();
        return (list, files, saved);
    }

    /// <summary>
    /// As in ReadHead, the order of the lines is the layout. Values that are not used later must
    /// still be read, because each read moves the parser to the next field.
    /// </summary>
    static (SIMPLEFILE_T, SAVECI_DATA) ReadCharacter()
    {
        var file = new SIMPLEFILE_T
        {
            CData = new CHARACTER_DATA
            {
                szName = ReadName(),
                nIcon = PackParser.ToUInt16(),
                nModel = PackParser.ToUInt16(),
                nSlot = PackParser.ToByte()
            },
            nRelation = PackParser.ToByte(),
            nSize = PackParser.ToUInt32(),
            nSpareDelProtectedDate = PackParser.ToUInt16()
        };
        var saved = new SAVECI_DATA { fVer = PackParser.ToFloat() };
        PackParser.BlockCopy(saved.AllTime, 0, saved.AllTime.Length);
        saved.bLevel = PackParser.ToInt32();
        // The length of the array decides how many 16-bit values are read, so changing it in
        // SAVECI_DATA also changes the expected layout.
        for (var i = 0; i < saved.Equip.Length; i++) saved.Equip[i] = PackParser.ToUInt16();
        saved.nFashionHairColor = PackParser.ToUInt32();
        saved.nFashionEquipColor = PackParser.ToUInt32();
        saved.nLingYunBuffID = PackParser.ToInt32();
        saved.nFaXiangBuffID = PackParser.ToInt32();
        return (file, saved);
    }

    /// <summary>
    /// A name takes up PNL_MAXCHARACTERLEN bytes in the packet, however short it is. It is
    /// converted from GBK here, which is why the callers can decode it as UTF-8.
    /// </summary>
    static byte[] ReadName()
    {
        var name = new byte[PacketDefine.PNL_MAXCHARACTERLEN];
        PackParser.BlockCopy(name, 0, name.Length);
        return ConverUtil.gbkToUtf8(name);
    }
}
