/*
 * Fills the list of PvP modes and turns a choice in it into a request to the server. The
 * dictionary pkModeNames links both directions: UpdateCoutine goes from the player's mode to a
 * name, and pkModeChange from the chosen name to a mode. InitPkModeList has to run first, because
 * both depend on that dictionary.
 */
using Engine;
using GCGame.Table;
using WLPNetwork.Packet;

// The PvP mode, which determines whom the player may attack. The list only sends a request, because the server decides.
public partial class PlayerFrameLogic
{
    const int PeaceMode = 0;
    const int TooMuchBloodText = 5323, InBattleText = 5320;
    const float ResetDelay = 0.1f;

    static readonly (int Mode, string Text)[] modeTexts = [(0, "#{5236}"), (1, "#{5238}"), (2, "#{5239}"), (3, "#{5240}")];

    readonly SortedDictionary<int, string> pkModeNames = [];

    void InitPkModeList()
    {
        pkModeNames.Clear();
        foreach (var (mode, text) in modeTexts) pkModeNames[mode] = StrDictionary.GetClientDictionaryString(text);
        if (m_PkModePopupList == null) return;
        m_PkModePopupList.Clear();
        foreach (var name in pkModeNames.Values) m_PkModePopupList.AddItem(name);
        UpdateCoutine();
    }

    /// <summary>Resets the list to the current mode.</summary>
    public void UpdateCoutine()
    {
        if (m_PkModePopupList == null || !Player.Lives(out var player)) return;
        if (pkModeNames.TryGetValue(player.GetPKMode, out var name) && m_PkModePopupList.Value != name) m_PkModePopupList.Value = name;
        m_PkModeText.SetText(m_PkModePopupList.Value ?? "");
    }

    public void pkModeChange()
    {
        if (m_PkModePopupList == null || !Player.Lives(out var player)) return;
        // Starting from the current mode means that a text without a match, or a list that was
        // just reset, sends nothing.
        var wanted = player.GetPKMode;
        foreach (var (mode, name) in pkModeNames)
        {
            if (name != m_PkModePopupList.Value) continue;
            wanted = mode;
            break;
        }
        if (wanted == player.GetPKMode || TableManager.GetSceneInfoByID(GameManager.gameManager.RunningScene, 0) is null) return;
        // Only the change to peace is checked here. If both conditions hold, the notice about
        // IsBigSin wins.
        if (wanted == PeaceMode && ClientCI.GetClientCI() is { } record && (record.IsBigSin() || record.IsInBattleStatus))
        {
            CentreNoticeLogic.AddNotice(record.IsBigSin() ? TooMuchBloodText : InBattleText);
            /// <summary>
            /// The list still shows the refused choice, so UpdateCoutine puts the current mode's
            /// name back shortly afterwards.
            /// </summary>
            CallLater(nameof(UpdateCoutine), ResetDelay);
            return;
        }
        var request = CG_ObjPKMode.Take();
        request.SetPkMode(wanted);
        request.SendPacket();
    }
}
