// Stand-in: nobody flies.
public static class KRQingGongPoint
{
    public static void InitTeleports(int sceneId) { }
}
