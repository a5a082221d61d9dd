using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Draws with OpenGL 3.3 or ES 3.0. Everything here runs on the thread that owns the context.</summary>
sealed unsafe partial class GlDevice : IDisposable
{
    readonly ConcurrentQueue<(GpuName Kind, uint Name)> dead = new();
    readonly GL gl;
    readonly bool embedded;
    readonly int uniformAlignment, maxSamples;

    /// <param name="find">Gives the address of an OpenGL function.</param>
    public GlDevice(Func<string, nint> find, bool embedded = false)
    {
        gl = GL.GetApi(find);
        this.embedded = embedded;
        var alignment = 256;
        gl.GetInteger(GLEnum.UniformBufferOffsetAlignment, &alignment);
        uniformAlignment = Math.Max(16, alignment);
        var samples = 4;
        gl.GetInteger(GLEnum.MaxSamples, &samples);
        maxSamples = samples;
        PrepareUniforms();
        PrepareState();
    }

    /// <summary>The processor draws; every pixel counts.</summary>
    public bool Software { get; private set; } = true;

    /// <summary>Asks the driver what it is.</summary>
    public void Introduce()
    {
        (Device.Graphics, Device.GraphicsVendor, Device.GraphicsVersion) =
            (gl.GetStringS(StringName.Renderer), gl.GetStringS(StringName.Vendor), gl.GetStringS(StringName.Version));
        int texture = Device.LargestTexture, cube = Device.LargestCubeMap;
        gl.GetInteger(GLEnum.MaxTextureSize, &texture);
        gl.GetInteger(GLEnum.MaxCubeMapTextureSize, &cube);
        (Device.LargestTexture, Device.LargestCubeMap) = (texture, cube);
        Software = ((string[])["llvmpipe", "softpipe", "swrast", "swiftshader", "software", "basic render"])
            .Any(n => Device.Graphics.Contains(n, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>From any thread; the names go with the next frame.</summary>
    public void Free(List<(GpuName Kind, uint Name)> names)
    {
        foreach (var name in names) dead.Enqueue(name);
        names.Clear();
    }

    public void BeginFrame()
    {
        // Where nobody waits for the last frame, a software driver keeps the triangles of every one that it hasn't drawn yet, for good.
        if (Software) gl.Finish();
        while (dead.TryDequeue(out var it))
        {
            switch (it.Kind)
            {
                case GpuName.Buffer: gl.DeleteBuffer(it.Name); break;
                case GpuName.Texture: gl.DeleteTexture(it.Name); break;
                case GpuName.VertexArray: gl.DeleteVertexArray(it.Name); break;
                case GpuName.Program: gl.DeleteProgram(it.Name); break;
                case GpuName.FrameBuffer: gl.DeleteFramebuffer(it.Name); break;
                case GpuName.RenderBuffer: gl.DeleteRenderbuffer(it.Name); break;
            }
        }
        // A deleted name may come back as another texture or array.
        ForgetState();
    }

    /// <summary>
    /// A software driver keeps the triangles and pictures of a pass until another one takes its room, and the last scene may have had more
    /// of them under way than there will be again. So many small ones take all that room.
    /// </summary>
    public void ForgetPasses()
    {
        const int most = 64, size = 64;
        if (!Software) return;
        var target = RenderTexture.Rent(size, size);
        UseTarget(target);
        UseState(PassState.Solid, false);
        for (var i = 0; i < most; i++)
        {
            gl.Clear(ClearBufferMask.ColorBufferBit);
            gl.Flush();
        }
        target.Return();
    }

    public void Dispose() => gl.Dispose();
}
