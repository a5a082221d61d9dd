// Stand-in: belongs to the bundles, with the records' cache.
public delegate byte[]? GetBytesFromPath(string path);

public class CPathBytes(string p, GetBytesFromPath? fun)
{
    public string m_Path = p;
    public GetBytesFromPath? m_Func = fun;
    public byte[]? m_Data;
    public volatile bool m_Done;
}
