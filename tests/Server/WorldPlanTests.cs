using Server.World;

namespace Server.Tests;

/// <summary>The game's own world beside its own tables.</summary>
public class WorldPlanTests
{
    /// <summary>What is mistyped would only show when a monster dies or a letter is opened.</summary>
    [Fact]
    public void Whatever_the_world_names_is_in_the_tables()
    {
        var (world, content) = (WorldPlan.Load(null), DemoTables.Read());
        IEnumerable<PrizePlan> prizes =
            [.. world.Welcome?.Things ?? [], .. world.LeftBehind?.Things ?? [], .. world.Scenes.SelectMany(static scene => scene.Dungeon?.Things ?? [])];
        int[] roles =
        [
            .. world.Booty.Select(static booty => booty.Role), .. world.Ingots.Keys,
            .. world.Scenes.SelectMany(static scene => scene.Wanderers).Select(static wanderer => wanderer.Role)
        ];
        int[] items = [.. world.Outfit, .. world.Booty.Select(static booty => booty.Item), .. prizes.Select(static prize => prize.Kind)];
        int[] crops = [.. world.Scenes.SelectMany(static scene => scene.Crops).Select(static crop => crop.Kind)];
        Assert.NotEmpty(roles);
        Assert.Empty(roles.Except(content.Roles.Keys));
        Assert.Empty(items.Except(content.Items.Keys));
        Assert.Empty(crops.Except(content.Crops.Keys));
        Assert.Empty(world.Scenes.SelectMany(static scene => scene.Wanderers).Select(static wanderer => wanderer.LeadsTo).Except([0, .. content.Gates.Keys]));
    }
}
