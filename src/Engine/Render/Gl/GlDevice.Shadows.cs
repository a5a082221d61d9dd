using Silk.NET.OpenGL;

namespace Engine;

sealed unsafe partial class GlDevice
{
    const int SceneMapSize = 2048, ActorMapSize = 1024;

    /// <summary>The render state for shadow maps. The depth offset prevents surfaces from casting shadows on themselves.</summary>
    static readonly PassState shadowState = PassState.Solid with { DepthOffset = 3f };

    /// <summary>The matrix from clip space (-1 to 1) to texture coordinates (0 to 1).</summary>
    static readonly Matrix4 toTexture = new() { m00 = 0.5f, m11 = 0.5f, m22 = 0.5f, m33 = 1f, m03 = 0.5f, m13 = 0.5f, m23 = 0.5f };

    readonly SunShadow shadow = new();
    uint sceneMap, actorMap, sceneMapBuffer, actorMapBuffer;
    int shadowsIn = -1;

    /// <summary>
    /// Updates the shadow maps once per frame, for the first camera with shadows. With software rendering, only stationary objects cast shadows.
    /// </summary>
    int DrawShadows(Camera camera, Light sun)
    {
        if (sceneMap == 0)
        {
            (sceneMap, sceneMapBuffer) = CreateMap(SceneMapSize);
            if (!Software) (actorMap, actorMapBuffer) = CreateMap(ActorMapSize);
        }
        var draws = 0;
        if (shadowsIn != Clock.Frame)
        {
            shadowsIn = Clock.Frame;
            // Reflections are drawn first, but must show the same shadows as the main camera.
            if (RenderSettings.SwapFaces && Camera.MainInUse is { IsNone: false } viewer) camera = viewer;
            if (shadow.Update(camera, sun, actors: !Software)) draws += DrawMap(sceneMapBuffer, SceneMapSize, shadow.SceneView, shadow.SceneList);
            if (!Software) draws += DrawMap(actorMapBuffer, ActorMapSize, shadow.ActorView, shadow.ActorList);
        }
        UseTexture(SceneShadowUnit, sceneMap);
        if (!Software) UseTexture(ActorShadowUnit, actorMap);
        return draws;
    }

    int DrawMap(uint buffer, int size, in Matrix4 view, DrawList list)
    {
        UseFrameBuffer(buffer);
        gl.Viewport(0, 0, (uint)size, (uint)size);
        UseState(PassState.Solid, false);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        if (list.Count == 0) return 0;
        SendFrame(new FrameBlockData { ViewProjection = view, Time = new Vector4(0f, Clock.SinceSceneLoad, 0f, 0f) });
        Plan(list);
        return Execute(list, Features.DepthOnly);
    }

    (uint Texture, uint Buffer) CreateMap(int size)
    {
        var texture = gl.GenTexture();
        // Use less precise depth values with software rendering to save memory. The difference is not visible.
        var depth = Software ? InternalFormat.DepthComponent16 : InternalFormat.DepthComponent24;
        boundTextures[Units - 1] = uint.MaxValue;
        UseTexture(Units - 1, texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, depth, (uint)size, (uint)size, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        var filter = (int)(Software ? GLEnum.Nearest : GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, filter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, filter);
        // The area outside the map is not in shadow.
        var wrap = (int)(embedded ? GLEnum.ClampToEdge : GLEnum.ClampToBorder);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        var far = stackalloc float[4] { 1f, 1f, 1f, 1f };
        if (!embedded) gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, far);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)GLEnum.Lequal);
        var buffer = gl.GenFramebuffer();
        UseFrameBuffer(buffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, texture, 0);
        var none = DrawBufferMode.None;
        gl.DrawBuffers(1, &none);
        // Some drivers otherwise report the framebuffer as incomplete.
        gl.ReadBuffer(ReadBufferMode.None);
        return (texture, buffer);
    }
}
