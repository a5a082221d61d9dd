using Engine;
using WidgetKit;

/// <summary>Refills a list that reuses its items, and scrolls back to its start.</summary>
public class UILogicRandomList : Component
{
    /// <summary>Existing templates may set these fields, but nothing reads them.</summary>
    public int ItemCount = 6, ItemHeight = 68;
    public ScrollArea? ItemScrollView;
    public WrapList? WrapContentLogic;
    public SpriteAnimation? RefreshingSprite;

    /// <summary>The position of the list when it was first filled, or 0 before that.</summary>
    float _default_y_offset;

    public void ResetUI(int len, Action<SceneObject, int, int>? callback)
    {
        if (ItemScrollView != null)
        {
            if (_default_y_offset == 0f) _default_y_offset = ItemScrollView.Transform.LocalPosition.y;
            ItemScrollView.StopSpring();
        }
        if (WrapContentLogic != null)
        {
            WrapContentLogic.OnItem = callback;
            WrapContentLogic.Enabled = true;
        }
        ResetLength(len);
        if (WrapContentLogic != null) WrapContentLogic.SortBasedOnScrollMovement();
        if (ItemScrollView == null) return;
        ItemScrollView.MoveRelative(new Vector3(0f, _default_y_offset - ItemScrollView.Transform.LocalPosition.y, 0f));
        ItemScrollView.InvalidateBounds();
    }

    public void ResetLength(int len)
    {
        if (WrapContentLogic != null) (WrapContentLogic.HighestIndex, WrapContentLogic.LowestIndex) = (0, -len);
        if (ItemScrollView != null) ItemScrollView.Enabled = true;
    }
}
