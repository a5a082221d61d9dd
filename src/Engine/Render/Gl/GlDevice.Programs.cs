/*
 * Builds and caches the GLSL programs of a shader, one for each combination of pass, keyword bits
 * and drawing features. ProgramOf looks up the combination in the shader's GpuShader and calls
 * Compile when it is missing. Compile expands the #include lines, puts the text from Head in
 * front, compiles the result once as vertex and once as fragment stage, links both and lets
 * FindUniforms record locations and texture units. The file list that Include fills goes on to
 * Explain, because the file numbers in driver messages are indexes into it. CheckShaders runs
 * Compile without the cache.
 */
using System.Text;
using System.Text.RegularExpressions;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The shader features that depend on how an object is drawn, in addition to the material's keywords.</summary>
[Flags]
enum Features
{
    /// <summary>
    /// Each flag is one bit, because ProgramOf packs the set into bits 32 to 55 of its key. A flag
    /// of 1 &lt;&lt; 24 or more would run into the pass number.
    /// </summary>
    None = 0, Skinned = 1, Fog = 2, Shadows = 4, Lightmap = 8, Clip = 16, DepthOnly = 32,
}

sealed unsafe partial class GlDevice
{
    /// <summary>
    /// Head writes a #define with this name for each flag that is set. A flag without an entry here
    /// would still select a separate program, but with the same code.
    /// </summary>
    static readonly (Features Flag, string Name)[] featureNames =
    [
        (Features.Skinned, "SKINNED"), (Features.Fog, "FOG"), (Features.Shadows, "SHADOWS"), (Features.Lightmap, "LIGHTMAP"),
        (Features.Clip, "CLIP"), (Features.DepthOnly, "DEPTH_ONLY"),
    ];

    /// <summary>
    /// Returns a variant of a shader, which is compiled on first use. If that fails, returns the error shader, or null if it cannot be compiled
    /// either.
    /// </summary>
    GpuProgram? ProgramOf(Shader shader, int pass, uint variant, Features features)
    {
        var gpu = shader.Gpu;
        // Programs belong to one OpenGL context, so a cache made by another device is replaced
        // instead of reused.
        if (gpu is null || gpu.Device != this) shader.Gpu = gpu = new GpuShader(this);
        // Bits 0 to 31 hold the keywords, 32 to 55 the features and 56 to 63 the pass. Variant 5
        // with Fog and Shadows (6) in pass 1 gives 0x0100000600000005.
        var key = variant | (ulong)features << 32 | (ulong)pass << 56;
        if (gpu.Find(key) is { } found) return found;
        var program = Compile(shader.Source, pass, variant, features, !Software, out var error);
        if (program is null)
        {
            Log.Error(error);
            shader.Supported = false;
            // The error shader cannot stand in for itself, so its own failure ends with null.
            if (shader.Name == Rendering.ErrorShader || Shader.Find(Rendering.ErrorShader) is not { } spare) return null;
            // Compile a separate copy, because it is disposed of together with the faulty shader.
            program = Compile(spare.Source, 0, 0, features & (Features.Skinned | Features.DepthOnly), !Software, out _);
            if (program is null) return null;
        }
        // A replacement is stored under the key of the faulty variant, so later calls find it and
        // do not compile or log again.
        gpu.Add(key, program);
        return program;
    }

    /// <summary>Compiles every pass of one shader or all shaders, with each keyword separately and with all of them. Returns the errors.</summary>
    public List<string> CheckShaders(string? name)
    {
        const Features usual = Features.Fog | Features.Shadows | Features.Skinned;
        (Features, bool)[] ways = [(Features.None, false), (usual, false), (usual, true), (Features.Lightmap | Features.Clip, true), (Features.DepthOnly, false)];
        var errors = new List<string>();
        foreach (var shader in Shader.All())
        {
            if (name is not null && shader.Name != name) continue;
            var keywords = shader.Source.Keywords.Count;
            // Index -1 stands for no keyword. Two keywords give 0, 1, 2 and then 3 for both
            // together. With one keyword or none, the last value repeats an earlier one, which
            // Distinct removes.
            var variants = Enumerable.Range(-1, keywords + 1).Select(static k => k < 0 ? 0u : 1u << k).Append((1u << keywords) - 1u).Distinct();
            foreach (var variant in variants)
                for (var pass = 0; pass < shader.Source.Passes.Count; pass++)
                    foreach (var (features, card) in ways)
                    {
                        // The program only proves that the variant compiles, so it is disposed of
                        // at once and not added to the shader's cache.
                        if (Compile(shader.Source, pass, variant, features, card, out var error) is { } program) program.Dispose();
                        else errors.Add(error);
                    }
        }
        return errors;
    }

