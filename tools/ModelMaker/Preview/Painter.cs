/*
 * Draws triangles into an image on the CPU. Callers first add models, which are posed and moved to
 * world coordinates at once and collected as parts, and then call Draw. Draw fills the shadow map
 * from the sun's direction, projects all vertices, and rasterises the parts in horizontal bands in
 * parallel, with a depth buffer. For each visible sample, Light combines ambient light with
 * sunlight, for which Lit looks up the shadow map. Finally the samples are averaged into pixels
 * and encoded as PNG.
 */
using System.Numerics;
using SkiaSharp;

namespace ModelMaker;

/// <summary>
/// A simple software renderer for drawing models without the game. It supports sunlight with shadows, ambient light from the sky and ground, and fog.
/// </summary>
public sealed class Painter(int width, int height, View view)
{
    const int Fine = 2;         // Samples per pixel along each axis.
    /// <summary>
    /// Triangles are cut at this distance in front of the camera, because projection divides by the
    /// distance.
    /// </summary>
    const float near = 0.2f;

    /// <summary>The width and height of the shadow map in pixels.</summary>
    public int ShadowSize { get; init; } = 4096;

    /// <summary>
    /// The size in samples, not pixels: an icon of 96 pixels is drawn with 192 samples per side.
    /// </summary>
    readonly int w = width * Fine, h = height * Fine;
    readonly List<Part> parts = [];
    /// <summary>
    /// Arrays are compared by reference, so a picture is decoded once only if the same array is
    /// passed again.
    /// </summary>
    readonly Dictionary<byte[], Texture> textures = [];
    /// <summary>
    /// The shadow map, its tolerance and its matrix belong together. DrawShadow sets all three, and
    /// Light and Lit only read them, which allows the bands to run in parallel.
    /// </summary>
    float[] shadow = [];
    float bias = 0.03f;
    Matrix4x4 toShadow;

    /// <summary>
    /// A vertex in world coordinates, after posing and placing.
    /// </summary>
    readonly record struct Corner(Vector3 At, Vector3 Normal, Vector2 Uv, Vector4 Colour);

    readonly record struct Face(Corner A, Corner B, Corner C, Texture? Texture, Paint Paint);

    /// <summary>A surface at its position in the scene. Triangles share vertices to save memory, because a scene has half a million triangles.</summary>
    sealed record Part(Corner[] Corners, List<int> Triangles, Texture? Texture, Paint Paint)
    {
        /// <summary>The projected positions of the vertices: x, y and distance.</summary>
        public Vector3[] Seen = [];

        public Face Face(int first) => new(Corners[Triangles[first]], Corners[Triangles[first + 1]], Corners[Triangles[first + 2]], Texture, Paint);
    }

    sealed record Texture(int Width, int Height, byte[] Pixels)
    {
        public Vector4 At(Vector2 uv)
        {
            // Half a pixel is subtracted because colours belong to pixel centres. With a width of
            // 4, 0.5 becomes 1.5, an equal mix of pixels 1 and 2.
            float x = uv.X * Width - 0.5f, y = uv.Y * Height - 0.5f;
            int i = (int)MathF.Floor(x), j = (int)MathF.Floor(y);
            return Vector4.Lerp(Vector4.Lerp(Pixel(i, j), Pixel(i + 1, j), x - i), Vector4.Lerp(Pixel(i, j + 1), Pixel(i + 1, j + 1),
                x - i), y - j);
        }

        Vector4 Pixel(int x, int y)
        {
            // Textures repeat in both directions. The remainder is taken twice because it can be
            // negative in C#: at a width of 4, -1 becomes -1 + 4 = 3, the last column.
            var at = (((y % Height + Height) % Height * Width) + ((x % Width + Width) % Width)) * 4;
            return new Vector4(Pixels[at], Pixels[at + 1], Pixels[at + 2], Pixels[at + 3]) / 255;
        }
    }

