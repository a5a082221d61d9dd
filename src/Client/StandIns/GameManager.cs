// Stand-in: only the pool registry; start-up, frame order and everything else of the game manager are missing.
public partial class GameManager
{
    static ObjPoolManager? m_ObjPool;

    public static ObjPoolManager ObjPool
    {
        get
        {
            if (m_ObjPool != null) return m_ObjPool;
            m_ObjPool = new ObjPoolManager();
            m_ObjPool.Init();
            return m_ObjPool;
        }
    }
}
