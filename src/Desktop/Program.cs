using Engine;

try
{
    return DesktopRun.Run(RunOptions.Parse(args), static () => { });
}
catch (FormatException e)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
