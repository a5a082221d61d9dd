using Scripting;

public static partial class GlobalFunction
{
    /// <summary>Shows a chat message in a speech bubble above a character in the scene.</summary>
    public static void ShowSpeechBubble(long charID, ScriptTable chatInfo, float time)
    {
        if (charID < 1) return;
        var character = ObjManager.Instance.FindChaInSceneByCharID(charID);
        if (character != null) character.speechBubbleManager?.ShowSpeechBubble(chatInfo, time);
    }

    /// <summary>Triggers a speech event for all characters in the scene.</summary>
    public static void TriggerEventToAllCha(SpeechBubbleManager.SpeechEvent triggerEvent, float floatParam1, int intParam1, int intParam2)
    {
        foreach (var obj in ObjManager.Instance.allClientChaIdInScene.Values)
            if (obj != null && obj is ClientCha character) character.speechBubbleManager?.TriggerEvent(triggerEvent, floatParam1, intParam1, intParam2);
    }
}
