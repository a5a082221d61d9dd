/*
 * Checks the search tree for vegetation and the bending of grass under characters. The first test
 * compares the tree with a plain search through a dictionary. The second combines ten tufts into
 * one mesh, moves a registered character over them and reads the second UV set of that mesh to see
 * which vertices were touched.
 */
using Engine;
using QuadTree;
using VegetationCollision;

public sealed class GrassTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_tree_finds_the_same_objects_as_a_linear_search()
    {
        // A fixed seed gives the same rectangles in each run, so a failure can be repeated.
        Dice.Seed(7);
        var tree = new QuadTree.QuadTree(8, new Quad(0f, 0f, 100f, 100f));
        var places = new Dictionary<Node, Quad>();
        // The first 500 objects are spread out. The other 10,000 share one point, which no further
        // division of the tree can separate, so the depth has to be limited in some way.
        for (var i = 0; i < 10_500; i++)
        {
            float x = Dice.Range(0f, 95f), y = Dice.Range(0f, 95f);
            // Place most objects at the same point.
            var quad = i >= 500 ? new Quad(50.5f, 50.5f, 50.5f, 50.5f) : new Quad(x, y, x + Dice.Range(0f, 5f), y + Dice.Range(0f, 5f));
            var node = new Node();
            places.Add(node, quad);
            tree.Insert(node, quad);
            // Inserting a node again must change nothing. Otherwise every node would also be found
            // at the origin, which the first search area covers.
            tree.Insert(node, default);
        }
        List<Node>? found = null;
        for (var i = 0; i < 50; i++)
        {
            var wanted = new Quad(i * 2f, i, i * 2f + 9f, i + 20f);
            tree.SearchArea(wanted, ref found);
            // A node may be reported more than once, so duplicates are removed before counting.
            // The list is reused and must not keep results from the previous search.
            Assert.Equal(places.Count(place => place.Value.Intersects(wanted)), found!.Distinct().Count());
        }
        tree.Clear();
        Assert.False(tree.SearchArea(new Quad(0f, 0f, 100f, 100f), ref found));
    }

    [Theory]
    [InlineData(false, true, 1)]
    [InlineData(true, true, 1)]
    [InlineData(true, false, 0)]
    public void Grass_bends_under_walking_characters(bool onlyPlayer, bool isPlayer, int bent)
    {
        var blade = new Mesh { Vertices = [new(0f, 0f, 0f), new(0f, 1f, 0f), new(0.1f, 0f, 0f)], Uv = new Vector2[3], Triangles = [0, 1, 2] };
        var group = new SceneObject("tufts");
        for (var i = 0; i < 10; i++)
        {
            var tuft = new SceneObject("tuft").Add<MeshRenderer>();
            (tuft.Mesh, tuft.SharedMaterial) = (blade, new Material(Shader.Find("Engine/Unlit")));
            tuft.Transform.SetParent(group.Transform, false);
            // The tufts are 3 apart and the walker stays between x = 6 and 6.29, so it touches
            // only the third one. That is 3 of the 30 combined vertices.
            tuft.Transform.Position = new Vector3(i * 3f, 0f, 0f);
        }
        var meadow = new SceneObject("meadow") { Active = false };
        var whole = meadow.Add<MeshRenderer>();
        meadow.Add<CombineVegeGroupRT>().rootObj = group;
        var trigger = meadow.Add<VegeCollisionTriggerBatched>();
        meadow.Active = true;
        game.Step();
        (trigger.CollisionEnable, trigger.MainPlayerOnly) = (true, onlyPlayer);
        var walker = new SceneObject("walker").Transform;
        EngineEffectsInterface.RegisterChaToVegetationCollision(walker, isPlayer);
        for (var i = 0; i < 30; i++)
        {
            walker.Position = new Vector3(6f + i * 0.01f, 5f, 0f);
            EngineEffectsInterface.UpdateLogic();
            game.Step();
        }
        Assert.Equal(30, whole.Mesh!.Vertices.Length);
        Assert.Equal(bent * 3, whole.Mesh.Uv2.Count(static times => times.x > 0f));
        // The lowest level must hide the combined mesh without bringing back the single tufts it
        // replaced.
        EngineEffectsInterface.SetQualityLevelRunTimeData(QualityLevel.VeryLow);
        Assert.False(meadow.Active || group.Active);
        EngineEffectsInterface.CloseScene();
    }
}
