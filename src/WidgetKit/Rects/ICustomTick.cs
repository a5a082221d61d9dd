/// <summary>An object that the game updates from its own list instead of through the engine. All panels and widgets are updated this way.</summary>
public interface ICustomTick
{
    void OnCustomUpdate();
    void OnCustomLateUpdate();
    void SetIndex(int index);
    int GetIndex();
}
