// Stand-in: nobody speaks.
public class SpeechBubbleManager
{
    public enum SpeechEvent { SPEECHEVENT_BORN = 0, SPEECHEVENT_DIE = 1 }

    /// <summary>Seconds that the present words stay.</summary>
    public float currBubbleLastTime;

    public void ShowSpeechBubble(Scripting.ScriptTable chatInfo, float time) { }
    public void TriggerEvent(SpeechEvent triggerEvent, float floatParam1, int intParam1, int intParam2) { }
    public void InitSpeech(ClientCha owner) { }
    public void OnUpdate(float delta) { }
    public static void InitGlobalSpeechMap() { }
}
