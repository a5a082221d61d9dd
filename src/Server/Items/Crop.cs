using System.Numerics;
using GCGame.Table;
using Server.World;

namespace Server.Items;

/// <summary>A resource to gather, such as a plant. The first player to gather it gets it, and after a while it grows back nearby.</summary>
sealed class Crop
{
    const double GrowsAgain = 60;
    const int Tries = 20;
    const float FarEnough = 2;

    readonly Scene scene;
    readonly CropPlan plan;
    readonly Random random;
    double untilThere;

    public Crop(Scene scene, CropPlan plan, Tab_CollectAttr kind, Random random)
    {
        (this.scene, this.plan, Kind, this.random) = (scene, plan, kind, random);
        Grow();
    }

    public Tab_CollectAttr Kind { get; }

    /// <summary>The ID in the scene, or 0 until the resource grows back.</summary>
    public uint Id { get; private set; }

    public float X { get; private set; }
    public float Z { get; private set; }

    /// <summary>In degrees.</summary>
    public float Yaw { get; private set; }

    public void Step(double seconds)
    {
        if (Id == 0 && (untilThere -= seconds) <= 0)
            Grow();
    }

    public void Take()
    {
        scene.Vanish(this);
        scene.ReturnId(Id);
        (Id, untilThere) = (0, GrowsAgain);
    }

    void Grow()
    {
        Vector2 home = new(plan.X, plan.Z), former = new(X, Z), place = home;
        for (var i = 0; i < Tries; i++)
        {
            (var sin, var cos) = MathF.SinCos(MathF.Tau * random.NextSingle());
            place = home + new Vector2(sin, cos) * plan.Radius * MathF.Sqrt(random.NextSingle());
            if (Vector2.Distance(place, former) >= FarEnough && scene.Ground.IsClear(home, place))
                break;
            place = home;
        }
        (Id, X, Z, Yaw) = (scene.NewId(), place.X, place.Y, 360 * random.NextSingle());
    }
}
