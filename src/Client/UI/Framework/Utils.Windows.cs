using Engine;
using WidgetKit;

namespace GCGame;

// Small helpers of windows.
public partial class Utils
{
    public static void SetTimeDiffToLabel(Label label, int timeDiff) => label.Text = GetTimeDiffFormatString(timeDiff);
    public static string ToTraditional(string source) => ChineseStringUtility.ToTraditional(source);

    /// <summary>A window item out of the built-in resources, under its new parent.</summary>
    public static SceneObject? LoadUIItem(SceneObject parent, string name, UIPathData uiData)
    {
        var template = ResourceManager.LoadResource(uiData.path);
        return template is Template or SceneObject ? BindObjToParent(template, parent, name) : null;
    }

    /// <summary>The template's copy in the middle of its new parent, at full size; none without either.</summary>
    public static SceneObject? BindObjToParent(EngineObject? resObject, SceneObject? parentObject, string? name)
    {
        if (resObject == null || parentObject == null) return null;
        var child = SceneObject.Copy(resObject, parentObject.Transform);
        if (child == null) return null;
        child.Transform.LocalScale = Vector3.One;
        child.Transform.LocalPosition = Vector3.Zero;
        if (name != null) child.Name = name;
        return child;
    }

    /// <summary>The grid counts no children from now on, so that it can be filled again at once.</summary>
    public static void CleanGrid(SceneObject? grid)
    {
        if (grid == null) return;
        for (var i = 0; i < grid.Transform.ChildCount; i++) EngineObject.Destroy(grid.Transform.Child(i).Object);
        grid.Transform.DetachChildren();
    }

    public static Vector2 CalculateDynamicFontSizeByFont(string textLabel, KitFont font, int labelFontSize) => font.PrintedSize(textLabel);

    /// <summary>A picture out of the Base64 form of a PNG or JPEG file. It takes the file's own size.</summary>
    public static Picture Base64ToTexter2d(string Base64STR, int width, int height)
    {
        var picture = new Picture(width, height);
        picture.Load(Convert.FromBase64String(Base64STR));
        return picture;
    }
}
