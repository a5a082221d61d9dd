using Engine;

public partial class AnimationController
{
    /// <summary>Pauses the model after a hit.</summary>
    public void SetLockFrameTime(float seconds)
    {
        if (seconds > 0f) Lock(true, seconds);
    }

    void Lock(bool locked, float seconds)
    {
        (isLockFrame, lockFrameTime) = (locked, seconds);
        ApplyAnimationEnable();
        ApplyCurrAnimationEnable();
    }

    public override void OnFrame()
    {
        if (isLockFrame)
        {
            var remaining = lockFrameTime - Clock.Delta;
            if (remaining >= 0f)
            {
                lockFrameTime = remaining;
                return;
            }
            // The clip is about to advance by the whole frame, so subtract the part for which it was paused.
            if (currAnimationState is { } state) state.Time -= lockFrameTime * state.Speed;
            Lock(false, 0f);
        }
        GoOn();
    }

    /// <summary>Starts the next clip of a sequence when the previous one has ended.</summary>
    void GoOn()
    {
        // A paused clip has not ended, so do not start the next one.
        if (!started || animationStateEnableNum > 0) return;
        if (modelAnimation != null && animationGroup is { } group && currAnimationIndex < group.Length && group[currAnimationIndex] is { } playing
            && !string.IsNullOrEmpty(playing.animationName))
        {
            if (modelAnimation.IsPlaying(playing.animationName)) return;
            OnAnimationEnd();
            do currAnimationIndex++;
            while (currAnimationIndex < group.Length && group[currAnimationIndex] is null);
            if (currAnimationIndex < group.Length) PlayOneAnimation(group[currAnimationIndex]);
            else started = false;
            return;
        }
        started = false;
    }

    /// <summary>Pauses or resumes the animation. Calls are counted, so each one that pauses it must be matched by one that resumes it.</summary>
    public void EnableAnimation(bool enable)
    {
        animationEnableNum += enable ? -1 : 1;
        ApplyAnimationEnable();
    }

    public void EnableCurrAnimation(bool enable)
    {
        animationStateEnableNum += enable ? -1 : 1;
        ApplyCurrAnimationEnable();
    }

    void ApplyAnimationEnable()
    {
        if (modelAnimation == null) return;
        var enable = animationEnableNum <= 0 && !isLockFrame;
        // Apply the pose first, because a newly created model would stay in its bind pose.
        if (!enable && modelAnimation.Enabled) modelAnimation.Sample();
        modelAnimation.Enabled = enable;
    }

    void ApplyCurrAnimationEnable()
    {
        if (currAnimationState is { } state) state.Enabled = animationStateEnableNum <= 0 && !isLockFrame;
    }

    public void ApplyAnimationReset()
    {
        animationEnableNum = 0;
        if (modelAnimation != null) modelAnimation.Enabled = true;
    }

    /// <summary>Sets whether the model is animated while no camera sees it.</summary>
    public void SetAnimationCullType(bool always)
    {
        if (modelAnimation != null) modelAnimation.Always = always;
    }

    /// <summary>Connects the clips to the new bones after a model change.</summary>
    public void RefreshAnimationComponent()
    {
        if (modelAnimation == null || !modelAnimation.Enabled) return;
        modelAnimation.Enabled = false;
        modelAnimation.Enabled = true;
    }

    public void RefreshAnimationRoot()
    {
        if (!Object.Active) return;
        Object.Active = false;
        Object.Active = true;
    }
}
