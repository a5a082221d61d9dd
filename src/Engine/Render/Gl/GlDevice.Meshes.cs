/*
 * Keeps GPU copies of meshes and draw batches and uploads them again only when their revision has
 * changed. Both MeshOf methods return a GpuMesh that is ready to draw; they create it with
 * CreateMesh if there is none for this device. Uploads depend on OpenGL's binding state: the
 * vertex array must be bound before indices are filled, because the index buffer binding belongs
 * to it. Vertices and 16-bit indices are packed in the same scratch array, one after the other.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

sealed unsafe partial class GlDevice
{
    /// <summary>
    /// Scratch memory that only grows. Its content is valid just until Fill has handed it to
    /// OpenGL, so nothing may keep a reference to it.
    /// </summary>
    byte[] packed = new byte[1 << 16];

    GpuMesh MeshOf(Mesh mesh)
    {
        var gpu = mesh.Gpu;
        if (gpu is null || gpu.Device != this) mesh.Gpu = gpu = CreateMesh();
        if (gpu.Revision == mesh.Revision) return gpu;
        // Read this before the next line overwrites the revision. A copy that already held a
        // revision is being uploaded again, so its buffers are treated as frequently changed.
        var dynamic = gpu.Revision >= 0;
        gpu.Revision = mesh.Revision;
        UploadVertices(mesh, gpu, dynamic);
        // Relies on the vertex array that UploadVertices left bound. WithLevels also stores the
        // level ranges that Call reads later.
        UploadIndices(WithLevels(mesh, gpu), mesh.Vertices.Length, gpu, dynamic);
        return gpu;
    }

    GpuMesh MeshOf(DrawBatch batch)
    {
        var gpu = batch.Gpu;
        if (gpu is null || gpu.Device != this)
        {
            batch.Gpu = gpu = CreateMesh();
            // The layout of a batch is fixed, so its attributes are set only once. The offsets
            // must match the fields of BatchVertex: 12 bytes of position, then 8 and 8 bytes,
            // which puts the colour at 28.
            var stride = (uint)sizeof(BatchVertex);
            Attribute(gpu, 0, 3, VertexAttribPointerType.Float, false, stride, 0);
            Attribute(gpu, 1, 2, VertexAttribPointerType.Float, false, stride, 12);
            Attribute(gpu, 3, 2, VertexAttribPointerType.Float, false, stride, 20);
            Attribute(gpu, 5, 4, VertexAttribPointerType.UnsignedByte, true, stride, 28);
        }
        if (gpu.Revision == batch.Revision) return gpu;
        gpu.Revision = batch.Revision;
        // Binding the array also brings back its index buffer, but not the vertex buffer, which is
        // therefore bound separately.
        UseArray(gpu);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, gpu.Vertices);
        Fill(BufferTargetARB.ArrayBuffer, MemoryMarshal.AsBytes(batch.Vertices.AsSpan(0, batch.VertexCount)), ref gpu.VertexBytes, true);
        Fill(BufferTargetARB.ElementArrayBuffer, MemoryMarshal.AsBytes(batch.Indices.AsSpan(0, batch.IndexCount)), ref gpu.IndexBytes, true);
        return gpu;
    }

    /// <summary>Creates the buffers. The new vertex array stays bound so that its attributes can be set.</summary>
    GpuMesh CreateMesh()
    {
        var gpu = new GpuMesh(this);
        gpu.Take(gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        UseArray(gpu);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, gpu.Vertices);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, gpu.Indices);
        return gpu;
    }

    /// <summary>
    /// Applies to the vertex array and the array buffer that are bound at the time of the call. The
    /// offset is in bytes from the start of a vertex.
    /// </summary>
    void Attribute(GpuMesh gpu, uint place, int count, VertexAttribPointerType type, bool normalised, uint stride, int offset)
    {
        gpu.Arrays |= 1u << (int)place;
        gl.EnableVertexAttribArray(place);
        gl.VertexAttribPointer(place, count, type, normalised, stride, (void*)offset);
    }

    /// <summary>Uploads the vertices as one interleaved buffer, which contains only the arrays that the mesh has.</summary>
    void UploadVertices(Mesh mesh, GpuMesh gpu, bool dynamic)
    {
        UseArray(gpu);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, gpu.Vertices);
        gpu.Arrays = 0;
        var count = mesh.Vertices.Length;
        // An optional array counts only if it has one entry per vertex; otherwise it is left out.
        // Bones need both of their arrays.
        bool normals = mesh.Normals.Length == count, tangents = mesh.Tangents.Length == count, uv = mesh.Uv.Length == count,
            uv2 = mesh.Uv2.Length == count, colours = mesh.Colours.Length == count,
            bones = mesh.BoneIndices.Length == count && mesh.BoneWeights.Length == count;
        // A mesh with normals and one set of texture coordinates, for example, has 12 + 12 + 8 =
        // 32 bytes per vertex.
        var stride = 12 + (normals ? 12 : 0) + (tangents ? 16 : 0) + (uv ? 8 : 0) + (uv2 ? 8 : 0) + (colours ? 4 : 0) + (bones ? 20 : 0);
        if (packed.Length < count * stride) packed = new byte[Math.Max(count * stride, packed.Length * 2)];
        var at = 0;
        fixed (byte* start = packed)
        {
            Part(0, mesh.Vertices, 3, start, true);
            Part(1, mesh.Normals, 3, start, normals);
            Part(2, mesh.Tangents, 4, start, tangents);
            Part(3, mesh.Uv, 2, start, uv);
            Part(4, mesh.Uv2, 2, start, uv2);
            // An attribute that an earlier upload enabled must be switched off, or it would still
            // read with the old layout.
            Toggle(5, colours);
            if (colours)
            {
                Attribute(gpu, 5, 4, VertexAttribPointerType.UnsignedByte, true, (uint)stride, at);
                for (var i = 0; i < count; i++) *(uint*)(start + i * stride + at) = mesh.Colours[i].Packed;
                at += 4;
            }
            Toggle(6, bones);
            Toggle(7, bones);
            if (bones)
            {
                Attribute(gpu, 6, 4, VertexAttribPointerType.UnsignedByte, false, (uint)stride, at);
                Attribute(gpu, 7, 4, VertexAttribPointerType.Float, false, (uint)stride, at + 4);
                for (var i = 0; i < count; i++)
                {
                    var b = mesh.BoneIndices[i];
                    var to = start + i * stride + at;
                    to[0] = (byte)b.x;
                    to[1] = (byte)b.y;
                    to[2] = (byte)b.z;
                    to[3] = (byte)b.w;
                    *(Vector4*)(to + 4) = mesh.BoneWeights[i];
                }
            }
        }
        Fill(BufferTargetARB.ArrayBuffer, packed.AsSpan(0, count * stride), ref gpu.VertexBytes, dynamic);

        void Toggle(uint place, bool on)
        {
            if (on) gl.EnableVertexAttribArray(place);
            else gl.DisableVertexAttribArray(place);
        }

        // Writes one value into each vertex and moves the offset on by its size. A missing part
        // takes no space: without normals and tangents, Uv starts at 12.
        void Part<T>(uint place, T[] values, int floats, byte* start, bool on) where T : unmanaged
        {
            Toggle(place, on);
            if (!on) return;
            Attribute(gpu, place, floats, VertexAttribPointerType.Float, false, (uint)stride, at);
            for (var i = 0; i < values.Length; i++) *(T*)(start + i * stride + at) = values[i];
            at += sizeof(T);
        }
    }

    /// <summary>Returns the triangles of all levels of detail, which share one index buffer.</summary>
    static int[] WithLevels(Mesh mesh, GpuMesh gpu)
    {
        if (mesh.Levels.Count == 0) return mesh.Triangles;
        var all = new List<int>(mesh.Triangles);
        var ranges = new List<(int, int)>();
        foreach (var level in mesh.Levels)
            foreach (var surface in level)
            {
                // Store the range before adding the indices, because the current count is its
                // start. After 300 base indices, surfaces of 120 and 60 give (300, 120) and (420,
                // 60).
                ranges.Add((all.Count, surface.Length));
                all.AddRange(surface);
            }
        gpu.LevelRanges = [.. ranges];
        return [.. all];
    }

    void UploadIndices(int[] triangles, int vertexCount, GpuMesh gpu, bool dynamic)
    {
        // With 65535 vertices the highest index is 65534, which fits into 16 bits. Call uses this
        // flag to choose the index type and the byte offset.
        gpu.WideIndices = vertexCount > ushort.MaxValue;
        if (gpu.WideIndices)
        {
            Fill(BufferTargetARB.ElementArrayBuffer, MemoryMarshal.AsBytes(triangles.AsSpan()), ref gpu.IndexBytes, dynamic);
            return;
        }
        if (packed.Length < triangles.Length * 2) packed = new byte[triangles.Length * 2];
        var narrow = MemoryMarshal.Cast<byte, ushort>(packed.AsSpan(0, triangles.Length * 2));
        for (var i = 0; i < triangles.Length; i++) narrow[i] = (ushort)triangles[i];
        Fill(BufferTargetARB.ElementArrayBuffer, MemoryMarshal.AsBytes(narrow), ref gpu.IndexBytes, dynamic);
    }

    /// <summary>Fills the bound buffer. Frequently changed buffers get new memory each time so that the driver does not wait for the previous frame.</summary>
    void Fill(BufferTargetARB target, ReadOnlySpan<byte> bytes, ref int size, bool dynamic)
    {
        fixed (byte* data = bytes)
            gl.BufferData(target, (nuint)bytes.Length, data, dynamic ? BufferUsageARB.StreamDraw : BufferUsageARB.StaticDraw);
        size = bytes.Length;
    }
}
