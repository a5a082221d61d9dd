/*
 * Writes the entries of rankings into rows that are reused while scrolling. RankingInfo.Reset
 * stores the list and the offset, then hands the row to the RanklistInfoUICtl of that list, which
 * finds the data, checks with Holds that the entry is loaded and writes the columns. Guilds,
 * players and other entries have different fields, so each kind has its own SetLables, while the
 * rank and trend icons follow the list's configuration. ColumnValues unpacks the values of
 * players, whose meaning depends on the list.
 */
using System.Globalization;
using Assets.KRMain.KRScript.RankingList;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>A row of a ranking, which is reused as the list scrolls.</summary>
public class RankingInfo : Component
{
    public static int selectedOffset;

    /// <summary>The columns for the rank, the name, an additional value and the main value.</summary>
    public Label?[] Labels = [];
    public Sprite? RankIcon, TrendIcon, BgSprite;
    public Button? PopUpMenuBtn;
    /// <summary>The medals for the first three ranks.</summary>
    public string[] RankIcon_Names = ["paihang-03", "paihang-02", "paihang-04"];
    /// <summary>The icons for ranks that are falling, unchanged, and rising or new.</summary>
    public string[] TrendIcon_Names = ["paihang-07", "Common_icon_08", "Common_icon_09"];
    /// <summary>The backgrounds of odd rows, even rows and pressed rows.</summary>
    public string[] BgSprite_Names = ["", "paihang-08", "paihang-09"];
    public RanklistType CurrentType = RanklistType.Invalid;
    /// <summary>
    /// It is -1 until the first Reset, which keeps OnPopUpMenuButtonClick from opening a menu.
    /// </summary>
    public int Offset = -1;

    static RankingInfo() => GameStatics.EndWithGame(static () => selectedOffset = 0);

    /// <summary>Shows an entry of a list. Returns the number of entries that have been loaded, or -1 if there is no such list.</summary>
    public int Reset(int offset, RanklistType t)
    {
        (CurrentType, Offset) = (t, offset);
        // The offset must be set before this call, because SetBg checks whether it is odd.
        SetBg(false);
        return RanklistInfoUICtl.Get(t)?.Reset(offset, this) ?? -1;
    }

    public int Refresh() => RanklistInfoUICtl.Get(CurrentType)?.Refresh(this) ?? -1;

    public void SetBg(bool isSelected)
    {
        if (BgSprite == null) return;
        var isOdd = Offset % 2 != 0;
        BgSprite.SpriteName = BgSprite_Names[isSelected ? 2 : isOdd ? 0 : 1];
        BgSprite.Object.Active = isSelected || isOdd;
    }

    public void OnPress(bool press) => SetBg(press);

    public void OnPopUpMenuButtonClick()
    {
        // Only lists of players have a menu. The unsigned comparison rejects -1 as well as offsets
        // past the end.
        if (RankingListUtils.Find(CurrentType) is not Ranklist<RankPlayer> list || (uint)Offset >= (uint)list.Ranks.Length) return;
        var r = list.Ranks[Offset];
        if (ClientCI.GetClientCI() is not { } player || player.GetCharID() == r.cid || CurrentType is RanklistType.JiuZhouDouSheng or RanklistType.CrossServerTeam) return;
        // The value is a level only in these lists. For the others, the menu gets 0.
        var level = CurrentType is RanklistType.Level or RanklistType.O1_Level or RanklistType.O2_Level or RanklistType.O3_Level or RanklistType.O4_Level
            or RanklistType.O5_Level or RanklistType.O6_Level ? Math.Max(0, (int)r.value) : 0;
        // The player was read above, so the menu still belongs to the pressed entry if the row is
        // reused before the window opens.
        UIManager.ShowUI(UIInfo.ClickMenu, (_, _) =>
        {
            if (ClickMenu.Instance.Lives(out var menu)) menu.ConfigClickMenu((int)MenuGroup.ClickOtherPlayerOnRankList, r.cid, r.name, r.icon, r.icon, level);
        });
    }
}

/// <summary>Fills the rows of a list.</summary>
public class RanklistInfoUICtl(RanklistType t)
{
    const int Medals = 3, NotRanked = 5686;

    /// <summary>
    /// One object for each list, created on first use and shared by the rows of that list.
    /// </summary>
    static RanklistInfoUICtl?[]? Ranks;

    readonly RanklistType _curr_rank_type = t;
    /// <summary>The entry to write next.</summary>
    public int Offset = -1;

    static RanklistInfoUICtl() => GameStatics.EndWithGame(static () => Ranks = null);

