using ContentBuilder.Tables;

const string usage = """
    ContentBuilder pack                    builds everything under content/ into artifacts/content
    ContentBuilder tables SOURCE TARGET    writes a file for every design table from the rows in SOURCE/<Table>.json
    """;

try
{
    switch (args)
    {
        case ["pack"]:
            // Stand-in: packs the tables only; scenes, models, windows, scripts and their bundles are missing.
            TableWriter.WriteAll("content/tables", "artifacts/content/Tables");
            return 0;
        case ["tables", var source, var target]:
            TableWriter.WriteAll(source, target);
            return 0;
        default:
            Console.Error.WriteLine(usage);
            return 2;
    }
}
catch (TableSourceException fault)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}
