// Stand-in: guides ask their screens nothing.
public interface INewBieGuide
{
    Engine.SceneObject? GetGuideObj(int nIndex);
    void SkipPlayerGuide(object? guide);
}

public class NewBieGuideManager : Singleton<NewBieGuideManager>
{
    public const int JoyStick = 1, SkillBarLogic = 4, MainUIUpButtons = 16, TopBar = 18, EmptyArea = 19, EquipCopyBtn = 40;
    public bool bHasGuideLogic { get; set; }
    public void RegisterFunctionType(int typeId, INewBieGuide functionLogic) { }
    public void StartGuideGroup(int groupId) { }
    public bool HasGuided(int groupId) => true;
    public void SetHasGuided(int groupId) { }
    public void ClickEvent_Trigger(int groupId, int step) { }
    public void HandleClick(Engine.SceneObject obj) { }
    public void UnRegisterFunctionType(int typeId) { }
}
