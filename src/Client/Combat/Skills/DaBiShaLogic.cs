// Stand-in: no banner tells of the ultimate skill.
public class DaBiShaLogic
{
    public static DaBiShaLogic? Instance() => null;
    public void SetShow() { }
}
