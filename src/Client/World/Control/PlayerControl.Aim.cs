using Engine;
using static GlobalDefine;

// Selects the direction and the target of skills.
public partial class PlayerControl
{
    public Sector_Scaner scanerSector = new(Vector3.Zero, USESKILL_SCAN_DISTANCE, TARGET_SCAN_ANGLE, 0f);
    public Circle_Scaner scanerCircle = new(Vector3.Zero, USESKILL_SCAN_DISTANCE, 0f);
    public IFilter filter = Enemy_Filter.Instance;
    public TargetScan scanSector = null!, scanCircle = null!;

    void PrepareScans()
    {
        scanSector = new TargetScan(filter, scanerSector, clientCha);
        scanCircle = new TargetScan(filter, scanerCircle, clientCha);
    }

    /// <summary>
    /// Returns the direction for a skill, and selects a new target if necessary. With <paramref name="scanTarget"/>, the skill is aimed at an enemy
    /// if there is one. Otherwise, it goes in the direction in which the player is steering, or straight ahead.
    /// </summary>
    public Vector3 GetUseSkillDirection(int methodGroupID, bool scanTarget)
    {
        var direction = GetPlayerMoveDirection();
        if (direction == Vector3.Zero)
        {
            if (scanTarget && clientCha.GetTargetCha().Lives(out var near) && filter.Filt(near, clientCha)
                && WayTo(near) is { LengthSquared: < RETARGET_SCAN_DISTANCE * RETARGET_SCAN_DISTANCE } way) return way;
            direction = GlobalFunction.IgnoreXZRotation(clientCha.chaRotation) * Vector3.Forward;
        }
        if (!scanTarget || !clientCha.CanUseSkill(methodGroupID, false)) return direction;
        if (FindTarget(direction) is { } found) clientCha.SendTargetChaID(found);
        return clientCha.GetTargetCha().Lives(out var target) && ClientCha.IsEnemy(clientCha, target) ? WayTo(target) : direction;
    }

    Vector3 WayTo(ClientCha target) => target.transCached.Position - clientCha.transCached.Position;

    /// <summary>
    /// Returns the ID of the current target if it is in front of the player, otherwise that of the nearest enemy in front, otherwise that of the
    /// nearest one in any direction.
    /// </summary>
    int? FindTarget(Vector3 direction)
    {
        scanerSector.scanCenter = scanerCircle.scanCenter = clientCha.transCached.Position;
        scanerSector.sectorForwardAngle = Quaternion.Look(direction).Euler.y;
        if (!scanSector.ScanTarget() || scanSector.closestTarget is not { } nearest)
            return scanCircle.ScanTarget() ? scanCircle.closestTarget?.targetCha.objID : null;
        var present = clientCha.GetTargetChaID();
        for (var i = 0; i < scanSector.scanedTargetLength; i++)
            if (scanSector.scanedTarget[i]!.targetCha.objID == present) return present;
        return nearest.targetCha.objID;
    }
}
