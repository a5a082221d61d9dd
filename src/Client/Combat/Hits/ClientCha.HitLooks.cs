/*
 * Shows and plays what a hit looks and sounds like, and keeps the timers for the flash and the
 * combo count. The _Client methods take the first step from the method and then share ShowBlow or
 * HandleBeAttackSound with the variants that receive the step directly. Whether a hit was blocked
 * is read from attackDef, so it must be set before these methods run. The two Update methods count
 * their timers down and clear the state when time runs out.
 */
using Engine;
using GCGame.Table;
using static GlobalDefine;

public partial class ClientCha
{
    const float HitEffectSeconds = 0.5f, HitShake = 0.1f, HitShakeSeconds = 0.1f;

    Tab_RoleModel? RoleModel => TableManager.GetRoleModelByID(objModelID, 0);

    /// <summary>
    /// The rotation turned onto Forward gives the direction of the hit. Negating it makes the
    /// effect face back against the blow.
    /// </summary>
    public void HandleBeAttackEffect(ModelMethodMain blow, Quaternion attackRotation, ClientCha? source) =>
        ShowBlow(blow, Quaternion.Look(-(attackRotation * Vector3.Forward)), source);

    public void HandleBeAttackEffect_Client(MethodBase method)
    {
        // A blocked hit uses the character's own facing, so the effect appears in front of the
        // guard.
        if (method.GetModelMethodMainCopyFirst() is { } blow)
            ShowBlow(blow, attackDef ? chaRotation : Quaternion.Look(-GetHitMoveSpeed(method, Vector3.Forward)), method.sourceCha);
    }

    void ShowBlow(ModelMethodMain blow, Quaternion rotation, ClientCha? source)
    {
        var (effect, placeName) = (blow.hitEffectID, blow.hitEffectPosName);
        if (attackDef)
        {
            // Without a model row, a blocked hit shows nothing: the flash and the shake are
            // skipped too.
            if (RoleModel is not { } model) return;
            (effect, placeName) = (model.DefEffectID, model.DefEffectPosName);
        }
        // A missing attachment point only drops the effect, and the steps below still run.
        if (GlobalFunction.FindClientChaChildByName(this, placeName ?? "", false).Lives(out var place)) PlayInWorld(effect, place, rotation, HitEffectSeconds);
        SetBeAttackFlash();
        // Only hits by the main player shake the camera, and a shake in progress is left to
        // finish.
        if (source != null && source.bMainPlayer && MainCameraControl.Instance().Lives(out var camera) && !camera.IsCameraShaking())
            camera.ShakeCamera(rotation * (Vector3.Forward * HitShake), HitShakeSeconds);
    }

    /// <summary>Plays an effect at a position in the world. It does not follow the character.</summary>
    void PlayInWorld(int effect, Transform place, Quaternion rotation, float seconds)
    {
        if (effect > 0 && GameManager.gameManager.EffectManager.Lives(out var effects))
            effects.PlayEffect(effect, null, place.Position, rotation, seconds, out _, Object.Layer, bMainPlayer);
    }

    public void HandleBeAttackSound_Client(MethodBase method)
    {
        if (method.GetModelMethodMainCopyFirst() is { } blow) HandleBeAttackSound(blow);
    }

    public void HandleBeAttackSound(ModelMethodMain blow)
    {
        // The hurt sound is left out for a blocked hit.
        if (!attackDef) PlayHere(beHitAudioID);
        PlayHere(attackDef ? RoleModel?.DefSoundsID ?? 0 : blow.hitAudioID);
    }

    /// <param name="sound">0 or less for no sound.</param>
    void PlayHere(int sound)
    {
        if (sound > 0 && GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffectAtPos(sound, transCached.Position, 1f);
    }

    public void SetBeAttackFlash()
    {
        // Returns before the timer is set, so no flash is left pending on an inactive character.
        if (m_MaterialeffectController is not { } materials || !ActiveAndEnabled) return;
        materials.SetMaterialColorFinalScale(BEATTACKFLASH_COLOR_SCALE, 0);
        ofHits.flashTime = BEATTACKFLASH_TIME;
    }

    public void ClearBeAttackFlash()
    {
        m_MaterialeffectController?.SetMaterialColorFinalScale(NORMAL_COLOR_SCALE, 0);
        // Zeroing the timer also keeps UpdateBeAttackFlash from clearing again after an early
        // call.
        ofHits.flashTime = 0f;
    }

    void UpdateBeAttackFlash(float delta)
    {
        // Clears once, on the update that reaches zero: 0.05 left with a delta of 0.03 gives 0.02,
        // then -0.01 and the reset.
        if (ofHits.flashTime > 0f && (ofHits.flashTime -= delta) <= 0f) ClearBeAttackFlash();
    }

    public int GetComboHitNum() => comboHitNum;
    public void ClearComboHit() => (comboHitTime, comboHitNum) = (0f, 0);

    /// <summary>Counts a hit by this character. Once the maximum combo length is exceeded, the count restarts.</summary>
    public void SetComboHitNum_Client(MethodBase method)
    {
        if (method.GetModelMethodMainCopyFirst() is not { } blow) return;
        // Checked before adding. With a limit of 10, a count of 9 plus 3 gives 12, and the next
        // hit resets it to 0 without being counted.
        if (comboHitNum > Rules.Combo.Longest)
        {
            ClearComboHit();
            return;
        }
        comboHitNum += blow.hitComboNum;
        // Converts frames to seconds. Each hit replaces the remaining time instead of extending
        // it.
        comboHitTime = blow.hitFrame / GlobalDefine.ANIM_FPS;
        ShowComboHitNum(comboHitNum);
    }

    public bool ShowComboHitNum(int num)
    {
        if (num < 0) return false;
        if (bMainPlayer && ComboAin.Instance.Lives(out var combo)) combo.SetComboNum(num);
        return true;
    }

    void UpdateComboHit(float delta)
    {
        if (comboHitTime > 0f && (comboHitTime -= delta) <= 0f) ClearComboHit();
    }
}
