using System.Globalization;
using Assets.KRMain.KRScript.RankingList;
using Engine;
using WidgetKit;
using static GlobalDefine;

/// <summary>The rows of the selected list. Missing entries are requested when they are scrolled into view.</summary>
public class RankingInfoList : UILogicRandomList
{
    public MainPlayerInfoBar? mainPlayerInfoBar;
    public RankingInfo[] AllItems = [];
    public RanklistType CurrType = RanklistType.Invalid;

    public override void OnWake()
    {
        ItemScrollView = GetInTree<ScrollArea>(inactive: true);
        WrapContentLogic = GetInTree<WrapList>(inactive: true);
        RefreshingSprite = GetInTree<SpriteAnimation>(inactive: true);
        mainPlayerInfoBar = GetInTree<MainPlayerInfoBar>(inactive: true);
        var rows = new List<RankingInfo>();
        Object.GetAllInTree(inactive: true, rows);
        AllItems = [.. rows];
        ItemCount = AllItems.Length;
        if (RankingListManager.CheckInstance()) RankingListManager.Instance.SetCallback(NewDataCallback);
    }

    public override void OnFrame()
    {
        if (RankingListManager.CheckInstance()) RankingListManager.Instance.Tick();
        UpdateRefreshIcon();
    }

    DataStatus Status => RankingListUtils.Find(CurrType)?.Status ?? DataStatus.Unknown;

    public int ToggleRankType(RanklistType t)
    {
        if (t == CurrType) return 0;
        CurrType = t;
        ResetContent(true);
        return 0;
    }

    /// <param name="isReset">Whether to return to the start of the list.</param>
    public void ResetContent(bool isReset)
    {
        foreach (var row in AllItems)
            row.SetShown(false);
        var len = 0;
        // Show the loaded entries even while others are being requested.
        if (Status is DataStatus.Success or DataStatus.Complete || RankingListUtils.Find(CurrType) is { Size: > 0 })
        {
            for (var i = 0; i < AllItems.Length; i++)
                if (AllItems[i].Lives(out var row)) len = isReset ? row.Reset(i, CurrType) : row.Refresh();
        }
        if (mainPlayerInfoBar != null) mainPlayerInfoBar.Refresh(CurrType);
        ResetUI(len, RefreshItemCallback);
        // Filling the rows above may have requested the first page, which changes the status.
        UpdateRefreshIcon();
    }

    void UpdateRefreshIcon() => EnableRefreshIcon(RankingListUtils.Find(CurrType) is { Size: 0, Status: DataStatus.Pending });

    public void EnableRefreshIcon(bool enable)
    {
        RefreshingSprite.SetShown(enable);
    }

    /// <param name="realIndex">The index of the entry as a negative number, because lists extend downwards.</param>
    public void RefreshItemCallback(SceneObject item, int wrapIndex, int realIndex)
    {
        if (item.Get<RankingInfo>().Lives(out var row)) ResetLength(row.Reset(-realIndex, CurrType));
    }

    public int NewDataCallback(int offset, int len, int total, RanklistType t, bool isReset)
    {
        if (t != CurrType) return 0;
        if (Status == DataStatus.Failed)
        {
            CentreNoticeLogic.AddNotice(Captions.Of("請求數據失敗"));
            EnableRefreshIcon(false);
        }
        if (isReset) ResetContent(true);
        else if (len > 0) ExtendContent(offset, len);
        return 0;
    }

    /// <summary>Extends the list by a new page, and fills those of its rows that are already visible.</summary>
    void ExtendContent(int offset, int len)
    {
        if (RankingListUtils.Find(CurrType) is { } list) ResetLength(list.Size);
        foreach (var row in AllItems)
            if (row != null && row.Offset >= offset && row.Offset < offset + len) row.Reset(row.Offset, CurrType);
        if (WrapContentLogic != null) WrapContentLogic.WrapContent();
    }
}

/// <summary>Shows the player's own rank, and a note about the list.</summary>
public class MainPlayerInfoBar : Component
{
    const int NotRanked = 5686;

    /// <summary>A heading, the player's rank and the note.</summary>
    public Label?[] Labels = [];
    public Sprite?[] Sprites = [];
    public RanklistType rankingType = RanklistType.Invalid;

    public void Refresh(RanklistType t)
    {
        rankingType = t;
        if (Labels.Length < 2 || ClientCI.GetClientCI() is null) return;
        switch (RankingListUtils.Find(t)?.DataType)
        {
            case DataType.Player: SetMainPlayerBar_Player(); break;
            case DataType.Tong or DataType.Default: disable_my_rank_info(false); break;
        }
        if (RankingListManager.CheckInstance()) set_update_info_text(RankingListManager.Instance.GetCategoryConfig(t).TitleName6);
    }

    public void SetMainPlayerBar_Player()
    {
        disable_my_rank_info(false);
        if (ClientCI.GetClientCI() is not { } player
            || SchoolOf(rankingType) is { } school && school != GCGame.Utils.GetSchoolIDByProfessionID(player.GetAtb(CharAtb.ChgAtb_Profesion))
            || RankingListUtils.Find(rankingType) is not Ranklist<RankPlayer> { Size: > 0 } list) return;
        var own = list.MainPlayerData;
        var isRanked = own.rank > 0 && own.value != 0 && own.cid == player.GetCharID() && new ColumnValues(rankingType, own).isSetActive;
        set_rank_text(isRanked ? own.rank.ToString(CultureInfo.InvariantCulture) : GCGame.Utils.GetDicByID(NotRanked));
        disable_my_rank_info(true);
    }

    /// <summary>Returns the school that a list is for, or null if it includes all schools.</summary>
    static int? SchoolOf(RanklistType t) => t switch
    {
        >= RanklistType.O1_Level and <= RanklistType.O1_Money => 1,
        >= RanklistType.O2_Level and <= RanklistType.O2_Money => 2,
        >= RanklistType.O3_Level and <= RanklistType.O3_Money => 3,
        >= RanklistType.O4_Level and <= RanklistType.O4_Money => 4,
        >= RanklistType.O5_Level and <= RanklistType.O5_Money => 5,
        >= RanklistType.O6_Level and <= RanklistType.O6_Money => 6,
        >= RanklistType.O7_Level and <= RanklistType.O7_Money => 7,
        _ => null,
    };

    /// <param name="b">Whether to show the player's rank.</param>
    public void disable_my_rank_info(bool b)
    {
        foreach (var label in Labels.AsSpan(0, Math.Min(2, Labels.Length)))
            label.SetShown(b);
    }

    void Write(int index, string text)
    {
        if (index < Labels.Length && Labels[index].Lives(out var label)) label.Text = text;
    }

    public void set_title_text(string text)
    {
        if (Labels.Length > 1) Write(0, text);
    }

    public void set_rank_text(string text) => Write(1, text);
    public void set_update_info_text(string text) => Write(2, text);
    public void SetFinishedAchievementsCount(int count) => throw new NotSupportedException("deprecated function");
}
