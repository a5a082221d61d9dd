using Engine;

/// <summary>Whoever comes through the plane is seen only as far as he has come.</summary>
public class MagicDoor : Component
{
    public SceneObject? plane, targetObj;

    public override void OnFrame()
    {
        if (!plane.Lives(out var door) || !targetObj.Lives(out var target) || !target.Get<ClientCha>().Lives(out var cha)) return;
        cha.materialeffectController?.SetMagicDoorParam(door.Transform.Up, door.Transform.Position);
    }
}
