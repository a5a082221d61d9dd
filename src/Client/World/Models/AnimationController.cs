/*
 * Plays a model's clips once their bundle has been loaded. InitAnimation sets the bundle path, and
 * no clip starts until OnLoadAnimationFinish has been called with that same path. Each play
 * request becomes a group, a single clip being a group of one, and PlayOneAnimation starts its
 * first entry. After that OnFrame checks whether the current clip is still playing and starts the
 * next entry when it is not. The pause counters and the hit pause decide together whether the
 * player and the current clip may run.
 */
using Engine;

public class AnimationParameter
{
    public string animationName = "";
    /// <summary>
    /// NaN is replaced by 1 in this object when the clip starts.
    /// </summary>
    public float playSpeed = 1f;
    public WrapMode wrapMode = WrapMode.ClampForever;
    /// <summary>
    /// Treated as 0 if no clip is playing or if SetNextAnimNotFade(true) was called before.
    /// </summary>
    public float crossFadeTime;
    /// <summary>
    /// If true, the clip is started with Queue and QueueMode.Now instead of CrossFade or Play.
    /// </summary>
    public bool replayAniamtion;
    public int animLayer;
}

/// <summary>Plays the clips of a model by name, individually or in sequences. Clips are loaded from the model's animation bundle on first use.</summary>
public partial class AnimationController : Component
{
    public ClipPlayer? modelAnimation;
    public string modelAnimationPath = "";
    public ClipState? currAnimationState;
    public string? currAnimationName;
    public ModelVisualManager? modelVisualManager;
    public bool isMainPlayer, isAnimationLoadFinish;

    readonly AnimationParameter m_AnimationParam = new();
    /// <summary>
    /// Wraps a single parameter as a group, so that single clips take the same path as sequences
    /// without a new array for each call.
    /// </summary>
    readonly AnimationParameter?[] playAnimationCache = new AnimationParameter?[1];
    /// <summary>
    /// Names of the clips added by AddClip, so that InitAnimation can remove them when the bundle
    /// changes.
    /// </summary>
    readonly List<string> addedAnimationClipNames = [];
    AnimationParameter?[]? animationGroup;
    /// <summary>
    /// The two counters hold the number of open pauses, for the whole player and for the current
    /// clip. A value above 0 means paused.
    /// </summary>
    int currAnimationIndex, animationEnableNum, animationStateEnableNum;
    float lockFrameTime;
    bool started, isLockFrame, nextAnimNotFade;

    public static AnimationController? CreateAnimationController(SceneObject? model, ModelVisualManager? manager, bool isMainPlayer)
    {
        if (model == null) return null;
        var controller = model.Get<AnimationController>().Lives(out var present) ? present : model.Add<AnimationController>();
        if (!model.Get<ClipPlayer>().Lives(out var player))
        {
            player = model.Add<ClipPlayer>();
            // Only a newly added player gets this setting. One that was already on the model keeps
            // its own.
            player.Always = true;
        }
        controller.modelAnimation = player;
        controller.isMainPlayer = isMainPlayer;
        controller.modelVisualManager = manager;
        return controller;
    }

    public override void OnWake()
    {
        if (modelVisualManager == null) modelVisualManager = Get<ModelVisualManager>();
    }

    public override void OnDestroyed() => ReleaseBundle();

    /// <summary>Sets the bundle that clips are loaded from. Returns false if there is no model.</summary>
    public bool InitAnimation(string? path)
    {
        var former = modelAnimationPath;
        path ??= "";
        if (modelAnimation == null)
        {
            modelAnimationPath = path;
            return false;
        }
        // With an unchanged path the added clips and the bundle reference stay valid, so nothing
        // is reset.
        if (path == former) return true;
        // HasClip looks in the player first, so a clip left over from the old bundle would be
        // played in place of a new one with the same name.
        foreach (var clip in addedAnimationClipNames) modelAnimation.Remove(clip);
        addedAnimationClipNames.Clear();
        // Must come before the path changes, because ReleaseBundle gives back the reference of the
        // path that is stored at that moment.
        ReleaseBundle();
        modelAnimationPath = path;
        modelAnimation.Stop();
        // Clear the state so that the new model starts its idle animation.
        OnAnimationEnd();
        return true;
    }

    /// <summary>Called when a bundle has loaded. Ignored if another one has been set in the meantime.</summary>
    public void OnLoadAnimationFinish(string path)
    {
        // The last condition keeps a repeated call from counting a second reference, as
        // ReleaseBundle gives back just one.
        if (path.Length == 0 || path != modelAnimationPath || isAnimationLoadFinish) return;
        BundleManager.IncreaseBundleAssetsRef(path);
        isAnimationLoadFinish = true;
    }

    void ReleaseBundle()
    {
        if (isAnimationLoadFinish && modelAnimationPath.Length > 0) BundleManager.DecreaseBundleAssetsRef(modelAnimationPath);
        // Clearing the flag makes a second call do nothing, for example when the object is
        // destroyed after a bundle change whose load has not finished.
        isAnimationLoadFinish = false;
    }

