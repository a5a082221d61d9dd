using Engine;

// Stand-in: targets are not scanned for; the player keeps the one he chose.
public static class SkillTargets
{
    public static int? Find(ClientCha player, Vector3 direction) => null;
}
