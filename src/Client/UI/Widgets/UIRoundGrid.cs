using Engine;
using WidgetKit;

/// <summary>Items on a circle that turns by one position with each swipe.</summary>
public class UIRoundGrid : Component
{
    bool bRounding;
    float curAngle = 360f;
    int curIndex;
    int sign = 1;

    public List<SceneObject> itemList = [];
    public float radius = 300f;
    /// <summary>The number of positions on the circle.</summary>
    public int cutCount = 18;
    public int beginIndex;
    public float offsetangle;
    public int speed = 50;
    /// <summary>The number of items that are visible at the same time.</summary>
    public int viewCount = 1;
    public TweenRotation? tween;

    /// <summary>The angle between two positions in whole degrees.</summary>
    int Cut => 360 / Math.Max(1, cutCount);

    public override void OnWake()
    {
        Listen(Object);
        foreach (var item in itemList) Listen(item);
    }

    public override void OnStart()
    {
        if (itemList.Count == 0) return;
        for (var i = 0; i < itemList.Count; i++)
        {
            var a = 2f * MathF.PI / Math.Max(1, cutCount) * i;
            itemList[i].Transform.LocalPosition = new Vector3(MathF.Sin(a) * radius, -MathF.Cos(a) * radius, 0f);
        }
        curAngle = offsetangle + Cut * beginIndex;
        curIndex = beginIndex;
        Transform.LocalRotation = Quaternion.FromEuler(0f, 0f, curAngle) * Transform.LocalRotation;
    }

    public void Drag(SceneObject o, Vector2 delta)
    {
        if (bRounding || MathF.Abs(delta.x) <= 5f) return;
        sign = MathF.Sign(delta.x);
        if (tween == null || !IsCanDrag(sign)) return;
        tween.from = new Vector3(0f, 0f, curAngle);
        tween.to = new Vector3(0f, 0f, curAngle + sign * Cut);
        tween.Forward();
        tween.Rewind();
        bRounding = true;
    }

    public bool IsCanDrag(int direction) =>
        viewCount < itemList.Count && (direction >= 1 ? curIndex < beginIndex : curIndex > viewCount + beginIndex - itemList.Count);

    /// <summary>Called at the end of the tween.</summary>
    public void OnRotationFinished()
    {
        curIndex += sign;
        curAngle += sign * Cut;
        bRounding = false;
    }

    void Listen(SceneObject o) => ObjectListener.On(o).Dragged = Drag;
}
