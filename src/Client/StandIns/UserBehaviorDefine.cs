// Stand-in: only two of the steps that are reported.
public class UserBehaviorDefine
{
    public enum EnumIndex { EnterJuejiScene = 81, OutJuejiScene = 83 }
}
