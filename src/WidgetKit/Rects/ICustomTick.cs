/// <summary>An object that is ticked from a list instead of by the engine. Rectangles of the kit are; the game keeps the list.</summary>
public interface ICustomTick
{
    void OnCustomUpdate();
    void OnCustomLateUpdate();
    void SetIndex(int index);
    int GetIndex();
}
