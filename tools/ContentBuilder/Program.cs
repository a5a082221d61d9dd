using ContentBuilder;
using ContentBuilder.Tables;

const string usage = """
    ContentBuilder pack [CONTENT TARGET]   packs everything that has changed under content/ into .cache/content
    ContentBuilder tables SOURCE TARGET    writes one file for each design table from the rows in SOURCE/<Table>.json
    """;

try
{
    switch (args)
    {
        case ["pack"]:
            var root = Root();
            return Pack(Path.Combine(root, "content"), Path.Combine(root, ".cache", "content"), Path.Combine(root, ".cache"));
        case ["pack", var source, var target]:
            return Pack(source, target, target.TrimEnd('/', '\\') + ".cache");
        case ["tables", var source, var target]:
            TableWriter.WriteAll(source, target);
            return 0;
        default:
            Console.Error.WriteLine(usage);
            return 2;
    }
}
catch (Exception fault) when (Cause(fault) is TableSourceException or ContentException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(Cause(fault).Message);
    return 1;
}

// Steps run in parallel, so a single cause such as a full disk makes several of them fail. Only show the first error.
static Exception Cause(Exception fault) => fault is AggregateException all ? all.Flatten().InnerExceptions[0] : fault;

static int Pack(string source, string target, string cache)
{
    var clock = System.Diagnostics.Stopwatch.StartNew();
    var reported = TimeSpan.Zero;
    var packer = new Packer(Path.GetFullPath(source), Path.GetFullPath(target), Path.GetFullPath(cache))
    {
        Progress = (done, all) =>
        {
            lock (clock)
            {
                if (clock.Elapsed - reported < TimeSpan.FromSeconds(2)) return;
                reported = clock.Elapsed;
                Console.WriteLine($"Packing content: {done} of {all}");
            }
        },
    };
    var (changed, all) = packer.Pack();
    Console.WriteLine($"{changed} of {all} content files written in {clock.Elapsed.TotalSeconds:F1} s.");
    return 0;
}

// Returns the root of the source tree that this program was built in, or the current directory if there is none.
static string Root()
{
    for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
        if (at.GetFiles("*.slnx").Length > 0) return at.FullName;
    return Directory.GetCurrentDirectory();
}
