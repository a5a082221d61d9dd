/// <summary>Names in lists and archives come from outside: none may leave the folder that it is meant for.</summary>
static class PatchPaths
{
    public static bool IsInside(string name) =>
        name.Length > 0 && !Path.IsPathRooted(name) && !name.Contains(':') && !name.Contains('\0') && name[0] is not ('/' or '\\')
        && !name.Split('/', '\\').Contains("..");
}
