/*
 * Places colliders and bodies in a headless scene and compares ray and sphere queries, trigger
 * events and falling bodies with results that follow from simple geometry. Make puts one component
 * on an object of its own, and Shape uses it to build the targets for the ray test. Queries are
 * asked directly after a change, without a step, while triggers and bodies only advance when the
 * run steps.
 */
using Engine;

namespace EngineTests;

public sealed class PhysicsTests : IDisposable
{
    readonly Headless run = Headless.Create();
    public void Dispose() => run.Dispose();

    static T Make<T>(Vector3 at, int layer = 0, Vector3 euler = default, float scale = 1f) where T : Component, new()
    {
        // Named after the component type, which the trigger test relies on when it expects "in
        // Mover".
        var o = new SceneObject(typeof(T).Name) { Layer = layer };
        o.Transform.Position = at;
        o.Transform.Euler = euler;
        o.Transform.LocalScale = Vector3.One * scale;
        // Added last, so that the component wakes with its layer and transform already set.
        return o.Add<T>();
    }

    /// <summary>
    /// A square of 10 by 10 at height 0, made of two triangles that share the diagonal from vertex
    /// 0 to vertex 2. The tests share this one mesh, so none of them may alter it.
    /// </summary>
    static readonly Mesh floor = new()
    {
        Vertices = [new(-5f, 0f, -5f), new(-5f, 0f, 5f), new(5f, 0f, 5f), new(5f, 0f, -5f)], Triangles = [0, 1, 2, 0, 2, 3],
    };

    static Collider Shape(string kind)
    {
        switch (kind)
        {
            case "box": return Make<BoxCollider>(new Vector3(0f, 0f, 10f), scale: 2f);
            case "turned box": return Make<BoxCollider>(new Vector3(0f, 0f, 10f), euler: new Vector3(0f, 45f, 0f));
            case "sphere": return Make<SphereCollider>(new Vector3(0f, 0f, 10f), scale: 2f);
            case "capsule": return Make<CapsuleCollider>(new Vector3(0f, 0f, 10f));
            case "lying capsule": return Make<CapsuleCollider>(new Vector3(0f, 0f, 10f), euler: new Vector3(90f, 0f, 0f));
            case "mover": return Make<Mover>(new Vector3(0f, 0f, 10f), euler: new Vector3(90f, 0f, 0f));
            default:
                // The mesh lies flat, so it is turned by 90 degrees to stand across the rays,
                // which travel along z. Any name without a case of its own ends up here.
                var c = Make<MeshCollider>(new Vector3(0f, 0f, 10f), euler: new Vector3(90f, 0f, 0f));
                c.Mesh = floor;
                return c;
        }
    }

    /// <summary>
    /// A distance of -1 stands for a miss. The box turned by 45 degrees has its edge at 10 - √0.5 =
    /// 9.2929, and 0.69 to the side its face lies at 9.9829. The capsule has a radius of 0.5 and
    /// its upper cap is centred at 0.5: a ray at 0.8 passes 0.3 above that centre and hits at 10 -
    /// √(0.25 - 0.09) = 9.6.
    /// </summary>
    [Theory]
    [InlineData("box", 0f, 0.9f, 9f)]
    [InlineData("box", 0f, 1.1f, -1f)]
    [InlineData("turned box", 0f, 0f, 9.2929f)]
    [InlineData("turned box", 0.69f, 0f, 9.9829f)]
    [InlineData("sphere", 0f, 0f, 9f)]
    [InlineData("sphere", 0.8f, 0.8f, -1f)]
    [InlineData("capsule", 0f, 0f, 9.5f)]
    [InlineData("capsule", 0f, 0.5f, 9.5f)]
    [InlineData("capsule", 0f, 0.8f, 9.6f)]
    [InlineData("capsule", 0f, 1.01f, -1f)]
    [InlineData("capsule", 0.45f, 0.95f, -1f)]
    [InlineData("lying capsule", 0f, 0f, 9f)]
    [InlineData("lying capsule", 0f, 0.51f, -1f)]
    [InlineData("mover", 0f, 0.9f, 9.7f)] // stays upright when its object is rotated
    [InlineData("mesh", 4.9f, -4.9f, 10f)]
    [InlineData("mesh", 5.1f, 0f, -1f)]
    public void Rays_hit_shapes_at_the_right_distance(string kind, float x, float y, float distance)
    {
        var shape = Shape(kind);
        var met = Physics.Ray(new Ray(new Vector3(x, y, 0f), Vector3.Forward), out var hit, 1000f);
        Assert.Equal(distance >= 0f, met);
        if (!met) return;
        Assert.Same(shape, hit.Collider);
        Assert.Equal(distance, hit.Distance, 3);
        Assert.True(hit.Normal.z < 0f && MathF.Abs(hit.Normal.Length - 1f) < 0.001f);
        // The same ray must miss if its range ends just before the shape.
        Assert.False(Physics.Ray(new Ray(new Vector3(x, y, 0f), Vector3.Forward), distance - 0.01f));
    }

