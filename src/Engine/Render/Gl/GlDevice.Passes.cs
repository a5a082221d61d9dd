/*
 * Draws the lists of cameras, flat batches and full-screen copies. A draw selects the target and
 * viewport, sends the frame block, lets Plan group the items into commands, and lets Execute issue
 * them for each shader pass. Plan overwrites the shared commands, instances and bones, so Execute
 * must follow it with the same list before anything else is planned. Targets with a second frame
 * buffer are drawn there, and Resolve then copies the colours to the one that is read.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The uniform block "Frame", which is available in every shader. The layout is std140.</summary>
[StructLayout(LayoutKind.Sequential)]
struct FrameBlockData
{
    /// <summary>
    /// The order must match the block in the shaders. With only 4x4 matrices and four-component
    /// vectors, the sequential layout needs no padding to agree with std140; a smaller field would
    /// shift everything after it.
    /// </summary>
    public Matrix4 ViewProjection, View, SceneShadow, ActorShadow;
    public Vector4 Eye, Time, SunDirection, SunColour, SkyLight, GroundLight, FogColour, Fog, Projection, Screen, Shadow, Wind, SkyLow, SkyHigh;
}

sealed unsafe partial class GlDevice
{
    const uint FrameBlock = 0, InstanceBlock = 1, BoneBlock = 2;
    /// <summary>
    /// SendValues binds the textures of a material after these, so a material slot with the same
    /// unit would replace them.
    /// </summary>
    const int SceneShadowUnit = 8, ActorShadowUnit = 9, LightmapUnit = 10;
    /// <summary>
    /// A full group takes 4 * 256 = 1024 vectors or 16 KiB, the smallest uniform block limit that
    /// OpenGL guarantees. A bone takes three vectors.
    /// </summary>
    const int VectorsPerInstance = 4, LargestGroup = 256, InstanceBlockVectors = VectorsPerInstance * LargestGroup, BoneBlockVectors = Mesh.MaxBones * 3;

    /// <summary>A draw call for one surface and any number of instances.</summary>
    struct Command
    {
        /// <summary>
        /// Item is the index of the first item in the list. The other two positions count vectors,
        /// not objects, and FirstBone is -1 if there are no bones.
        /// </summary>
        public int Item, Instances, FirstVector, FirstBone;
    }

    /// <summary>
    /// The periods after which the times for endless effects restart, because single precision becomes too coarse after a few hours. Each period
    /// contains a whole number of cycles.
    /// </summary>
    const double RoundSeconds = 1000, WindRound = 20 * Math.PI;

    readonly DrawList flat = new();
    /// <summary>The shader that replaces those of all materials, or null.</summary>
    Shader? replacement;
    /// <summary>
    /// If this is empty, the replacement applies to all materials. Otherwise, items whose own
    /// shader lacks the tag are not drawn.
    /// </summary>
    string replacementTag = "";
    readonly Material flatMaterial = new(Shader.Find("Engine/Overlay"));
    uint frameBuffer, instanceBuffer, boneBuffer;
    /// <summary>
    /// Only the parts up to the counts below are valid. The arrays keep their size between draws.
    /// </summary>
    Vector4[] instances = new Vector4[4096], bones = new Vector4[4096];
    Command[] commands = new Command[256];
    int instanceCount, boneCount, commandCount;

    /// <summary>
    /// Must run before the first draw. It only reserves the names; SendFrame and Send allocate the
    /// memory.
    /// </summary>
    void PrepareUniforms()
    {
        frameBuffer = gl.GenBuffer();
        instanceBuffer = gl.GenBuffer();
        boneBuffer = gl.GenBuffer();
    }

    /// <summary>Draws a list to the target, or to the window if there is none. Returns the number of draw calls.</summary>
    /// <param name="end">The index of the first item that is not drawn.</param>
    public int Draw(Camera camera, DrawList list, RenderTexture? target, int end = int.MaxValue)
    {
        var sun = Light.SunFor(camera);
        var features = RenderSettings.Fog && !camera.Orthographic ? Features.Fog : Features.None;
        var draws = 0;
        if (sun is { Shadows: not ShadowKind.None } && RenderSettings.Shadows && !camera.Orthographic)
        {
            features |= Features.Shadows;
            // Shadows come first, because FrameData reads the shadow matrices and UseTarget then
            // has to select the camera's own target.
            draws += DrawShadows(camera, sun);
        }
        UseTarget(target);
        var area = camera.Viewport;
        int width = target != null ? target.Width : GameWindow.Width, height = target != null ? target.Height : GameWindow.Height;
        // The camera's viewport is in fractions of the target: a width of 0.5 on 1920 pixels gives
        // 960.
        gl.Viewport((int)(area.x * width), (int)(area.y * height), (uint)(area.width * width), (uint)(area.height * height));
        Clear(camera, width, height);
        SendFrame(FrameData(camera, sun, (int)(area.width * width), (int)(area.height * height)));
        Plan(list, 0, end);
        (replacement, replacementTag) = (camera.Replacement is { IsNone: false } r ? r : null, camera.ReplacementTag);
        draws += Execute(list, features);
        // The replacement holds for this list only. If it stayed set, later calls of Execute, such
        // as those for flat batches, would use it too.
        replacement = null;
        if (target is { IsScreen: false }) Resolve(target);
        return draws;
    }

    /// <summary>Draws the end of a list on top of the window's content.</summary>
    public int DrawLast(Camera camera, DrawList list, int first)
    {
        // Continues where Draw stopped if its end is passed as the first index. There is no
        // clearing, sun, fog or shadow, and the camera's viewport is ignored in favour of the
        // whole window.
        UseTarget(null);
        gl.Viewport(0, 0, (uint)GameWindow.Width, (uint)GameWindow.Height);
        SendFrame(FrameData(camera, null, GameWindow.Width, GameWindow.Height));
        Plan(list, first);
        return Execute(list, Features.None);
    }

    void UseTarget(RenderTexture? target)
    {
        if (target == null || target.IsScreen)
        {
            UseFrameBuffer(0);
            return;
        }
        // Called for its effect, not its result: the next line needs the target's GPU data to
        // exist.
        NameOf(target);
        UseFrameBuffer(target.Gpu!.SampledFrameBuffer != 0 ? target.Gpu.SampledFrameBuffer : target.Gpu.FrameBuffer);
    }

    /// <summary>Draws a batch on top of the window. Its coordinates are in pixels from the bottom left.</summary>
    public int DrawFlat(DrawBatch batch)
    {
        UseTarget(null);
        gl.Viewport(0, 0, (uint)GameWindow.Width, (uint)GameWindow.Height);
        // Only the projection is set, so all other values of the block are zero for this draw.
        SendFrame(new FrameBlockData { ViewProjection = Matrix4.Orthographic(0f, GameWindow.Width, 0f, GameWindow.Height, -1f, 1f) });
        flat.Clear();
        flat.Add(new DrawItem { Material = flatMaterial, Batch = batch }, 4000, 0, 0f);
        Plan(flat);
        return Execute(flat, Features.None);
    }

    /// <summary>Copies a texture to the target with one or all passes of a material.</summary>
    public void Copy(Texture from, RenderTexture? to, Material material, int pass)
    {
        UseTarget(to);
        gl.Viewport(0, 0, (uint)(to != null ? to.Width : GameWindow.Width), (uint)(to != null ? to.Height : GameWindow.Height));
        if (material.Shader is not { IsNone: false } shader) return;
        // With three passes, -1 gives 0 to 2 and 1 gives just 1. A pass of 5 gives 5 to 2, so the
        // loop does not run and nothing is drawn.
        var (first, last) = pass < 0 ? (0, shader.Source.Passes.Count - 1) : (pass, Math.Min(pass, shader.Source.Passes.Count - 1));
        for (var i = first; i <= last; i++)
        {
            if (ProgramOf(shader, i, material.Variant, Features.None) is not { } program) continue;
            UseProgram(program.Name);
            SendValues(program, material, from, []);
            // Sent on every copy because it depends on the source texture, which the check for
            // changed materials in SendValues does not cover.
            if (program.MainTexel >= 0) gl.Uniform4(program.MainTexel, 1f / from.Width, 1f / from.Height, from.Width, from.Height);
            UseState(shader.Source.Passes[i], false);
            UseArray(MeshOf(Rendering.WholeScreen));
            // One triangle covers the whole viewport, and its three vertices are drawn without
            // indices.
            gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        }
        if (to is { IsScreen: false }) Resolve(to);
    }

    /// <summary>Copies the window's content to a texture, for a camera that draws on top of it.</summary>
    public void CopyScreen(RenderTexture to)
    {
        NameOf(to);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, 0);
        // If there is a second frame buffer, the copy must go there: the camera draws into it, and
        // Resolve later overwrites the other one.
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to.Gpu!.SampledFrameBuffer != 0 ? to.Gpu.SampledFrameBuffer : to.Gpu.FrameBuffer);
        gl.BlitFramebuffer(0, 0, to.Width, to.Height, 0, 0, to.Width, to.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        // The buffers were bound directly, so the remembered name is out of date. This value
        // matches no real buffer and makes the next selection bind again.
        boundFrameBuffer = uint.MaxValue;
    }

    void Resolve(RenderTexture target)
    {
        // Without a second frame buffer, the target was drawn directly and there is nothing to
        // copy.
        if (target.Gpu!.SampledFrameBuffer == 0) return;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, target.Gpu.SampledFrameBuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, target.Gpu.FrameBuffer);
        gl.BlitFramebuffer(0, 0, target.Width, target.Height, 0, 0, target.Width, target.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        boundFrameBuffer = uint.MaxValue;
    }

    void Clear(Camera camera, int width, int height)
    {
        if (camera.Clear == ClearMode.Nothing) return;
        // Clearing is affected by the write masks, so reset them.
        UseState(PassState.Solid, false);
        var what = ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;
        // The sky will cover the background, so clearing the colour would be wasted. A skybox
        // camera without a sky falls back to its background colour.
        var covered = camera.Clear == ClearMode.Skybox && RenderSettings.Sky is { IsNone: false };
        if (camera.Clear != ClearMode.Depth && !covered)
        {
            var c = camera.Background;
            gl.ClearColor(c.r, c.g, c.b, c.a);
            what |= ClearBufferMask.ColorBufferBit;
        }
        // OpenGL does not limit clearing to the viewport. Without the scissor test, a camera on
        // one part of the target would erase the images of the others.
        var part = camera.Viewport is not { x: 0f, y: 0f, width: 1f, height: 1f };
        if (part)
        {
            gl.Enable(EnableCap.ScissorTest);
            gl.Scissor((int)(camera.Viewport.x * width), (int)(camera.Viewport.y * height), (uint)(camera.Viewport.width * width), (uint)(camera.Viewport.height * height));
        }
        gl.Clear(what);
        // Switch it off again, or it would cut off later drawing outside this part.
        if (part) gl.Disable(EnableCap.ScissorTest);
    }

    FrameBlockData FrameData(Camera camera, Light? sun, int width, int height)
    {
        Matrix4 view = camera.View, projection = camera.Projection;
        var eye = camera.Transform.Position;
        // Stays in double precision until the remainders are taken. At 2500.5 seconds, Time.x is
        // 500.5, while Time.y continues with 2500.5.
        var seconds = Clock.ExactSinceSceneLoad;
        var fog = RenderSettings.FogColour;
        // Shadow holds numbers for a fade over the last 30% of the distance: for 100 they are 70
        // and 1/30, so (d - 70) / 30 runs from 0 to 1. SunDirection points towards the sun, and up
        // if there is none. The lower limit of 1 in Screen prevents a division by zero for an
        // empty viewport.
        return new FrameBlockData
        {
            ViewProjection = projection * view,
            View = view,
            SceneShadow = toTexture * shadow.SceneView,
            ActorShadow = toTexture * shadow.ActorView,
            Eye = new Vector4(eye.x, eye.y, eye.z, camera.Orthographic ? 1f : 0f),
            Time = new Vector4((float)(seconds % RoundSeconds), (float)seconds, 0f, 0f),
            SunDirection = sun is not null ? -sun.Transform.Forward : Vector3.Up,
            SunColour = sun is not null ? sun.Colour * sun.Intensity : Colour.Black,
            SkyLight = RenderSettings.Ambient,
            GroundLight = RenderSettings.AmbientGround,
            FogColour = new Vector4(fog.r, fog.g, fog.b, RenderSettings.FogSunlight),
            Fog = RenderSettings.FogNumbers,
            Projection = new Vector4(projection.m00, projection.m11, 0f, 0f),
            Screen = new Vector4(width, height, 1f / Math.Max(1, width), 1f / Math.Max(1, height)),
            Shadow = new Vector4(sun is not null ? sun.ShadowStrength : 0f, RenderSettings.ShadowDistance * 0.7f, 1f / (RenderSettings.ShadowDistance * 0.3f), 0f),
            Wind = RenderSettings.Wind with { w = (float)(seconds * RenderSettings.Wind.w % WindRound) },
            SkyLow = SkyColour("_Low", fog),
            SkyHigh = SkyColour("_Middle", RenderSettings.Ambient),
        };
    }

    /// <summary>Returns a colour of the sky. Skies made of textures have no such colours, so the given one is used instead.</summary>
    static Vector4 SkyColour(string name, Colour otherwise) =>
        RenderSettings.Sky is { IsNone: false } sky && sky.Has(name) && !sky.GetTexture("_SkyTex1").Lives(out _) ? sky.GetVector(name) : otherwise;

    /// <summary>
    /// Must run before Execute, as all following draws read this block. New memory is allocated
    /// each time, so draws already issued keep their values.
    /// </summary>
    void SendFrame(FrameBlockData data)
    {
        gl.BindBuffer(BufferTargetARB.UniformBuffer, frameBuffer);
        gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameBlockData), &data, BufferUsageARB.StreamDraw);
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, FrameBlock, frameBuffer);
    }

    /// <summary>Combines adjacent items that differ only in their transform into one draw call. Uploads all transforms and bones in two buffers.</summary>
    void Plan(DrawList list, int start = 0, int end = int.MaxValue)
    {
        instanceCount = boneCount = commandCount = 0;
        end = Math.Min(end, list.Count);
        // The inner loop advances the index, by at least one item per command.
        for (var i = start; i < end;)
        {
            ref readonly var first = ref list[i];
            var skinned = first.Renderer as SkinnedRenderer;
            // A command's range has to start at an offset that BindBufferRange accepts.
            Align(ref instanceCount);
            // Resize before taking the reference below, which would otherwise point into the old
            // array.
            if (commandCount == commands.Length) Array.Resize(ref commands, commandCount * 2);
            ref var command = ref commands[commandCount++];
            command = new Command { Item = i, FirstVector = instanceCount, FirstBone = -1 };
            if (skinned is not null)
            {
                Align(ref boneCount);
                var palette = skinned.Palette();
                Grow(ref bones, boneCount + palette.Length);
                palette.CopyTo(bones.AsSpan(boneCount));
                command.FirstBone = boneCount;
                boneCount += palette.Length;
            }
            // Skinned items stay alone, because a command has just one bone palette. Of 600 equal
            // neighbours, the groups get 256, 256 and 88, as the instance block holds no more than
            // 256.
            do
            {
                Place(list[i]);
                command.Instances++;
                i++;
            }
            while (i < end && skinned is null && command.Instances < LargestGroup && Joins(first, list[i]));
        }
        Send(instanceBuffer, instances, instanceCount, InstanceBlockVectors);
        if (boneCount > 0) Send(boneBuffer, bones, boneCount, BoneBlockVectors);
    }

    /// <summary>
    /// Whatever Execute or Call sets once per command must be equal here, including the lightmap
    /// and the mirroring, which affects the culling. Batches have no mesh and so never join. Only
    /// neighbours are compared, which keeps the order of the list.
    /// </summary>
    static bool Joins(in DrawItem a, in DrawItem b) =>
        a.Mesh is not null && a.Renderer is not null && ReferenceEquals(a.Mesh, b.Mesh) && ReferenceEquals(a.Material, b.Material) && a.Surface == b.Surface && a.Level == b.Level
        && a.Mirrored == b.Mirrored && b.Renderer is not null && a.Renderer.LightmapIndex == b.Renderer.LightmapIndex;

    /// <summary>
    /// Writes four vectors per instance: the first three rows of the transform and, in place of the
    /// last row, the position in the lightmap.
    /// </summary>
    void Place(in DrawItem item)
    {
        Grow(ref instances, instanceCount + VectorsPerInstance);
        if (item.Batch is { } batch) Write(batch.Place, default);
        else if (item.Renderer is { } renderer) Write(renderer.Transform.World, renderer.LightmapPlace);
        else Write(Matrix4.Identity, default);

        void Write(in Matrix4 m, Vector4 extra)
        {
            var to = instances.AsSpan(instanceCount, VectorsPerInstance);
            to[3] = extra;
            to[2] = new Vector4(m.m20, m.m21, m.m22, m.m23);
            to[1] = new Vector4(m.m10, m.m11, m.m12, m.m13);
            to[0] = new Vector4(m.m00, m.m01, m.m02, m.m03);
            instanceCount += VectorsPerInstance;
        }
    }

    /// <summary>
    /// Rounds up to the uniform alignment, converted from bytes to vectors. With 256 bytes the step
    /// is 16, so 20 becomes 32. The alignment must be at least 16 bytes, or the step would be zero.
    /// </summary>
    void Align(ref int count)
    {
        var step = uniformAlignment / sizeof(Vector4);
        count = (count + step - 1) / step * step;
    }

    static void Grow(ref Vector4[] array, int count)
    {
        if (array.Length < count) Array.Resize(ref array, Math.Max(count, array.Length * 2));
    }

    /// <summary>
    /// Uploads data for uniform blocks. The buffer has room for one more block after the data, because a whole block is always bound, even at the end
    /// of the data.
    /// </summary>
    void Send(uint buffer, Vector4[] data, int count, int block)
    {
        gl.BindBuffer(BufferTargetARB.UniformBuffer, buffer);
        // Reserves the memory without data; the next line fills only the used part. For 20
        // instance vectors this is (20 + 1024) * 16 = 16704 bytes.
        gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)((count + block) * sizeof(Vector4)), null, BufferUsageARB.StreamDraw);
        fixed (Vector4* from = data) gl.BufferSubData(BufferTargetARB.UniformBuffer, 0, (nuint)(count * sizeof(Vector4)), from);
    }

    int Execute(DrawList list, Features common)
    {
        for (var i = 0; i < commandCount; i++)
        {
            ref readonly var command = ref commands[i];
            ref readonly var item = ref list[command.Item];
            var material = item.Material;
            if (replacement is not null && replacementTag.Length > 0 && material.Shader?.Source.Tags.Contains(replacementTag) != true) continue;
            // If there is neither a replacement nor a usable shader of the material, the error
            // shader is used. The item is skipped only if that is missing too.
            if ((replacement ?? material.Shader) is not { IsNone: false } shader && (shader = Shader.Find(Rendering.ErrorShader)!) == null) continue;
            var gpu = item.Mesh is { } mesh ? MeshOf(mesh) : MeshOf(item.Batch!);
            // Binds a whole block from the command's first vector on, so the shader finds its
            // first instance at index 0.
            gl.BindBufferRange(BufferTargetARB.UniformBuffer, InstanceBlock, instanceBuffer, command.FirstVector * sizeof(Vector4), InstanceBlockVectors * (nuint)sizeof(Vector4));
            // Each command starts from the common features, so that flags such as skinning do not
            // carry over to the next one.
            var features = common;
            if (command.FirstBone >= 0)
            {
                features |= Features.Skinned;
                gl.BindBufferRange(BufferTargetARB.UniformBuffer, BoneBlock, boneBuffer, command.FirstBone * sizeof(Vector4), BoneBlockVectors * (nuint)sizeof(Vector4));
            }
            if (item.Batch is { Clips.Length: > 0 }) features |= Features.Clip;
            if (LightmapOf(item) is { } lightmap)
            {
                features |= Features.Lightmap;
                UseTexture(LightmapUnit, NameOf(lightmap));
            }
            if (shader.Source.ReplacedByShadows && (features & Features.Shadows) != 0) continue;
            var depthOnly = (features & Features.DepthOnly) != 0;
            var passes = depthOnly ? 1 : shader.Source.Passes.Count;
            for (var pass = 0; pass < passes; pass++)
            {
                // A replacement shader runs with variant 0 instead of the variant of the material.
                // Passes without a program are left out.
                if (ProgramOf(shader, pass, replacement is null ? material.Variant : 0, features) is not { } program) continue;
                UseProgram(program.Name);
                SendValues(program, material, item.Batch is { } b ? b.Texture : null, item.Batch is { } c ? c.Clips : []);
                // Depth-only drawing keeps the culling of the shader's first pass but takes all
                // other state from the shadows. Mirroring and swapped faces cancel each other out;
                // swapping does not apply to depth.
                UseState(depthOnly ? shadowState with { Cull = shader.Source.Passes[0].Cull } : shader.Source.Passes[pass],
                    item.Mirrored != (RenderSettings.SwapFaces && !depthOnly));
                UseArray(gpu);
                Call(item, gpu, command.Instances);
            }
        }
        // A command counts once, however many passes it has.
        return commandCount;
    }

    /// <summary>
    /// Returns null if the index is negative or beyond the lightmaps, or if the mesh has no second
    /// texture coordinates. Batches have no renderer and thus no lightmap.
    /// </summary>
    static Texture? LightmapOf(in DrawItem item) =>
        item is { Renderer.LightmapIndex: >= 0 and var i, Mesh.Uv2.Length: > 0 } && i < RenderSettings.Lightmaps.Length && RenderSettings.Lightmaps[i] is { IsNone: false } t
            ? t : null;

    void Call(in DrawItem item, GpuMesh gpu, int count)
    {
        // Level 0 reads the surfaces of the mesh, or all triangles if it has none. Higher levels
        // follow in LevelRanges, one entry per surface: with three surfaces, level 2 and surface 1
        // give (2 - 1) * 3 + 1 = 4. Each level must therefore list as many surfaces as the mesh.
        int start = 0, length;
        if (item.Mesh is { } mesh)
        {
            (start, length) = item.Level > 0 ? gpu.LevelRanges[(item.Level - 1) * Math.Max(1, mesh.Surfaces.Length) + item.Surface]
                : mesh.Surfaces.Length > 0 ? mesh.Surfaces[item.Surface] : (0, mesh.Triangles.Length);
        }
        else
        {
            length = item.Batch!.IndexCount;
        }
        var type = gpu.WideIndices ? DrawElementsType.UnsignedInt : DrawElementsType.UnsignedShort;
        // OpenGL expects a byte offset: index 300 is at 600 with narrow indices and at 1200 with
        // wide ones.
        var from = (void*)(start * (gpu.WideIndices ? 4 : 2));
        if (count == 1) gl.DrawElements(PrimitiveType.Triangles, (uint)length, type, from);
        else gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)length, type, from, (uint)count);
    }

    /// <summary>Sets the uniforms and textures of a material.</summary>
    /// <param name="main">A texture that replaces the material's main texture.</param>
    void SendValues(GpuProgram program, Material material, Texture? main, ClipRegion[] clips)
    {
        // A program keeps its uniform values while others are in use, so they are sent only if the
        // material or its revision differs from what it last received. Textures are bound every
        // time, because all programs share the units.
        var stale = program.HeldMaterial != material.Id || program.HeldRevision != material.Revision;
        var slots = program.Slots;
        for (var i = 0; i < slots.Length; i++)
        {
            ref readonly var slot = ref slots[i];
            if (slot.Unit >= 0)
            {
                var texture = material.GetTexture(slot.PropertyId);
                if (slot.PropertyId == Material.MainTextureId && main != null) texture = main;
                if (slot.Kind == PropertyKind.Cube) UseTexture(slot.Unit, NameOf(texture != null ? texture : plainCube), TextureTarget.TextureCubeMap);
                else UseTexture(slot.Unit, NameOf(texture != null ? texture : PlainTexture(slot.DefaultTexture)));
            }
            else if (stale)
            {
                var v = material.GetVector(slot.PropertyId);
                if (slot.Kind == PropertyKind.Number) gl.Uniform1(slot.Location, v.x);
                else gl.Uniform4(slot.Location, v.x, v.y, v.z, v.w);
            }
        }
        if (stale && program.MainPlace >= 0) gl.Uniform4(program.MainPlace, material.MainScale.x, material.MainScale.y, material.MainOffset.x, material.MainOffset.y);
        (program.HeldMaterial, program.HeldRevision) = (material.Id, material.Revision);
        // Clip regions come from the batch, so they are sent even if the material is unchanged.
        if (program.ClipArea >= 0 && clips.Length > 0) SendClips(program, clips);
    }

    /// <summary>Sets the clip regions. For each one, the shader needs the transform to coordinates from -1 to 1 and the steepness of the soft edge.</summary>
    void SendClips(GpuProgram program, ClipRegion[] clips)
    {
        var area = stackalloc float[16];
        // A very steep edge looks hard, which is the result for a softness of zero.
        var edge = stackalloc float[4] { 1e6f, 1e6f, 1e6f, 1e6f };
        // The shader has room for two regions; further ones are ignored.
        for (var i = 0; i < Math.Min(2, clips.Length); i++)
        {
            ref readonly var c = ref clips[i];
            // The negative angle undoes the rotation of the region. The lower limit on the next
            // line avoids a division by zero for a region without size.
            var (sin, cos) = MathF.SinCos(-c.Angle * Maths.DegToRad);
            float w = 1f / MathF.Max(c.HalfSize.x, 1e-6f), h = 1f / MathF.Max(c.HalfSize.y, 1e-6f);
            // Two rows per region. Without rotation, a centre of 100 and a half size of 40 give x
            // / 40 - 2.5, which maps 60 to -1 and 140 to 1.
            var a = area + i * 8;
            (a[0], a[1], a[2]) = (cos * w, -sin * w, (-cos * c.Centre.x + sin * c.Centre.y) * w);
            (a[4], a[5], a[6]) = (sin * h, cos * h, (-sin * c.Centre.x - cos * c.Centre.y) * h);
            // A half size of 40 with a softness of 8 gives 5. The distance from the edge, 1 - |x|,
            // times 5 then reaches 1 at 8 units inside.
            if (c.Softness.x > 0f) edge[i * 2] = c.HalfSize.x / c.Softness.x;
            if (c.Softness.y > 0f) edge[i * 2 + 1] = c.HalfSize.y / c.Softness.y;
        }
        gl.Uniform4(program.ClipArea, 4, area);
        gl.Uniform4(program.ClipTurn, 1, edge);
    }
}
