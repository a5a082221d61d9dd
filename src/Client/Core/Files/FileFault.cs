/// <summary>Recognises exceptions that are caused by a file, its name or its content, and not by an error in the program.</summary>
static class FileFault
{
    public static bool Is(Exception e) =>
        e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or NotSupportedException;
}
