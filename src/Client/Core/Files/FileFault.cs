/// <summary>Identifies exceptions that are caused by a file, its name or its content rather than by a bug.</summary>
static class FileFault
{
    public static bool Is(Exception e) =>
        e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or NotSupportedException;
}
