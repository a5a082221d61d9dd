using Engine;

namespace WidgetKit;

/// <summary>Forwards the events of an object to callbacks, for code that has no component on that object.</summary>
public sealed class ObjectListener : Component
{
    /// <summary>Any data that the callbacks need.</summary>
    public object? Parameter;

    public Action<SceneObject>? Clicked, DoubleClicked, DragStarted, DragEnded;
    public Action<SceneObject, bool>? Pressed, Hovered, Selected;
    public Action<SceneObject, Vector2>? Dragged;
    public Action<SceneObject, float>? Scrolled;
    public Action<SceneObject, SceneObject>? Dropped;
    public Action<SceneObject, int>? KeyPressed;

    /// <summary>Returns the object's listener, adding one if necessary.</summary>
    public static ObjectListener On(SceneObject o)
    {
        var found = o.Get<ObjectListener>();
        return found != null ? found : o.Add<ObjectListener>();
    }

    public void OnClick() => Clicked?.Invoke(Object);
    public void OnDoubleClick() => DoubleClicked?.Invoke(Object);
    public void OnPress(bool down) => Pressed?.Invoke(Object, down);
    public void OnHover(bool over) => Hovered?.Invoke(Object, over);
    public void OnSelect(bool on) => Selected?.Invoke(Object, on);
    public void OnScroll(float by) => Scrolled?.Invoke(Object, by);
    public void OnDragStart() => DragStarted?.Invoke(Object);
    public void OnDrag(Vector2 delta) => Dragged?.Invoke(Object, delta);
    public void OnDragEnd() => DragEnded?.Invoke(Object);
    public void OnDrop(SceneObject o) => Dropped?.Invoke(Object, o);
    public void OnKey(int key) => KeyPressed?.Invoke(Object, key);
}
