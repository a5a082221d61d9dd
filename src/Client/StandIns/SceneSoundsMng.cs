// Stand-in: scenes have no sounds of their own.
public class SceneSoundsMng : Engine.Component
{
    public static SceneSoundsMng? Instance;
    public bool EnablePlaySounds { get; set; }
    public void SetTrans(Engine.Transform listener) { }
}
