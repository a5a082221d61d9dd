/*
 * Creates the OpenGL side of textures and keeps it up to date. Drawing code asks NameOf for a
 * texture, which creates the object on first use, uploads pending pixels and then applies changed
 * filter and wrap settings. Take does the same at once for a new picture whose pixels are at hand.
 * Create builds the framebuffers of render textures, and the Read methods copy pixels back.
 * Uploads go through BindForUpload, which uses the last texture unit, and code that needs another
 * framebuffer for a moment restores the previous one from the cache.
 */
using Silk.NET.OpenGL;

namespace Engine;

sealed unsafe partial class GlDevice
{
    /// <summary>
    /// Filled by PlainTexture on first request, so materials without a texture share one picture
    /// per name.
    /// </summary>
    readonly Dictionary<string, Picture> plainTextures = [];
    readonly CubeMap plainCube = new(1, [.. Enumerable.Repeat(new byte[] { 128, 128, 128, 255 }, 6)]);

    /// <summary>Returns the OpenGL name of a texture, after uploading any changes.</summary>
    uint NameOf(Texture texture)
    {
        var gpu = texture.Gpu;
        if (gpu is null || gpu.Device != this)
        {
            // Create returns a render texture that already has its name and storage. The other
            // kinds start empty and get their name in the next line.
            texture.Gpu = gpu = texture is RenderTexture target ? Create(target) : new GpuTexture(this);
            if (gpu.Name == 0) gpu.TakeTexture(gl.GenTexture());
            // The texture may have been uploaded to another device before, so upload all of it again.
            if (texture is Picture known) known.UploadAll();
            texture.SamplingChanged = true;
        }
        if (texture is Picture { Applied: true } picture) Upload(picture, gpu, picture.PixelsAtHand);
        else if (texture is CubeMap { Faces.Length: 6 } cube && gpu.Width == 0) Upload(cube, gpu);
        // This must follow the upload, because Upload sets SamplingChanged when it allocates
        // storage.
        if (texture.SamplingChanged) SetSampling(texture, gpu);
        return gpu.Name;
    }

    /// <summary>Uploads the pixels of a new texture directly so that no managed copy is needed.</summary>
    public void Take(Picture picture, ReadOnlySpan<byte> pixels)
    {
        // The new object has no size yet, so Upload allocates storage and passes all pixels.
        // OpenGL copies them during the call, so the span need not stay valid afterwards.
        var gpu = picture.Gpu = new GpuTexture(this);
        gpu.TakeTexture(gl.GenTexture());
        Upload(picture, gpu, pixels);
        SetSampling(picture, gpu);
    }

    /// <summary>Returns the texture that shaders use if the material has none: "white", "black", "grey", "clear", "normal", "grain" or "ripples".</summary>
    Picture PlainTexture(string name)
    {
        // An unknown name gives a white picture, which is stored under that name. The colour for
        // "normal" stands for the direction (0, 0, 1), because a shader maps 0.5 to 0 and 1 to 1.
        if (plainTextures.TryGetValue(name, out var known)) return known;
        if (name == "grain") return plainTextures[name] = GeneratedTextures.Grain();
        if (name == "ripples") return plainTextures[name] = GeneratedTextures.Ripples();
        var picture = new Picture(1, 1) { Name = name };
        picture.Set(0, 0, name switch
        {
            "black" => Colour.Black,
            "grey" => Colour.Grey,
            "normal" => new Colour(0.5f, 0.5f, 1f),
            "clear" => Colour.Clear,
            _ => Colour.White,
        });
        picture.Apply();
        return plainTextures[name] = picture;
    }

    /// <summary>
    /// Reads four bytes per pixel without padding, starting with the bottom row. The array must
    /// hold width × height × 4 bytes, such as 256,000 for 320 × 200. The window's framebuffer stays
    /// bound.
    /// </summary>
    public void ReadScreen(int x, int y, int width, int height, byte[] into)
    {
        UseFrameBuffer(0);
        fixed (byte* to = into) gl.ReadPixels(x, y, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, to);
    }