    public bool PlayAnimation(string? animationName, bool replay = false, WrapMode wrapMode = WrapMode.ClampForever, float crossFadeTime = 0.3f,
        float speed = 1f, int layer = 0)
    {
        if (modelAnimation == null) return false;
        m_AnimationParam.animationName = animationName ?? "";
        (m_AnimationParam.replayAniamtion, m_AnimationParam.wrapMode, m_AnimationParam.crossFadeTime) = (replay, wrapMode, crossFadeTime);
        (m_AnimationParam.playSpeed, m_AnimationParam.animLayer) = (speed, layer);
        return PlayAnimation(m_AnimationParam);
    }

    public bool PlayAnimation(AnimationParameter? parameter)
    {
        if (parameter is null) return false;
        playAnimationCache[0] = parameter;
        return PlayAnimationGroup(playAnimationCache);
    }

    /// <summary>Plays clips one after another. Returns true even if the first one cannot be played, because the sequence continues with the next.</summary>
    public bool PlayAnimationGroup(AnimationParameter?[]? group)
    {
        if (group is not { Length: > 0 }) return false;
        // The array is kept, not copied, so changes the caller makes to it later affect the
        // running sequence.
        animationGroup = group;
        currAnimationIndex = 0;
        started = true;
        // If a named clip cannot be played, the next OnFrame finds it not playing and moves on. A
        // group requested before the bundle has loaded is therefore not saved up: its entries are
        // tried in turn and skipped.
        PlayOneAnimation(group[0]);
        return true;
    }

    bool PlayOneAnimation(AnimationParameter? wanted)
    {
        if (!isAnimationLoadFinish || modelAnimation == null || wanted is null || string.IsNullOrEmpty(wanted.animationName)) return false;
        var name = wanted.animationName;
        if (!HasClip(name)) return false;
        var fade = nextAnimNotFade || !modelAnimation.Playing ? 0f : wanted.crossFadeTime;
        // Cleared only after the checks above, so a request that fails leaves the flag set for the
        // next clip.
        nextAnimNotFade = false;
        if (wanted.replayAniamtion)
        {
            currAnimationState = modelAnimation.Queue(name, QueueMode.Now, MathF.Max(fade, 0f));
        }
        else
        {
            currAnimationState = modelAnimation[name];
            if (fade > 0f) modelAnimation.CrossFade(name, fade);
            else modelAnimation.Play(name);
        }
        currAnimationName = name;
        if (float.IsNaN(wanted.playSpeed)) wanted.playSpeed = 1f;
        if (currAnimationState is { } state) (state.Speed, state.Wrap, state.Layer) = (wanted.playSpeed, wanted.wrapMode, wanted.animLayer);
        // The new state knows nothing of a pause already in force, so it is applied again here.
        // Otherwise a clip started during a hit pause would run.
        ApplyCurrAnimationEnable();
        return true;
    }

    /// <summary>Whether the clip is available. Loads it from the bundle if necessary.</summary>
    bool HasClip(string name)
    {
        // Callers must have checked that modelAnimation is not null.
        if (modelAnimation![name] is not null) return true;
        var clip = BundleManager.GetAnimClip(modelAnimationPath, name);
        return clip != null && AddClip(clip);
    }

    public bool AddClip(Clip clip)
    {
        if (modelAnimation == null) return false;
        modelAnimation.Add(clip, clip.Name);
        if (!addedAnimationClipNames.Contains(clip.Name)) addedAnimationClipNames.Add(clip.Name);
        return true;
    }

    /// <summary>Returns the length in seconds, or 0 if the clip is missing.</summary>
    public float GetAnimationLength(string? name) =>
        modelAnimation != null && !string.IsNullOrEmpty(name) && HasClip(name) ? modelAnimation[name]!.Length : 0f;

    /// <summary>
    /// Ends only the sequence. The clip that is playing goes on, but OnFrame starts no further one.
    /// </summary>
    public void ResetAnimationGroup() => started = false;

    /// <summary>
    /// Also stops the player, but leaves currAnimationState and currAnimationName as they were.
    /// </summary>
    public void StopAniamtion()
    {
        started = false;
        if (modelAnimation != null) modelAnimation.Stop();
    }

    /// <summary>
    /// Lasts until the next clip starts, which sets the speed from its own parameter.
    /// </summary>
    public bool SetCurrAnimationSpeed(float speed)
    {
        if (currAnimationState is not { } state) return false;
        state.Speed = speed;
        return true;
    }

    /// <summary>
    /// Limits the time to the range 0 to 1, so 1.5 becomes 1. Returns false if there is no current
    /// clip.
    /// </summary>
    public bool SetCurrAnimationNormalizedTime(float time)
    {
        if (currAnimationState is not { } state) return false;
        state.NormalTime = Maths.Clamp01(time);
        return true;
    }

    public void SetNextAnimNotFade(bool notFade) => nextAnimNotFade = notFade;
    public bool GetNextAnimNotFade() => nextAnimNotFade;

    /// <summary>
    /// Until the next clip starts, SetCurrAnimationSpeed and SetCurrAnimationNormalizedTime then
    /// return false.
    /// </summary>
    public void OnAnimationEnd()
    {
        currAnimationState = null;
        currAnimationName = null;
    }

    public void OnAnimationGroupEnd() { }
}
