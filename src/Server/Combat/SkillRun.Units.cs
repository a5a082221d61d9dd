using System.Numerics;
using Rules;

namespace Server.Combat;

// What a step sends into the world: one unit, some that rain down, some in a ring.
abstract partial class SkillRun
{
    const int AtTarget = 1, LikeTarget = 1, ToTarget = 2;

    void SendUnit(Trigger trigger)
    {
        var floats = trigger.Floats;
        Send(trigger, PlaceOf(trigger), floats[3], climb: floats[6], gain: floats[7], trigger.Shorts[1], trigger.Shorts[2]);
    }

    void ScatterUnits(Trigger trigger, int firing)
    {
        var (shorts, floats) = (trigger.Shorts, trigger.Floats);
        float radius = floats[6], highest = floats[9];
        var seed = shorts[2] + (trigger.Bytes[1] != 0 ? firing - 1 : 0);
        for (var i = 0; i < shorts[1]; i++)
            Send(trigger, PlaceOf(trigger) + Rain.Drop(seed, i, radius, highest), floats[3], climb: floats[7], gain: floats[8], shorts[3], shorts[4]);
    }

    void SendRing(Trigger trigger, int firing)
    {
        var (shorts, floats) = (trigger.Shorts, trigger.Floats);
        float radius = floats[6], start = floats[7], sweep = floats[8] - start;
        var hasOneAngle = trigger.Bytes[2] != 0;
        if (trigger.Bytes[1] != 0)
            start += sweep * (firing - 1);
        for (var i = 0; i < shorts[1]; i++)
        {
            var angle = start + sweep / shorts[1] * i;
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
            Send(trigger, PlaceOf(trigger) + new Vector3(sin, 0, cos) * radius, hasOneAngle ? floats[3] : angle, climb: floats[9], gain: floats[10], shorts[2], shorts[3]);
        }
    }

    static Vector3 PlaceOf(Trigger trigger) => new(trigger.Floats[0], trigger.Floats[1], trigger.Floats[2]);

    /// <param name="trigger">Says what leaves, how fast and for how long.</param>
    /// <param name="place">Seen from its place of reference.</param>
    /// <param name="angle">Degrees beside the way ahead there.</param>
    /// <param name="climb">Speed upwards.</param>
    /// <param name="gain">What that gains each second.</param>
    /// <param name="placeOfReference">1 is the target, if there is one.</param>
    /// <param name="wayOfReference">1 is the target's, 2 the way to it.</param>
    void Send(Trigger trigger, Vector3 place, float angle, float climb, float gain, int placeOfReference, int wayOfReference)
    {
        var from = placeOfReference == AtTarget && Target != null ? Target.Stand.Place : Stand.Place;
        var turning = wayOfReference switch
        {
            LikeTarget when Target != null => Target.Stand.Turning,
            ToTarget when Target != null && Target.Place != Place => Stand.Upright(default, Heading.Of(Target.Place - Place)).Turning,
            _ => Stand.Turning
        };
        var launch = new Launch(place, angle, trigger.Floats[4], trigger.Floats[5] / Timetable.FramesPerSecond, climb, gain);
        Battle.Launch(this, trigger.Shorts[0], new Stand(from, turning), launch, group: trigger.Bytes[0]);
    }
}
