using Engine;
using static GlobalDefine;

// Stand-in: scans find nobody.
public class TargetScan(IFilter filter, IScaner scaner, ClientCha srcObj)
{
    public IFilter filter = filter;
    public IScaner scaner = scaner;
    public ClientCha srcObj = srcObj;
    public ScanedTarget? closestTarget;
    public ScanedTarget?[] scanedTarget = new ScanedTarget?[50];
    public int scanedTargetLength;
    public virtual bool ScanTarget() => false;

    /// <summary>Null when nobody is near.</summary>
    public static List<ClientCha>? FindNearPlayers(ClientCha sourceCha, Vector2 range, ClientCha excludeCha, TargetScanType targetScanType, bool world) => null;
}

public record ScanedTarget(ClientCha targetCha, float sqrDistance);

public abstract class IScaner(Vector3 center)
{
    public Vector3 scanCenter = center;
}

public class Circle_Scaner(Vector3 center, float radius, float minRadius) : IScaner(center)
{
    public float circleRadius = radius, circleMinRadius = minRadius;
}

public class Sector_Scaner(Vector3 center, float radius, float angle, float forwardAngle) : IScaner(center)
{
    public float sectorRadius = radius, sectorAngle = angle, sectorForwardAngle = forwardAngle;
}

public interface IFilter
{
    bool Filt(ClientCha? target, ClientCha? src);
}

public class Enemy_Filter : Singleton<Enemy_Filter>, IFilter
{
    public bool Filt(ClientCha? target, ClientCha? src) =>
        target != null && src != null && target != src && target.IsCanSelect() && !target.isDie
        && !target.IsEnbleFlag(RoleFlagType.INSAFEPLACE) && !src.IsEnbleFlag(RoleFlagType.INSAFEPLACE) && ClientCha.IsEnemy(src, target);
}
