using Engine;

try
{
    var options = RunOptions.Parse(args);
    return DesktopRun.Run(options, () => GameStart.Begin(options.Scene));
}
catch (FormatException e)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
