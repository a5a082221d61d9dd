/// <summary>The fades that run on one category of a model's materials.</summary>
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

    /// <summary>Whatever property they change.</summary>
    public void DeleteFader<T>() where T : FadingProcessHelper
    {
        for (var i = propertyFaders.Count - 1; i >= 0; i--)
            if (propertyFaders[i] is T) propertyFaders.RemoveAt(i);
    }

    public FadingProcessHelper? LookupFader(int propertyId) => propertyFaders.Find(fader => fader.ShaderPropertyID == propertyId);
    public void ClearFader() => propertyFaders.Clear();

    /// <summary>One frame. The latest fader goes first; an earlier one on the same property goes on from what it left.</summary>
    /// <param name="shadowFactor">Follows how transparent the model is.</param>
    public void UpdateFadingProcess(int category, List<MaterialProerptyHolder> materials, List<ParticleSystemProerptyHolder> effects, ref float shadowFactor)
    {
        for (var i = propertyFaders.Count - 1; i >= 0; i--)
        {
            // A callback may have ended others.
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
