/*
 * Names where version data is kept and describes a file by its hashes and size.
 */
using Engine;

// Stand-in: nothing is updated.
public class UpdateHelper
{
    /// <summary>
    /// Computed on each read, so it follows Folders.Persistent.
    /// </summary>
    public static string LocalVersionPath => Folders.Persistent + "/VersionData";
    public static string VersionFileName => "ResVersion.txt";

    public class FileInfo
    {
        public string? assetBundleHash;
        public string? md5;
        public long size;
    }
}