    /// <summary>Adds a model at a position. If a clip is given, the model is posed and also holds its weapon.</summary>
    public void Add(Model model, Matrix4x4 placed, Clip? clip = null, float time = 0)
    {
        var pose = model.Skeleton != null && clip != null ? Posed(model.Skeleton, clip, time) : null;
        Add(model, model.Surfaces, placed, pose);
        // Without a pose there is no weapon, even if the model has one.
        if (model.Held is not { } held || pose == null) return;
        var point = model.Skeleton![held.Point];
        var bone = model.Skeleton.Bones[point];
        // The pose matrix expects points in the rest pose. The weapon is therefore first moved
        // from its own origin to the rest position of the bone, and only then follows the bone and
        // the model.
        Add(held.Thing, held.Thing.Surfaces, Matrix4x4.CreateFromQuaternion(bone.Turn) * Matrix4x4.CreateTranslation(bone.At) * pose[point] * placed);
    }

    public void Add(Place place, Model kit)
    {
        // Things without an entry in All are drawn once where they were modelled. The others are
        // drawn once for each entry.
        foreach (var thing in place.Things.Where(t => !place.All.Exists(a => a.Thing == t))) Add(kit, thing.Surfaces, Matrix4x4.Identity);
        foreach (var a in place.All) Add(kit, a.Thing.Surfaces, a.Matrix);
    }

    public void Add(Model model, List<Surface> surfaces, Matrix4x4 placed, Matrix4x4[]? pose = null)
    {
        foreach (var s in surfaces)
        {
            // A material without a paint gets a default one with the same name, so it is still
            // drawn.
            var paint = model.Paints.Find(p => p.Name == s.Material) ?? new Paint(s.Material);
            var texture = paint.Picture == null ? null : Read(model.Pictures[paint.Picture]);
            Corner[] all = [.. s.Vertices.Select(v =>
            {
                Vector3 at = v.Position, normal = v.Normal;
                if (pose != null)
                {
                    var p = v.Weights;
                    // Each vertex is moved by four bones, and the results are mixed by weight. The
                    // weights need to add up to 1, or the vertex would be pulled towards the
                    // origin or away from it.
                    at = Vector3.Transform(v.Position, pose[p.A]) * p.Share.X + Vector3.Transform(v.Position, pose[p.B]) * p.Share.Y
                        + Vector3.Transform(v.Position, pose[p.C]) * p.Share.Z + Vector3.Transform(v.Position, pose[p.D]) * p.Share.W;
                    normal = Vector3.TransformNormal(v.Normal, pose[p.A]) * p.Share.X + Vector3.TransformNormal(v.Normal,
                        pose[p.B]) * p.Share.Y
                        + Vector3.TransformNormal(v.Normal, pose[p.C]) * p.Share.Z + Vector3.TransformNormal(v.Normal,
                            pose[p.D]) * p.Share.W;
                }
                // Mixing and scaling change the length of normals, so it is restored here.
                return new Corner(Vector3.Transform(at, placed), Vector3.Normalize(Vector3.TransformNormal(normal, placed)), v.Uv,
                    v.Colour);
            })];
            // The triangle list is not copied, so it must not change before Draw.
            parts.Add(new Part(all, s.Triangles, texture, paint));
        }
    }

