/*
 * Checks how server messages update the managers for level, online time and sign-in rewards. The
 * tables say what the rewards are, and the messages say which are taken. A Lua listener adds each
 * page that the interface is asked to show to the global `pages`. The managers are shared
 * instances, so a message has to overwrite what the previous one left.
 */
using Engine;
using Games.KRReward;
using SPacket.SocketInstance;

public sealed class RewardTests : IDisposable
{
    readonly GameFixture game = new(new()
    {
        ["ItemBase"] = """[ { "Id": 5 }, { "Id": 6 }, { "Id": 7 } ]""",
        ["WelfareLevel"] = """[ { "Id": 1, "Level": 2, "Item": [5, -1, 7], "Sum": [3] }, { "Id": 3, "Level": 6 }, { "Id": 20, "Level": 90 }, { "Id": 21, "Level": 1 } ]""",
        ["WelfareTime"] = """[ { "Id": 1, "Time": 600, "Item": [5], "Sum": [1] }, { "Id": 11, "Time": 1 } ]""",
        ["WelfareSign"] = """[ { "Id": 2, "Item": [5, 6, 0, 7], "Sum": [1, 2, 3, 4] } ]""",
    });

    public RewardTests() => LuaManager.GetInstance().DoString("pages = ''; Events.On('ShowRewardUI', function(page) pages = pages .. page end)");

    public void Dispose() => game.Dispose();

    [Fact]
    public void Each_kind_of_reward_is_updated_by_the_server()
    {
        // Bit n stands for reward n + 1, so 0b101 marks rewards 1 and 3 as taken. In the online
        // message only bit 0 is clear, which leaves reward 1 open.
        new GC_REWARD_LEVELHandler().Execute(new GC_REWARD_LEVEL { RewardIds = 0b101 });
        new GC_REWARD_ONLINEHandler().Execute(new GC_REWARD_ONLINE { Onlinetime = 600, RewardIds = 0xFFFFFFFE });
        new GC_REWARD_SIGN_INHandler().Execute(new GC_REWARD_SIGN_IN { SignInCount = 1, LeftAddSignInCount = 3, SignInMonth = 2, TodaySigned = 2 });
        RewardLevelItemManager levels = RewardLevelItemManager.Instance;
        var (online, month) = (RewardOnlieItemManager.Instance, RewardSignInItemManager.Instance);
        Assert.Equal([(1, 2, true), (3, 6, true), (20, 90, false)], levels.items.Select(static item => (item.id, item.value, item.isGet)));
        // Item -1 gives no entry, yet the third item keeps its place.
        Assert.Equal((5u, (ushort)3, null, 7u), (levels.items[0].itemData1!.ModelID, levels.items[0].itemData1!.Num, levels.items[0].itemData2,
            levels.items[0].itemData3!.ModelID));
        Assert.False(Assert.Single(online.items).isGet);
        // Exactly 600 seconds are not enough for a notice. The time has to exceed the table value.
        Assert.False(online.IsHaveNotice());
        online.OnlineTimes += 0.5f;
        Assert.True(online.IsHaveNotice());
        // Item 0 ends the month, so the 7 after it is not listed. One sign-in marks the first
        // entry, whose ID is 0.
        Assert.Equal([(0, true), (1, false)], month.items.Select(static item => (item.id, item.isGet)));
        Assert.True(GCGame.Utils.IsTodaySigned() && !month.IsHaveNotice() && !levels.IsHaveNotice());
        Assert.Equal("431", LuaManager.GetInstance().DoString<string>("return pages"));
    }

    /// <summary>Messages are pooled, so values of an earlier message must not reappear.</summary>
    [Fact]
    public void Fields_missing_from_a_message_are_zero()
    {
        var message = new GC_REWARD_SIGN_IN { SignInCount = 2, LeftAddSignInCount = 1, SignInMonth = 2, TodaySigned = 1 };
        var handler = new GC_REWARD_SIGN_INHandler();
        handler.Execute(message);
        // Empties the message and returns it to the pool. Only two fields are set again, so the
        // sign-in count and today's flag must arrive as zero and replace the earlier values.
        message.ResetAndRecycle();
        (message.SignInMonth, message.LeftAddSignInCount) = (2, 1);
        handler.Execute(message);
        Assert.Equal((0, 1, false), (RewardSignInItemManager.Instance.SignInCounts, RewardSignInItemManager.Instance.LeftAddSignInCounts, GCGame.Utils.IsTodaySigned()));
        Assert.All(RewardSignInItemManager.Instance.items, static item => Assert.False(item.isGet));
    }
}
