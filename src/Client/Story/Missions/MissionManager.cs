namespace Games.Mission;

// Stand-in: the mission book is empty.
public class MissionManager : Singleton<MissionManager>
{
    public static bool IsClientMission(int missionId) => false;
    public int[] GetAllMissionID() => [];
}
