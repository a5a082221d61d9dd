using Quorvel;

namespace AIToolkit;

// Stand-in: the server's clock is not followed.
public class GameTimer : TSingleton<GameTimer>
{
    public uint ServerTimeStamp;
    public void ReqTimeSync(bool bReqServerBaseTime) { }
    public void SetHaveLag() { }
}
