using Engine;

/// <summary>Shows only the part of a character that has come through a plane.</summary>
public class MagicDoor : Component
{
    public SceneObject? plane, targetObj;

    public override void OnFrame()
    {
        if (!plane.Lives(out var door) || !targetObj.Lives(out var target) || !target.Get<ClientCha>().Lives(out var cha)) return;
        cha.materialeffectController?.SetMagicDoorParam(door.Transform.Up, door.Transform.Position);
    }
}
