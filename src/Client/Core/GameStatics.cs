/// <summary>
/// Ends what classes keep in statics. Whoever keeps any hands over its <c>Forget</c> in its static constructor; a class that was never
/// used has nothing to forget.
/// </summary>
public static class GameStatics
{
    static readonly Lock gate = new();
    static readonly List<Action> ofLogins = [], ofGames = [];

    /// <summary>For what belongs to the player who is logged in.</summary>
    public static void EndWithLogin(Action forget) => Keep(ofLogins, forget);

    /// <summary>For what lasts as long as the process, in which tests run one game after the other.</summary>
    public static void EndWithGame(Action forget) => Keep(ofGames, forget);

    /// <summary>Called between two logins, after all that has to end in a fixed order.</summary>
    public static void ForgetLogin() => RunAll(ofLogins);

    /// <summary>Called when no game runs any more: a second one in the same process begins like the first.</summary>
    public static void Forget()
    {
        ForgetLogin();
        RunAll(ofGames);
    }

    static void Keep(List<Action> forgets, Action forget)
    {
        // Classes may wake on worker threads, and singletons come again with each instance.
        lock (gate)
            if (!forgets.Contains(forget)) forgets.Add(forget);
    }

    /// <summary>The latest first: it may rely on earlier ones.</summary>
    static void RunAll(List<Action> forgets)
    {
        Action[] all;
        lock (gate) all = [.. forgets];
        foreach (var forget in all.Reverse()) forget();
    }
}
