/// <summary>Checks file names in lists and archives. These come from outside, so they must not lead out of their folder.</summary>
static class PatchPaths
{
    public static bool IsInside(string name) =>
        name.Length > 0 && !Path.IsPathRooted(name) && !name.Contains(':') && !name.Contains('\0') && name[0] is not ('/' or '\\')
        && !name.Split('/', '\\').Contains("..");
}
