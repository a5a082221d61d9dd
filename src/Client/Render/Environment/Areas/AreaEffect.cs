/*
 * Makes particles and sounds react to where a target is relative to an area. AreaEffect turns
 * particle emission off when its target enters the AreaShape on its object and on again when it
 * leaves; AreaSound turns the shape's weight at its target into a volume. PlayerPlace moves its
 * own object to the player or camera, so it can serve as such a target. Effects and sounds
 * register with EngineEffectsInterface in OnStart.
 */
using Engine;

namespace AreaTOD;

/// <summary>Plays particles everywhere except inside an area, such as rain that does not fall under a roof.</summary>
public class AreaEffect : Component
{
    public Transform? target;
    public List<Particles?> effects = [];
    AreaShape? m_AreaShape;
    Vector3 m_v3LastPos;
    /// <summary>
    /// Starts as true, so CanEmit is first written when the target is found inside.
    /// </summary>
    bool isOutside = true;

    public override void OnStart()
    {
        m_AreaShape = Get<AreaShape>();
        // The target has to be assigned before this runs; otherwise the component disables itself
        // and is not registered.
        if (target == null || m_AreaShape == null)
        {
            DebugLogger.LogError($"Area Effect target is NULL!!!!!  obj name is:{Name} and the scene is:{Scenes.Active.Name}");
            Enabled = false;
            return;
        }
        foreach (var effect in effects)
        {
            if (effect == null || !effect.Get<AutoHideParticleSystem>().Lives(out var hiding)) continue;
            Destroy(hiding);
            effect.PlayOnWake = true;
            effect.Play();
        }
        EngineEffectsInterface.RegisterAreaEffect(this);
    }

    public override void OnEnabled() => Show(true);
    public override void OnDisabled() => Show(false);

    void Show(bool areShown)
    {
        foreach (var effect in effects)
            if (effect != null) effect.Object.Active = areShown;
    }

    public override void OnFrame()
    {
        if (target == null || m_AreaShape == null || target.Position == m_v3LastPos) return;
        m_v3LastPos = target.Position;
        // The box test spares the exact distance for far points. Only distance 0 counts as inside,
        // so a target just beyond the edge is outside even within the gradient.
        var outside = !m_AreaShape.isNearAreaFast(m_v3LastPos) || m_AreaShape.PointDistance(m_v3LastPos) != 0f;
        if (outside == isOutside) return;
        isOutside = outside;
        // Only switch the emission of new particles so that drops in the air finish falling and effects that are not playing stay stopped.
        foreach (var effect in effects)
            if (effect != null) effect.CanEmit = outside;
    }
}

/// <summary>Follows the player, or the camera during cutscenes. Areas react to its position.</summary>
public class PlayerPlace : Component
{
    public override void OnFrame()
    {
        // Without a player the camera is used too, and without either the position stays.
        if (!DramaAnimManager.isPlayingCutscene && ObjManager.Instance.PlayerCha.Lives(out var hero)) Transform.Position = hero.Transform.Position;
        else if (Camera.Main.Lives(out var eye)) Transform.Position = eye.Transform.Position;
    }
}

/// <summary>A sound that gets quieter with the distance from its area.</summary>
public class AreaSound : Component
{
    public float soundMulti = 1f;
    AreaShape? m_AreaShape;
    AudioSource? m_AreaSound;
    Transform? m_TargetTrans;

    public override void OnStart()
    {
        (m_AreaShape, m_AreaSound) = (Get<AreaShape>(), Get<AudioSource>());
        soundMulti = Maths.Clamp01(soundMulti);
        EngineEffectsInterface.RegisterAreaSound(this);
    }

    public void SetTarget(Transform? targetTrans) => m_TargetTrans = targetTrans;

    public void AreaSoundAudioSwitch(bool bPlay)
    {
        Object.SetActive(bPlay);
        // Sets volume and playback at once instead of in the next frame.
        if (bPlay) OnFrame();
        else if (m_AreaSound != null) m_AreaSound.Stop();
    }

    public void OnLoadSound2(string soundPath, EngineObject? curAudioClip, object? param1, object? param2, object? param3)
    {
        if (curAudioClip is AudioClip clip && clip != null)
        {
            if (m_AreaSound != null) m_AreaSound.Clip = clip;
            return;
        }
        // Without a clip the whole object goes, not only this component.
        EngineEffectsInterface.UnRegisterAreaSound(this);
        Destroy(Object);
    }

    public override void OnFrame()
    {
        if (m_AreaSound == null || m_AreaShape == null) return;
        var weight = m_TargetTrans != null ? m_AreaShape.Weight(m_TargetTrans.Position) : 0f;
        if (weight > 0f)
        {
            // With a gradient of 5 and a target 2 units from the edge the weight is 0.6, so a
            // soundMulti of 0.5 gives a volume of 0.3.
            m_AreaSound.Volume = soundMulti * weight;
            if (!m_AreaSound.Playing) m_AreaSound.Play();
        }
        else if (m_AreaSound.Playing)
        {
            m_AreaSound.Stop();
        }
    }
}
