/*
 * Pairs each layer type with a UILayer object and with the scene object that holds its windows.
 * CreateUILayer looks below the root for a child named after the enum value, lets MakePlace build
 * one if there is none, and joins the two through attachedParent.
 */
using Engine;
using WidgetKit;

public static class LayerFactory
{
    /// <summary>Creates a layer and its object below the root. Returns null for a type that has no layer.</summary>
    public static UILayer? CreateUILayer(UIPathData.UIType layerType, SceneObject root)
    {
        var name = layerType.ToString();
        var place = root.Transform.Find(name).Lives(out var found) ? found.Object : MakePlace(name, layerType, root);
        place.Active = true;
        var layer = layerType switch
        {
            UIPathData.UIType.TYPE_BG => new UILayer { layerType = UIPathData.UIType.TYPE_KITUI },
            UIPathData.UIType.TYPE_BASE => new BaseLayer(),
            UIPathData.UIType.TYPE_POP => new PopLayer(),
            UIPathData.UIType.TYPE_STORY => new StoryLayer(),
            UIPathData.UIType.TYPE_TIP => new TipLayer(),
            UIPathData.UIType.TYPE_MENUPOP => new MenuPopLayer(),
            UIPathData.UIType.TYPE_MESSAGE => new MessageLayer(),
            UIPathData.UIType.TYPE_DEATH => new DeathLayer(),
            _ => null,
        };
        if (layer is null)
        {
            DebugLogger.LogError("create ui layer wrong enum type");
            return null;
        }
        // A place that already existed may have no Panel, and then no depth is set.
        if (layerType == UIPathData.UIType.TYPE_MESSAGE && place.Get<Panel>().Lives(out var panel)) panel.Depth = 1;
        layer.attachedParent = place;
        // Taken from the layer, not from the argument: for TYPE_BG this replaces the value set in
        // MakePlace with TYPE_KITUI.
        place.Layer = (int)layer.layerType;
        return layer;
    }

    static SceneObject MakePlace(string name, UIPathData.UIType layerType, SceneObject root)
    {
        var place = new SceneObject(name) { Layer = (int)layerType };
        place.Transform.SetParent(root.Transform, false);
        if (layerType is not (UIPathData.UIType.TYPE_BG or UIPathData.UIType.TYPE_STORY or UIPathData.UIType.TYPE_DEATH)) place.Add<Panel>();
        return place;
    }
}