    /// <param name="card">Whether to compile for a graphics card instead of software rendering, which omits expensive details.</param>
    GpuProgram? Compile(ShaderSource source, int pass, uint variant, Features features, bool card, out string error)
    {
        // The position in this list is the file number in the #line directives. The shader's own
        // file must therefore stay at index 0.
        List<string> files = [source.File];
        string code;
        try
        {
            code = Include(source.Code, files, 0);
        }
        catch (FormatException e)
        {
            error = $"{source.File}: {e.Message}";
            return null;
        }
        var head = Head(source, pass, variant, features, card);
        var vertex = CompileStage(ShaderType.VertexShader, head + "#define VERTEX 1\n" + code, files, out error);
        // If the vertex stage failed, the fragment stage is skipped so that its call does not
        // overwrite the error.
        var fragment = vertex == 0 ? 0 : CompileStage(ShaderType.FragmentShader, head + "#define FRAGMENT 1\n" + code, files, out error);
        if (fragment == 0)
        {
            // OpenGL ignores the name 0, so this is also correct when the vertex stage failed.
            gl.DeleteShader(vertex);
            return null;
        }
        var program = new GpuProgram(this, gl.CreateProgram());
        program.Take();
        gl.AttachShader(program.Name, vertex);
        gl.AttachShader(program.Name, fragment);
        gl.LinkProgram(program.Name);
        // OpenGL keeps deleted shaders for as long as they are attached, so they disappear
        // together with the program.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        var linked = 1;
        gl.GetProgram(program.Name, ProgramPropertyARB.LinkStatus, &linked);
        if (linked == 0)
        {
            error = Explain(gl.GetProgramInfoLog(program.Name), files);
            program.Dispose();
            return null;
        }
        FindUniforms(source, program);
        return program;
    }

    /// <summary>
    /// Builds the text before the shader code. The #version line must come first, and the #defines
    /// must precede the code that tests them. Each property becomes a uniform here, so shader code
    /// must not declare it with another type.
    /// </summary>
    string Head(ShaderSource source, int pass, uint variant, Features features, bool card)
    {
        var head = new StringBuilder(embedded ? "#version 300 es\nprecision highp float;\nprecision highp int;\n" : "#version 330 core\n");
        head.Append("#define PASS ").Append(pass).Append("\n#define MAX_BONES ").Append(Mesh.MaxBones).Append('\n');
        if (card) head.Append("#define CARD 1\n");
        foreach (var (flag, name) in featureNames)
            if ((features & flag) != 0) head.Append("#define ").Append(name).Append(" 1\n");
        // Bit i of the variant belongs to keyword i: variant 5 (binary 101) defines keywords 0 and
        // 2. Reordering the keywords changes the meaning of a variant.
        for (var i = 0; i < source.Keywords.Count; i++)
            if ((variant & 1u << i) != 0) head.Append("#define ").Append(source.Keywords[i]).Append(" 1\n");
        head.Append(source.Defines);
        foreach (var p in source.Properties)
        {
            var type = p.Kind switch { PropertyKind.Number => "float", PropertyKind.Vector => "vec4", PropertyKind.Cube => "samplerCube", _ => "sampler2D" };
            head.Append("uniform ").Append(type).Append(' ').Append(p.Name).Append(";\n");
        }
        return head.ToString();
    }

    /// <summary>Inserts the included files. The #line directives keep the file and line numbers of error messages correct.</summary>
    static string Include(string code, List<string> files, int file)
    {
        var text = new StringBuilder($"#line 1 {file}\n");
        var number = 0;
        foreach (var line in code.Split('\n'))
        {
            number++;
            if (!line.StartsWith("#include"))
            {
                text.Append(line).Append('\n');
                continue;
            }
            var name = line.Split('"') is [_, var n, ..] ? n : throw new FormatException($"the #include in line {number} has no file name in quotes");
            // A file is inserted at its first #include and skipped afterwards. The name is added
            // before the recursive call, so files that include each other do not recurse forever.
            if (!files.Contains(name))
            {
                files.Add(name);
                text.Append(Include(Shader.ReadInclude(name), files, files.Count - 1));
            }
            text.Append($"#line {number + 1} {file}\n");
        }
        return text.ToString();
    }

