using System.Text;

namespace Server.Tests.Combat;

/// <summary>A captain whom nothing keeps on the ground. The same happens to him where the server fights and where the client does.</summary>
static class LaunchedCaptain
{
    /// <summary>Every fifth frame: he flies, is thrown anew by a plain blow, lies there, and stands too firmly to be thrown off balance.</summary>
    public const string Course = "ffffffff" + "llllllllll" + "......";

    /// <summary>Frames at which he is struck, and the HitType.</summary>
    static readonly (int Frame, int Blow)[] blows = [(0, 4), (15, 0), (110, 1)];

    /// <param name="strike">By a blow of this HitType that throws for a second.</param>
    /// <param name="pass">One frame of skills.</param>
    /// <param name="look">f while he flies, l while he lies.</param>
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
