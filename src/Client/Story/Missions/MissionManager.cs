namespace Games.Mission;

// Stand-in: the mission book is empty.
public class MissionManager
{
    public static bool IsClientMission(int missionId) => false;
}
