/// <summary>Checks file names in lists and archives. These are not trusted, and must not lead outside their folder.</summary>
static class PatchPaths
{
    public static bool IsInside(string name) =>
        name.Length > 0 && !Path.IsPathRooted(name) && !name.Contains(':') && !name.Contains('\0') && name[0] is not ('/' or '\\')
        && !name.Split('/', '\\').Contains("..");
}