    /// <summary>Returns the matrices that transform each bone from the rest pose to the pose at a point in a clip.</summary>
    public static Matrix4x4[] Posed(Skeleton skeleton, Clip clip, float time)
    {
        // Uses the nearest frame without blending. Times outside the clip give the first or last
        // frame.
        var frame = Math.Clamp((int)MathF.Round(time * Clip.Rate), 0, clip.Turns.Length - 1);
        var world = new Matrix4x4[skeleton.Bones.Count];
        var moved = new Matrix4x4[skeleton.Bones.Count];
        // Parents must come before their children in the skeleton, because the matrix of the
        // parent is read here.
        for (var b = 0; b < world.Length; b++)
        {
            var bone = skeleton.Bones[b];
            // Only the first bone follows the body position of the clip. The others keep their
            // distance from the parent, so limbs never stretch.
            var offset = bone.Parent < 0 ? (b == 0 ? clip.Body[frame] : bone.At) : bone.At - skeleton.Bones[bone.Parent].At;
            // Bones with a rotation of their own in the rest pose keep it, and the clip's rotation
            // is ignored for them.
            var turn = bone.Turn == Quaternion.Identity ? clip.Turns[frame][b] : bone.Turn;
            world[b] = Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(offset) * (bone.Parent < 0 ? Matrix4x4.Identity
                : world[bone.Parent]);
            // Undoes the rest pose before applying the new one, so a vertex on an unmoved bone
            // stays where it is.
            moved[b] = Matrix4x4.CreateTranslation(-bone.At) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(bone.Turn)) * world[b];
        }
        return moved;
    }

    Texture Read(byte[] png)
    {
        if (textures.TryGetValue(png, out var known)) return known;
        var size = SKBitmap.DecodeBounds(png);
        // The format is fixed because Pixel reads four bytes in the order red, green, blue, alpha.
        // Colours are not multiplied by alpha, since Fill applies the opacity itself.
        using var picture = SKBitmap.Decode(png, new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        return textures[png] = new Texture(picture.Width, picture.Height, picture.Bytes);
    }

    /// <summary>Draws the scene and returns it as a PNG file.</summary>
    /// <param name="cutOut">Whether to leave the background transparent.</param>
    public byte[] Draw(bool cutOut = false)
    {
        // Must come first, because filling the triangles needs the finished shadow map.
        DrawShadow();
        var look = view.Look();
        var scale = 1 / MathF.Tan(view.Degrees * MathF.PI / 360);
        var colours = new Vector3[w * h];
        var depths = new float[w * h];
        Array.Fill(depths, float.MaxValue);
        // Projects each vertex once, although several triangles may share it.
        parts.AsParallel().ForAll(part => part.Seen = [.. part.Corners.Select(corner => Flat(Vector3.Transform(corner.At, look), scale))]);
        const int bands = 32;
        // Every band writes only its own rows, so the threads can share both arrays without locks.
        Parallel.For(0, bands, band =>
        {
            int top = h * band / bands, bottom = h * (band + 1) / bands;
            for (var y = top; y < bottom; y++)
            {
                // The sky changes from the fog colour at the horizon to the zenith colour. Looking
                // up or down moves the horizon in the image.
                var up = Math.Clamp(0.5f - (float)y / h + Vector3.Normalize(view.Target - view.Eye).Y, 0, 1);
                Array.Fill(colours, Vector3.Lerp(view.Fog, view.Zenith, MathF.Sqrt(up)), y * w, w);
            }
            foreach (var part in parts) if (!part.Paint.Clear) Fill(part, look, scale, colours, depths, top, bottom);
            // Translucent parts come after all opaque ones, because they are mixed with the
            // colours behind them. They are not sorted among themselves, so the order in which
            // they were added counts.
            foreach (var part in parts) if (part.Paint.Clear) Fill(part, look, scale, colours, depths, top, bottom);
        });

        var pixels = new SKColor[width * height];
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var sum = Vector3.Zero;
                var count = 0;
                for (var j = 0; j < Fine; j++)
                    for (var i = 0; i < Fine; i++)
                    {
                        var at = (y * Fine + j) * w + x * Fine + i;
                        // Samples without an opaque surface are left out of the average, so the
                        // sky does not tint the edges. If 3 of 4 samples are covered, the pixel
                        // gets their mean colour and an opacity of 0.75. Translucent surfaces
                        // write no depth and do not count as covered.
                        if (cutOut && depths[at] == float.MaxValue) continue;
                        sum += Vector3.Clamp(colours[at], Vector3.Zero, Vector3.One);
                        count++;
                    }
                pixels[y * width + x] = new Vector4(sum / Math.Max(count, 1), (float)count / (Fine * Fine)).Ink2D();
            }
        return PngFile.Of(pixels, width, cutOut ? SKAlphaType.Unpremul : SKAlphaType.Opaque);
    }

    /// <summary>Projects a point onto the image. Points behind the camera cannot be projected and are returned unchanged.</summary>
    Vector3 Flat(Vector3 p, float scale) => p.Z < near ? p : new Vector3(w / 2f + p.X / p.Z * scale * h / 2, h / 2f - p.Y / p.Z * scale * h / 2, p.Z);

    /// <summary>
    /// Sends triangles that come too close to the camera to Cut, and skips the others if they lie
    /// entirely above or below the band.
    /// </summary>
    void Fill(Part part, Matrix4x4 look, float scale, Vector3[] colours, float[] depths, int top, int bottom)
    {
        Span<Vector3> p = stackalloc Vector3[3];
        for (var i = 0; i < part.Triangles.Count; i += 3)
        {
            for (var k = 0; k < 3; k++) p[k] = part.Seen[part.Triangles[i + k]];
            if (p[0].Z < near || p[1].Z < near || p[2].Z < near) Cut(part.Face(i), look, scale, colours, depths, top, bottom);
            else if (MathF.Min(p[0].Y, MathF.Min(p[1].Y, p[2].Y)) <= bottom && MathF.Max(p[0].Y, MathF.Max(p[1].Y, p[2].Y)) >= top) Fill(part.Face(i), p, colours, depths, top, bottom);
        }
    }

    void Fill(Face f, ReadOnlySpan<Vector3> p, Vector3[] colours, float[] depths, int top, int bottom)
    {
        // Twice the area of the triangle in the image. The sign shows from which side it is seen:
        // negative is the back, which is drawn only for two-sided paints.
        var area = (p[1].X - p[0].X) * (p[2].Y - p[0].Y) - (p[2].X - p[0].X) * (p[1].Y - p[0].Y);
        var away = area < 0;
        if (area == 0 || (away && !f.Paint.BothSides)) return;
        // Limits the loops to samples whose centres can be inside. From 2.3 to 5.1, these are
        // columns 2 to 4, with centres at 2.5 to 4.5.
        int left = Math.Max(0, (int)MathF.Ceiling(Math.Min(p[0].X, Math.Min(p[1].X, p[2].X)) - 0.5f)),
            right = Math.Min(w - 1, (int)MathF.Floor(Math.Max(p[0].X, Math.Max(p[1].X, p[2].X)) - 0.5f));
        int first = Math.Max(top, (int)MathF.Ceiling(Math.Min(p[0].Y, Math.Min(p[1].Y, p[2].Y)) - 0.5f)),
            last = Math.Min(bottom - 1, (int)MathF.Floor(Math.Max(p[0].Y, Math.Max(p[1].Y, p[2].Y)) - 0.5f));
        for (var y = first; y <= last; y++)
            for (var x = left; x <= right; x++)
            {
                float px = x + 0.5f, py = y + 0.5f;
                // The share of each corner at this sample. Dividing by the signed area makes the
                // shares positive inside for both sides of a triangle.
                var a = ((p[1].X - px) * (p[2].Y - py) - (p[2].X - px) * (p[1].Y - py)) / area;
                var b = ((p[2].X - px) * (p[0].Y - py) - (p[0].X - px) * (p[2].Y - py)) / area;
                var c = 1 - a - b;
                if (a < 0 || b < 0 || c < 0) continue;
                (a, b, c) = (a / p[0].Z, b / p[1].Z, c / p[2].Z);
                // Distances are not linear in the image, but their reciprocals are. Halfway
                // between corners at 1 and 3, the distance is 1 / (0.5 + 0.5 / 3) = 1.5, not 2.
                // The shares are corrected in the same way, or textures would appear warped.
                var z = 1 / (a + b + c);
                var i = y * w + x;
                if (z >= depths[i]) continue;
                (a, b, c) = (a * z, b * z, c * z);
                var colour = f.A.Colour * a + f.B.Colour * b + f.C.Colour * c;
                // The alpha of the vertices is not opacity in general. Water uses it as depth,
                // falls use it as opacity, and for all other paints it is replaced with 1.
                var depth = colour.W;
                colour.W = 1;
                if (f.Paint.Name == "falls") colour.W = depth;
                // Water changes from the shallow to the deep colour and fades out at the shore: at
                // depth 0 it is invisible, and from 1/8 the fading ends.
                if (f.Paint.Name == "water") colour = Vector4.Lerp(new Vector4(view.Shallow, 0.55f), new Vector4(view.Deep, 1.1f),
                    depth) * new Vector4(1, 1, 1, Math.Min(1, depth * 8));
                if (f.Texture != null) colour *= f.Texture.At(f.A.Uv * a + f.B.Uv * b + f.C.Uv * c);
                // Must happen before the depth is written, so that holes show what is behind them.
                if (f.Paint.CutOut && colour.W < 0.5f) continue;
                Vector3 at = f.A.At * a + f.B.At * b + f.C.At * c,
                    normal = Vector3.Normalize(f.A.Normal * a + f.B.Normal * b + f.C.Normal * c);
                var lit = new Vector3(colour.X, colour.Y, colour.Z);
                // On the back of a triangle the normal is reversed, so that it is lit from the
                // side that is seen.
                if (!f.Paint.Glow) lit *= Light(at, away ? -normal : normal);
                lit = Vector3.Lerp(lit, view.Fog, Math.Clamp((z - view.FogStart) / (view.FogEnd - view.FogStart), 0, 1));
                colours[i] = Vector3.Lerp(colours[i], lit, f.Paint.Clear ? colour.W * 0.8f : 1);
                // Translucent surfaces leave the depth unchanged, so further ones behind them can
                // still be drawn.
                if (!f.Paint.Clear) depths[i] = z;
            }
    }

    /// <summary>Clips a triangle that is partly behind the camera, and draws the rest.</summary>
    void Cut(Face f, Matrix4x4 look, float scale, Vector3[] colours, float[] depths, int top, int bottom)
    {
        Corner[] corners = [f.A, f.B, f.C];
        Vector3[] p = [.. corners.Select(corner => Vector3.Transform(corner.At, look))];
        var left = new List<Corner>();
        // Goes around the triangle, keeps corners in front of the limit, and adds a point where an
        // edge crosses it. One corner in front gives a triangle, two give a quadrilateral, and
        // none leaves nothing to draw.
        for (var i = 0; i < 3; i++)
        {
            var j = (i + 1) % 3;
            if (p[i].Z >= near) left.Add(corners[i]);
            if (p[i].Z >= near == p[j].Z >= near) continue;
            // Aims slightly beyond the limit, so that rounding cannot put the new point behind it,
            // where Flat would not project it.
            var t = (near * 1.001f - p[i].Z) / (p[j].Z - p[i].Z);
            Corner a = corners[i], b = corners[j];
            left.Add(new Corner(Vector3.Lerp(a.At, b.At, t), Vector3.Lerp(a.Normal, b.Normal, t), Vector2.Lerp(a.Uv, b.Uv, t),
                Vector4.Lerp(a.Colour, b.Colour, t)));
        }
        Vector3[] seen = [.. left.Select(corner => Flat(Vector3.Transform(corner.At, look), scale))];
        // Splits the polygon into triangles that share the first corner. The order of the corners
        // is kept, so front and back stay the same.
        for (var i = 2; i < left.Count; i++) Fill(f with { A = left[0], B = left[i - 1], C = left[i] }, [seen[0], seen[i - 1], seen[i]], colours, depths, top, bottom);
    }

    Vector3 Light(Vector3 at, Vector3 normal)
    {
        // The factor gives full sunlight already at a cosine of about 0.83, not only where the
        // surface faces the sun exactly.
        var sun = Math.Clamp(Vector3.Dot(normal, view.Sun) * 1.2f, 0, 1);
        // Starts slightly above the surface, so that it does not shade itself. Surfaces that face
        // away skip the lookup.
        if (sun > 0) sun *= Lit(at + normal * bias);
        // A normal that points up gets only sky light, one that points down only ground light, and
        // a vertical wall an equal mix.
        return Vector3.Lerp(view.GroundLight, view.SkyLight, normal.Y * 0.5f + 0.5f) + view.SunColour * sun;
    }

    float Lit(Vector3 at)
    {
        var p = Vector3.Transform(at, toShadow);
        float sum = 0;
        // Averages nine neighbouring points for soft shadow edges: if six are lit, the result is
        // 0.67. Points outside the map count as lit.
        for (var j = -1; j <= 1; j++)
            for (var i = -1; i <= 1; i++)
            {
                int x = (int)p.X + i, y = (int)p.Y + j;
                sum += x < 0 || y < 0 || x >= ShadowSize || y >= ShadowSize || shadow[y * ShadowSize + x] > p.Z - bias ? 1 : 0;
            }
        return sum / 9;
    }

    void DrawShadow()
    {
        shadow = new float[ShadowSize * ShadowSize];
        Array.Fill(shadow, float.MaxValue);
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        // Only the direction matters here, because the shadow map is drawn without perspective.
        // Distances may be negative, since they are only compared with each other.
        var look = (view with { Eye = view.Sun, Target = Vector3.Zero }).Look();
        foreach (var (a, b, c) in Faces())
        {
            low = Vector3.Min(low, Vector3.Min(a, Vector3.Min(b, c)));
            high = Vector3.Max(high, Vector3.Max(a, Vector3.Max(b, c)));
        }
        // The larger side of the scene decides, so everything fits into the map. A larger scene
        // therefore gets coarser shadows.
        var scale = (ShadowSize - 2) / Math.Max(high.X - low.X, high.Y - low.Y);
        // The tolerance corresponds to 2.5 points of the map, but is at least 0.02. A scene 200
        // units wide at size 4096 has about 20.5 points per unit, which gives 0.12.
        bias = Math.Max(0.02f, 2.5f / scale);
        // Must match the coordinates used below. The distance is not scaled, so the tolerance is
        // in world units.
        toShadow = look * Matrix4x4.CreateTranslation(-low.X, -low.Y, 0) * Matrix4x4.CreateScale(scale, scale, 1);
        foreach (var (a, b, c) in Faces())
        {
            Vector2 p = new((a.X - low.X) * scale, (a.Y - low.Y) * scale), q = new((b.X - low.X) * scale, (b.Y - low.Y) * scale),
                r = new((c.X - low.X) * scale, (c.Y - low.Y) * scale);
            var area = (q.X - p.X) * (r.Y - p.Y) - (r.X - p.X) * (q.Y - p.Y);
            if (area == 0) continue;
            for (var y = (int)Math.Min(p.Y, Math.Min(q.Y, r.Y)); y <= Math.Max(p.Y, Math.Max(q.Y, r.Y)); y++)
                for (var x = (int)Math.Min(p.X, Math.Min(q.X, r.X)); x <= Math.Max(p.X, Math.Max(q.X, r.X)); x++)
                {
                    float u = ((q.X - x) * (r.Y - y) - (r.X - x) * (q.Y - y)) / area,
                        v = ((r.X - x) * (p.Y - y) - (p.X - x) * (r.Y - y)) / area;
                    if (u < 0 || v < 0 || u + v > 1 || x < 0 || y < 0 || x >= ShadowSize || y >= ShadowSize) continue;
                    ref var depth = ref shadow[y * ShadowSize + x];
                    // Keeps the surface closest to the sun, so the order of the triangles does not
                    // matter.
                    depth = Math.Min(depth, a.Z * u + b.Z * v + c.Z * (1 - u - v));
                }
        }

        IEnumerable<(Vector3 A, Vector3 B, Vector3 C)> Faces()
        {
            // Translucent and glowing parts cast no shadows and do not affect the bounds of the
            // map.
            foreach (var part in parts.Where(static part => !part.Paint.Clear && !part.Paint.Glow))
            {
                Vector3[] at = [.. part.Corners.Select(corner => Vector3.Transform(corner.At, look))];
                for (var i = 0; i < part.Triangles.Count; i += 3) yield return (at[part.Triangles[i]], at[part.Triangles[i + 1]], at[part.Triangles[i + 2]]);
            }
        }
    }
}
