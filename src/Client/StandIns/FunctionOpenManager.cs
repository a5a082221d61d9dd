// Stand-in: every function is closed.
public class FunctionOpenManager : Singleton<FunctionOpenManager>
{
    public bool IsFunctionOpen(int functionType) => false;
}
