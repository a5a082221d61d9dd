/*
 * Checks the world file against the content tables, since each refers to ids and places in the
 * other. The first tests load the regular world file with WorldPlan.Load(null) and the tables with
 * DemoTables.Read(), collect the ids that one side uses and subtract those that the other side
 * defines. The mission test compares positions as well, within a tolerance. The last test runs a
 * small arena instead, to see which of two contradicting gate positions the server obeys.
 */
using Rules;
using Server.Activities;
using Server.Story;
using Server.Tests.Combat;
using Server.World;

namespace Server.Tests;

/// <summary>Compares the world file with the tables of the demo content.</summary>
public class WorldPlanTests
{
    /// <summary>A missing table row would otherwise only be noticed when a monster dies or a letter is opened.</summary>
    [Fact]
    public void Everything_in_the_world_file_exists_in_the_tables()
    {
        var (world, content) = (WorldPlan.Load(null), DemoTables.Read());
        // Welcome, LeftBehind and Dungeon are optional, and a missing one adds no prizes.
        IEnumerable<PrizePlan> prizes =
            [.. world.Welcome?.Things ?? [], .. world.LeftBehind?.Things ?? [], .. world.Scenes.SelectMany(static scene => scene.Dungeon?.Things ?? [])];
        int[] roles =
        [
            .. world.Loot.Select(static loot => loot.Role), .. world.Ingots.Keys,
            .. world.Scenes.SelectMany(static scene => scene.Wanderers).Select(static wanderer => wanderer.Role)
        ];
        int[] items = [.. world.Outfit, .. world.Loot.Select(static loot => loot.Item), .. prizes.Select(static prize => prize.Kind)];
        int[] crops = [.. world.Scenes.SelectMany(static scene => scene.Crops).Select(static crop => crop.Kind)];
        // These references run the other way: the tables name scenes that the world file must
        // contain.
        int[] scenes = [.. content.Gates.Values.Select(static gate => gate.DstSceneID), .. content.WorldBosses.Values.Select(static boss => boss.SceneId)];
        int[] known = [.. world.Scenes.Select(static scene => scene.Id)];
        // Without this check, a world file that loads as empty would pass, because subtracting
        // from an empty list leaves nothing.
        Assert.NotEmpty(roles);
        // Except leaves the ids without a table row, so a failure shows exactly which ones are
        // missing.
        Assert.Empty(roles.Except(content.Roles.Keys));
        Assert.Empty(items.Except(content.Items.Keys));
        Assert.Empty(crops.Except(content.Crops.Keys));
        Assert.All(scenes, scene => Assert.True(known.Contains(scene), $"Teleport or WorldBoss has scene {scene}, which world.json lacks"));
        Assert.Empty(known.Except(content.Scenes.Keys));
        // A wanderer with LeadsTo 0 leads nowhere, so 0 is allowed besides the ids of the gates.
        Assert.Empty(world.Scenes.SelectMany(static scene => scene.Wanderers).Select(static wanderer => wanderer.LeadsTo).Except([0, .. content.Gates.Keys]));
    }

