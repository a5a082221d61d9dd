namespace GCGame;

// Stand-in: characters stay simplified.
public class ChineseStringUtility
{
    public static string ToTraditional(string source) => source;
}
