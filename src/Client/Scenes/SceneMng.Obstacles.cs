/*
 * Keeps the scene's blocks and safe places in two tables of fixed size, each entry paired with the
 * effect that marks it on the ground. Adding chooses a slot with SlotFor, deletes what is in it so
 * that the old effect stops, and stores the new entry with the handle from ShowEffect. Deleting
 * hands that handle to HideEffect and empties the slot. The walkable cells of the grid are not
 * touched by any of this.
 */
using Engine;

/// <summary>A wall between two points on the ground.</summary>
public class SceneDynamicBlock
{
    public Vector2 startPosition, endPosition;
    public uint effectGlobalID;
}

/// <summary>An area in which nobody can be attacked. It is a circle or a rotated rectangle.</summary>
public class SceneSafePlace
{
    public enum SafePlaceType { SAFE_PLACE_TYPE_CIRCLE = 0, SAFE_PLACE_TYPE_RECT = 1 }

    public Vector2 center;
    public SafePlaceType type;
    public float angle, param1, param2;
    public uint effectGlobalID;
}

public partial class SceneMng
{
    public readonly SceneDynamicBlock?[] dynamicBlocks = new SceneDynamicBlock?[30];
    public readonly SceneSafePlace?[] safePlaces = new SceneSafePlace?[10];

    /// <summary>
    /// Adds a block in the given slot, replacing any existing one. If there is no such slot, uses the first free one. Returns the slot, or -1 if none
    /// is free.
    /// </summary>
    public int AddDynamicBlock(Vector2 start, Vector2 end, int slot, int effectId)
    {
        // The pattern both rejects -1 and names the slot that was found.
        if (SlotFor(dynamicBlocks, slot) is not (>= 0 and var at)) return -1;
        DeleteDynamicBlock(at);
        // The effect faces across the wall, not along it: from (0, 0) to (4, 0), along is (4, 0),
        // so it stands at (2, 0) and looks towards (0, 0, -4).
        var along = end - start;
        dynamicBlocks[at] = new SceneDynamicBlock
        {
            startPosition = start, endPosition = end,
            effectGlobalID = ShowEffect(effectId, (start + end) * 0.5f, Quaternion.Look(new Vector3(along.y, 0f, -along.x))),
        };
        return at;
    }

    public void DeleteDynamicBlock(int slot)
    {
        // A slot that is out of range or empty is ignored, so callers need not check first.
        if (slot < 0 || slot >= dynamicBlocks.Length || dynamicBlocks[slot] is not { } block) return;
        HideEffect(block.effectGlobalID);
        dynamicBlocks[slot] = null;
    }

    public void DeleteAllDynamicBlock()
    {
        for (var i = 0; i < dynamicBlocks.Length; i++) DeleteDynamicBlock(i);
    }

    /// <summary>
    /// Follows the same slot rules as AddDynamicBlock. The angle also turns the effect about the
    /// vertical axis.
    /// </summary>
    public int AddSafePlace(Vector2 center, SceneSafePlace.SafePlaceType type, float angle, float param1, float param2, int slot, int effectId)
    {
        if (SlotFor(safePlaces, slot) is not (>= 0 and var at)) return -1;
        DeleteSafePlace(at);
        safePlaces[at] = new SceneSafePlace
        {
            center = center, type = type, angle = angle, param1 = param1, param2 = param2,
            effectGlobalID = ShowEffect(effectId, center, Quaternion.FromEuler(0f, angle, 0f)),
        };
        return at;
    }

    public void DeleteSafePlace(int slot)
    {
        if (slot < 0 || slot >= safePlaces.Length || safePlaces[slot] is not { } place) return;
        HideEffect(place.effectGlobalID);
        safePlaces[slot] = null;
    }

    public void DeleteAllSafePlace()
    {
        for (var i = 0; i < safePlaces.Length; i++) DeleteSafePlace(i);
    }

    /// <summary>
    /// With 10 slots, a wanted 3 gives 3 even if it is occupied, while -1 or 12 gives the first
    /// empty slot, or -1 if all are full.
    /// </summary>
    static int SlotFor<T>(T?[] slots, int wanted) where T : class =>
        wanted >= 0 && wanted < slots.Length ? wanted : Array.FindIndex(slots, static s => s is null);

    static uint ShowEffect(int effectId, Vector2 at, Quaternion rotation)
    {
        // 0 stands for no effect, and HideEffect skips it, so an entry without an effect can be
        // deleted like the others.
        if (effectId < 1 || GameManager.gameManager == null || !GameManager.gameManager.EffectManager.Lives(out var effects)) return 0;
        // The y of a ground point is the z of the world, and the height comes from PathFinder.
        effects.PlayEffect(effectId, null, new Vector3(at.x, PathFinder.GetHeight(at.x, at.y), at.y), rotation, -1f, out var playing);
        return playing;
    }

    static void HideEffect(uint effect)
    {
        if (effect != 0 && GameManager.gameManager != null && GameManager.gameManager.EffectManager.Lives(out var effects)) effects.StopEffect(effect);
    }
}