    /// <summary>
    /// Returns the shader name, or 0 with the error filled in. Callers test for 0, so success is
    /// reported as at least 1.
    /// </summary>
    uint CompileStage(ShaderType stage, string code, List<string> files, out string error)
    {
        error = "";
        var name = gl.CreateShader(stage);
        gl.ShaderSource(name, code);
        gl.CompileShader(name);
        var compiled = 1;
        gl.GetShader(name, ShaderParameterName.CompileStatus, &compiled);
        if (compiled != 0) return Math.Max(name, 1);
        error = Explain(gl.GetShaderInfoLog(name), files);
        gl.DeleteShader(name);
        return 0;
    }

    /// <summary>Returns the first error message with the name of the file and the line.</summary>
    static string Explain(string log, List<string> files)
    {
        var line = log.Split('\n', StringSplitOptions.RemoveEmptyEntries).FirstOrDefault(static l => l.Contains("error", StringComparison.OrdinalIgnoreCase)) ?? log.Trim();
        // Matches a file number, a line number and an optional column, as in "0:12(5): error" or
        // "1(12) : error". With b.glsl at index 1, "1(12) : error x" becomes "b.glsl:12: error x".
        // Without a match or with an unknown file number, the whole line is reported for the
        // shader's own file.
        var place = Regex.Match(line, @"(\d+)[:(](\d+)\)?(?:\(\d+\))?\s*:?\s*");
        return place.Success && int.Parse(place.Groups[1].Value) < files.Count
            ? $"{files[int.Parse(place.Groups[1].Value)]}:{place.Groups[2].Value}: {line[(place.Index + place.Length)..]}"
            : $"{files[0]}: {line}";
    }

    void FindUniforms(ShaderSource source, GpuProgram program)
    {
        // glUniform1 writes to the current program, so it must be selected before any texture unit
        // is set.
        UseProgram(program.Name);
        BindBlock("Frame", FrameBlock);
        BindBlock("Instances", InstanceBlock);
        BindBlock("Bones", BoneBlock);
        SetUnit("SceneShadowMap", SceneShadowUnit);
        SetUnit("ActorShadowMap", ActorShadowUnit);
        SetUnit("Lightmap", LightmapUnit);
        program.MainPlace = gl.GetUniformLocation(program.Name, "_MainTex_ST");
        program.MainTexel = gl.GetUniformLocation(program.Name, "_MainTex_TexelSize");
        program.ClipArea = gl.GetUniformLocation(program.Name, "ClipArea");
        program.ClipTurn = gl.GetUniformLocation(program.Name, "ClipEdge");
        // Units are handed out from 0 to the samplers in property order. For a number, a texture,
        // an unused texture and a cube map, the slots get the units -1, 0, no slot and 1.
        var unit = 0;
        var slots = new List<GpuProgram.Slot>();
        foreach (var p in source.Properties)
        {
            var location = gl.GetUniformLocation(program.Name, p.Name);
            // The driver removes uniforms that do not affect the result. Such a property gets no
            // slot and uses up no texture unit.
            if (location < 0) continue;
            var sampled = p.Kind is PropertyKind.Texture or PropertyKind.Cube;
            if (sampled) gl.Uniform1(location, unit);
            slots.Add(new GpuProgram.Slot(p.Id, location, sampled ? unit++ : -1, p.Kind, p.DefaultTexture));
        }
        program.Slots = [.. slots];

        void BindBlock(string name, uint place)
        {
            // uint.MaxValue is the index OpenGL returns if the program has no such block, for
            // example when a variant does not use bones.
            var index = gl.GetUniformBlockIndex(program.Name, name);
            if (index != uint.MaxValue) gl.UniformBlockBinding(program.Name, index, place);
        }

        void SetUnit(string name, int at)
        {
            var location = gl.GetUniformLocation(program.Name, name);
            if (location >= 0) gl.Uniform1(location, at);
        }
    }
}
