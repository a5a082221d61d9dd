using Engine;
using Server;

ServerHost? server = null;
ServerSettings settings;
try
{
    var options = RunOptions.Parse(args);
    settings = ServerSettings.FromArguments((Environment.GetEnvironmentVariable("LANTERNLAKE_SERVER") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries));
    GameNames.Register();
    GameBindings.Load();
    EarlyCompiler.Start(GameBindings.Storeys);
    return DesktopRun.Run(options, () => GameStart.Begin(options.Scene, OpenServer, options.Others.Contains("--developer"), options.Others.Contains("--first-night")));
}
catch (FormatException e)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
finally
{
    server?.Dispose();
}

// The game brings a server of its own. Where one is open already, as beside a second window, it joins that one; and when that window
// closes, it takes over.
// LANTERNLAKE_SERVER may hold settings for it: "--HeroLevel 35".
string OpenServer()
{
    // Whose home can't be written has been told that nothing is saved.
    var why = "";
    server ??= ServerHost.TryStart(Folders.AreLasting ? settings : settings with { DataFile = null }, out why);
    return why;
}
