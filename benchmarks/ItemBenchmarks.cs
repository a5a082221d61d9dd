using Engine;
using GCGame.Table;
using SPacket.SocketInstance;
using WidgetKit;
using static GlobalDefine;

namespace Benchmarks;

/// <summary>The cost of a full bag: opening it, turning a page, showing a tooltip, and changing many items at once.</summary>
public sealed class ItemBenchmarks : IBenchmark
{
    const int Things = 200, Changes = 1000, Games = 6;
    const uint New = 1, Known = 0x80000;

    public string Group => "items";

    public void Run(Results results)
    {
        // The bag can only be opened for the first time once per game, and the code is not fully optimised yet in the first game. So take the best of
        // several games.
        var first = Enumerable.Range(1, Games).Min(static _ =>
        {
            using var play = Begin();
            return Open(play);
        });
        results.Report("longest frame when the bag is first opened", first, "ms");

        using var play = Begin();
        results.Report("longest frame when the bag is reopened", Results.Best(() =>
        {
            Close(play, UIInfo.BackPackMenu);
            return Open(play);
        }), "ms");

        var grid = UIManager.Instance!.GetUIGameObject(UIInfo.BackPackMenu)!.GetInTree<ItemCellGridManager>()!;
        Turn(grid, 1);
        var way = -1;
        results.Report("turning a page", Best(play, () => Turn(grid, way = -way)), "ms");
        var normal = Results.Best(() => Longest(play, static () => { }, 20));
        results.Report("tooltip with a comparison to the equipped item", Tip(play) - normal, "ms");
        results.Report("1,000 items changed in one frame", Best(play, Change), "ms");
    }

    static Play Begin()
    {
        var play = new Play(draws: false, level: 5);
        play.Enter("ada");
        play.Until("the news", static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        UIManager.CloseUI(UIInfo.HouGongGao);
        Fill();
        for (var i = 0; i < 120; i++) play.Step();
        return play;
    }

    /// <summary>Fills the bag, the equipment slots and the warehouse, as messages from the server would.</summary>
    static void Fill()
    {
        var kinds = TableManager.GetItemBase().Values.Select(static rows => rows[0]).OrderBy(static row => row.Id).ToList();
        for (var i = 0; i < Things; i++)
        {
            var kind = kinds[i % kinds.Count];
            var place = i < ItemPos_BagItemMaxNum ? ItemPos_BagBegin + i : ItemPos_WareHouseBegin + i - ItemPos_BagItemMaxNum;
            Receive(Describe(kind, i + 1, place));
        }
        Receive(Describe(kinds.First(static kind => kind.Type == 101), Things + 1, ItemPos_EquipHand));
    }

    static GC_Item_Changed Describe(Tab_ItemBase kind, int id, int place)
    {
        var message = new GC_Item_Changed
        {
            WID = (uint)id, NChangeDesc = New | Known, WNewPos = (uint)place, BNewNum = (uint)Math.Max(kind.StackNum, 1), UNewModelID = (uint)kind.Id,
            WNewType = (uint)kind.Type, WNewNeedLevel = (uint)kind.Level, BNewTraitNum = (uint)kind.Basis.Length,
        };
        for (var i = 0; i < kind.Basis.Length; i++)
            message.AddANewTrait(new SItemTraitPB { WAtbType = (uint)kind.Basis[i], WData = (uint)kind.Initial[i], BType = 1, BTraitDesc = 2 });
        return message;
    }

    static void Receive(GC_Item_Changed message) => new GC_ITEM_CHANGEDHandler().Execute(message);

    static double Open(Play play) => Longest(play, static () => LuaManager.GetInstance().DoString("BackPackManager.ShowUI()"), 20);

    static void Close(Play play, UIPathData path)
    {
        UIManager.CloseUI(path);
        for (var i = 0; i < 20; i++) play.Step();
    }

    /// <summary>Returns the duration of the longest frame after an action. The action itself is part of the first frame.</summary>
    static double Longest(Play play, Action begin, int frames)
    {
        var longest = 0.0;
        for (var i = 0; i < frames; i++)
        {
            play.StepServer();
            var from = ThreadClock.Milliseconds;
            if (i == 0) begin();
            play.Run.Step();
            longest = Math.Max(longest, ThreadClock.Milliseconds - from);
        }
        return longest;
    }

    static double Best(Play play, Action work) => Results.Best(() =>
    {
        var from = ThreadClock.Milliseconds;
        work();
        var time = ThreadClock.Milliseconds - from;
        for (var frame = 0; frame < 10; frame++) play.Step();
        return time;
    });

    /// <summary>Switches between the second and third page of the bag. This also fills the next page in the same direction.</summary>
    static void Turn(ItemCellGridManager grid, int way) => grid.ScrollView!.MoveRelative(new Vector3(-way * grid.WrapContent!.ItemSize, 0f, 0f));

    static double Tip(Play play)
    {
        var better = ClientCI.GetClientCI()!.BagItemList.Values.First(static item => item.ModelID == 103);
        return Results.Best(() =>
        {
            var longest = Longest(play, () => ItemTipsCmpManager.ShowUI(better, Vector3.One, 3, 0f), 20);
            Close(play, UIInfo.ItemTipsCmpUI);
            return longest;
        });
    }

    static void Change()
    {
        for (var i = 0; i < Changes; i++)
            Receive(new GC_Item_Changed { WID = (uint)(i % Things + 1), NChangeDesc = 4 | Known, BNewNum = (uint)(i % 90 + 1) });
    }
}