    /// <summary>Reads the pixels of a texture. Leaves the array unchanged if the texture was never uploaded.</summary>
    public void ReadTexture(Picture picture, byte[] into)
    {
        // A picture without storage on this device has nothing to read. Otherwise the array needs
        // one byte per pixel for the Alpha format and four for others.
        if (picture.Gpu is not { Width: > 0 } gpu || gpu.Device != this) return;
        var before = boundFrameBuffer;
        var frameBuffer = gl.GenFramebuffer();
        UseFrameBuffer(frameBuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, gpu.Name, 0);
        fixed (byte* to = into)
            gl.ReadPixels(0, 0, (uint)gpu.Width, (uint)gpu.Height, picture.Format == PictureFormat.Alpha ? PixelFormat.Red : PixelFormat.Rgba, PixelType.UnsignedByte, to);
        // After ForgetState the previous framebuffer is unknown, and uint.MaxValue is not a valid
        // name, so 0 is bound instead. This comes before the deletion, because deleting a bound
        // framebuffer resets the binding without the cache noticing.
        UseFrameBuffer(before == uint.MaxValue ? 0 : before);
        gl.DeleteFramebuffer(frameBuffer);
    }

    /// <summary>
    /// Binds the texture and also makes its unit active. Without clearing the cache entry,
    /// UseTexture could return early while another unit is active, and the following calls would
    /// change the wrong texture.
    /// </summary>
    void BindForUpload(GpuTexture gpu, TextureTarget target = TextureTarget.Texture2D)
    {
        // Use a separate texture unit so that the bindings of materials are not affected.
        boundTextures[Units - 1] = uint.MaxValue;
        UseTexture(Units - 1, gpu.Name, target);
    }

