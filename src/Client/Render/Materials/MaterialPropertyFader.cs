/// <summary>The active fades for one category of a model's materials.</summary>
public class MaterialPropertyFader
{
    readonly List<FadingProcessHelper> propertyFaders = [];

    public bool AddFader(FadingProcessHelper fader)
    {
        propertyFaders.Add(fader);
        return true;
    }

    public void DeleteFader(int propertyId)
    {
        for (var i = propertyFaders.Count - 1; i >= 0; i--)
            if (propertyFaders[i].ShaderPropertyID == propertyId) propertyFaders.RemoveAt(i);
    }

    /// <summary>Removes all faders of this type, whatever property they change.</summary>
    public void DeleteFader<T>() where T : FadingProcessHelper
    {
        for (var i = propertyFaders.Count - 1; i >= 0; i--)
            if (propertyFaders[i] is T) propertyFaders.RemoveAt(i);
    }

    public FadingProcessHelper? LookupFader(int propertyId) => propertyFaders.Find(fader => fader.ShaderPropertyID == propertyId);
    public void ClearFader() => propertyFaders.Clear();

    /// <summary>Updates the fades by one frame. The latest one is applied first, and earlier ones on the same property continue from its result.</summary>
    /// <param name="shadowFactor">Set to the opacity of the model while it fades.</param>
    public void UpdateFadingProcess(int category, List<MaterialProerptyHolder> materials, List<ParticleSystemProerptyHolder> effects, ref float shadowFactor)
    {
        for (var i = propertyFaders.Count - 1; i >= 0; i--)
        {
            // A callback may have removed other faders.
            if (i >= propertyFaders.Count) continue;
            var fader = propertyFaders[i];
            var isComplete = fader.IsFadingComplete();
            foreach (var material in materials)
            {
                fader.UpdateProperty(material);
                if (isComplete) fader.callBackFadingDone?.Invoke(category, material);
            }
            if (fader is AlphaFadingHelper)
            {
                if (materials.Count > 0) shadowFactor = materials[0].material.GetColour(EngineEffectsInterface.ShaderPropertyID_Color).a;
                foreach (var effect in effects) fader.UpdateParticleSystemProperty(effect);
            }
            if (isComplete) propertyFaders.Remove(fader);
            else fader.UpdateProcess();
        }
    }
}
