/// <summary>Resets static fields. Classes register a reset method in their static constructors, so classes that were never used are skipped.</summary>
public static class GameStatics
{
    static readonly Lock gate = new();
    static readonly List<Action> ofLogins = [], ofGames = [];

    /// <summary>Registers a method that resets data of the current login.</summary>
    public static void EndWithLogin(Action forget) => Keep(ofLogins, forget);

    /// <summary>Registers a method that resets data of the whole process. Tests run several games in one process, one after another.</summary>
    public static void EndWithGame(Action forget) => Keep(ofGames, forget);

    /// <summary>Resets the data of the current login. Call this after everything that must be reset in a fixed order.</summary>
    public static void ForgetLogin() => RunAll(ofLogins);

    /// <summary>Resets all registered data, so another game in the same process starts from scratch.</summary>
    public static void Forget()
    {
        ForgetLogin();
        RunAll(ofGames);
    }

    static void Keep(List<Action> forgets, Action forget)
    {
        // Static constructors can run on worker threads, so lock the list. Skip duplicates, because singletons register again with each instance.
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