    public RanklistType CurrentType => _curr_rank_type;

    /// <summary>Returns the object that fills the rows of a list, or null if the list's ID is out of range.</summary>
    public static RanklistInfoUICtl? Get(RanklistType t)
    {
        Ranks ??= new RanklistInfoUICtl?[100];
        // IDs from 0 to 99 are valid. A negative ID becomes a huge unsigned number and gives null,
        // which RankingInfo reports as -1.
        return (uint)t < (uint)Ranks.Length ? Ranks[(int)t] ??= new RanklistInfoUICtl(t) : null;
    }

    public int Reset(int offset, RankingInfo row)
    {
        Offset = offset;
        return Refresh(row);
    }

    /// <summary>
    /// The type of the entries decides which fields fill the columns. A list that is not found
    /// gives -1.
    /// </summary>
    public int Refresh(RankingInfo row) => RankingListUtils.Find(_curr_rank_type) switch
    {
        Ranklist<RankTong> guilds => SetLables(guilds, row),
        Ranklist<RankPlayer> players => SetLables(players, row),
        Ranklist<RankDefault> others => SetLables(others, row),
        _ => -1,
    };

    public int SetLables(Ranklist<RankPlayer> list, RankingInfo row)
    {
        // The size is returned in both cases, so the caller learns how many entries are loaded
        // even if this one is missing.
        if (!Holds(list, row, out var size)) return size;
        var r = list.Ranks[Offset];
        var c = new ColumnValues(list.TypeID, r);
        Write(row, r.rank, r.preRank, c.col_name, c.col_profession, c.col_value, c.isSetActive);
        return size;
    }

    public int SetLables(Ranklist<RankTong> list, RankingInfo row)
    {
        if (!Holds(list, row, out var size)) return size;
        var r = list.Ranks[Offset];
        Write(row, r.rank, r.preRank, r.name, r.master, r.value.ToString(CultureInfo.InvariantCulture), r.value != 0);
        return size;
    }

    public int SetLables(Ranklist<RankDefault> list, RankingInfo row)
    {
        if (!Holds(list, row, out var size)) return size;
        var r = list.Ranks[Offset];
        Write(row, r.rank, r.preRank, r.value1, r.value2, r.value3, true);
        // Must follow the other call, which writes the same label through SetRankIcon. Rank 4
        // shows "4" even if the configuration turns ranks off, and ranks up to 3 leave the label
        // empty.
        Write(row, 0, r.rank <= Medals ? "" : r.rank.ToString(CultureInfo.InvariantCulture));
        return size;
    }

    /// <summary>
    /// Whether an entry has been loaded. If it has not, its row is cleared and hidden. This also makes the list request more entries if necessary.
    /// </summary>
    bool Holds(IRanklist list, RankingInfo row, out int size)
    {
        size = 0;
        if (row == null) return false;
        size = list.GetData(Offset);
        if (Offset >= 0 && Offset < size) return true;
        Write(row, -1, -1, "", "", "", false);
        // With rank -1, SetRankIcon may have written the text for unranked entries, so the label
        // is cleared again.
        Write(row, 0, "");
        return false;
    }

    void Write(RankingInfo row, int rank, int before, string name, string fourth, string value, bool isShown)
    {
        // If the row has no label for the rank, SetRankIcon leaves the medal unchanged too.
        SetRankIcon(_curr_rank_type, rank, row.RankIcon, row.Labels.ElementAtOrDefault(0), row.RankIcon_Names);
        SetTrendIcon(_curr_rank_type, rank, before, row.TrendIcon, row.TrendIcon_Names);
        Write(row, 1, name);
        Write(row, 2, fourth);
        Write(row, 3, value);
        row.Object.Active = isShown;
    }

    static void Write(RankingInfo row, int column, string text)
    {
        if (column < row.Labels.Length && row.Labels[column].Lives(out var label)) label.Text = text ?? "";
    }

    static CategoryConfig ConfigOf(RanklistType t) => RankingListManager.CheckInstance() ? RankingListManager.Instance.GetCategoryConfig(t) : new CategoryConfig();

    /// <summary>
    /// With ranks enabled, rank 2 gives the second medal without text, rank 4 gives "4", and 0 or
    /// -1 gives a text from the dictionary.
    /// </summary>
    public static void SetRankIcon(RanklistType t, int rank, Sprite? sprite, Label? label, string[] spriteNames)
    {
        if (sprite == null || label == null) return;
        (sprite.SpriteName, label.Text) = !ConfigOf(t).IsRankEnabled ? ("", "") : rank switch
        {
            >= 1 and <= Medals => (spriteNames[rank - 1], ""),
            0 or -1 => ("", GCGame.Utils.GetDicByID(NotRanked)),
            _ => ("", rank.ToString(CultureInfo.InvariantCulture)),
        };
    }

