using System.Collections.Concurrent;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Renders with OpenGL 3.3 or OpenGL ES 3.0. Unless stated otherwise, methods must be called on the thread that owns the context.</summary>
sealed unsafe partial class GlDevice : IDisposable
{
    readonly ConcurrentQueue<(GpuName Kind, uint Name)> dead = new();
    readonly GL gl;
    readonly bool embedded;
    readonly int uniformAlignment, maxSamples;

    /// <param name="find">The function that returns the address of an OpenGL function.</param>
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

    /// <summary>Whether the processor renders the frames instead of a graphics card.</summary>
    public bool Software { get; private set; } = true;

    /// <summary>Queries the driver for its name and limits.</summary>
    public void QueryDriver()
    {
        (Device.Graphics, Device.GraphicsVendor, Device.GraphicsVersion) =
            (gl.GetStringS(StringName.Renderer), gl.GetStringS(StringName.Vendor), gl.GetStringS(StringName.Version));
        int texture = Device.MaxTextureSize, cube = Device.MaxCubeMapSize;
        gl.GetInteger(GLEnum.MaxTextureSize, &texture);
        gl.GetInteger(GLEnum.MaxCubeMapTextureSize, &cube);
        (Device.MaxTextureSize, Device.MaxCubeMapSize) = (texture, cube);
        Software = ((string[])["llvmpipe", "softpipe", "swrast", "swiftshader", "software", "basic render"])
            .Any(n => Device.Graphics.Contains(n, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Frees OpenGL objects at the beginning of the next frame. Can be called on any thread.</summary>
    public void Free(List<(GpuName Kind, uint Name)> names)
    {
        foreach (var name in names) dead.Enqueue(name);
        names.Clear();
    }

    public void BeginFrame()
    {
        // Wait for software renderers, which could otherwise queue any number of frames and keep the memory of all of them.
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
        // OpenGL may reuse deleted names for new objects, so the cached bindings are no longer valid.
        ForgetState();
    }

    /// <summary>
    /// Makes a software renderer free the memory of earlier frames. It keeps the triangles and textures of each pass until its slot is reused, so
    /// this draws enough small passes to replace all of them.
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
