/*
 * Previews a clip together with effects and with the clips of other objects, each after its own
 * delay. Play copies the arrays of an AnimationTestData component, starts the main clip, and lets
 * Begin show the entries that have no delay. OnFrame then counts the others down and calls
 * ShowEffect or PlayOther by index. AnimationPathMap is separate and only holds data.
 */
using Engine;

/// <summary>A clip to preview, with the effects and the clips of other objects that accompany it.</summary>
public class AnimationTestData : Component
{
    public string AnimationName = "";
    public SceneObject?[] OtherAnimtionObj = [];
    public string[] OtherAnimName = [];
    public float[] OtherAnimDelay = [];
    public SceneObject?[] EffectObject = [], EffectBindPoint = [];
    public float[] effectDelay = [];
    public Vector3[] pos = [], rotate = [];
}

public class AnimationTest : Component
{
    List<SceneObject?> curEffectPoints = [], curEffectObjs = [], animObjs = [];
    List<float> delays = [], animDelays = [];
    List<Vector3> curPos = [], curRot = [];
    List<string> animNames = [];

    public void Play()
    {
        if (!Get<AnimationTestData>().Lives(out var data)) return;
        if (data.AnimationName.Length > 0 && Get<ClipPlayer>().Lives(out var player)) player.CrossFade(data.AnimationName);
        (curEffectObjs, curEffectPoints, curPos, curRot) = ([.. data.EffectObject], [.. data.EffectBindPoint], [.. data.pos], [.. data.rotate]);
        (animObjs, animNames) = ([.. data.OtherAnimtionObj], [.. data.OtherAnimName]);
        // The current lists must be filled before this, because Begin may call ShowEffect at once
        // and that reads them. Replacing delays also drops entries that still wait from an earlier
        // Play.
        delays = Begin(data.effectDelay, curEffectObjs.Count, ShowEffect);
        animDelays = Begin(data.OtherAnimDelay, animObjs.Count, PlayOther);
    }

    static List<float> Begin(float[] given, int count, Action<int> show)
    {
        var waiting = new List<float>(count);
        for (var i = 0; i < count; i++)
        {
            // An entry without a delay of its own gets 0. With delays [0.5] and two effects, the
            // first waits and the second appears at once.
            waiting.Add(i < given.Length ? given[i] : 0f);
            if (waiting[i] == 0f) show(i);
        }
        return waiting;
    }

    public override void OnFrame()
    {
        Clock.Scale = 1f;
        CountDown(delays, ShowEffect);
        CountDown(animDelays, PlayOther);
    }

    static void CountDown(List<float> waiting, Action<int> show)
    {
        for (var i = 0; i < waiting.Count; i++)
        {
            // An entry at or below zero is skipped, so it does not fire twice. At 0.02 s per
            // frame, a delay of 0.05 goes to 0.03, 0.01 and -0.01, and fires in the third frame.
            if (waiting[i] <= 0f) continue;
            waiting[i] -= Clock.Delta;
            if (waiting[i] <= 0f) show(i);
        }
    }

    void ShowEffect(int i)
    {
        if (i >= curEffectObjs.Count || curEffectObjs[i] == null || !SceneObject.Copy(curEffectObjs[i]!, null).Lives(out var effect)) return;
        if (i < curEffectPoints.Count && curEffectPoints[i].Lives(out var point)) effect.Transform.SetParent(point.Transform, false);
        if (i < curPos.Count) effect.Transform.LocalPosition = curPos[i];
        if (i < curRot.Count) effect.Transform.LocalRotation = Quaternion.FromEuler(curRot[i]);
    }

    void PlayOther(int i)
    {
        if (i < animObjs.Count && i < animNames.Count && animObjs[i].Lives(out var other) && other.Get<ClipPlayer>().Lives(out var player)) player.Play(animNames[i]);
    }
}

/// <summary>Lists of clips, each identified by a key.</summary>
public class AnimationPathMap : Component
{
    public class OneAnimationFolder
    {
        public string key = "";
        public List<string> oneAmimationFolder = [];
    }

    public List<OneAnimationFolder> allData = [];
}
