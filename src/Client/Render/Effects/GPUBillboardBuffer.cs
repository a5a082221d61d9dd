using Engine;

/// <summary>
/// All floating numbers (damage, gains and combos) in a single mesh that is attached to the camera. Each sprite in it is called a board. Its
/// position, texture cell and start time are written once, and the shader moves and fades it over time. Only the scale of damage numbers and the
/// animation of the combo display are updated every frame.
/// </summary>
public static partial class GPUBillboardBuffer
{
    const int MAX_DAMAGE_BUFFER_COUNT = 120, MAX_BUFFER_COUNT_EXTRA = 3, MAX_BUFFER_COUNT = 8;
    const int BC_VERTEX_EACH_BOARD = 4, BC_INDICES_EACH_BOARD = 6;
    const int Boards = MAX_DAMAGE_BUFFER_COUNT + MAX_BUFFER_COUNT_EXTRA + MAX_BUFFER_COUNT;

    /// <summary>The kinds of boards, which are stored in the tangents. Damage is placed in the world, the others on the screen.</summary>
    const float DamageKind = 0f, GainKind = 1f, ComboKind = 2f;
    /// <summary>The start time of a hidden board.</summary>
    const float LongAgo = -1000f;

    static GPUBillboardBufferData? mData;
    static SceneObject? mObject;
    static MeshRenderer? mRenderer;
    static Mesh? mMesh;
    static bool hasWarned;

    /// <summary>Four vertices per board: upper left, lower left, upper right, lower right.</summary>
    static Vector3[] mCenters = [], mPosXYAlpha = [];
    /// <summary>Whether the board rises, the delay before it rises, its start time, and its kind.</summary>
    static Vector4[] mDirectionStartDC = [];
    static Vector2[] mUv = [], mLifeReserve = [];
    /// <summary>The original corners and alpha of each board, and whether it belongs to a critical hit.</summary>
    static Vector4[] mOriginalPosAlphaSizable = [];

    /// <summary>The digits of the last number that was split, starting with the ones.</summary>
    static readonly int[] mNumArray = new int[16];
    static int mDamageBoardIndex;
    static float mDamageActiveTime, mComboActiveTime;

    static GPUBillboardBuffer() => GameStatics.EndWithGame(Forget);

    static void Forget()
    {
        (mObject, mRenderer, mMesh, mData, hasWarned) = (null, null, null, null, false);
        (mCenters, mPosXYAlpha, mDirectionStartDC, mUv, mLifeReserve, mOriginalPosAlphaSizable) = ([], [], [], [], [], []);
        Array.Clear(mNumArray);
        mDamageBoardIndex = 0;
        mDamageActiveTime = mComboActiveTime = 0f;
    }

    /// <summary>Whether floating numbers are enabled and their data could be loaded.</summary>
    static bool CanShow => PlayerPreferenceData.BShowNoticeUI && mRenderer != null && mData != null;

    /// <summary>Creates the boards in front of the main camera of a new scene.</summary>
    public static void Init()
    {
        OnLeaveStage();
        mDamageBoardIndex = 0;
        mDamageActiveTime = mComboActiveTime = -5f;
        mObject = BuiltIn.Load<Template>(nameof(GPUBillboardBufferData)).Lives(out var look) ? SceneObject.Copy(look) : null;
        if (mObject == null || !mObject.Get<GPUBillboardBufferData>().Lives(out mData))
        {
            if (!hasWarned) DebugLogger.LogWaring("Cannot show floating numbers: the template GPUBillboardBufferData is missing or has no component of that name.");
            hasWarned = true;
            mObject = new SceneObject();
        }
        mObject.Name = nameof(GPUBillboardBuffer);
        mObject.Layer = Layers.Number("BackLayer");
        mObject.Add<ComboAin>();
        if (mData != null) SetupBillboard(mObject, mData);
        if (!Camera.Main.Lives(out var camera))
        {
            DebugLogger.LogError("GPUBillboardBuffer can not find the MainCamera!!!");
            return;
        }
        mObject.Transform.SetParent(camera.Transform, false);
        mObject.Transform.SetLocal(default, Quaternion.Identity, Vector3.One);
    }

    /// <summary>Releases the mesh. Hits that are reported later are not shown.</summary>
    public static void OnLeaveStage()
    {
        EngineObject.DestroyNow(mMesh);
        (mObject, mRenderer, mMesh, mData) = (null, null, null, null);
    }