    [Fact]
    public void Changes_to_a_collider_take_effect_immediately()
    {
        var parent = new SceneObject("parent");
        var box = Make<BoxCollider>(new Vector3(0f, 0f, 10f));
        box.Transform.Parent = parent.Transform;
        var ray = new Ray(default, Vector3.Forward);
        Assert.True(Physics.Ray(ray));
        // Moves only the parent, so the collider has to follow changes further up in the
        // hierarchy.
        parent.Transform.Position = new Vector3(50f, 0f, 0f);
        Assert.False(Physics.Ray(ray));
        Assert.True(Physics.Ray(new Ray(new Vector3(50f, 0f, 0f), Vector3.Forward)));
        // Centred at x = 50 with a width of 101, the box reaches from -0.5 to 100.5 and is in the
        // path of the first ray again.
        box.Size = new Vector3(101f, 1f, 1f);
        Assert.True(Physics.Ray(ray));
        // A scale of zero leaves the box without any extent; the query has to report a miss even
        // though the centre is back on the ray.
        parent.Transform.LocalScale = default;
        parent.Transform.Position = default;
        Assert.False(Physics.Ray(ray));
        parent.Transform.LocalScale = Vector3.One;
        Assert.True(Physics.Ray(ray));
        parent.Active = false;
        Assert.False(Physics.Ray(ray));
        parent.Active = true;
        box.Enabled = false;
        Assert.False(Physics.Ray(ray));
        box.Enabled = true;
        EngineObject.DestroyNow(parent);
        Assert.False(Physics.Ray(ray));
    }

    [Fact]
    public void Queries_respect_masks_buffer_sizes_and_order()
    {
        // Created from far to near, so that sorted results cannot come from the order of creation.
        // The spheres have a radius of 0.5 and stand at 2, 4 and so on up to 16; those at 4, 8, 12
        // and 16 are on layer 5, which gives the distances 3.5, 7.5, 11.5 and 15.5.
        for (var i = 8; i > 0; i--) Make<SphereCollider>(new Vector3(0f, 0f, i * 2f), layer: i % 2 == 0 ? 5 : 6);
        var ray = new Ray(default, Vector3.Forward);
        Assert.Equal([3.5f, 7.5f, 11.5f, 15.5f], Physics.RayAll(ray, 1000f, 1 << 5).Select(static h => h.Distance));
        var buffer = new RayHit[5];
        // Eight spheres are in the way but the buffer holds five, which must be the nearest ones
        // in order.
        Assert.Equal(5, Physics.RayInto(ray, buffer));
        Assert.Equal([1.5f, 3.5f, 5.5f, 7.5f, 9.5f], buffer.Select(static h => h.Distance));
        // On layer 6 the hits are at 1.5, 5.5 and 9.5, of which two lie within the range of 6.
        Assert.Equal(2, Physics.RayInto(ray, buffer, 6f, 1 << 6));
        Assert.False(Physics.Ray(ray, 1000f, 0));
        // The neighbours are centred 2 away, so their surfaces begin at 1.5: a radius of 1.6
        // reaches both, 1.4 only the sphere in the middle.
        Assert.Equal(3, Physics.Sphere(new Vector3(0f, 0f, 4f), 1.6f).Length);
        Assert.Single(Physics.Sphere(new Vector3(0f, 0f, 4f), 1.4f));
    }

