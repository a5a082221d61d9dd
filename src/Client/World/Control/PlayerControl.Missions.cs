using Engine;
using GCGame.Table;
using Scripting;

// Missions in which the player has to explore a place.
public partial class PlayerControl
{
    const int LookAround = 5, LookForThing = 6, UnderWay = 1, Complete = 2, ChecksEvery = 20, NoFigure = -1;

    public List<int> m_MissonIDList = [];
    int count;

    /// <summary>Reports explored places to the server. Called every frame, but only runs on every 20th call.</summary>
    public void UpdateMission()
    {
        if (++count < ChecksEvery || clientCha == null) return;
        count = 0;
        m_MissonIDList.Clear();
        if (Ask("MissionManager", "GetAllMissionID") is ScriptTable missions)
        {
            for (var i = 1; i <= missions.Length; i++) m_MissonIDList.Add(Convert.ToInt32(missions[i]));
            missions.Dispose();
        }
        foreach (var id in m_MissonIDList)
        {
            if (TableManager.GetMissionDictionaryByID(id, 0) is not { } mission) return;
            var found = IsThere(mission) && Convert.ToInt32(Ask("MissionManager", "GetMissionState", id) ?? 0) == (mission.MissionType == LookAround ? UnderWay : Complete);
            if (found) Report(id, mission.MissionType);
            // Remove the object once the player has found it. If the player has died, remove the objects of all missions.
            if ((found && mission.MissionType == LookForThing || clientCha.isDie)
                && Ask("MissionManger", "GetClientObjIDCurOwnMission", mission.Id) is { } thing) ObjManager.Instance.RemoveObj(Convert.ToInt32(thing), 0f);
        }
    }

    bool IsThere(Tab_MissionDictionary mission)
    {
        if (mission.MissionType is not (LookAround or LookForThing) || mission.ExploreSceneID != GameManager.gameManager.RunningScene) return false;
        return GlobalFunction.GetDistance2D(clientCha.transCached.Position, new Vector3(mission.ExploreX, 0f, mission.ExploreZ)) <= mission.EXploreRadius;
    }

    static void Report(int mission, int type)
    {
        var message = CG_Misssion_Update.Take();
        message.SetMissionID((uint)mission);
        message.SetWID(NoFigure);
        message.SetType((uint)type);
        message.SendPacket();
    }

    static object? Ask(string module, string function, params object?[] arguments) =>
        Scripts.CallModule(module, function, arguments) is [var answer, ..] ? answer : null;
}
