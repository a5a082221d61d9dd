using Engine;

/// <summary>Where the player will appear in the scene that is being entered, before there is a character.</summary>
public class PlayerEnterSceneCache
{
    Vector3 m_EnterScenePos;
    public Vector3 EnterScenePos { get => m_EnterScenePos; set => m_EnterScenePos = value; }
    public void ClearEnterSceneInfo() => m_EnterScenePos = Vector3.Zero;
}
