using System.Globalization;

namespace Engine;

enum PropertyKind { Number, Vector, Texture, Cube }
enum Blending { Off, Alpha, Add, Multiply, Premultiplied, SoftAdd }
enum Culling { Off, Front, Back }

readonly record struct ShaderProperty(int Id, string Name, PropertyKind Kind, Vector4 Default, string DefaultTexture);

/// <summary>The render state of a shader pass.</summary>
/// <param name="Once">Whether each pixel is drawn only once so that overlapping flat shadows do not become darker.</param>
readonly record struct PassState(Blending Blend, Culling Cull, bool WritesDepth, bool TestsDepth, bool WritesColour, float DepthOffset, bool Once)
{
    public static PassState Solid => new(Blending.Off, Culling.Back, true, true, true, 0f, false);
}

/// <summary>
/// The parsed text of a shader. It is GLSL with both stages in one file, which are selected by VERTEX and FRAGMENT. The <c>//!</c> lines at the top
/// declare its name, properties, keywords and passes.
/// </summary>
sealed class ShaderSource
{
    public string Name { get; private set; } = "";
    /// <summary>Gets the additional names under which content can refer to the shader.</summary>
    public List<string> OtherNames { get; } = [];
    /// <summary>Gets the lines that are inserted before the code.</summary>
    public string Defines { get; private init; } = "";
    public string File { get; private init; } = "";
    public string Code { get; private init; } = "";
    public int Queue { get; private set; } = 2000;
    public List<ShaderProperty> Properties { get; } = [];
    /// <summary>Gets the tags by which cameras with a replacement shader select what they draw.</summary>
    public List<string> Tags { get; } = [];
    /// <summary>Gets the keywords. There can be at most 32, because a variant is a bit mask of them.</summary>
    public List<string> Keywords { get; } = [];
    public List<PassState> Passes { get; } = [];
    public bool CastsShadow { get; private set; } = true;
    /// <summary>Whether the shader draws a simple shadow that is omitted where real shadows are enabled.</summary>
    public bool ReplacedByShadows { get; private set; }

    /// <exception cref="FormatException">The text is invalid. The message contains the file name and line number.</exception>
    public static ShaderSource Parse(string file, string text)
    {
        var source = new ShaderSource { File = file, Code = text };
        var number = 0;
        foreach (var line in text.AsSpan().EnumerateLines())
        {
            number++;
            if (!line.StartsWith("//!")) continue;
            try
            {
                source.ReadHead(line[3..].ToString().Split(' ', StringSplitOptions.RemoveEmptyEntries));
            }
            catch (Exception e) when (e is FormatException or IndexOutOfRangeException or ArgumentException)
            {
                throw new FormatException($"{file}:{number}: \"{line.Trim()}\" is not a valid declaration: {e.Message}");
            }
        }
        if (source.Name.Length == 0) throw new FormatException($"{file}:1: the shader has no name. Its first line must be \"//! shader NAME\".");
        if (source.Passes.Count == 0) source.Passes.Add(PassState.Solid);
        return source;
    }

    /// <summary>Returns a transparent version of the shader, which uses the alpha of the colour.</summary>
    public ShaderSource ToTransparent(string name)
    {
        var source = new ShaderSource { Name = name, File = File, Code = Code, Defines = "#define CLEAR 1\n", Queue = 2900, CastsShadow = CastsShadow };
        source.Properties.AddRange(Properties);
        source.Keywords.AddRange(Keywords);
        source.Tags.AddRange(Tags);
        // Write the depth first so that only the nearest surface is visible, and not those behind it.
        if (Passes.Count == 1) source.Passes.Add(Passes[0] with { WritesColour = false });
        source.Passes.AddRange(Passes.Select(static p => p with { Blend = Blending.Alpha }));
        return source;
    }

    void ReadHead(string[] words)
    {
        switch (words[0])
        {
            case "shader": Name = string.Join(' ', words[1..]); break;
            // Shaders of a family share the properties declared in a common file.
            case "family":
                foreach (var line in Shader.ReadInclude(words[1]).Split('\n'))
                    if (line.StartsWith("//!")) ReadHead(line[3..].Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries));
                break;
            case "also": OtherNames.Add(string.Join(' ', words[1..])); break;
            case "tag": Tags.Add(words[1]); break;
            case "queue": Queue = int.Parse(words[1], CultureInfo.InvariantCulture); break;
            case "keywords":
                Keywords.AddRange(words[1..]);
                if (Keywords.Count > 32) throw new FormatException("more than 32 keywords");
                break;
            case "number": Add(words[1], PropertyKind.Number, words[2..], ""); break;
            case "vector" or "colour": Add(words[1], PropertyKind.Vector, words[2..], ""); break;
            case "texture": Add(words[1], PropertyKind.Texture, [], words.Length > 2 ? words[2] : "white"); break;
            case "cube": Add(words[1], PropertyKind.Cube, [], ""); break;
            case "pass": Passes.Add(ReadPass(words[1..])); break;
            case "replacedbyshadows": ReplacedByShadows = true; break;
            case "noshadow": CastsShadow = false; break;
            default: throw new FormatException($"unknown keyword {words[0]}");
        }
    }

    void Add(string name, PropertyKind kind, string[] numbers, string texture)
    {
        Span<float> v = [0f, 0f, 0f, 0f];
        for (var i = 0; i < numbers.Length && i < 4; i++) v[i] = float.Parse(numbers[i], CultureInfo.InvariantCulture);
        Properties.Add(new ShaderProperty(Shader.PropertyId(name), name, kind, new Vector4(v[0], v[1], v[2], v[3]), texture));
    }

    static PassState ReadPass(string[] words)
    {
        var state = PassState.Solid;
        foreach (var word in words)
        {
            var cut = word.IndexOf('=');
            var value = word[(cut + 1)..];
            state = word[..Math.Max(cut, 0)] switch
            {
                "blend" => state with { Blend = Enum.Parse<Blending>(value, true) },
                "cull" => state with { Cull = Enum.Parse<Culling>(value, true) },
                "depthwrite" => state with { WritesDepth = value == "on" },
                "depthtest" => state with { TestsDepth = value == "on" },
                "colour" => state with { WritesColour = value == "on" },
                "once" => state with { Once = value == "on" },
                "offset" => state with { DepthOffset = float.Parse(value, CultureInfo.InvariantCulture) },
                _ => throw new FormatException($"unknown setting {word}"),
            };
        }
        return state;
    }
}
