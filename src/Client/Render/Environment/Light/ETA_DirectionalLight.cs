using Engine;

/// <summary>Gives materials their own light direction, as a preview for scene designers.</summary>
public class ETA_DirectionalLight : Component
{
    public Light? bakeLight;
    public bool editMode;

    /// <summary>Whether to use the intensity of the light instead of <see cref="lightIntensity"/>.</summary>
    public bool useSelectLightIntensity = true;
    public float lightIntensity = 1f;
    public string[] customShaderNames = ["T4MShaders/ShaderModel2/Diffuse/T4M 4 Custom 2 Bump", "Custom/Custom Bump Specular VF", "Water/ReflectionWaterX"];
    Light? mainLight;
    Renderer[] renderers = [];

    public bool EditMode => editMode;

    public override void OnStart() => EngineEffectsInterface.RegisterETADirectionalLight(this);

    public void EnableEditMode()
    {
        editMode = !editMode;
        renderers = SceneObject.FindAll<Renderer>();
        if (bakeLight != null) mainLight = bakeLight;
        else if (SceneObject.Find("mainlight").Lives(out var sun)) mainLight = sun.Get<Light>();
    }

    public void AlignWithMainLight()
    {
        renderers = SceneObject.FindAll<Renderer>();
        if (mainLight != null) Transform.Rotation = Quaternion.Look(mainLight.Transform.Forward);
    }

    public override void OnFrame()
    {
        if (editMode) UpdateLightDir();
    }

    public void UpdateLightDir()
    {
        foreach (var renderer in renderers)
        {
            if (renderer == null) continue;
            foreach (var material in renderer.SharedMaterials)
                if (material != null && material.Shader != null && ContainShaderName(material.Shader.Name)) Write(material);
        }
    }

    void Write(Material material)
    {
        material.Set("_CustomLightDir", (Vector4)(-Transform.Forward));
        if (mainLight == null) return;
        material.Set("_CustomLightColor", mainLight.Colour);
        material.Set("_RealLightDir", (Vector4)(-mainLight.Transform.Forward));
        if (material.Has("_LightIntensity")) material.Set("_LightIntensity", useSelectLightIntensity ? mainLight.Intensity : lightIntensity);
    }

    bool ContainShaderName(string shader) => Array.Exists(customShaderNames, name => !string.IsNullOrEmpty(name) && shader.Contains(name));
}
