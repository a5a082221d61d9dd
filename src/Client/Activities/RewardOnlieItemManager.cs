namespace Games.KRReward;

// Stand-in: online time earns nothing.
public class RewardOnlieItemManager
{
    public static float OnlineTimes;
    public static void Clear() { }
}
