/*
 * Manages the name field and sends the request to create the character. A random name is suggested
 * until the player types one, and the two are told apart by comparing the field with
 * m_curRandomName. OnNameOkClick checks the name and the chosen figure, then passes the request to
 * SendCreateRole, which also records it locally.
 */
using Engine;
using GCGame;
using GCGame.Table;
using static Games.GlobeDefine.GameDefine_Globe;

// The name of the new character, and the request to create it.
public partial class RoleCreateController
{
    const int CreateSound = 289, TypedCharacters = 6;
    const int NameFilter = 1;

    // Codes of the message boxes for invalid input.
    const int NameIsFine = 0, NameIsEmpty = 1, NameIsTooLong = 2, NameIsInvalid = 3, NothingChosen = 4;

    public void OnRandomNameClick()
    {
        // A typed name would otherwise stop SetRandomNameToInput from replacing it.
        m_manualName = "";
        SetRandomNameToInput();
    }

    public void OnNameSubmit()
    {
        if (inputName == null) return;
        var name = inputName.Value;
        if (name.Length > TypedCharacters)
        {
            // Cuts to 6 characters, or to 5 if the cut would split a surrogate pair, as with an
            // emoji in positions 5 and 6.
            inputName.Value = name[..(char.IsLowSurrogate(name[TypedCharacters]) ? TypedCharacters - 1 : TypedCharacters)];
            ShowFault(NameIsTooLong);
        }
        KeepTypedName();
    }

    void KeepTypedName()
    {
        if (inputName != null && inputName.Value != m_curRandomName) m_manualName = inputName.Value;
    }

    /// <summary>Suggests a random name, unless the player has typed one.</summary>
    public void SetRandomNameToInput()
    {
        if (m_manualName.Length > 0 || inputName == null) return;
        var names = LoginData.m_randomNameList;
        // The list is refilled only when empty, and the name used is removed below, so no entry is
        // suggested twice.
        if (names.Count == 0) names.Add(PlayerNameRandomUtils.DrawName(m_isMale));
        inputName.Value = randomUtils.PrepareSpecialCha(names[0]);
        // Read back from the field, so that KeepTypedName compares with what the field really
        // holds.
        m_curRandomName = inputName.Value;
        names.RemoveAt(0);
    }

    public void OnNameOkClick()
    {
        SDKCallback.Instance().gameEvent(UserBehaviorDefine.EnumIndex.ClickCreateRole);
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(CreateSound, 1f);
        var name = inputName != null ? inputName.Value : "";
        var fault = CheckName(name);
        if (fault == NameIsFine && (m_ChooseIndex < 0 || m_ChooseIndex >= roleAttrIDIndex.Length)) fault = NothingChosen;
        if (fault != NameIsFine)
        {
            ShowFault(fault);
            return;
        }
        // Prevents a second request while an answer is awaited.
        if (LoginMessage.isWaiting) return;
        StartTask(LoginMessage.ShowConnectMessageBox());
        SendCreateRole(name.Replace("\0", ""));
    }

    static void ShowFault(int fault) =>
        LoginMessage.ShowLoginMessageBox(fault, LoginMessage.EventInvalidOperation, MESSAGEBOX_TYPE.TYPE_OK, LoginMessage.DIC_ID.TITLE);

    /// <summary>
    /// Returns the code of the first fault. A space within the first 6 characters is reported as
    /// invalid even if the name is also too long, while "abcdefg" fails as too long at index 6.
    /// Null characters are not counted.
    /// </summary>
    internal static int CheckName(string text)
    {
        var name = text.Replace("\0", "");
        if (name.Length == 0) return NameIsEmpty;
        for (var i = 0; i < name.Length; i++)
        {
            if (i >= TypedCharacters) return NameIsTooLong;
            if (char.IsWhiteSpace(name[i])) return NameIsInvalid;
        }
        if (!name.All(Rules.Names.IsAllowed)) return NameIsInvalid;
        return text.Contains('*') || Utils.GetStrFilter(name, NameFilter) is not null ? NameIsInvalid : NameIsFine;
    }

    void SendCreateRole(string name)
    {
        // New characters go behind the existing ones, so with 2 characters the slot is 2.
        var slot = LoginData.loginRoleList.Count;
        var role = roleAttrIDIndex[m_ChooseIndex];
        // The icon is 0 if either table row is missing.
        var icon = TableManager.GetRoleAttrByID(role, 0) is { } attributes ? TableManager.GetRoleModelByID(attributes.ModelId, 0)?.HeadPic ?? 0 : 0;
        GameManager.gameManager.PlayerDataPool.SetCreateRoleInfo(role, name, icon, slot);
        ClientNetMng.SendCreateChar(slot, icon, role, ConverUtil.utf8ToGbkString(name));
        LoginData.UpdateRoleNameAndSex(name, role);
    }
}
