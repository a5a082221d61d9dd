using System.Numerics;
using GCGame.Table;

namespace Server.World;

/// <summary>Somebody's way through the air, from point to point of a chain: the same arcs as clients show.</summary>
public sealed class Leap
{
    readonly IReadOnlyDictionary<int, Tab_QingGongPoint> points;
    Vector3 start, speed;
    float passed, lasts;

    Leap(IReadOnlyDictionary<int, Tab_QingGongPoint> points, int direction) => (this.points, Direction) = (points, direction);

    /// <summary>Where he took off last.</summary>
    public Tab_QingGongPoint From { get; private set; } = null!;

    /// <summary>Where the whole chain began.</summary>
    public required Tab_QingGongPoint Origin { get; init; }

    /// <summary>1 onwards along the chain, -1 back.</summary>
    public int Direction { get; }

    public Vector3 Place => start + speed * passed + new Vector3(0, From.Gravity * passed * passed / 2, 0);

    /// <summary>Where he comes down next.</summary>
    public Vector3 Landing { get; private set; }

    /// <summary>Where the whole chain ends. In between there may be nothing but a rock in the water.</summary>
    public Vector3 End
    {
        get
        {
            var rest = new Leap(points, Direction) { Origin = Origin, From = From, start = start, speed = speed, lasts = lasts, Landing = Landing, next = next };
            // A chain that bites its own tail has no end.
            for (var left = points.Count; left > 0 && rest.Step(rest.Left); left--) { }
            return rest.Landing;
        }
    }

    public float Left => lasts - passed;

    /// <summary>Ways from point to point so far, this one included.</summary>
    public int Legs { get; private set; }

    /// <summary>Null where no way leads through the air.</summary>
    public static Leap? Begin(IReadOnlyDictionary<int, Tab_QingGongPoint> points, Tab_QingGongPoint from, float x, float z)
    {
        var leap = new Leap(points, from.NextPointID == -1 ? -1 : 1) { Origin = from };
        return leap.TakeOff(from, new Vector3(x, from.SrcPosY, z)) ? leap : null;
    }

    bool TakeOff(Tab_QingGongPoint from, Vector3 place)
    {
        var seconds = from.Height > 0 ? MathF.Sqrt(-2 * from.Height / from.Gravity) : from.Time;
        if (!points.TryGetValue(Direction < 1 ? from.PrePointID : from.NextPointID, out var to) || !float.IsFinite(seconds) || seconds <= 0)
            return false;
        var way = (to.LandingX > 0 ? new Vector3(to.LandingX, to.LandingY, to.LandingZ) : new Vector3(to.SrcPosX, to.SrcPosY, to.SrcPosZ)) - place;
        (From, start, passed, lasts, next) = (from, place, 0, seconds, to);
        Legs++;
        speed = way / seconds - new Vector3(0, from.Gravity * seconds / 2, 0);
        if (from.Height > 0)
            speed += new Vector3(from.AddSpeedX, from.AddSpeedY, from.AddSpeedZ);
        Landing = start + speed * seconds + new Vector3(0, from.Gravity * seconds * seconds / 2, 0);
        return true;
    }

    Tab_QingGongPoint next = null!;

    /// <summary>False when the chain has come to its end.</summary>
    public bool Step(float seconds)
    {
        for (passed += seconds; passed >= lasts;)
        {
            var rest = passed - lasts;
            passed = lasts;
            if (!TakeOff(next, Landing))
                return false;
            passed = rest;
        }
        return true;
    }
}
