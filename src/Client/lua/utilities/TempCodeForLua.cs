/// <summary>Further functions for the scripts, most of them for the tutorial.</summary>
public static partial class TempCodeForLua
{
    /// <summary>The tutorial's character begins without learned skills.</summary>
    public static void ConfigNewBieMainPlayerSkill()
    {
        if (ClientCI.GetClientCI() is { } player && ObjManager.Instance.PlayerCha != null) player.SkillManager.SkillLearnList.Clear();
    }
}
