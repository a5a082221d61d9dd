using Engine;

/// <summary>The player's position in the scene that is loading. Used until the character exists.</summary>
public class PlayerEnterSceneCache
{
    Vector3 m_EnterScenePos;
    public Vector3 EnterScenePos { get => m_EnterScenePos; set => m_EnterScenePos = value; }
    public void ClearEnterSceneInfo() => m_EnterScenePos = Vector3.Zero;
}
