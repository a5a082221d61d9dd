using System.Numerics;
using GCGame.Table;

namespace Server.World;

/// <summary>A leap through the air along a chain of points. Clients show the same arcs.</summary>
public sealed class Leap
{
    readonly IReadOnlyDictionary<int, Tab_QingGongPoint> points;
    Vector3 start, speed;
    float passed, lasts;

    Leap(IReadOnlyDictionary<int, Tab_QingGongPoint> points, int direction) => (this.points, Direction) = (points, direction);

    /// <summary>The point of the last take-off.</summary>
    public Tab_QingGongPoint From { get; private set; } = null!;

    /// <summary>The first point of the chain.</summary>
    public required Tab_QingGongPoint Origin { get; init; }

    /// <summary>1 for forwards along the chain, or -1 for backwards.</summary>
    public int Direction { get; }

    public Vector3 Place => start + speed * passed + new Vector3(0, From.Gravity * passed * passed / 2, 0);

    /// <summary>The next landing place.</summary>
    public Vector3 Landing { get; private set; }

    /// <summary>The end of the whole chain. The places in between may be unsuitable to stand on, such as a rock in the water.</summary>
    public Vector3 End
    {
        get
        {
            var rest = new Leap(points, Direction) { Origin = Origin, From = From, start = start, speed = speed, lasts = lasts, Landing = Landing, next = next };
            // The number of steps is limited, because the chain may be a loop.
            for (var left = points.Count; left > 0 && rest.Step(rest.Left); left--) { }
            return rest.Landing;
        }
    }

    public float Left => lasts - passed;

    /// <summary>The number of jumps so far, including the current one.</summary>
    public int Legs { get; private set; }

    /// <summary>Returns null if there is no other point to leap to.</summary>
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

    /// <summary>Returns false at the end of the chain.</summary>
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