    void Upload(Picture picture, GpuTexture gpu, ReadOnlySpan<byte> all)
    {
        BindForUpload(gpu);
        var alpha = picture.Format == PictureFormat.Alpha;
        var format = alpha ? PixelFormat.Red : PixelFormat.Rgba;
        // An empty span gives a null pointer. Allocation then leaves the contents undefined, and
        // the update of the changed area is skipped, so that the blocks below can supply the
        // pixels.
        fixed (byte* pixels = all)
        {
            if (gpu.Width != picture.Width || gpu.Height != picture.Height)
            {
                gl.TexImage2D(TextureTarget.Texture2D, 0, alpha ? InternalFormat.R8 : InternalFormat.Rgba8,
                    (uint)picture.Width, (uint)picture.Height, 0, format, PixelType.UnsignedByte, pixels);
                (gpu.Width, gpu.Height) = (picture.Width, picture.Height);
                // The single channel is stored as red, but shaders should see white with that
                // alpha. A byte of 128 is read as about (1, 1, 1, 0.5).
                if (alpha)
                {
                    int one = (int)GLEnum.One, red = (int)GLEnum.Red;
                    gl.TexParameterI(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleR, &one);
                    gl.TexParameterI(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleG, &one);
                    gl.TexParameterI(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleB, &one);
                    gl.TexParameterI(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleA, &red);
                }
                picture.SamplingChanged = true;
            }
            else if (pixels is not null)
            {
                // The right and top edges are exclusive. In a picture 100 wide with four bytes per
                // pixel, the area (10, 5, 30, 8) is 20 × 3 pixels and starts at byte (5 × 100 +
                // 10) × 4 = 2040. The row length makes OpenGL skip the rest of each row.
                var (left, bottom, right, top) = picture.Dirty;
                gl.PixelStore(PixelStoreParameter.UnpackRowLength, picture.Width);
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, left, bottom, (uint)(right - left), (uint)(top - bottom), format,
                    PixelType.UnsignedByte, pixels + (bottom * picture.Width + left) * picture.BytesPerPixel);
                // Other uploads, including the blocks below, have rows without gaps and need the
                // default again.
                gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
            }
        }
        foreach (var block in picture.Blocks)
            fixed (byte* pixels = block.Pixels)
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, block.X, block.Y, (uint)block.Width, (uint)block.Height, format, PixelType.UnsignedByte, pixels);
        // The smaller levels are computed from the largest one, so this must wait until the pixels
        // and all blocks are in place.
        if (picture.Mipmaps) gl.GenerateMipmap(TextureTarget.Texture2D);
        picture.Uploaded();
    }

    /// <summary>
    /// The faces must be in OpenGL's order: +X, -X, +Y, -Y, +Z, -Z. Setting the width at the end
    /// tells NameOf that the cube map is uploaded, so this happens once per device.
    /// </summary>
    void Upload(CubeMap cube, GpuTexture gpu)
    {
        BindForUpload(gpu, TextureTarget.TextureCubeMap);
        for (var i = 0; i < 6; i++)
            fixed (byte* face = cube.Faces[i])
                gl.TexImage2D(TextureTarget.TextureCubeMapPositiveX + i, 0, InternalFormat.Rgba8, (uint)cube.Width, (uint)cube.Height, 0,
                    PixelFormat.Rgba, PixelType.UnsignedByte, face);
        (gpu.Width, gpu.Height) = (cube.Width, cube.Height);
    }

    void SetSampling(Texture texture, GpuTexture gpu)
    {
        texture.SamplingChanged = false;
        var target = texture is CubeMap ? TextureTarget.TextureCubeMap : TextureTarget.Texture2D;
        BindForUpload(gpu, target);
        var wrap = (int)(texture.Wrap switch
        {
            TextureWrap.Clamp => GLEnum.ClampToEdge,
            TextureWrap.Mirror => GLEnum.MirroredRepeat,
            _ => GLEnum.Repeat,
        });
        var mipmaps = texture is Picture { Mipmaps: true };
        var near = texture.Filter == TextureFilter.Point ? GLEnum.Nearest : GLEnum.Linear;
        // A filter that reads mipmaps is chosen only for pictures that have them, because OpenGL
        // treats a texture with missing levels as incomplete. Bilinear picks the nearest level,
        // and the last case blends two levels.
        var far = (mipmaps, texture.Filter) switch
        {
            (false, _) => near,
            (_, TextureFilter.Point) => GLEnum.NearestMipmapNearest,
            (_, TextureFilter.Bilinear) => GLEnum.LinearMipmapNearest,
            _ => GLEnum.LinearMipmapLinear,
        };
        gl.TexParameter(target, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(target, TextureParameterName.TextureWrapT, wrap);
        gl.TexParameter(target, TextureParameterName.TextureMagFilter, (int)near);
        gl.TexParameter(target, TextureParameterName.TextureMinFilter, (int)far);
        // With a reduced resolution, OpenGL would select smaller mipmaps, which look blurred after scaling up.
        if (mipmaps && Software && !embedded) gl.TexParameter(target, (TextureParameterName)GLEnum.TextureLodBias, MathF.Log2(Rendering.ProcessorResolution));
    }

    GpuTexture Create(RenderTexture texture)
    {
        var gpu = new GpuTexture(this) { Width = texture.Width, Height = texture.Height };
        uint width = (uint)texture.Width, height = (uint)texture.Height;
        gpu.TakeTexture(gl.GenTexture());
        BindForUpload(gpu);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, width, height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        // The OpenGL default reads mipmaps, which this texture does not have.
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
        var before = boundFrameBuffer;
        gpu.FrameBuffer = gpu.TakeFrameBuffer(gl.GenFramebuffer());
        UseFrameBuffer(gpu.FrameBuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, gpu.Name, 0);
        // With several samples, drawing goes to a second framebuffer with its own colour buffer,
        // while the first keeps the plain texture. The second one stays bound, so the depth buffer
        // below is attached to it and not to the first.
        if (texture.Samples > 1)
        {
            gpu.SampledFrameBuffer = gpu.TakeFrameBuffer(gl.GenFramebuffer());
            UseFrameBuffer(gpu.SampledFrameBuffer);
            AttachBuffer(InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0);
        }
        if (texture.DepthBits > 0) AttachBuffer(InternalFormat.Depth24Stencil8, FramebufferAttachment.DepthStencilAttachment);
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        if (status is GLEnum.FramebufferIncompleteAttachment or GLEnum.FramebufferUnsupported)
            Log.Error($"Cannot draw to the render texture {texture.Name} ({width} × {height}): {status}.");
        // The framebuffer with samples is still bound here, so it is cleared first and the one
        // with the texture after it.
        if (gpu.SampledFrameBuffer != 0) ClearNew();
        UseFrameBuffer(gpu.FrameBuffer);
        ClearNew();
        if (before != uint.MaxValue) UseFrameBuffer(before);
        return gpu;

        // Clears a new texture. It could contain data from other programs, and a window might show it before anything is drawn.
        void ClearNew()
        {
            // glClear obeys the colour and depth masks, so the masks of the last draw call must
            // not remain in effect.
            UseState(PassState.Solid, false);
            gl.ClearColor(0f, 0f, 0f, 0f);
            gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit);
        }

        // Attaches a new buffer to the framebuffer that is bound at the time of the call. Colour
        // and depth need the same number of samples, so both use the same limit: 8 requested
        // samples become 4 if the driver allows 4.
        void AttachBuffer(InternalFormat format, FramebufferAttachment place)
        {
            var buffer = gpu.TakeRenderBuffer(gl.GenRenderbuffer());
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
            if (texture.Samples > 1) gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)Math.Min(texture.Samples, maxSamples), format, width, height);
            else gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, format, width, height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
        }
    }
}
