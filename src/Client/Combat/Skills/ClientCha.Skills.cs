using Engine;

// Stand-in: characters know no skills.
public partial class ClientCha
{
    public virtual bool CanUseSkill(int group, bool ignoreInterrupt) => false;
    public virtual bool SendSkill(int group, Vector3 direction, int targetId, int step) => false;
    public virtual bool IsUseSkillManaPointOk(int group) => true;
    public virtual int GetMethodGroupIDByIndex(int index) => 0;
}