    [Fact]
    public void A_misspelled_name_in_the_world_file_is_reported()
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, """{ "start": 1, "scenes": [{ "id": 1 }], "loot": [{ "role": 1, "item": 2, "chance": 1, "maximum": 5 }] }""");
        try
        {
            // Any exception will do, but its message must contain the unknown name, so that the
            // author of the file can find it.
            Assert.Contains("maximum", Assert.ThrowsAny<Exception>(() => WorldPlan.Load(file)).Message);
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>The mission tables repeat the positions of NPCs. Players are led there, so the positions must match those in the world file.</summary>
    [Fact]
    public void Missions_lead_players_to_existing_figures()
    {
        var (world, content) = (WorldPlan.Load(null), DemoTables.Read());
        (int Scene, int Id, float X, float Z, float Radius)[] people =
        [
            .. world.Scenes.SelectMany(static scene => scene.Wanderers.Select(who => (scene.Id, who.Role, who.X, who.Z, who.Radius))),
            .. content.WorldBosses.Values.Select(static boss => (boss.SceneId, boss.MonsterId, boss.Xpos, boss.Ypos, WorldBoss.Roams))
        ];
        (int Scene, int Id, float X, float Z, float Radius)[] crops =
            [.. world.Scenes.SelectMany(static scene => scene.Crops.Select(crop => (scene.Id, crop.Kind, crop.X, crop.Z, crop.Radius)))];
        // Problems are collected instead of asserted one by one, so a single run lists them all.
        var lost = new List<string>();
        foreach (var (mission, text) in content.Missions.All.Select(static plan => (plan, plan.Text)))
        {
            lost.AddRange(mission.Next.Where(next => content.Missions.Find(next) == null)
                .Select(next => $"mission {mission.Id}: PostMissionID {next} is no mission"));
            Visit("AcceptNpcDataID", text.AcceptNpcDataID, text.AccepteNpcSceneID, text.AccepteNpcPosX, text.AccepteNpcPosZ, people);
            // The target of a collecting mission is a crop. Crops and roles have separate ids, so
            // the right list must be searched.
            Visit("TargetNpcDataID", text.TargetNpcDataID, text.TargetNpcSceneID, text.TargetNpcPosX, text.TargetNpcPosZ, mission.Kind == MissionKind.Collect ? crops : people);
            Visit("CompleteNpcDataID", text.CompleteNpcDataID, text.CompleteNpcSceneID, text.CompleteNpcPosX, text.CompleteNpcPosZ, people);

            void Visit(string column, int id, int scene, float x, float z, (int Scene, int Id, float X, float Z, float Radius)[] all)
            {
                // An id of 0 or less means that the column is unused. Otherwise one figure with
                // this id in this scene must be near enough. For example, a figure at (10, 10)
                // with radius 4 is 5 away from a table position of (13, 14), which passes if
                // Earshot is at least 1.
                if (id > 0 && !all.Any(one => (one.Scene, one.Id) == (scene, id) && Math.Sqrt((one.X - x) * (one.X - x) + (one.Z - z) * (one.Z - z)) <= one.Radius + Player.Earshot))
                    lost.Add($"mission {mission.Id}: {column} {id} isn't at {x}, {z} in scene {scene}");
            }
        }
        Assert.True(lost.Count == 0, string.Join('\n', lost));
    }

    /// <summary>Skills belong to a body. A monster whose body has no skills would only chase players.</summary>
    [Fact]
    public void All_monsters_have_skills()
    {
        var content = DemoTables.Read();
        // Skills are looked up by ModelId, not by role id, so monsters with the same body share
        // them. Neutral groups are left out.
        Assert.All(content.Roles.Values.Where(static role => !Hostility.IsNeutral(role.Group)),
            role => Assert.True(content.GroupsOfBody.ContainsKey(role.ModelId), $"{role.Name} ({role.Id}) has the body {role.ModelId}, which has no skills"));
    }

    /// <summary>
    /// In this test, the server's plan and the client's table put the gate in different places. The table wins, because that is where players see the
    /// gate.
    /// </summary>
    [Fact]
    public void Gates_are_at_the_positions_in_the_table()
    {
        // The two positions are about 36 apart, so ada can't be near both. The destinations differ
        // too: (1, 1) in the plan and (5, 6) in the table.
        var arena = new Arena
        {
            Teleports = [new TeleportPlan(7, 50, 50, 2, 1, 1)],
            ["Teleport"] = """[{"Id": 7, "SrcSceneID": 1, "SrcPosX": 20, "SrcPosZ": 30, "DstSceneID": 2, "DstPosX": 5, "DstPosZ": 6}]"""
        };
        var ada = arena.Enter("ada");
        var self = arena.FighterOf("ada");
        Arena.Put(self, 50, 50);
        // At the plan's position nothing happens, so she stays in scene 1.
        Assert.Equal(1, SceneAfterAsking());
        Arena.Put(self, 20, 30);
        Assert.Equal(2, SceneAfterAsking());
        Assert.Equal((5f, 6f), (arena.FighterOf("ada").Figure.X, arena.FighterOf("ada").Figure.Z));

        // Returns the scene in which ada is after asking for gate 7. The first step handles the
        // request. The command and the second step complete her arrival if the gate has let her
        // through, and change nothing otherwise.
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
