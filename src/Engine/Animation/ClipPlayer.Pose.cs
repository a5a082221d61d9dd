/*
 * Turns the active clip states into local positions, rotations and scales of bones. Pose collects
 * the states that are enabled and have weight, binding them on first use. A single clip at full
 * weight is written directly by PoseAlone; otherwise Mix adds up weighted keyframes per bone and
 * ApplyBlends writes the result. A bone has the same index in the bone list and the blend array,
 * and each state maps its tracks to those indices. Unbind discards this mapping when the component
 * is enabled, so the next pose looks the bones up again.
 */
namespace Engine;

/// <summary>Blends the active clips into one pose.</summary>
public sealed partial class ClipPlayer
{
    /// <summary>
    /// Holds weighted sums, not finished values. Each property has its own weight because a clip
    /// may animate only the rotation of a bone and leave its position to a lower layer.
    /// </summary>
    struct Blend
    {
        public Vector3 Position, Scale;
        public Quaternion Rotation;
        public float PositionWeight, RotationWeight, ScaleWeight;
    }

    /// <summary>
    /// Shared by all players and refilled at the start of each pose. Its contents mean nothing
    /// between poses, and two poses must not overlap.
    /// </summary>
    static readonly List<ClipState> active = [];

    readonly List<Transform> bones = [];
    /// <summary>
    /// Also stores -1 for paths without a bone, so a failed search is not repeated for the next
    /// clip.
    /// </summary>
    readonly Dictionary<string, int> boneByPath = [];
    readonly List<Renderer> bodies = [];
    Blend[] blends = [];
    bool bound, mustPose = true;

    /// <summary>
    /// Whether a pose is needed. This is the case if any of the animated models is visible, for the first pose after enabling, and if there are no
    /// renderers, because other code may read the bones.
    /// </summary>
    bool Seen
    {
        get
        {
            if (mustPose || bodies.Count == 0) return true;
            foreach (var body in bodies)
                if (body is { IsNone: false, Visible: true }) return true;
            return false;
        }
    }

    /// <summary>Applies the current pose immediately.</summary>
    public void Sample() => Pose();

    void Unbind()
    {
        bound = false;
        mustPose = true;
        bones.Clear();
        boneByPath.Clear();
        bodies.Clear();
        // The states hold indices into the bone list just cleared. Spare copies keep theirs when
        // they end, so they are reset too.
        foreach (var s in states) s.IsBound = false;
        foreach (var s in copies) s.IsBound = false;
        foreach (var s in spare) s.IsBound = false;
    }

    void Bind(ClipState state)
    {
        if (!bound)
        {
            Object.GetAllInTree(true, bodies);
            bound = true;
        }
        var tracks = state.Clip.Tracks;
        // Every hit reaction pauses the clip player and binds the clips again, so reuse the arrays.
        if (state.Bones.Length != tracks.Length) state.Bones = new int[tracks.Length];
        state.IsBound = true;
        for (var i = 0; i < tracks.Length; i++)
        {
            var path = tracks[i].Path;
            // Clips share bones by path. For tracks "", "a" and "b" where "a" does not exist, a
            // first clip gets the indices 0, -1 and 1. The empty path is the player's own object.
            if (!boneByPath.TryGetValue(path, out var at))
            {
                var bone = path.Length == 0 ? Transform : Transform.Find(path);
                at = bone is null ? -1 : bones.Count;
                if (bone is not null) bones.Add(bone);
                boneByPath[path] = at;
            }
            state.Bones[i] = at;
        }
    }

    void Pose()
    {
        mustPose = false;
        active.Clear();
        foreach (var s in states) Take(s);
        foreach (var s in copies) Take(s);
        if (active.Count == 0) return;
        // Only a lone clip at full weight can skip blending. A lone clip at weight 0.4 gives the
        // same pose the long way, because ApplyBlends divides by the weight that was reached.
        if (active.Count == 1 && active[0].Weight >= 1f)
        {
            PoseAlone(active[0]);
            return;
        }
        // Process higher layers first. Each layer leaves its unused weight to the layers below.
        for (var i = 1; i < active.Count; i++)
            for (var j = i; j > 0 && active[j].Layer > active[j - 1].Layer; j--) (active[j], active[j - 1]) = (active[j - 1], active[j]);
        if (blends.Length < bones.Count) blends = new Blend[bones.Count];
        // The array may be larger than needed and still holds the sums of the last pose, so the
        // used part is cleared before mixing.
        Array.Clear(blends, 0, bones.Count);
        // Each round handles one layer, and the inner loop moves i on to the next. Two clips of
        // weight 1 on a layer get 0.5 each. A sum below 1 is not scaled up, so a layer at 0.3
        // leaves 0.7 to those below.
        for (var i = 0; i < active.Count;)
        {
            var end = i;
            var sum = 0f;
            for (; end < active.Count && active[end].Layer == active[i].Layer; end++) sum += active[end].Weight;
            for (; i < end; i++) Mix(active[i], sum > 1f ? active[i].Weight / sum : active[i].Weight);
        }
        ApplyBlends();

        void Take(ClipState s)
        {
            if (!s.Enabled || s.Weight <= 0f) return;
            if (!s.IsBound) Bind(s);
            active.Add(s);
        }
    }

