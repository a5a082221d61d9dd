/*
 * Holds one scene entry position, which is zero after construction and again after each clear.
 */
using Engine;

// Stand-in: belongs to the world's characters.
public class PlayerEnterSceneCache
{
    Vector3 m_EnterScenePos;
    public PlayerEnterSceneCache() => ClearEnterSceneInfo();
    public Vector3 EnterScenePos { get => m_EnterScenePos; set => m_EnterScenePos = value; }
    public void ClearEnterSceneInfo() => m_EnterScenePos = Vector3.Zero;
}
