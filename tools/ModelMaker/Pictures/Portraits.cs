using System.Numerics;

namespace ModelMaker;

/// <summary>Renders the portraits shown in dialogues from the characters' models, from the hips up.</summary>
public static class Portraits
{
    const int Width = 512, Height = 512;

    /// <summary>Windows load the portraits from two folders, so each portrait is saved in both.</summary>
    static readonly string[] folders = ["NpcDialog", "MissionRole"];

    /// <summary>The portraits, with the model, the model that provides its clips, the clip, the time in the clip, and the rotation in degrees.</summary>
    static readonly (string Name, string Model, string Clips, string Clip, float At, float Turn)[] people =
    [
        ("keeper", "lantern_keeper", "lantern_keeper", "talk", 0.4f, -14), ("ferryman", "ferryman", "player_male", "idle_look", 0.3f, -18),
        ("herbalist", "herbalist", "player_female", "idle", 0, -16), ("watcher", "watcher", "ranger_male", "idle", 0, -20),
        ("apprentice", "apprentice", "ranger_female", "idle_look", 0.3f, -18),
        // Players face the other way, towards the NPCs.
        ("daoke", "player_male", "player_male", "idle", 0, 20), ("swordswoman", "player_female", "player_female", "idle", 0, 20),
        ("ranger", "ranger_male", "ranger_male", "idle", 0, 20), ("huntress", "ranger_female", "ranger_female", "idle", 0, 20),
    ];

    public static IEnumerable<ArtWork> Works => people.Select(static who => new ArtWork("picture of " + who.Name, () =>
    {
        var picture = Take(Studio.Models[who.Model](), Studio.Models[who.Clips]().Clips.Single(clip => clip.Name == who.Clip), who.At, who.Turn);
        return folders.Select(folder => new ArtFile($"Texture/{folder}/{who.Name}.png", picture));
    }));

    static byte[] Take(Model model, Clip clip, float at, float turn)
    {
        const float degrees = 12.5f, away = 4.4f;
        var head = model.Skeleton!.Bones[model.Skeleton["Head"]].At.Y;
        var middle = new Vector3(0, head - 0.16f, 0);
        var painter = new Painter(Width, Height, new View(middle + new Vector3(0, 0.1f, away), middle, degrees)
        {
            Sun = Vector3.Normalize(new Vector3(-0.5f, 0.8f, 0.9f)), SunColour = new(0.80f, 0.70f, 0.58f), SkyLight = new(0.66f, 0.68f, 0.78f),
            GroundLight = new(0.46f, 0.40f, 0.38f), FogStart = 1e6f, FogEnd = 2e6f,
        })
        { ShadowSize = 1024 };
        // Add the model without its weapon, because nobody holds one during a conversation.
        painter.Add(model, model.Surfaces, Matrix4x4.CreateRotationY(turn * MathF.PI / 180), Painter.Posed(model.Skeleton, clip, at));
        return painter.Draw(cutOut: true);
    }
}
