/*
 * Moves units along their routes, either from UpdateTick or on a background thread that measures
 * real time. Both call Advance while holding gate, which protects the units, the planner and the
 * queue of ready paths. Move requests only set goals and flags on a Unit; the next Advance plans
 * the route, walks it and ends it. Chasers additionally follow their target and step around other
 * units. Routes that are ready are only queued here, so that callbacks run on the caller's thread.
 */
using System.Diagnostics;

namespace Pathfinding;

public sealed partial class PathFinderLibrary
{
    /// <summary>A chasing unit plans a new route once its target has moved this far from the end of the current one.</summary>
    const double ChaseSlack = 0.5;

    const int ThreadStepMilliseconds = 10;

    Thread? walker;
    /// <summary>
    /// Written by the caller's thread and read in the walker's loop without the lock, so it has to
    /// be volatile for the walker to see the change.
    /// </summary>
    volatile bool walkerStops;

    sealed class Unit
    {
        public double X, Z;
        public float Y, Yaw, Speed, Radius;
        public readonly List<(double X, double Z)> Route = [];
        /// <summary>
        /// The index of the route point the unit is heading for. Points before it have been passed,
        /// and the route is used up when it equals Route.Count.
        /// </summary>
        public int Next;
        public double GoalX, GoalZ;
        /// <summary>
        /// NeedsRoute requests planning and CheckRoute a test of the remaining route, both in the
        /// next Advance. ReportsRoute is set only by a move request, so later replanning of the
        /// same move is not reported again.
        /// </summary>
        public bool NeedsRoute, ReportsRoute, CheckRoute, HasFinished;
        public uint? Target;
        public float TargetRange;

        /// <summary>The side on which a chaser passes other units: 1 for left, -1 for right, 0 if none have been in the way yet.</summary>
        public int Side;

        public bool IsWalking => Next < Route.Count;

        public void HeadFor(double x, double z, uint? target = null, float range = 0)
        {
            (Target, TargetRange) = (target, range);
            (GoalX, GoalZ) = (x, z);
            Route.Clear();
            Next = 0;
            NeedsRoute = ReportsRoute = true;
            HasFinished = false;
        }

        /// <summary>
        /// Leaves HasFinished unchanged, because a stopped unit has not arrived. Finish is the
        /// variant that sets it.
        /// </summary>
        public void Stop()
        {
            Route.Clear();
            Next = 0;
            NeedsRoute = ReportsRoute = false;
            Target = null;
            Side = 0;
        }

        public void Finish()
        {
            Stop();
            HasFinished = true;
        }
    }

    /// <summary>
    /// Sets whether units move on a thread of their own, in real time. The client then calls <see cref="RaiseReadyPaths"/> instead of <see
    /// cref="UpdateTick"/>.
    /// </summary>
    public void SetUsePathFinderThread(bool on)
    {
        if (on == (walker != null))
            return;
        if (on)
        {
            walkerStops = false;
            walker = new Thread(WalkByClock) { IsBackground = true, Name = "Path finder" };
            walker.Start();
        }
        else
        {
            walkerStops = true;
            // Join waits for the walker's current step, which needs gate. Calling this method
            // while holding gate would therefore deadlock.
            walker!.Join();
            walker = null;
        }
    }

