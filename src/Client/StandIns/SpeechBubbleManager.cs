// Stand-in: nobody speaks.
public class SpeechBubbleManager
{
    /// <summary>
    /// Has no named values, so a caller can pass only the default or a cast number.
    /// </summary>
    public enum SpeechEvent { }

    public void ShowSpeechBubble(Scripting.ScriptTable chatInfo, float time) { }
    public void TriggerEvent(SpeechEvent triggerEvent, float floatParam1, int intParam1, int intParam2) { }
    public static void InitGlobalSpeechMap() { }
}
