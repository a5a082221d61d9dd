using System.Collections;
using Engine;

// Long runs are reported to the server in sections, each shortly before the player reaches it.
public partial class ClientCI
{
    /// <summary>The length of a section in units.</summary>
    public const int sendFindPathDistance = 25;

    /// <summary>Whether the path being calculated is a section of a longer one, so it must not be divided again.</summary>
    public static bool bFindPathClientOnly;

    readonly float[] mainPlayerPath = new float[200];
    readonly List<Vector3> mainPlayerPointList = [], waypointsList = [];
    int targetPointIndex = -1;
    bool bBeginLongPath;

    public bool IsFollowingLongPath() => bBeginLongPath;
    public Vector3[] GetMainPlayerPathPoint() => [.. mainPlayerPointList];
    internal IReadOnlyList<Vector3> SectionPoints => waypointsList;

    /// <summary>Divides the player's path into sections and starts following it. Called when the path finder has calculated a path.</summary>
    public IEnumerator WaitPathToSendMove()
    {
        yield return Wait.FrameEnd;
        var player = ObjManager.Instance.PlayerCha;
        if (player == null) yield break;
        mainPlayerPointList.Clear();
        Array.Clear(mainPlayerPath);
        Navigation.GetCurrentPath((uint)player.objID, mainPlayerPath, mainPlayerPath.Length);
        if (ReferenceEquals(clientCha, player))
        {
            for (var i = 0; i + 1 < mainPlayerPath.Length && mainPlayerPath[i] != 0f; i += 2)
                mainPlayerPointList.Add(new Vector3(mainPlayerPath[i], PathFinder.GetHeight(mainPlayerPath[i], mainPlayerPath[i + 1]), mainPlayerPath[i + 1]));
            mainPlayerPointList.Add(player.transCached.Position);
        }
        if (mainPlayerPointList.Count == 0) yield break;
        MakePathSection(mainPlayerPointList);
        bBeginLongPath = true;
        UpdateFollowingLongPath();
    }

    /// <summary>Divides a path into sections of equal length. The given points lead from the destination back to the player.</summary>
    internal void MakePathSection(List<Vector3> points)
    {
        if (points.Count > 1) targetPointIndex = 0;
        waypointsList.Clear();
        var from = points.Count > 0 ? Flat(points[^1]) : Vector3.Zero;
        waypointsList.Add(from);
        var covered = 0f;
        for (var i = points.Count - 2; i >= 0; i--)
        {
            var to = Flat(points[i]);
            for (var length = Vector3.Distance(from, to); covered + length >= sendFindPathDistance; length = Vector3.Distance(from, to))
            {
                from += (to - from).Normalised * (sendFindPathDistance - covered);
                covered = 0f;
                waypointsList.Add(from);
            }
            covered += Vector3.Distance(from, to);
            from = to;
        }
        if (points.Count > 1) waypointsList.Add(points[0]);
    }

    static Vector3 Flat(Vector3 point) => new(point.x, 0f, point.z);

    void UpdateFollowingLongPath()
    {
        if (!bBeginLongPath || (uint)targetPointIndex >= (uint)waypointsList.Count || !clientCha.Lives(out var cha)) return;
        if (GlobalFunction.GetDistance2D(cha.transCached.Position, waypointsList[targetPointIndex]) >= GameManager.gameManager.LongPathPreSendLong) return;
        if (++targetPointIndex < waypointsList.Count) cha.PathFinderIns.FindPathForLongPath(waypointsList[targetPointIndex]);
        else targetPointIndex = -1;
    }

    public void OnLongPathEnd()
    {
        bBeginLongPath = bFindPathClientOnly = false;
        targetPointIndex = -1;
        mainPlayerPointList.Clear();
    }

    /// <summary>Starts the current run again, because the server ended it when the connection was restored.</summary>
    void RestartRun()
    {
        if (!clientCha.Lives(out var cha) || cha.PathFinderIns is not { } path) return;
        if (path.GetMoveStatus() != PathFinder.MoveStatus.SeekPathStatus || path.TargetPosition == Vector3.Zero) return;
        // During a long run, the path finder's destination is only the end of the current section.
        var destination = (uint)targetPointIndex < (uint)waypointsList.Count ? waypointsList[^1] : path.TargetPosition;
        path.ClearMoveStatus();
        cha.RunTo(destination);
    }

    /// <summary>Keeps the path finder's unit at the player's position, unless the player is following the unit.</summary>
    public void UpdateUnitPosision()
    {
        if (!clientCha.Lives(out var cha) || cha.PathFinderIns is not { } path) return;
        if (!path.IsAutoPath() && !cha.isDie)
        {
            var at = cha.transCached.Position;
            Navigation.SetUnitPosition((uint)cha.objID, at.x, at.y, at.z, cha.transCached.Euler.y * Maths.DegToRad);
        }
        UpdateFollowingLongPath();
    }
}
