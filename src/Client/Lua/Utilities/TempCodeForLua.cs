using Engine;

/// <summary>More functions for scripts, mostly used by the tutorial.</summary>
public static class TempCodeForLua
{
    public static void OpenFunction(int buttonId) => UnlockUI.ShowFunctionUnLockUI(buttonId);

    public static void SetMountButtonActive(bool isOpen)
    {
        if (MenuGroupInMainLogic.instance.Lives(out var menu)) menu.SetMountButtonActive(isOpen);
    }

    public static void CallGenMonsterInClient(int groupId)
    {
        if (MonsterGenerator.Instance.Lives(out var generator)) generator.GenHeap(groupId);
    }

    /// <summary>Removes all learned skills from the tutorial's character.</summary>
    public static void ConfigNewBieMainPlayerSkill()
    {
        if (ClientCI.GetClientCI() is { } player && ObjManager.Instance.PlayerCha != null) player.SkillManager.SkillLearnList.Clear();
    }
}
