// Stand-in: there are no achievements.
public class AchievementDataManager
{
    public static AchievementDataManager? Instance { get; set; }
}
