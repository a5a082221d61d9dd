using System.Globalization;
using Engine;
using GCGame.Table;
using WidgetKit;

/// <summary>Shows a bubble of text while the widget is pressed. The text can contain current values.</summary>
public class BubbleTips : Component
{
    public struct InputValue
    {
        /// <summary>The object from which the value is read, or null if the value does not come from an object.</summary>
        public SceneObject? go;
        public bool isLuaScript;
        /// <summary>The name of a script function, or of one of the <see cref="BubbleValues"/>.</summary>
        public string path;
        public SceneObject? paramGO;
        public string paramStr;
        public int[] paramInt;
    }

    const string Missing = "N/A";

    public int dictionaryID = 5121, minWidth = 90, minHeight = 50;
    public InputValue[] inputValue = [];
    public bool adjustAutomaticlly = true;
    public float centerOffsetX, centerOffsetY, edgeSpaceX = 10f, edgeSpaceY = 5f;
    BoxCollider? area;

    /// <summary>
    /// Whether the widget is pressed. Release messages cannot be used for this, because a pressed widget also receives one when a window opens.
    /// </summary>
    bool IsHeld
    {
        get
        {
            for (var i = 0; i < KitCamera.TouchCount; i++)
                if (KitCamera.TouchAt(i).Pressed == Object) return true;
            return false;
        }
    }

    public override void OnWake()
    {
        if (!Get<BoxCollider>().Lives(out var box)) return;
        area = box;
        Send(SendWhen.Press, nameof(BubbleTips_OnPress));
        Send(SendWhen.Release, nameof(BubbleTips_OnRelease));
    }

    void Send(SendWhen trigger, string message)
    {
        var sender = Object.Add<WidgetKit.MessageSender>();
        (sender.trigger, sender.functionName, sender.target) = (trigger, message, Object);
    }

    public void BubbleTips_OnPress()
    {
        if (BubbleTipsLogic.m_Instance != null) Fill();
        else UIManager.ShowUI(UIInfo.BubbleTips, (success, _) =>
        {
            if (!success) return;
            if (this != null && IsHeld) Fill();
            else BubbleTips_OnRelease();
        });
    }

    public void BubbleTips_OnRelease()
    {
        if (BubbleTipsLogic.m_Instance.Lives(out var bubble)) bubble.Object.Active = false;
    }

    void Fill()
    {
        if (!BubbleTipsLogic.m_Instance.Lives(out var bubble) || bubble.uiLabel == null || bubble.uiSprite == null) return;
        bubble.Object.Active = true;
        bubble.uiLabel.Text = StrDictionary.GetClientDictionaryString($"#{{{dictionaryID}}}", Array.ConvertAll(inputValue, static value => (object?)GetInputValueStr(value)));
        bubble.uiSprite.Width = Math.Max(minWidth, (int)(bubble.uiLabel.Width + 2f * edgeSpaceX));
        bubble.uiSprite.Height = Math.Max(minHeight, (int)(bubble.uiLabel.Height + 2f * edgeSpaceY));
        Place(bubble);
    }

    void Place(BubbleTipsLogic bubble)
    {
        if (area == null || !UIManager.Instance.Lives(out var windows) || !windows.UICamera.Lives(out var kit)) return;
        var at = kit.Camera.WorldToScreen(Transform.Position);
        if (adjustAutomaticlly)
        {
            var perPixel = KitRoot.Above(Object).Lives(out var root) ? root.UnitsPerPixel : 1f;
            var size = new Vector2(bubble.uiSprite!.Width, bubble.uiSprite.Height) / perPixel;
            at = PlaceBeside(at, new Vector2(area.Size.x, area.Size.y) / perPixel, size, GameWindow.Height);
        }
        else
        {
            at += new Vector3(centerOffsetX, centerOffsetY, 0f);
        }
        bubble.Transform.Position = kit.Camera.ScreenToWorld(at);
    }

    /// <summary>
    /// Returns the position of a bubble in pixels. It is to the left of the widget, at its upper edge. If there is not enough space, it is to the
    /// right, or at the lower edge.
    /// </summary>
    internal static Vector3 PlaceBeside(Vector3 at, Vector2 held, Vector2 bubble, float screenHeight)
    {
        var aside = (held.x + bubble.x) / 2f;
        var above = at.y + held.y / 2f;
        return new Vector3(at.x - (held.x / 2f + bubble.x) > 0f ? at.x - aside : at.x + aside,
            above + bubble.y / 2f < screenHeight ? above : at.y - held.y / 2f, at.z);
    }

    internal static string GetInputValueStr(in InputValue value)
    {
        var args = new List<object?>();
        if (value.paramGO != null) args.Add(value.paramGO);
        if (!string.IsNullOrEmpty(value.paramStr)) args.Add(value.paramStr);
        foreach (var number in value.paramInt ?? []) args.Add(number);
        object? found;
        if (value.isLuaScript) found = LuaManager.GetInstance().Lives(out var lua) && lua.CallFunction(value.path, [.. args]) is [var first, ..] ? first : null;
        else found = BubbleValues.Read(value.path, value.go, args);
        return found == null ? Missing : Convert.ToString(found, CultureInfo.InvariantCulture) ?? Missing;
    }
}

/// <summary>The values that bubbles can show in addition to those from scripts. Templates have no access to other members.</summary>
public static class BubbleValues
{
    static readonly Dictionary<string, Func<SceneObject?, List<object?>, object?>> offered = new()
    {
        ["Label.Text"] = static (at, _) => at != null && at.Get<Label>().Lives(out var label) ? label.PlainText : null,
        ["ProgressBar.Value"] = static (at, _) => at != null && at.Get<ProgressBar>().Lives(out var bar) ? MathF.Round(bar.Value * 100f) : null,
        ["PlayerData.RoleName"] = static (_, _) => GameManager.gameManager.Lives(out var game) ? game.PlayerDataPool.RoleName : null,
        ["ClientCI.GetLevel"] = static (_, _) => ClientCI.GetClientCI()?.GetAtb(GlobalDefine.CharAtb.ChgAtb_Level),
        ["StrDictionary.GetClientDictionaryString"] = static (_, args) => args is [int id, ..] ? StrDictionary.GetClientDictionaryString($"#{{{id}}}") : null,
    };

    public static object? Read(string? path, SceneObject? at, List<object?> args) => path != null && offered.TryGetValue(path, out var read) ? read(at, args) : null;
}

/// <summary>The bubble that all widgets share.</summary>
public class BubbleTipsLogic : Component
{
    public static BubbleTipsLogic? m_Instance;

    public Label? uiLabel;
    public Sprite? uiSprite;

    static BubbleTipsLogic() => GameStatics.EndWithGame(static () => m_Instance = null);

    public override void OnWake() => m_Instance = this;

    public override void OnDestroyed()
    {
        if (ReferenceEquals(m_Instance, this)) m_Instance = null;
    }
}
