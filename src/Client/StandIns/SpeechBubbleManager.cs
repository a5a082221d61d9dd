// Stand-in: nobody speaks.
public class SpeechBubbleManager
{
    public static void InitGlobalSpeechMap() { }
}
