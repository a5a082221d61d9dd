namespace Engine;

/// <summary>Moves <see cref="AnimatedObject"/>, which can be a camera, along the path on the same object as this component.</summary>
public sealed class CameraPathAnimator : Component
{
    CameraPath? path;
    float time;

    /// <summary>The function that returns the height of the ground at a position. Set by the game.</summary>
    public static Func<Vector3, float>? GroundHeight { get; set; }

    public Transform? AnimatedObject { get; set; }
    /// <summary>Whether to apply the rotation and the field of view of the points.</summary>
    public bool IsCamera { get; set; } = true;
    /// <summary>Whether to keep the object on the ground.</summary>
    public bool fixedHeight;
    /// <summary>Whether to look in the direction of movement.</summary>
    public bool followpath;
    public bool PlayOnStart { get; set; }
    /// <summary>The duration of the whole path in seconds.</summary>
    public float TotalTime { get; set; } = 10f;
    public bool Playing { get; private set; }
    public event Action? Finished;

    /// <summary>Plays from the beginning, or from where it was paused.</summary>
    public void Play()
    {
        FindPath();
        if (path != null) path.Measure();
        if (time >= TotalTime) time = 0f;
        Playing = true;
        Place();
    }

    public void Pause() => Playing = false;

    public void Stop()
    {
        Playing = false;
        time = 0f;
    }

    public void Seek(float seconds)
    {
        time = Maths.Clamp(seconds, 0f, TotalTime);
        Place();
    }

    public override void OnStart()
    {
        if (PlayOnStart) Play();
    }

    public override void OnFrame()
    {
        if (!Playing) return;
        time += Clock.Delta;
        if (time >= TotalTime)
        {
            time = TotalTime;
            Playing = false;
        }
        Place();
        if (!Playing) Finished?.Invoke();
    }

    void FindPath()
    {
        if (path == null) path = Get<CameraPath>();
    }

    void Place()
    {
        FindPath();
        if (path == null || AnimatedObject == null) return;
        var (position, rotation, direction, view) = path.At(TotalTime > 0f ? time / TotalTime : 1f);
        if (fixedHeight && GroundHeight is { } height) position.y = height(position);
        AnimatedObject.Position = position;
        if (followpath)
        {
            if (fixedHeight) direction.y = 0f;
            if (direction != default) AnimatedObject.Rotation = Quaternion.Look(direction);
        }
        else if (IsCamera)
        {
            AnimatedObject.Rotation = rotation;
        }
        var camera = IsCamera && view > 0f ? AnimatedObject.Get<Camera>() : null;
        if (camera != null) camera.FieldOfView = view;
    }
}
