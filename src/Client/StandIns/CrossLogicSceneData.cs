// Stand-in: nothing is carried between scenes.
public class CrossLogicSceneData
{
    public static void CleanUp() { }
}
