using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

namespace Games.Mission;

/// <summary>Shared functions of the mission windows.</summary>
public static class MissionRows
{
    public const string Done = "[1fff1f]", Plain = "[ffe6b4]", Short = "[fe3737]";

    public static MissionManager Book => GameManager.gameManager.MissionManager;

    /// <summary>Returns the mission's name with a colour code before and after it.</summary>
    public static string Title(Tab_MissionDictionary text, string before, string after) => CentreNoticeLogic.Filled(text.MissionName, [before, after]);

    public static string Progress(Tab_MissionDictionary text, string colour, int count) => CentreNoticeLogic.Filled(text.FollowText, [colour, count]);

    /// <summary>
    /// Whether a mission is shown as complete. Escort missions never are, because the player still has to lead the companion to its destination.
    /// </summary>
    public static bool IsComplete(int mission) =>
        Book.GetMissionState(mission) == (byte)MissionState.Mission_Completed && Book.GetMissionLogicType(mission) != (int)TableType.Table_ClientProtect;

    /// <summary>Returns the mission's name, in green if it is complete and otherwise in the colour of its quality.</summary>
    public static string Title(Tab_MissionDictionary text, int mission) =>
        IsComplete(mission) ? Title(text, Done, Done) : Title(text, Book.GetColorByQuality(Book.GetMissionQuality(mission)), Plain);

    /// <summary>Returns the row at an index, and creates it if necessary.</summary>
    public static T? RowAt<T>(List<T> rows, int index, T? template, ChildLayout? grid) where T : Component
    {
        if (index < rows.Count) return rows[index];
        if (template == null || grid == null || !GCGame.Utils.BindObjToParent(template.Object, grid.Object, null).Lives(out var made) || !made.Get<T>().Lives(out var row)) return null;
        rows.Add(row);
        return row;
    }

    public static void Rename<T>(List<T> rows) where T : Component
    {
        for (var i = 0; i < rows.Count; i++) rows[i].Object.Name = "MissionItem" + i.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Puts completed missions first, followed by the main story. This turns off the grid's automatic layout.</summary>
    public static void Arrange(GridLayout? grid, ScrollArea? area, Func<SceneObject, int?> missionOf)
    {
        if (grid == null) return;
        grid.Enabled = false;
        var rows = Enumerable.Range(0, grid.Transform.ChildCount).Select(grid.Transform.Child).ToList();
        var y = 0f;
        foreach (var row in rows.OrderBy(row => missionOf(row.Object) is not { } mission ? 2 : IsComplete(mission) ? 0 : Book.GetMissionType(mission) == (int)MISSIONTYPE.MISSION_MAIN ? 1 : 2))
        {
            row.LocalPosition = new Vector3(row.LocalPosition.x, y, row.LocalPosition.z);
            y -= grid.cellHeight;
        }
        if (area != null) area.ResetPosition();
    }
}

/// <summary>Shows the rewards of a mission.</summary>
public readonly ref struct MissionRewards(Label? exp, Label? ingots, Label? money, Label? gold, SceneObject?[] kinds, List<ItemCell> cells)
{
    public static List<ItemCell> MakeCells(SceneObject?[] places, EngineObject? template)
    {
        var cells = new List<ItemCell>();
        foreach (var place in places)
            if (place != null && template != null && ItemCell.CreateCell(template, ItemCell.ItemCellType.None, cells.Count, place).Lives(out var cell)) cells.Add(cell);
        return cells;
    }

    public void Show(Tab_MissionBaseNew? row)
    {
        Write(exp, row?.ExpReward ?? 0);
        Write(ingots, row?.YuanBaoReward ?? 0);
        Write(money, row?.MoneyReward ?? 0);
        Write(gold, row?.MoneyReward ?? 0);
        if (row != null)
        {
            ReadOnlySpan<int> amounts = [row.ExpReward, row.YuanBaoReward, row.MoneyReward];
            for (var i = 0; i < Math.Min(kinds.Length, amounts.Length); i++)
                if (kinds[i].Lives(out var kind)) kind.Active = amounts[i] != 0;
        }
        for (var i = 0; i < cells.Count; i++)
        {
            var item = row != null && i < row.getItemIDCount() ? ItemOf(row, i) : null;
            cells[i].SetData(item);
            cells[i].UpdateCell();
            cells[i].Object.Active = item != null;
        }
    }

    static SItemUnitClient? ItemOf(Tab_MissionBaseNew row, int index)
    {
        if (SItemUnitClient.GetSItemDataByModelID((uint)row.GetItemIDbyIndex(index)) is not { } item) return null;
        item.Num = (ushort)(index < row.getItemNumCount() ? row.GetItemNumbyIndex(index) : 1);
        return item;
    }

    static void Write(Label? label, int amount)
    {
        label.SetText(amount.ToString(CultureInfo.InvariantCulture));
    }
}