    void WalkByClock()
    {
        var last = Stopwatch.GetTimestamp();
        while (!walkerStops)
        {
            Thread.Sleep(ThreadStepMilliseconds);
            // The time is taken before waiting for the lock, so time spent waiting or advancing
            // counts towards the next step and units do not fall behind.
            var now = Stopwatch.GetTimestamp();
            lock (gate)
                Advance((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
        }
    }

    /// <summary>
    /// The caller must hold gate. Follow and Recheck come before Plan because both can request a
    /// route, which is then planned and walked in the same step. Nothing called in the loop may add
    /// or remove units, since that would break the enumeration.
    /// </summary>
    void Advance(float seconds)
    {
        if (planner == null)
            return;
        foreach ((var id, var unit) in units)
        {
            if (unit.Target != null)
                Follow(unit);
            if (unit.CheckRoute)
                Recheck(unit);
            if (unit.NeedsRoute)
                Plan(id, unit);
            if (!unit.IsWalking)
                continue;
            (var x, var z) = (unit.X, unit.Z);
            Walk(unit, seconds);
            if (unit.Target is { } target && units.TryGetValue(target, out var prey))
                MakeRoom(unit, prey, x, z);
        }
    }

    /// <summary>Moves a chaser around other units that are closer to the target so that chasers spread out instead of overlapping.</summary>
    void MakeRoom(Unit unit, Unit prey, double x, double z)
    {
        double far = Distance(x, z, prey.X, prey.Z), step = Distance(x, z, unit.X, unit.Z);
        double aheadX = (prey.X - x) / far, aheadZ = (prey.Z - z) / far;
        foreach (var other in units.Values)
        {
            // Only units that touch this one and were closer to the target than it was before its
            // step are in the way.
            if (other == unit || other == prey || Distance(other.X, other.Z, prey.X, prey.Z) >= far
                || Distance(other.X, other.Z, unit.X, unit.Z) >= other.Radius + unit.Radius)
                continue;
            // The sign of the cross product tells on which side the other unit is. When heading
            // along +z with the other unit at a larger x, Side becomes 1 and the chaser steps
            // towards smaller x, away from it.
            if (unit.Side == 0)
                unit.Side = aheadX * (other.Z - z) > aheadZ * (other.X - x) ? -1 : 1;
            // Replaces the step just walked with one of the same length from the old position, at
            // right angles to the target's direction. This leaves the route, so CheckRoute is set.
            // If the way is blocked, the forward step stands and the other side is tried next
            // time.
            double asideX = x - aheadZ * unit.Side * step, asideZ = z + aheadX * unit.Side * step;
            if (planner!.Grid.IsClear(x, z, asideX, asideZ))
                (unit.X, unit.Z, unit.CheckRoute) = (asideX, asideZ, true);
            else
                unit.Side = -unit.Side;
            return;
        }
    }

    void Follow(Unit unit)
    {
        if (!units.TryGetValue(unit.Target!.Value, out var target))
        {
            unit.Finish();
            return;
        }
        // With the goal at (10, 10), a target at (10.3, 10) keeps the route, while one at (10.6,
        // 10) causes a new plan. A chaser that has used up its route without getting in range also
        // plans again.
        if (Distance(unit.X, unit.Z, target.X, target.Z) <= unit.TargetRange)
            unit.Finish();
        else if (!unit.IsWalking || Distance(unit.GoalX, unit.GoalZ, target.X, target.Z) > ChaseSlack)
            (unit.GoalX, unit.GoalZ, unit.NeedsRoute) = (target.X, target.Z, true);
    }

    void Recheck(Unit unit)
    {
        unit.CheckRoute = false;
        (var x, var z) = (unit.X, unit.Z);
        // Tests the leg from the unit to its next point and then each later leg. One blocked leg
        // is enough to plan anew.
        for (var i = unit.Next; i < unit.Route.Count; i++)
        {
            (var nextX, var nextZ) = unit.Route[i];
            if (!planner!.Grid.IsClear(x, z, nextX, nextZ))
            {
                unit.NeedsRoute = true;
                return;
            }
            (x, z) = (nextX, nextZ);
        }
    }

    void Plan(uint id, Unit unit)
    {
        unit.NeedsRoute = false;
        unit.Next = 0;
        // Without a route the move ends as finished. Finish also clears ReportsRoute, so no ready
        // path is reported.
        if (!planner!.FindRoute(unit.X, unit.Z, unit.GoalX, unit.GoalZ, unit.Route))
        {
            unit.Finish();
            return;
        }
        if (unit.ReportsRoute)
            ready.Enqueue(id);
        unit.ReportsRoute = false;
    }

    static void Walk(Unit unit, float seconds)
    {
        // The distance left to walk in this step, which can span several points. At speed 5 for
        // 0.1 seconds it is 0.5; a point 0.3 away is reached and 0.2 goes into the next leg.
        double left = unit.Speed * seconds;
        while (unit.IsWalking)
        {
            (var x, var z) = unit.Route[unit.Next];
            double dx = x - unit.X, dz = z - unit.Z, distance = Math.Sqrt(dx * dx + dz * dz);
            // On a point of zero distance, Atan2 would return 0 and turn the unit towards +z, so
            // the old yaw is kept.
            if (distance > 0)
                unit.Yaw = (float)Math.Atan2(dx, dz);
            if (distance > left)
            {
                unit.X += dx / distance * left;
                unit.Z += dz / distance * left;
                return;
            }
            left -= distance;
            (unit.X, unit.Z) = (x, z);
            unit.Next++;
        }
        // A chaser at the end of its route is not finished yet. Follow decides that by its
        // distance to the target.
        if (unit.Target == null)
            unit.Finish();
    }

    static double Distance(double x0, double z0, double x1, double z1) =>
        Math.Sqrt((x1 - x0) * (x1 - x0) + (z1 - z0) * (z1 - z0));
}
