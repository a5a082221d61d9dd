namespace Pathfinding;

/// <summary>
/// Finds the shortest route through a <see cref="RouteMesh"/>. Each step of the search looks from a bend through an opening into the next rectangle.
/// This covers large areas in one step, and the result needs no smoothing.
/// </summary>
sealed class RouteSearch(RouteMesh mesh)
{
    const double Tolerance = 1e-7;
    const int None = -1;
    const int Untried = -2;

    readonly record struct Point(double X, double Z)
    {
        public static Point operator -(Point a, Point b) => new(a.X - b.X, a.Z - b.Z);
        public double Length => Math.Sqrt(X * X + Z * Z);

        /// <summary>Returns a positive value if <paramref name="other"/> points to the left of this direction.</summary>
        public double Cross(Point other) => X * other.Z - Z * other.X;
    }

    /// <summary>One end of an opening. Column and row are set only for lattice points, because routes can bend only there.</summary>
    readonly record struct End(Point At, int Column = -1, int Row = -1);

    /// <summary>A point where the route bends. The route up to this point is final.</summary>
    readonly record struct Bend(Point At, double Travelled, int Previous, int Key);

    /// <summary>The part of an opening that is visible from a bend. Left and right are as seen when walking through it.</summary>
    readonly record struct View(int Bend, End Left, End Right, int Area, int From);

    readonly List<Bend> bends = [];
    readonly List<View> views = [];
    readonly PriorityQueue<int, double> open = new();

    /// <summary>The index of the bend at each lattice point plus one, or 0 if no route has reached the point.</summary>
    readonly int[] bendAt = new int[mesh.PointCount];
    Point target;

    /// <summary>Adds the bends and the target to the route, but not the start. Both points must be inside the given areas.</summary>
    public bool Find(double x0, double z0, int startArea, double x1, double z1, int targetArea, List<(double X, double Z)> route)
    {
        if (mesh.RegionOf(startArea) != mesh.RegionOf(targetArea))
            return false;

        target = new Point(x1, z1);
        if (startArea == targetArea)
        {
            route.Add((x1, z1));
            return true;
        }

        Clear();
        bends.Add(new Bend(new Point(x0, z0), 0, -1, -1));
        foreach (var portal in mesh.PortalsOf(startArea))
        {
            (var left, var right) = Ends(startArea, portal);
            Consider(0, left, right, portal.To, startArea);
        }

        while (open.TryDequeue(out var next, out _))
        {
            var view = views[next];
            var key = bends[view.Bend].Key;
            if (key >= 0 && bendAt[key] - 1 != view.Bend)
                continue; // A shorter route to this corner has been found since.
            if (view.Area == targetArea)
            {
                WriteRoute(view, route);
                return true;
            }
            Expand(view);
        }
        return false;
    }

    void Clear()
    {
        foreach (var bend in bends)
        {
            if (bend.Key >= 0)
                bendAt[bend.Key] = 0;
        }
        bends.Clear();
        views.Clear();
        open.Clear();
    }

    void Expand(in View view)
    {
        var eye = bends[view.Bend].At;
        Point leftRay = view.Left.At - eye, rightRay = view.Right.At - eye;
        int leftBend = Untried, rightBend = Untried;

        foreach (var portal in mesh.PortalsOf(view.Area))
        {
            if (portal.To == view.From)
                continue;

            (var left, var right) = Ends(view.Area, portal);

            // Skip openings that are on one line with the bend and the current view. A shortest route along a wall does not cross the wall's line
            // there.
            if (IsOnLine(view, eye) && IsOnLine(view, left.At) && IsOnLine(view, right.At))
                continue;

            // Ground to the left of the view can only be reached around its left end. The same applies on the right.
            double near = leftRay.Cross(left.At - eye), far = leftRay.Cross(right.At - eye);
            if (Math.Max(near, far) > Tolerance)
            {
                var whole = Math.Min(near, far) > -Tolerance;
                var cut = whole ? right : Cut(left, right, near, far);
                if (leftBend == Untried)
                    leftBend = TryBend(view.Bend, view.Left, 1);
                Consider(leftBend, left, cut, portal.To, view.Area);
                if (whole)
                    continue;
                left = cut;
            }

            near = rightRay.Cross(left.At - eye);
            far = rightRay.Cross(right.At - eye);
            if (Math.Min(near, far) < -Tolerance)
            {
                var whole = Math.Max(near, far) < Tolerance;
                var cut = whole ? left : Cut(left, right, near, far);
                if (rightBend == Untried)
                    rightBend = TryBend(view.Bend, view.Right, -1);
                Consider(rightBend, cut, right, portal.To, view.Area);
                if (whole)
                    continue;
                right = cut;
            }
            Consider(view.Bend, left, right, portal.To, view.Area);
        }
    }

