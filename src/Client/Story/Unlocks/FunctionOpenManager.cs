// Stand-in: every function is closed.
public class FunctionOpenManager : Singleton<FunctionOpenManager>
{
    public void HandleFunctionFlagChanged(int flag, int value) { }
    public bool IsFunctionOpen(int functionType) => false;
}
