/// <summary>
/// Resets static fields. A class with static fields registers its <c>Forget</c> method in its static constructor, so classes that were never used are
/// skipped.
/// </summary>
public static class GameStatics
{
    static readonly Lock gate = new();
    static readonly List<Action> ofLogins = [], ofGames = [];

    /// <summary>Registers a method that resets data of the current login.</summary>
    public static void EndWithLogin(Action forget) => Keep(ofLogins, forget);

    /// <summary>Registers a method that resets data of the whole process. Tests run several games in one process, one after another.</summary>
    public static void EndWithGame(Action forget) => Keep(ofGames, forget);

    /// <summary>Called between two logins, after everything that must be reset in a fixed order.</summary>
    public static void ForgetLogin() => RunAll(ofLogins);

    /// <summary>Called when a game has ended so that another one in the same process starts from scratch.</summary>
    public static void Forget()
    {
        ForgetLogin();
        RunAll(ofGames);
    }

    static void Keep(List<Action> forgets, Action forget)
    {
        // Static constructors can run on worker threads, and singletons register again with each instance.
        lock (gate)
            if (!forgets.Contains(forget)) forgets.Add(forget);
    }

    /// <summary>Calls the methods in reverse order, because later ones may depend on earlier ones.</summary>
    static void RunAll(List<Action> forgets)
    {
        Action[] all;
        lock (gate) all = [.. forgets];
        foreach (var forget in all.Reverse()) forget();
    }
}
