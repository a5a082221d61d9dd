// Stand-in: nothing is updated.
public class UpdateHelper
{
    public class FileInfo
    {
        public string? assetBundleHash;
        public string? md5;
        public long size;
    }
}
