using Engine;

/// <summary>Enables or disables the cloth and spring bones of a model, depending on the quality level.</summary>
public class ClothInterface : Component
{
    Cloth? cloth;
    SpringBone[] dynamicBones = [];

    public override void OnStart()
    {
        cloth = Get<Cloth>();
        dynamicBones = Object.GetAllInTree<SpringBone>();
        EngineEffectsInterface.RegisterClothInstance(this);
    }

    public void OpenCloth() => Switch(true);
    public void CloseCloth() => Switch(false);

    void Switch(bool swings)
    {
        if (cloth != null) cloth.Fade(swings);
        foreach (var bone in dynamicBones)
            if (bone != null) bone.Enabled = swings;
    }

    public override void OnDestroyed() => EngineEffectsInterface.UnRegisterClothInstance(this);
}