    public static void Update()
    {
        if (mRenderer == null || mMesh == null || mData == null) return;
        var now = Clock.SinceSceneLoad;
        bool damage = now <= mDamageActiveTime, combo = now <= mComboActiveTime;
        mRenderer.Enabled = damage || combo;
        var changed = damage && ScaleDamage(mData, now);
        if (combo) AnimateCombo(mData, now);
        if (changed || combo) mMesh.Touch();
    }

    /// <summary>Shows the boards for at least the given time, starting with the current frame.</summary>
    static void Show(ref float activeTime, float seconds)
    {
        activeTime = Math.Max(activeTime, Clock.SinceSceneLoad + seconds);
        mRenderer!.Enabled = true;
        mMesh!.Touch();
    }

    /// <summary>Splits a number into digits, which are stored in <see cref="mNumArray"/>. Returns how many there are, or 0 for numbers below 1.</summary>
    public static int ProcessNum(long num)
    {
        Array.Clear(mNumArray, 0, 8);
        var count = 0;
        for (; num > 0 && count < mNumArray.Length; num /= 10) mNumArray[count++] = (int)(num % 10);
        return count;
    }

    static void SetupBillboard(SceneObject holder, GPUBillboardBufferData data)
    {
        const int corners = Boards * BC_VERTEX_EACH_BOARD;
        (mCenters, mPosXYAlpha) = (new Vector3[corners], new Vector3[corners]);
        (mDirectionStartDC, mOriginalPosAlphaSizable) = (new Vector4[corners], new Vector4[corners]);
        (mUv, mLifeReserve) = (new Vector2[corners], new Vector2[corners]);
        SetupComboFrame(data);

        var triangles = new int[Boards * BC_INDICES_EACH_BOARD];
        ReadOnlySpan<int> quad = [0, 1, 2, 2, 1, 3];
        for (var i = 0; i < triangles.Length; i++) triangles[i] = i / BC_INDICES_EACH_BOARD * BC_VERTEX_EACH_BOARD + quad[i % BC_INDICES_EACH_BOARD];
        mMesh = new Mesh
        {
            Name = nameof(GPUBillboardBuffer), Vertices = mCenters, Normals = mPosXYAlpha, Tangents = mDirectionStartDC, Uv = mUv, Uv2 = mLifeReserve,
            // The shader computes the positions, so the mesh must never be culled.
            Triangles = triangles, Bounds = new Bounds(default, Vector3.One * 100000f),
        };
        mRenderer = holder.Add<MeshRenderer>();
        mRenderer.CastsShadow = false;
        mRenderer.Enabled = false;
        mRenderer.Mesh = mMesh;
        mRenderer.SharedMaterial = data.GPUBillboardMaterial;
    }

    /// <param name="x">The horizontal distance of the board's centre from the anchor.</param>
    /// <param name="half">Half the board's width and height.</param>
    /// <param name="cell">The upper left corner of the board's texture cell.</param>
    /// <param name="motion">The tangent of the board's vertices.</param>
    static void SetBoard(int board, GPUBillboardBufferComboData look, Vector3 anchor, float x, Vector2 half, Vector2 cell, Vector4 motion, bool follows = false)
    {
        for (var corner = 0; corner < BC_VERTEX_EACH_BOARD; corner++)
        {
            bool right = corner >= 2, low = corner % 2 == 1;
            var (cx, cy) = (right ? x + half.x : x - half.x, low ? -half.y : half.y);
            var at = board * BC_VERTEX_EACH_BOARD + corner;
            mCenters[at] = anchor;
            mPosXYAlpha[at] = new Vector3(cx, cy, 1f);
            mOriginalPosAlphaSizable[at] = new Vector4(cx, cy, 1f, follows ? 1f : 0f);
            mDirectionStartDC[at] = motion;
            mUv[at] = new Vector2(right ? cell.x + look.wh.x : cell.x, low ? cell.y - look.wh.y : cell.y);
            mLifeReserve[at] = new Vector2(look.life, 0f);
        }
    }

    /// <summary>Returns the offset of a cell from the first one, to the right and down.</summary>
    static Vector2 Cell(GPUBillboardBufferComboData look, int index) => new(look.wh.x * (index % look.columnCount), look.wh.y * (index / look.columnCount));
}
