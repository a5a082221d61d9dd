using ContentBuilder.Tables;

const string usage = """
    ContentBuilder tables SOURCE TARGET    writes a file for every design table from the rows in SOURCE/<Table>.json
    """;

try
{
    switch (args)
    {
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
