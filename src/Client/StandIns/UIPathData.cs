// Stand-in: windows have no layer, no bundle and no way of closing.
public class UIPathData(string path)
{
    public string path = path;
    public string name = path[(path.LastIndexOf('/') + 1)..];
}
