// Stand-in: nothing is unlocked by playing. What is built is open, everything else closed.
public class FunctionOpenManager : Singleton<FunctionOpenManager>
{
    static readonly int[] built = [(int)GlobalDefine.FunctionType.Mount];

    public void HandleFunctionFlagChanged(int flag, int value) { }
    public bool IsFunctionOpen(int functionType) => built.Contains(functionType);
    public Dictionary<int, bool> GetAllOpenFunctionState() => Enum.GetValues<GlobalDefine.FunctionType>().ToDictionary(static f => (int)f, f => IsFunctionOpen((int)f));
}
