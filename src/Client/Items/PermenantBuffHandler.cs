/*
 * Shows a lock over each permanent bonus that the player lacks, and passes clicks on to the UI
 * scripts. OnStart decides the locks once, and nothing else in this class updates them. The click
 * methods only raise events, with a number from 1 to 4 to choose the tooltip.
 */
using Engine;

/// <summary>The permanent bonuses in the character window. Unavailable ones are locked, and each has a tooltip.</summary>
public class PermenantBuffHandler : Component
{
    const int MountFunction = (int)GlobalDefine.FunctionType.Mount, TripodFunction = (int)GlobalDefine.FunctionType.NineTripod, AchievementFlag = 573;

    public SceneObject? LockMount, LockTripod, LockGirl, LockAchievement;

    public override void OnStart()
    {
        var hasTripods = PlayerPreferenceData.IsFunctionOpen(TripodFunction);
        LockMount.SetShown(!PlayerPreferenceData.IsFunctionOpen(MountFunction));
        LockTripod.SetShown(!hasTripods);
        // This bonus has no check of its own. It follows the tripod function.
        LockGirl.SetShown(!hasTripods);
        // Without a player, the lock keeps the state it already has.
        if (ClientCI.GetClientCI() is { } player) LockAchievement.SetShown(player.GetFlag(AchievementFlag) == 0);
    }

    public void OnMountTipClicked(SceneObject go) => ShowTip(1);
    public void OnNineTripodTipClicked(SceneObject go) => ShowTip(2);
    public void OnGirlTipClicked(SceneObject go) => ShowTip(3);
    public void OnAchievementTipClicked(SceneObject go) => ShowTip(4);
    public void OnEquipActiveTraitClick(SceneObject go) => ShowActiveTraits();

    static void ShowTip(int tip) => Scripts.RaiseUIEvent("TipsCollection", "ShowPlayerTips", tip);
    internal static void ShowActiveTraits() => Scripts.RaiseUIEvent("RefineAddManager", "ShowUI", 1, 1);
}
