using Engine;

/// <summary>A screen with objects that a guide can point to.</summary>
public interface INewBieGuide
{
    SceneObject? GetGuideObj(int nIndex);
    void SkipPlayerGuide(object? guide);
}

/// <summary>A screen, as it is passed to the guide's scripts.</summary>
public class NewbieGuideLogicForLua(int type, INewBieGuide? handler) : INewBieGuide
{
    public INewBieGuide? handler = handler;
    public int type = type;

    public SceneObject? GetGuideObj(int index) => handler is EngineObject { IsDoomed: true } ? null : handler?.GetGuideObj(index);
    public void SkipPlayerGuide(object? obj) { }
}
