/// <summary>What can go wrong with a file, its name or what it holds, and is no fault of the program.</summary>
static class FileFault
{
    public static bool Is(Exception e) =>
        e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or NotSupportedException;
}
