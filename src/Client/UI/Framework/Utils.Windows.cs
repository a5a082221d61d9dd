using Engine;
using WidgetKit;

namespace GCGame;

// Helper functions for windows.
public partial class Utils
{
    public static void SetTimeDiffToLabel(Label label, int timeDiff) => label.Text = GetTimeDiffFormatString(timeDiff);
    public static string ToTraditional(string source) => ChineseStringUtility.ToTraditional(source);

    /// <summary>Creates a window item from the built-in resources and adds it to a parent.</summary>
    public static SceneObject? LoadUIItem(SceneObject parent, string name, UIPathData uiData)
    {
        var template = ResourceManager.LoadResource(uiData.path);
        return template is Template or SceneObject ? BindObjToParent(template, parent, name) : null;
    }

    /// <summary>Adds a copy of a template to a parent, centred and at full size. Returns null if either is missing.</summary>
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

    /// <summary>Destroys the children of a grid. They are detached immediately so that the grid can be filled again.</summary>
    public static void CleanGrid(SceneObject? grid)
    {
        if (grid == null) return;
        for (var i = 0; i < grid.Transform.ChildCount; i++) EngineObject.Destroy(grid.Transform.Child(i).Object);
        grid.Transform.DetachChildren();
    }

    public static Vector2 CalculateDynamicFontSizeByFont(string textLabel, KitFont font, int labelFontSize) => font.PrintedSize(textLabel);

    /// <summary>Decodes an image from a Base64-encoded PNG or JPEG file. The result has the size of the image in the file.</summary>
    public static Picture Base64ToTexter2d(string Base64STR, int width, int height)
    {
        var picture = new Picture(width, height);
        picture.Load(Convert.FromBase64String(Base64STR));
        return picture;
    }
}