    (End Left, End Right) Ends(int areaIndex, in RouteMesh.Portal portal)
    {
        var area = mesh[areaIndex];
        return portal.Side switch
        {
            RouteMesh.Side.Up => (At(portal.From, area.Top), At(portal.Until, area.Top)),
            RouteMesh.Side.Down => (At(portal.Until, area.Bottom), At(portal.From, area.Bottom)),
            RouteMesh.Side.Right => (At(area.Right, portal.Until), At(area.Right, portal.From)),
            _ => (At(area.Left, portal.From), At(area.Left, portal.Until))
        };
    }

    static End At(int column, int row) =>
        new(new Point(RouteMesh.Position(column), RouteMesh.Position(row)), column, row);

    static bool IsOnLine(in View view, Point point) =>
        view.Left.At.Z == view.Right.At.Z ? point.Z == view.Left.At.Z : point.X == view.Left.At.X;

    /// <summary>
    /// Returns the point where a ray crosses an opening. If that is very close to one end, returns the end itself, because it may be a corner.
    /// </summary>
    static End Cut(in End left, in End right, double leftAway, double rightAway)
    {
        var share = leftAway / (leftAway - rightAway);
        var span = right.At - left.At;
        var length = span.Length;
        if (share * length < 1e-6)
            return left;
        if ((1 - share) * length < 1e-6)
            return right;
        return new End(new Point(left.At.X + span.X * share, left.At.Z + span.Z * share));
    }

    /// <summary>Returns the bend at one end of a view, or <see cref="None"/> if a shortest route cannot bend there.</summary>
    int TryBend(int from, in End end, int turn)
    {
        if (end.Column < 0 || !mesh.IsCorner(end.Column, end.Row, out var blockedX, out var blockedZ))
            return None;

        var previous = bends[from];
        var way = end.At - previous.At;
        var runsIntoBlock = way.X * blockedX > Tolerance && way.Z * blockedZ > Tolerance;
        if (runsIntoBlock || way.Cross(new Point(blockedX, blockedZ)) * turn <= 0)
            return None;

        // If several routes to a corner are equally short, keep only the first.
        var key = mesh.PointKey(end.Column, end.Row);
        var travelled = previous.Travelled + way.Length;
        var known = bendAt[key] - 1;
        if (known >= 0 && travelled > bends[known].Travelled - Tolerance)
            return bends[known].Previous == from ? known : None;

        bends.Add(new Bend(end.At, travelled, from, key));
        bendAt[key] = bends.Count;
        return bends.Count - 1;
    }

    void Consider(int bend, in End left, in End right, int area, int from)
    {
        if (bend == None || left.At == right.At)
            return;

        var eye = bends[bend];
        var through = Through(eye.At, left.At, right.At, out var goal);
        var estimate = eye.Travelled + (through - eye.At).Length + (goal - through).Length;
        views.Add(new View(bend, left, right, area, from));
        open.Enqueue(views.Count - 1, estimate);
    }

    /// <summary>
    /// Returns the point in an opening that is on the shortest path from the eye to the target. If both are on the same side, the target is mirrored
    /// to the other side. The mirrored path has the same length, so the estimate never exceeds the length of a real route through the opening.
    /// </summary>
    Point Through(Point eye, Point left, Point right, out Point goal)
    {
        var level = left.Z == right.Z;
        var line = level ? left.Z : left.X;
        double eyeAway = (level ? eye.Z : eye.X) - line, goalAway = (level ? target.Z : target.X) - line;
        goal = target;
        if (eyeAway * goalAway > 0)
        {
            goal = level ? target with { Z = line - goalAway } : target with { X = line - goalAway };
            goalAway = -goalAway;
        }

        var span = Math.Abs(eyeAway) + Math.Abs(goalAway);
        double eyeAlong = level ? eye.X : eye.Z, goalAlong = level ? goal.X : goal.Z;
        var along = span > 0 ? eyeAlong + (goalAlong - eyeAlong) * Math.Abs(eyeAway) / span : eyeAlong;
        double a = level ? left.X : left.Z, b = level ? right.X : right.Z;
        along = Math.Clamp(along, Math.Min(a, b), Math.Max(a, b));
        return level ? new Point(along, line) : new Point(line, along);
    }

    void WriteRoute(in View last, List<(double X, double Z)> route)
    {
        var start = route.Count;
        route.Add((target.X, target.Z));

        var eye = bends[last.Bend].At;
        var through = Through(eye, last.Left.At, last.Right.At, out _);
        if (Math.Abs((target - eye).Cross(through - eye)) > 1e-5)
            route.Add((through.X, through.Z));
        for (var i = last.Bend; i > 0; i = bends[i].Previous)
            route.Add((bends[i].At.X, bends[i].At.Z));
        route.Reverse(start, route.Count - start);
    }
}
