using Engine;

/// <summary>Lets what hangs on a model swing as far as the quality level allows.</summary>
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
