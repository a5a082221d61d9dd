// Stand-in: nobody flies.
public class KRQingGongPoint : Engine.Component
{
    public static void InitTeleports(int sceneId) { }
}
