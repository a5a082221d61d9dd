using Engine;
using Scripting;
using WidgetKit;

public static partial class GlobalFunction
{
    /// <summary>Shows a button as usable or not: its colours, its label, and whether it can be touched.</summary>
    public static void SetBtnEnabled(Transform btn, bool enabled)
    {
        Tint(btn, enabled);
        var collider = btn.Get<BoxCollider>();
        if (collider != null) collider.Enabled = enabled;
        for (var i = 0; i < btn.ChildCount; i++) Tint(btn.Child(i), enabled);
        var text = btn.Find("Label");
        var label = text != null ? text.Get<Label>() : null;
        if (label != null) label.Grey = !enabled;
    }

    static void Tint(Transform at, bool enabled)
    {
        var sprite = at.Get<Sprite>();
        if (sprite != null) sprite.Colour = enabled ? Colour.White : Colour.Black;
    }

    public static Texture? LoadResourceAsTexture(string textureName) => ResourceManager.LoadResource(textureName, typeof(Texture)) as Texture;

    /// <summary>Shows a chat message in the bubble of a character in the scene.</summary>
    public static void ShowSpeechBubble(long charID, ScriptTable chatInfo, float time)
    {
        if (charID < 1) return;
        var character = ObjManager.Instance.FindChaInSceneByCharID(charID);
        if (character != null) character.speechBubbleManager?.ShowSpeechBubble(chatInfo, time);
    }

    /// <summary>Lets every character in the scene say what fits the event.</summary>
    public static void TriggerEventToAllCha(SpeechBubbleManager.SpeechEvent triggerEvent, float floatParam1, int intParam1, int intParam2)
    {
        foreach (var obj in ObjManager.Instance.allClientChaIdInScene.Values)
            if (obj != null && obj is ClientCha character) character.speechBubbleManager?.TriggerEvent(triggerEvent, floatParam1, intParam1, intParam2);
    }
}
