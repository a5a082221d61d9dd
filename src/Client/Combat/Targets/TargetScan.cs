using Engine;
using static GlobalDefine;

public class ScanedTarget
{
    public ClientCha targetCha = null!;

    /// <summary>The squared distance from the centre of the area, including the height.</summary>
    public float sqrDistance;
}

/// <summary>Finds the characters in an area that match a filter, and sorts them by distance.</summary>
public class TargetScan(IFilter filter, IScaner scaner, ClientCha srcObj)
{
    /// <summary>Characters further away than this multiple of the area's size are skipped without an exact check.</summary>
    const float Margin = 3f;

    // Shared by all scans and set up before each use.
    static readonly Rect_Scaner rectScaner = new(Vector3.Zero, 0f, 0f, 0f);
    static readonly Circle_Scaner circleScaner = new(Vector3.Zero, 0f, 0f);
    static readonly Comparison<ScanedTarget?> __compareFun = static (a, b) => a!.sqrDistance.CompareTo(b!.sqrDistance);

    public IFilter? filter = filter;
    public IScaner? scaner = scaner;

    /// <summary>The character that the filter compares others with.</summary>
    public ClientCha? srcObj = srcObj;

    /// <summary>The results. Elements from <see cref="scanedTargetLength"/> onwards are null.</summary>
    public ScanedTarget?[] scanedTarget = new ScanedTarget?[MAX_TARGET_NUM];
    public int scanedTargetLength;
    public ScanedTarget? closestTarget;

    /// <summary>The result objects, which are reused by each scan.</summary>
    readonly ScanedTarget?[] own = new ScanedTarget?[MAX_TARGET_NUM];

    public void ResetTargetScan(IFilter filter, IScaner scaner, ClientCha srcObj)
    {
        (this.filter, this.scaner, this.srcObj) = (filter, scaner, srcObj);
        Clear();
    }

    void Clear()
    {
        Array.Clear(scanedTarget);
        (scanedTargetLength, closestTarget) = (0, null);
    }

    /// <summary>Runs the scan. Returns true even if nothing was found. Stops when the maximum number of results is reached.</summary>
    public virtual bool ScanTarget()
    {
        if (filter is null || scaner is null) return false;
        Clear();
        var centre = scaner.scanCenter;
        var farthest = scaner.GetMaxLength() * Margin;
        foreach (var thing in ObjManager.Instance.allClientChaIdInScene.Values)
        {
            if (thing is not ClientCha cha || cha == null) continue;
            var place = cha.transCached.Position;
            if (GlobalFunction.GetDistance2DSqr(place, centre) > farthest * farthest || !filter.Filt(cha, srcObj) || !scaner.Scan(cha)) continue;
            var found = own[scanedTargetLength] ??= new ScanedTarget();
            (found.targetCha, found.sqrDistance) = (cha, (place - centre).LengthSquared);
            scanedTarget[scanedTargetLength] = found;
            if (++scanedTargetLength == MAX_TARGET_NUM) break;
        }
        scanedTarget.AsSpan(0, scanedTargetLength).Sort(__compareFun);
        closestTarget = scanedTarget[0];
        return true;
    }

    /// <summary>Returns the nearest enemy in a circle or rectangle around a character, or null. Sectors are not supported.</summary>
    /// <param name="range">The radius of the circle, or the width and length of the rectangle.</param>
    /// <param name="excludeCha">A character to ignore, or null.</param>
    /// <param name="world">Not used. Rectangles are always aligned with the axes of the world.</param>
    public static ClientCha? FindEnemy(ClientCha sourceCha, Vector2 range, ClientCha? excludeCha, TargetScanType targetScanType, bool world)
    {
        if (ScanRound(Enemy_Filter.Instance, sourceCha, range, targetScanType) is not { } scan) return null;
        for (var i = 0; i < scan.scanedTargetLength; i++)
            if (scan.scanedTarget[i]!.targetCha is var cha && (excludeCha == null || cha != excludeCha)) return cha;
        return null;
    }

    /// <summary>Returns the other players nearby, nearest first. Returns null if there are none, or an empty list if only the excluded one is nearby.</summary>
    public static List<ClientCha>? FindNearPlayers(ClientCha sourceCha, Vector2 range, ClientCha? excludeCha, TargetScanType targetScanType, bool world)
    {
        if (ScanRound(OtherPlayer_Filter.Instance, sourceCha, range, targetScanType) is not { scanedTargetLength: > 0 } scan) return null;
        var players = new List<ClientCha>(scan.scanedTargetLength);
        for (var i = 0; i < scan.scanedTargetLength; i++)
            if (scan.scanedTarget[i]!.targetCha is var cha && (excludeCha == null || cha != excludeCha)) players.Add(cha);
        return players;
    }

    static TargetScan? ScanRound(IFilter filter, ClientCha source, Vector2 range, TargetScanType type)
    {
        IScaner shape;
        switch (type)
        {
            case TargetScanType.SCANTYPE_CIRCLE:
                (circleScaner.circleRadius, circleScaner.circleMinRadius) = (range.x, 0f);
                shape = circleScaner;
                break;
            case TargetScanType.SCANTYPE_RECT:
                (rectScaner.rectWidth, rectScaner.rectLength, rectScaner.rectForwardAngle) = (range.x, range.y, 0f);
                shape = rectScaner;
                break;
            default: return null;
        }
        shape.scanCenter = source.transCached.Position;
        var scan = new TargetScan(filter, shape, source);
        scan.ScanTarget();
        return scan;
    }

    public static ClientCha? FindNearestEnemy(ClientCha sourceCha, float findRadius)
    {
        ClientCha? nearest = null;
        var best = findRadius * findRadius;
        foreach (var thing in ObjManager.Instance.allClientChaIdInScene.Values)
        {
            if (thing is not ClientCha cha || cha == null) continue;
            var distance = GlobalFunction.GetDistance2DSqr(cha.transCached.Position, sourceCha.transCached.Position);
            if (distance > best || nearest != null && distance == best || !Enemy_Filter.Instance.Filt(cha, sourceCha)) continue;
            (nearest, best) = (cha, distance);
        }
        return nearest;
    }

    /// <summary>Returns the objects of a type around a position, nearest first.</summary>
    public static List<T> FindObj<T>(Vector3 centerPosition, float findRadius, ObjType objType) where T : ObjWLP
    {
        var found = new List<T>();
        using var things = ObjManager.Instance.GetEnumeratorByType(objType);
        while (things.MoveNext())
            if (things.Current.Value is T thing && thing != null && Distance(thing) <= findRadius * findRadius) found.Add(thing);
        found.Sort((a, b) => Distance(a).CompareTo(Distance(b)));
        return found;

        float Distance(T thing) => GlobalFunction.GetDistance2DSqr(thing.cachedTransform.Position, centerPosition);
    }
}