    /// <summary>Shows whether a rank has changed. If there was no previous rank, it counts as rising.</summary>
    public static void SetTrendIcon(RanklistType t, int curr, int pre, Sprite? sprite, string[] spriteNames)
    {
        if (sprite == null) return;
        if (!ConfigOf(t).IsTrendEnabled)
        {
            sprite.SpriteName = "";
            return;
        }
        // A smaller number is a better rank: from 5 to 3 is -2 and rises, from 3 to 5 is 2 and
        // falls. An entry without a current rank gets the icon for unchanged, which has its own
        // size.
        var change = pre >= 1 ? curr - pre : -1;
        (sprite.SpriteName, sprite.Width, sprite.Height) = curr < 1 || change == 0 ? (spriteNames[1], 16, 4) : (spriteNames[change > 0 ? 0 : 2], 18, 24);
    }
}

/// <summary>The values shown in a player's row. Some lists combine two numbers in one value.</summary>
public struct ColumnValues
{
    const int FirstStep = 10243;

    public int col_rank, col_trend;
    public string col_name, col_profession, col_value;
    public bool isSetActive;

    /// <summary>
    /// Fills in the plain name, profession and value first. The switch then replaces what a list
    /// stores differently, and lists without a case keep the plain texts.
    /// </summary>
    public ColumnValues(RanklistType t, in RankPlayer r)
    {
        var v = r.value;
        (col_rank, col_trend, col_name, isSetActive) = (0, 0, r.name ?? "", v != 0);
        col_profession = GCGame.Utils.GetProfessionName(r.occupation);
        col_value = Text(v);
        switch (t)
        {
            case RanklistType.Level or RanklistType.O1_Level or RanklistType.O2_Level or RanklistType.O3_Level or RanklistType.O4_Level:
                col_value = RankingListUtils.Converse.GetCharacterLevelString((int)v);
                break;
            // The lowest byte is stored inverted, and the bits above it hold the first number. For
            // example, 0x3FA gives 3 and 5.
            case RanklistType.DouShenYanWu:
                (col_profession, col_value) = (Text(v >> 8), Text(~v & 0xFF));
                break;
            case RanklistType.Yunxiao:
                // The two lowest bits are the step, and the rest is passed to the script. For
                // example, 14 gives step 2, which is text 10245, and 3.
                var step = (int)(v & 3);
                (col_profession, col_value) = (StrDictionary.GetClientDictionaryString(FirstStep + step), Ask("YunXiaoWarManager", "GetGradeName", (int)v >> 2, step));
                break;
            case RanklistType.BossPaiWei:
                // The lower 24 bits are inverted, so a smaller second number makes a larger value.
                // 0x02FFFFFA gives 2 and 5. Both numbers are 0 when the value is 0xFFFFFF, so the
                // row's visibility has to be decided from them and not from the value.
                ulong a = v >> 24 & 0xFF, b = ~v & 0xFF_FFFF;
                (col_profession, col_value, isSetActive) = (Text(a), Text(b), a != 0 || b != 0);
                break;
            // The occupation field is passed on as the server here, so the profession column shows
            // a server name.
            case RanklistType.JiuZhouDouSheng:
                (col_profession, col_value) = (Server(r), Ask("JiuZhouAthletics", "GetLevelStarStr", v));
                break;
            // This range depends on the numeric order of the enum, so a member inserted between
            // the two would also be shown as a percentage.
            case >= RanklistType.RLT_PlayerATB3_IgnoreDPCent and <= RanklistType.RLT_PlayerATB6_ExtraFMAPDamageCent:
                // The value is in tenths of a percent, so 125 becomes "12.5%".
                col_value = (v / 10d).ToString(CultureInfo.InvariantCulture) + "%";
                break;
            case RanklistType.CrossServerTeam:
                col_profession = Server(r);
                break;
        }
    }

    static string Text(ulong number) => number.ToString(CultureInfo.InvariantCulture);
    static string Server(in RankPlayer r) => Ask("JiuZhouAthletics", "GetServerNameStr", r.occupation);

    /// <summary>
    /// Uses only the first result of the script function. No result, or null, gives an empty text.
    /// </summary>
    static string Ask(string module, string function, params object?[] args) =>
        Scripts.CallModule(module, function, args) is [var answer, ..] ? Convert.ToString(answer, CultureInfo.InvariantCulture) ?? "" : "";
}
