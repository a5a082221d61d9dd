using Engine;

namespace NewbieLogicScripts;

/// <summary>Shared functions of the tutorial's steps.</summary>
static class StepTools
{
    internal static void PlaySound(int sound)
    {
        if (GameManager.gameManager.SoundManager.Lives(out var sounds)) sounds.PlaySoundEffect(sound, 1f);
    }

    /// <summary>Plays an effect at a fixed position in the world, and returns its ID.</summary>
    internal static uint PlayEffect(int effect, Vector3 at, float seconds)
    {
        if (!GameManager.gameManager.EffectManager.Lives(out var effects)) return 0;
        effects.PlayEffect(effect, null, at, Quaternion.Identity, seconds, out var playing);
        return playing;
    }

    internal static ClientCha? Find(int role) => UtilsForLua.GetClientChaByAttrID(role).Lives(out var found) ? found : null;

    /// <summary>All characters in the scene, including the player.</summary>
    internal static ClientCha[] Everybody => [.. ObjManager.Instance.allClientChaIdInScene.Values.OfType<ClientCha>().Where(static cha => cha != null)];

    internal static void UseSkill(ClientCha cha, int skill, Quaternion direction) => cha.UseSkill(skill, direction, 0, -1);
}
