/*
 * Steps the Sprite on the same object through an atlas's images by changing its SpriteName.
 * OnFrame turns unscaled time into whole steps of the index, and Show applies the image at that
 * index. Both first call FindNames, which keeps the sorted names in line with the current atlas
 * and prefix.
 */
using Engine;

namespace WidgetKit;

/// <summary>An animation of all images in an atlas whose names start with a prefix, sorted by name.</summary>
public sealed class SpriteAnimation : Component
{
    readonly List<string> names = [];
    Atlas? namesOf;
    string namesFor = "\n";
    float elapsed;
    int index;

    public int framesPerSecond = 30;
    public string namePrefix = "";
    public bool loop = true;
    /// <summary>Whether the widget takes the size of each image.</summary>
    public bool pixelPerfect = true;

    public bool IsPlaying { get; private set; } = true;

    public void Play() => IsPlaying = true;
    public void Pause() => IsPlaying = false;

    public void ResetToBeginning()
    {
        IsPlaying = true;
        index = 0;
        elapsed = 0f;
        Show();
    }

    public override void OnFrame()
    {
        if (!IsPlaying || framesPerSecond <= 0 || !FindNames()) return;
        elapsed += Clock.UnscaledDelta;
        var length = 1f / framesPerSecond;
        if (elapsed < length) return;
        // A slow frame can skip images, and the remainder carries over: at 10 images per second,
        // 0.25 s gives 2 steps and leaves 0.05 s.
        var steps = (int)(elapsed / length);
        elapsed -= steps * length;
        index += steps;
        if (index >= names.Count)
        {
            IsPlaying = loop;
            // With 5 images, index 6 becomes 1 when looping; otherwise playback stops on 4, the
            // last image.
            index = loop ? index % names.Count : names.Count - 1;
        }
        Show();
    }

    void Show()
    {
        var sprite = Get<Sprite>();
        if (sprite == null || !FindNames()) return;
        sprite.SpriteName = names[index];
        if (pixelPerfect) sprite.MakePixelPerfect();
    }

    bool FindNames()
    {
        var sprite = Get<Sprite>();
        var atlas = sprite != null ? sprite.Atlas : null;
        // The search and sort run again only when the atlas or the prefix has changed.
        if (atlas != namesOf || namesFor != namePrefix)
        {
            namesOf = atlas;
            namesFor = namePrefix;
            names.Clear();
            if (atlas != null) names.AddRange(atlas.Sprites.Select(static s => s.Name).Where(n => n.StartsWith(namePrefix, StringComparison.Ordinal)));
            names.Sort(StringComparer.Ordinal);
        }
        return names.Count > 0;
    }
}
