using Server.Tests.Combat;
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
        int[] scenes = [.. content.Gates.Values.Select(static gate => gate.DstSceneID), .. content.Beasts.Values.Select(static beast => beast.SceneId)];
        int[] known = [.. world.Scenes.Select(static scene => scene.Id)];
        Assert.NotEmpty(roles);
        Assert.Empty(roles.Except(content.Roles.Keys));
        Assert.Empty(items.Except(content.Items.Keys));
        Assert.Empty(crops.Except(content.Crops.Keys));
        Assert.All(scenes, scene => Assert.True(known.Contains(scene), $"Teleport or WorldBoss has scene {scene}, which world.json lacks"));
        Assert.Empty(known.Except(content.Scenes.Keys));
        Assert.Empty(world.Scenes.SelectMany(static scene => scene.Wanderers).Select(static wanderer => wanderer.LeadsTo).Except([0, .. content.Gates.Keys]));
    }

    /// <summary>Players see them where the table has them.</summary>
    [Fact]
    public void A_gate_works_where_its_row_puts_it()
    {
        var arena = new Arena
        {
            Teleports = [new TeleportPlan(7, 50, 50, 2, 1, 1)],
            ["Teleport"] = """[{"Id": 7, "SrcSceneID": 1, "SrcPosX": 20, "SrcPosZ": 30, "DstSceneID": 2, "DstPosX": 5, "DstPosZ": 6}]"""
        };
        var ada = arena.Enter("ada");
        var self = arena.FighterOf("ada");
        Arena.Put(self, 50, 50);
        Assert.Equal(1, SceneAfterAsking());
        Arena.Put(self, 20, 30);
        Assert.Equal(2, SceneAfterAsking());
        Assert.Equal((5f, 6f), (arena.FighterOf("ada").Figure.X, arena.FighterOf("ada").Figure.Z));

        int SceneAfterAsking()
        {
            ada.Send(new CG_Teleport_Trigger { TeleportID = 7 }, MessageID.PACKET_CG_TELEPORT_TRIGGER);
            arena.Server.Step(0.1);
            ada.Library.SendCmd([11, 23, 0], 3);
            arena.Server.Step(0.1);
            return arena.Server.Players[0].Scene!.Plan.Id;
        }
    }
}
