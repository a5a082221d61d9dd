/*
 * Remembers what was last bound or set in OpenGL and skips calls that would change nothing. The
 * Use methods compare the request with the remembered value, store it and then call OpenGL. This
 * works as long as bindings and render state are changed through these methods, or the matching
 * field is invalidated afterwards. PrepareState sets the fixed values once, and ForgetState marks
 * the rest as unknown at the beginning of each frame, after objects were deleted.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Contains the cache of the OpenGL state, which avoids expensive redundant calls.</summary>
sealed unsafe partial class GlDevice
{
    /// <summary>
    /// The last unit, 11, is used for creating and uploading textures, so materials and shadow maps
    /// must stay below it.
    /// </summary>
    const int Units = 12;

    /// <summary>The default values of the vertex attributes, by location. They are used for meshes that lack the attribute.</summary>
    static readonly Vector4[] withoutArray = [default, new(0f, 1f, 0f, 0f), new(1f, 0f, 0f, 1f), default, default, new(1f, 1f, 1f, 1f)];

    /// <summary>
    /// The value uint.MaxValue means that the binding is unknown, which makes the next UseTexture
    /// call bind in any case.
    /// </summary>
    readonly uint[] boundTextures = new uint[Units];
    uint boundProgram, boundArray, boundFrameBuffer;
    int activeUnit;
    /// <summary>
    /// A bit mask of the vertex arrays in the last draw call. Default values must be set again after a draw call that used the array, because OpenGL
    /// before 4.2 allows drivers to lose them.
    /// </summary>
    uint usedArrays = uint.MaxValue;
    PassState state;
    bool stateKnown, mirrored;

    /// <summary>
    /// The stencil settings let a pixel pass while its stencil value is 0 and then raise it to 1,
    /// so a state with Once draws each pixel once after a clear to 0. Alignment 1 is needed for
    /// one-byte pixels: a row of 5 would otherwise be read as 8 bytes.
    /// </summary>
    void PrepareState()
    {
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.StencilFunc(StencilFunction.Equal, 0, 255);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Incr);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
    }

    /// <summary>
    /// The values used here match no real name or unit, so the next request of each kind reaches
    /// OpenGL. Code that saves boundFrameBuffer to restore it must handle uint.MaxValue.
    /// </summary>
    void ForgetState()
    {
        Array.Fill(boundTextures, uint.MaxValue);
        boundProgram = boundArray = boundFrameBuffer = uint.MaxValue;
        activeUnit = -1;
        stateKnown = false;
    }

    void UseProgram(uint name)
    {
        if (boundProgram == name) return;
        boundProgram = name;
        gl.UseProgram(name);
    }

    void UseArray(GpuMesh gpu)
    {
        if (boundArray != gpu.VertexArray)
        {
            boundArray = gpu.VertexArray;
            gl.BindVertexArray(boundArray);
        }
        // Finds the arrays that the last mesh had and this one lacks. From 0b111 to 0b011, bit 2
        // is lost and attribute 2 gets (1, 0, 0, 1) again. The initial mask has all bits set, so
        // the first call sets every default the mesh needs. Location 0 is left out.
        var lost = usedArrays & ~gpu.Arrays;
        usedArrays = gpu.Arrays;
        for (var place = 1; lost != 0 && place < withoutArray.Length; place++)
            if ((lost >> place & 1) != 0) gl.VertexAttrib4((uint)place, withoutArray[place].x, withoutArray[place].y, withoutArray[place].z, withoutArray[place].w);
    }

    void UseFrameBuffer(uint name)
    {
        if (boundFrameBuffer == name) return;
        boundFrameBuffer = name;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, name);
    }

    /// <summary>
    /// If the texture is already bound, the active unit does not change. Code that goes on to
    /// modify the texture must therefore invalidate the entry first, as BindForUpload does.
    /// </summary>
    void UseTexture(int unit, uint name, TextureTarget target = TextureTarget.Texture2D)
    {
        if (boundTextures[unit] == name) return;
        boundTextures[unit] = name;
        if (activeUnit != unit)
        {
            activeUnit = unit;
            gl.ActiveTexture(TextureUnit.Texture0 + unit);
        }
        gl.BindTexture(target, name);
    }

    void UseState(in PassState next, bool mirror)
    {
        if (stateKnown && state == next && mirrored == mirror) return;
        if (!stateKnown || state.Blend != next.Blend) SetBlending(next.Blend);
        if (!stateKnown || state.WritesDepth != next.WritesDepth) gl.DepthMask(next.WritesDepth);
        if (!stateKnown || state.WritesColour != next.WritesColour) gl.ColorMask(next.WritesColour, next.WritesColour, next.WritesColour, next.WritesColour);
        // The test is set to pass everywhere instead of being disabled, because OpenGL writes no
        // depth values while it is disabled.
        if (!stateKnown || state.TestsDepth != next.TestsDepth) gl.DepthFunc(next.TestsDepth ? DepthFunction.Lequal : DepthFunction.Always);
        if (!stateKnown || state.Cull != next.Cull)
        {
            if (next.Cull == Culling.Off) gl.Disable(EnableCap.CullFace);
            else gl.Enable(EnableCap.CullFace);
            gl.CullFace(next.Cull == Culling.Front ? TriangleFace.Front : TriangleFace.Back);
        }
        if (!stateKnown || state.DepthOffset != next.DepthOffset)
        {
            if (next.DepthOffset == 0f) gl.Disable(EnableCap.PolygonOffsetFill);
            else gl.Enable(EnableCap.PolygonOffsetFill);
            gl.PolygonOffset(next.DepthOffset, next.DepthOffset);
        }
        if (!stateKnown || state.Once != next.Once)
        {
            if (next.Once) gl.Enable(EnableCap.StencilTest);
            else gl.Disable(EnableCap.StencilTest);
        }
        // Front faces are clockwise. Mirrored objects reverse the order.
        if (!stateKnown || mirrored != mirror) gl.FrontFace(mirror ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        (state, mirrored, stateKnown) = (next, mirror, true);
    }

    void SetBlending(Blending blend)
    {
        if (blend == Blending.Off)
        {
            gl.Disable(EnableCap.Blend);
            return;
        }
        gl.Enable(EnableCap.Blend);
        // With a source colour of 0.8 and alpha 0.25 over 0.4, the default gives 0.2 + 0.3 = 0.5
        // and Add gives 0.2 + 0.4 = 0.6. Premultiplied expects colours that already contain the
        // alpha factor.
        var (from, to) = blend switch
        {
            Blending.Add => (BlendingFactor.SrcAlpha, BlendingFactor.One),
            Blending.SoftAdd => (BlendingFactor.OneMinusDstColor, BlendingFactor.One),
            Blending.Multiply => (BlendingFactor.DstColor, BlendingFactor.Zero),
            Blending.Premultiplied => (BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha),
            _ => (BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha),
        };
        // Accumulate alpha so that the background of a render texture stays transparent where nothing was drawn.
        gl.BlendFuncSeparate(from, to, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
    }
}
