// Stand-in: guides ask their screens nothing.
public interface INewBieGuide;

public class NewBieGuideManager : Singleton<NewBieGuideManager>
{
    public void RegisterFunctionType(int typeId, INewBieGuide functionLogic) { }
    public void UnRegisterFunctionType(int typeId) { }
}
