/*
 * Feeds server messages straight into their handlers and checks what changes in the fight world. A
 * handler returns 2 when it has accepted a message and 0 when the addressed object does not fit.
 * Afterwards the tests read the player's target or ask ClientCha.IsEnemy, which depends on camps
 * and on the list of hated characters.
 */
using Engine;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for messages from the server about targets and enemies.</summary>
public sealed class TargetMessageTests : IDisposable
{
    const int Monster = 20;

    readonly FightWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_monster_that_changes_sides_is_no_longer_an_enemy()
    {
        var monster = FightWorld.Monster(Monster, 0f, 5f);
        // The hostile camp stands between two friendly ones, so the change is tested in both
        // directions.
        foreach (var (camp, isEnemy) in new[] { (15, false), (3, true), (Rules.Hostility.Players, false) })
        {
            Assert.Equal(2u, new GC_AI_GROUPHandler().Execute(new GC_AI_GROUP { WID = Monster, GroupIndex = camp }));
            Assert.Equal(isEnemy, ClientCha.IsEnemy(world.Player, monster));
        }
        Assert.Equal(0u, new GC_AI_GROUPHandler().Execute(new GC_AI_GROUP { WID = 99, GroupIndex = 3 }));
    }

    [Theory]
    [InlineData(14f, Monster)]
    [InlineData(16f, 0)]
    public void Targets_from_the_server_must_be_near(float distance, int target)
    {
        FightWorld.Monster(Monster, 0f, distance);
        GameManager.gameManager.ClientNetType = ClientNetConnectType.OnLine;
        var message = new GC_Change_Target { WID = MovementWorld.PlayerId, NTargetID = Monster };
        // A target that is too far away is ignored, yet the message still counts as handled.
        Assert.Equal(2u, new GC_CHANGE_TARGETHandler().Execute(message));
        Assert.Equal(target, world.Player.GetTargetChaID());
        // The target came from the server, so it is not reported back.
        Assert.Empty(world.Place.Take<CG_Change_Target>(MessageID.PACKET_CG_CHANGE_TARGET));
    }

    [Fact]
    public void In_peace_mode_players_can_strike_back_at_attackers()
    {
        SceneMng.Instance.iScnPKMode = g_iScenePKMode_Free;
        var other = MovementWorld.Create(Monster, ClientChaType.ClientCha_OtherPlayer, 50f, 55f);
        // Hatred messages name the opponent by this character ID, not by the object ID 20.
        other.SetcharID(77);
        world.Player.chaLevel = other.chaLevel = 30;
        Assert.False(ClientCha.IsEnemy(world.Player, other));
        // Adding the same character twice must leave one entry, because a single removal below has
        // to end the hostility.
        for (var i = 0; i < 2; i++) new GC_ADD_HATREDHandler().Execute(new GC_ADD_HATRED { WID = MovementWorld.PlayerId, CharID = 77 });
        Assert.True(ClientCha.IsEnemy(world.Player, other));
        new GC_REMOVE_HATREDHandler().Execute(new GC_REMOVE_HATRED { WID = MovementWorld.PlayerId, CharID = 77 });
        Assert.False(ClientCha.IsEnemy(world.Player, other));
        // Object 20 exists but is not the main player, so its hatred is refused.
        Assert.Equal(0u, new GC_ADD_HATREDHandler().Execute(new GC_ADD_HATRED { WID = Monster, CharID = 77 }));
    }
}