    void PoseAlone(ClipState state)
    {
        var (first, next, part) = Steps(state);
        var tracks = state.Clip.Tracks;
        for (var i = 0; i < tracks.Length; i++)
        {
            // The index is tested first because -1 must not reach the list. Bones that no longer
            // exist are skipped.
            if (state.Bones[i] is var at && at < 0 || bones[at] is not { IsNone: false } bone) continue;
            var track = tracks[i];
            bone.SetLocal(
                track.Positions.Length > 0 ? At(track.Positions, first, next, part) : bone.LocalPosition,
                track.Rotations.Length > 0 ? At(track.Rotations, first, next, part) : bone.LocalRotation,
                track.Scales.Length > 0 ? At(track.Scales, first, next, part) : bone.LocalScale);
        }
    }

    void Mix(ClipState state, float weight)
    {
        var (first, next, part) = Steps(state);
        var tracks = state.Clip.Tracks;
        for (var i = 0; i < tracks.Length; i++)
        {
            if (state.Bones[i] is var at && at < 0) continue;
            var track = tracks[i];
            ref var blend = ref blends[at];
            // Share also records the weight as taken, so it may run only once per track and
            // property, and only if the track has keyframes for it.
            if (track.Positions.Length > 0 && Share(ref blend.PositionWeight, weight) is > 0f and var p) blend.Position += At(track.Positions, first, next, part) * p;
            if (track.Scales.Length > 0 && Share(ref blend.ScaleWeight, weight) is > 0f and var s) blend.Scale += At(track.Scales, first, next, part) * s;
            if (track.Rotations.Length == 0 || Share(ref blend.RotationWeight, weight) is not (> 0f and var r)) continue;
            var q = At(track.Rotations, first, next, part);
            // q and -q are the same rotation. Use the one closer to the current blend.
            if (Quaternion.Dot(blend.Rotation, q) < 0f) r = -r;
            // The sum is generally not of unit length. ApplyBlends normalises it once all clips
            // are added.
            blend.Rotation = new Quaternion(blend.Rotation.x + q.x * r, blend.Rotation.y + q.y * r, blend.Rotation.z + q.z * r, blend.Rotation.w + q.w * r);
        }

        static float Share(ref float taken, float weight)
        {
            // Limits the total to 1. If higher layers took 0.7, a clip asking for 1 gets 0.3, and
            // later ones get 0.
            var share = MathF.Min(weight, 1f - taken);
            taken += share;
            return share;
        }
    }

    void ApplyBlends()
    {
        for (var i = 0; i < bones.Count; i++)
        {
            ref var b = ref blends[i];
            // A bone that received no weight keeps its current pose.
            if (b.PositionWeight + b.RotationWeight + b.ScaleWeight <= 0f || bones[i] is not { IsNone: false } bone) continue;
            bone.SetLocal(
                b.PositionWeight > 0f ? b.Position / b.PositionWeight : bone.LocalPosition,
                b.RotationWeight > 0f ? b.Rotation.Normalised : bone.LocalRotation,
                b.ScaleWeight > 0f ? b.Scale / b.ScaleWeight : bone.LocalScale);
        }
    }

    /// <summary>Returns the two keyframes around the current time, and the position between them from 0 to 1.</summary>
    static (int First, int Next, float Part) Steps(ClipState state)
    {
        // At 0.25 seconds this is 7.5, which gives keyframes 7 and 8 and a part of 0.5. The
        // indices may exceed a track's array, which At handles.
        var at = state.Moment * Clip.Rate;
        var first = (int)at;
        return (first, first + 1, at - first);
    }

    static Vector3 At(Vector3[] values, int first, int next, float part)
    {
        // Covers both constant tracks with a single value and times at or after the last keyframe.
        // The array must not be empty, so callers check its length first.
        if (next >= values.Length) return values[^1];
        Vector3 a = values[first], b = values[next];
        return new Vector3(a.x + (b.x - a.x) * part, a.y + (b.y - a.y) * part, a.z + (b.z - a.z) * part);
    }

    static Quaternion At(Quaternion[] values, int first, int next, float part)
    {
        if (next >= values.Length) return values[^1];
        Quaternion a = values[first], b = values[next];
        // Keyframes are so close together that linear interpolation is accurate enough. SetTrack keeps neighbours in the same hemisphere.
        float x = a.x + (b.x - a.x) * part, y = a.y + (b.y - a.y) * part, z = a.z + (b.z - a.z) * part, w = a.w + (b.w - a.w) * part;
        // Interpolating each component shortens the quaternion, so it is scaled back to length 1.
        // Halfway between rotations 90 degrees apart, the length is about 0.92.
        var scale = 1f / MathF.Sqrt(x * x + y * y + z * z + w * w);
        return new Quaternion(x * scale, y * scale, z * scale, w * scale);
    }
}
