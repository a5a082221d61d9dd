/*
 * Gives the units of a volley one shared starting stand, then launches them in index order.
 */
using System.Numerics;
using Rules;

namespace Server.Combat;

// Launching units, such as projectiles.
abstract partial class SkillRun
{
    const int AtTarget = 1, LikeTarget = 1, ToTarget = 2;

    void Send(in Volley volley)
    {
        var from = volley.PlaceOfReference == AtTarget && Target != null ? Target.Stand.Place : Stand.Place;
        // Without a target, or when run and target share a place and so give no direction, the
        // run's own turning is used.
        var turning = volley.WayOfReference switch
        {
            LikeTarget when Target != null => Target.Stand.Turning,
            ToTarget when Target != null && Target.Place != Place => Stand.Upright(default, Heading.Of(Target.Place - Place)).Turning,
            _ => Stand.Turning
        };
        for (var i = 0; i < volley.Count; i++)
            Battle.Launch(this, volley.Unit, new Stand(from, turning), volley[i], volley.Group);
    }
}
