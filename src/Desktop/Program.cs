using Engine;
using Server;

try
{
    var options = RunOptions.Parse(args);
    GameNames.Register();
    GameBindings.Load();
    // The game brings a server of its own. Where one is open already, as beside a second window, it joins that one.
    using var server = ServerHost.TryStart(new ServerSettings { DataFile = ServerSettings.UsualDataFile });
    return DesktopRun.Run(options, () => GameStart.Begin(options.Scene));
}
catch (FormatException e)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
