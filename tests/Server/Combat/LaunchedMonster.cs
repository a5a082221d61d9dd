using System.Text;

namespace Server.Tests.Combat;

/// <summary>A series of hits on an elite monster that can be thrown into the air. The result must be the same on the server and on the client.</summary>
static class LaunchedMonster
{
    /// <summary>
    /// The expected state at every fifth frame. The monster is thrown into the air and kept there by another hit. It then lies on the ground, and
    /// finally resists the last hit.
    /// </summary>
    public const string Course = "ffffffff" + "llllllllll" + "......";

    /// <summary>The frames of the hits with their HitType.</summary>
    static readonly (int Frame, int Blow)[] blows = [(0, 4), (15, 0), (110, 1)];

    /// <param name="strike">Hits the monster with this HitType. The hit reaction lasts one second.</param>
    /// <param name="pass">Advances the time by one skill frame.</param>
    /// <param name="look">Returns f while the monster is in the air, l while it is lying on the ground, and a dot otherwise.</param>
    public static string Play(Action<int> strike, Action pass, Func<char> look)
    {
        var course = new StringBuilder();
        for (var frame = 0; course.Length < Course.Length; frame++)
        {
            foreach (var (_, blow) in blows.Where(blow => blow.Frame == frame)) strike(blow);
            pass();
            if (frame % 5 == 3) course.Append(look());
        }
        return course.ToString();
    }
}
