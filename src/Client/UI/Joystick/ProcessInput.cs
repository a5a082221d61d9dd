/*
 * Holds one finger ID, which other code sets and reads through Instance, with -1 meaning none.
 */
using Engine;

/// <summary>Stores which finger touches the scene.</summary>
public class ProcessInput : Component
{
    const int NoFinger = -1;

    int m_SceneTouchFingerID = NoFinger;

    public static ProcessInput? Instance { get; private set; }
    public int SceneTouchFingerID { get => m_SceneTouchFingerID; set => m_SceneTouchFingerID = value; }

    public override void OnWake() => Instance = this;

    public override void OnDestroyed()
    {
        // Another instance may have replaced this one in OnWake, and its reference must be kept.
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    public void ReleaseTouch() => m_SceneTouchFingerID = NoFinger;
    public void ResetStickState() { }
}
