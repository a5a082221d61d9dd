/*
 * Draws the camera image through a shader whose darkness is timeCounter divided by _TransTime.
 * OnFrame lets one of three methods move timeCounter, according to the type, and passes the share
 * on to the material; OnImage then applies it. When a run without loop ends, the state is reset
 * and the component disables itself, so enabling it again starts a new run. The material is static
 * and shared by all instances.
 */
using Engine;

/// <summary>Darkens the image of its camera, either steadily, back and forth, or along a curve.</summary>
public class BlackScreenEffect : ImageEffect
{
    public enum BlackType { ImmediatelyBlack = 0, PingPong = 1, EditCurve = 2 }

    static readonly int share = Shader.PropertyId("_blackCount");
    static Material? s_blackMaterial;

    public Shader? _blackScreenShader;
    public float _TransTime = 1f;
    public bool _IsLoop;
    public BlackType _BlackType;
    public Curve _AnimationCurve = new(new CurveKey(0f, 0f, 0f, 1f), new CurveKey(1f, 1f, 1f, 1f));
    float timeCounter, timeCounterAnim;
    bool isPingPongSecRange, isEnd;

    static BlackScreenEffect() => GameStatics.EndWithGame(static () => s_blackMaterial = null);

    public BlackType BlackTypeFuc => _BlackType;

    /// <summary>
    /// Creates the shared material when it is missing, also after OnDisabled of any instance has
    /// destroyed it.
    /// </summary>
    Material? Black
    {
        get
        {
            if (s_blackMaterial == null && _blackScreenShader != null) s_blackMaterial = new Material(_blackScreenShader);
            return s_blackMaterial;
        }
    }

    public override void OnStart()
    {
        if (_blackScreenShader == null) _blackScreenShader = Shader.Find("Shaders/ImageEffect/BlackScreen");
        if (Black == null || _blackScreenShader is not { Supported: true }) Enabled = false;
        Begin();
    }

    /// <summary>
    /// PingPong starts at the full time, that is, fully dark, and the other types start at 0.
    /// </summary>
    void Begin() => (timeCounter, timeCounterAnim, isPingPongSecRange, isEnd) = (_BlackType == BlackType.PingPong ? _TransTime : 0f, 0f, false, false);

    public override void OnFrame()
    {
        // Without a positive time there is nothing to play, and the division below would fail to
        // give a share.
        if (_TransTime <= 0f)
        {
            Enabled = false;
            return;
        }
        switch (_BlackType)
        {
            case BlackType.ImmediatelyBlack: Ramp(); break;
            case BlackType.PingPong: ThereAndBack(); break;
            case BlackType.EditCurve: Follow(); break;
        }
        // The counter can overshoot at both ends by part of a frame, hence the clamp.
        if (Black.Lives(out var black)) black.Set(share, Maths.Clamp01(timeCounter / _TransTime));
        if (!isEnd) return;
        Begin();
        Enabled = false;
    }

    void Ramp()
    {
        timeCounter += Clock.Delta;
        if (timeCounter <= _TransTime) return;
        if (_IsLoop) timeCounter = 0f;
        else isEnd = true;
    }

    /// <summary>
    /// Goes from dark to clear and back to dark. With a time of 1 and frames of 0.25, the counter
    /// falls from 1 to -0.25, which turns the direction, and then rises until it exceeds 1. A loop
    /// starts again from the full time.
    /// </summary>
    void ThereAndBack()
    {
        timeCounter += isPingPongSecRange ? Clock.Delta : -Clock.Delta;
        if (!isPingPongSecRange)
        {
            isPingPongSecRange = timeCounter < 0f;
            return;
        }
        if (timeCounter <= _TransTime) return;
        (timeCounter, isPingPongSecRange) = (_TransTime, false);
        isEnd = !_IsLoop;
    }

    /// <summary>
    /// Keeps the elapsed time in timeCounterAnim, because timeCounter has to hold the darkness. The
    /// curve value is multiplied by _TransTime since OnFrame divides by it: with a time of 2, a
    /// curve value of 0.4 is stored as 0.8 and arrives as 0.4.
    /// </summary>
    void Follow()
    {
        timeCounterAnim += Clock.Delta;
        if (timeCounterAnim > _TransTime)
        {
            if (_IsLoop) timeCounterAnim = 0f;
            else isEnd = true;
        }
        timeCounter = _AnimationCurve.Evaluate(timeCounterAnim / _TransTime) * _TransTime;
    }

    public override void OnImage(RenderTexture source, RenderTexture target)
    {
        if (!Black.Lives(out var black))
        {
            Draw.Copy(source, target);
            return;
        }
        Draw.Copy(source, target, black, 0);
    }

    public override void OnDisabled()
    {
        if (s_blackMaterial != null) DestroyNow(s_blackMaterial);
        s_blackMaterial = null;
    }
}
