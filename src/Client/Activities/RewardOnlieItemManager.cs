/*
 * Keeps a static online time, registers its reset to zero with GameStatics, and reports no waiting
 * reward.
 */
namespace Games.KRReward;

// Stand-in: online time earns nothing.
public class RewardOnlieItemManager
{
    public static float OnlineTimes;
    static RewardOnlieItemManager() => GameStatics.EndWithGame(static () => OnlineTimes = 0f);
    public static void Clear() { }
    public static bool IsAnyRewardWaiting => false;
}