    [Fact]
    public void The_collider_tree_gives_the_same_results_as_a_linear_search()
    {
        var all = new List<Collider>();
        for (var i = 0; i < 2000; i++)
        {
            var at = new Vector3(Dice.Range(-50f, 50f), Dice.Range(-5f, 5f), Dice.Range(-50f, 50f));
            all.Add(i % 2 == 0 ? Make<SphereCollider>(at) : Make<BoxCollider>(at, euler: new Vector3(i, i * 2, 0f)));
        }
        for (var round = 0; round < 200; round++)
        {
            // Colliders move and are switched on or off between the rays, so the tree must be kept
            // up to date and not just be built correctly once.
            all[Dice.Range(0, all.Count)].Transform.Position = new Vector3(Dice.Range(-50f, 50f), 0f, Dice.Range(-50f, 50f));
            if (round % 10 == 0) all[round].Enabled = !all[round].Enabled;
            var ray = new Ray(new Vector3(Dice.Range(-60f, 60f), Dice.Range(-5f, 5f), -60f), new Vector3(Dice.Range(-0.5f, 0.5f), 0f, 1f));
            Collider? nearest = null;
            // Starts at the range of the ray and shrinks with every nearer hit, so at the end it
            // belongs to the nearest collider.
            var least = 300f;
            foreach (var c in all)
                if (c.Enabled && c.Raycast(ray, least, out var d, out _) && d < least) (nearest, least) = (c, d);
            Assert.Equal(nearest != null, Physics.Ray(ray, out var hit, 300f));
            // After a miss both sides must be null.
            Assert.Same(nearest, hit.Collider);
        }
    }

    sealed class Gate : Component
    {
        public readonly List<string> Seen = [];
        public override void OnTriggerEnter(Collider other) => Seen.Add("in " + other.Name);
        public override void OnTriggerExit(Collider other) => Seen.Add("out " + other.Name);
    }

    [Fact]
    public void Triggers_report_what_enters_and_leaves()
    {
        var gate = Make<BoxCollider>(new Vector3(10f, 0f, 0f));
        gate.IsTrigger = true;
        gate.Size = Vector3.One * 4f;
        var seen = gate.Object.Add<Gate>().Seen;
        var walker = Make<Mover>(default);
        Make<BoxCollider>(new Vector3(10f, 0f, 0f)); // static objects do not trigger events
        // The trigger reaches from x = 8 to 12 and the walker is moved by one unit a frame. It
        // stays inside for several frames, but one entry and one exit are expected.
        for (var i = 0; i < 20; i++)
        {
            walker.Move(new Vector3(1f, 0f, 0f));
            run.Step();
        }
        Assert.Equal(["in Mover", "out Mover"], seen);
    }

    [Fact]
    public void Bodies_fall_to_the_ground()
    {
        var ground = Make<MeshCollider>(default);
        ground.Mesh = floor;
        var body = Make<Body>(new Vector3(0f, 5f, 0f));
        // Applied one unit above the body's position, so it must turn the body as well as push it
        // sideways.
        body.Force(new Vector3(20f, 0f, 0f), new Vector3(0f, 6f, 0f));
        run.Step(90);
        Assert.InRange(body.Transform.Position.y, 0f, 0.1f);
        Assert.True(body.Transform.Position.x > 0.1f && body.Transform.Rotation != Quaternion.Identity);
        // A kinematic body is not moved by gravity, so the height must be exactly 5 after the
        // steps.
        body.Kinematic = true;
        body.Transform.Position = new Vector3(0f, 5f, 0f);
        run.Step(10);
        Assert.Equal(5f, body.Transform.Position.y);
    }

    [Theory]
    [InlineData(3f, 0f, 2f)]
    [InlineData(-4f, 30f, 0f)]
    [InlineData(0f, 0f, 0f)]
    public void Thrown_bodies_come_to_rest_flat_on_the_ground(float push, float turn, float lift)
    {
        Make<MeshCollider>(default).Mesh = floor;
        var body = Make<Body>(new Vector3(0f, 1f, 0f), euler: new Vector3(turn, 20f, 5f));
        // The shortest side is 0.6, so the centre of a box lying flat is 0.3 above the ground. The
        // accepted 0.28 to 0.36 rules out one on its side, at 0.5, or upright, at 1.
        body.Object.Add<BoxCollider>().Size = new Vector3(1f, 2f, 0.6f);
        body.MaximumSpin = 200f;
        body.Velocity = new Vector3(push, lift, 1f);
        body.Torque(new Vector3(150f, 0f, 60f));
        run.Step(75);
        var rest = (body.Transform.Position, body.Transform.Rotation);
        Assert.InRange(body.Transform.Position.y, 0.28f, 0.36f);
        // The floor ends at 5 on either side, so the box must have stopped well before the edge.
        Assert.True(body.Transform.Position.x is > -4f and < 4f);
        run.Step(30);
        // Compared with the pose 30 frames earlier, to tell a body at rest from one that just
        // happens to pass the right height.
        Assert.True((rest.Position - body.Transform.Position).Length < 0.02f && Quaternion.Angle(rest.Rotation, body.Transform.Rotation) < 2f);
    }
}
