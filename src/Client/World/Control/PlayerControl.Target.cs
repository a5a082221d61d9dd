/*
 * Keeps one ring effect and moves it to the current target. LoadTargetEffect creates it when the
 * control is connected to its character, and UpdateTargetEffect then places, scales and colours it
 * every frame, or hides it if there is no target.
 */
using Engine;

// The ring on the ground under the current target.
public partial class PlayerControl
{
    static readonly Colour enemy = new(1f, 0f, 0f, 0.435f), friend = new(0f, 1f, 0f, 0.435f);

    public SceneObject? targetEffectTemplate;
    public SceneObject? targetEffect;
    public Particles? targetEffectParticle;
    public string targetEffectPosName = "TargetEffectPos";

    void LoadTargetEffect()
    {
        // The copy is made only once. Later calls reuse it and just hide it until the next update.
        if (targetEffect == null && targetEffectTemplate != null)
        {
            targetEffect = SceneObject.Copy(targetEffectTemplate, GameManager.gameManager.Transform);
            if (targetEffect != null) targetEffectParticle = targetEffect.Get<Particles>();
        }
        HideTargetEffect();
    }

    void HideTargetEffect()
    {
        targetEffect.SetShown(false);
    }

    void UpdateTargetEffect() => SetTargetEffect(clientCha.GetTargetCha());

    void SetTargetEffect(ClientCha? target)
    {
        // Losing the target also clears the character's NPC target, even if no ring was loaded.
        if (target == null)
        {
            HideTargetEffect();
            clientCha.targetNPC = null;
            clientCha.targetNpcID = -1;
            return;
        }
        if (targetEffect == null || targetEffectParticle == null) return;
        targetEffect.Transform.Position = target.transCached.Position + new Vector3(0f, 0.1f, 0f);
        targetEffect.Transform.Rotation = Quaternion.Identity;
        targetEffect.SetLayer(target.IsPlayer() ? Layers.Number("CityCha") : target.Object.Layer, true);
        targetEffect.Transform.LocalScale = Vector3.One * target.GetRadiusWithScale();
        var colour = clientCha.IsMyEnemy(target) ? enemy : friend;
        // Compared first because this runs every frame: restarting the effect each time would keep
        // it from playing on.
        if (!GlobalFunction.IsSameColor(targetEffectParticle.StartColour, colour))
        {
            targetEffectParticle.StartColour = colour;
            // Existing particles keep their colour, so restart the effect.
            targetEffect.Active = false;
        }
        targetEffect.Active = true;
    }
}
