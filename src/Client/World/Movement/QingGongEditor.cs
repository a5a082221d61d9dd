/*
 * Flies its object along a ballistic arc between scene points and draws the arc as a preview.
 * Begin picks the two points and sets time and speed, then OnFrame moves the object until it drops
 * below y = 0. FirstSpeed, which uses the same formula as the real leap, serves both the flight
 * and DrawWay.
 */
using Engine;

/// <summary>A tool for creating leap points. It moves its object between random positions and draws the path.</summary>
public class QingGongEditor : Component
{
    const string Targets = "Monster";
    const float ButtonWidth = 120f, ButtonHeight = 30f, DefaultSpeed = 10f, PointEvery = 0.03f;

    public float g = -9.8f, time = 3f, height, maxLength = 500f;
    public Vector3 addSpeed;
    public Transform? pointA, pointB;
    public bool bFinishReset = true;

    bool isFlying;
    float elapsed;
    Vector3 initPos, speed, fall;

    public override void OnStart()
    {
        if (pointA != null) initPos = pointA.Position;
    }

    /// <summary>Starts a flight from the last destination to a random object below "Monster".</summary>
    public void Begin()
    {
        if (!SceneObject.Find(Targets).Lives(out var places) || places.Transform.ChildCount == 0) return;
        pointA = pointB != null ? pointB : pointA;
        pointB = places.Transform.Child(Dice.Range(0, places.Transform.ChildCount));
        // On a first call without pointA this returns, but pointB is kept and becomes the start of
        // the next call.
        if (pointA == null) return;
        // A height of 4.9 with g = -9.8 gives 1 second. Without a height, 30 units take 3 seconds.
        // If g is positive, the root is NaN and the next line returns.
        time = height > 0f ? MathF.Sqrt(-2f * height / g) : Vector3.Distance(pointA.Position, pointB.Position) / DefaultSpeed;
        if (!float.IsFinite(time) || time <= 0f) return;
        // Moves the start point itself to the object, so a call in mid-flight continues from there
        // without a jump.
        if (isFlying) pointA.Position = Transform.Position;
        Transform.Position = pointA.Position;
        (speed, fall, elapsed, isFlying) = (FirstSpeed(), Vector3.Zero, 0f, true);
    }

    /// <summary>
    /// Needs pointB, and starts from the object's current position, so Begin must move the object
    /// before calling this.
    /// </summary>
    Vector3 FirstSpeed() => QingGongControl.FirstSpeed(pointB!.Position - Transform.Position, time, g) + (height > 0f ? addSpeed : Vector3.Zero);

    public override void OnFrame()
    {
        if (pointA != null && pointB != null) DrawWay();
        if (!isFlying) return;
        elapsed += Clock.Delta;
        fall.y = g * elapsed;
        Transform.Position += speed * Clock.Delta;
        Transform.Position += fall * Clock.Delta;
        if (ObjManager.Instance.PlayerCha.Lives(out var player)) player.SetChaRotation(Quaternion.Look(speed), false, false);
        if (Transform.Position.y >= 0f) return;
        isFlying = false;
        if (bFinishReset && pointA != null) Transform.Position = pointA.Position;
    }

    public override void OnDevPage()
    {
        Gui.BeginArea(new Rect((Gui.ScreenSize.Width - ButtonWidth) / 2f, 0f, ButtonWidth, 2f * ButtonHeight));
        if (Gui.Button("Jump", ButtonWidth, ButtonHeight) && pointB != null && ObjManager.Instance.PlayerCha.Lives(out var player))
            player.BeginQingGong(0, 0, 0, pointB.Position, height, time, g, addSpeed);
        if (Gui.Button("Restart", ButtonWidth, ButtonHeight) && pointA != null)
        {
            pointA.Position = Transform.Position = initPos;
            isFlying = false;
        }
        Gui.EndArea();
    }

    void DrawWay()
    {
        Vector3 from = Transform.Position, pace = FirstSpeed(), before = from;
        if (!float.IsFinite(pace.Length)) return;
        var drawn = 0f;
        // The time limit also ends the loop when the segments are too short to reach maxLength: a
        // time of 3 stops it at 30 seconds.
        for (var t = PointEvery; drawn < maxLength && t < MathF.Max(time, PointEvery) * 10f; t += PointEvery)
        {
            var at = from + pace * t + new Vector3(0f, g * t * t / 2f, 0f);
            Draw.Line(before, at, Colour.Green);
            drawn += Vector3.Distance(before, at);
            before = at;
        }
    }
}
