using Engine;

/// <summary>
/// All floating numbers, as one mesh that goes with the camera: damage, gains, and the combo. A board is one sprite of it. Its place,
/// picture and start are written here once; the material's shader moves and fades it by the same clock.
/// </summary>
public static partial class GPUBillboardBuffer
{
    const int MAX_DAMAGE_BUFFER_COUNT = 120, MAX_BUFFER_COUNT_EXTRA = 3, MAX_BUFFER_COUNT = 8;
    const int BC_VERTEX_EACH_BOARD = 4, BC_INDICES_EACH_BOARD = 6;
    const int Boards = MAX_DAMAGE_BUFFER_COUNT + MAX_BUFFER_COUNT_EXTRA + MAX_BUFFER_COUNT;

    /// <summary>What tangents say of a board's kind: damage stands in the world, the others on the screen.</summary>
    const float DamageKind = 0f, GainKind = 1f, ComboKind = 2f;
    /// <summary>The start of a board that isn't to be seen.</summary>
    const float LongAgo = -1000f;

    static GPUBillboardBufferData? mData;
    static SceneObject? mObject;
    static MeshRenderer? mRenderer;
    static Mesh? mMesh;
    static bool hasWarned;

    /// <summary>Four corners to a board: upper left, lower left, upper right, lower right.</summary>
    static Vector3[] mCenters = [], mPosXYAlpha = [];
    /// <summary>Whether it rises, after how long, when it started, its kind.</summary>
    static Vector4[] mDirectionStartDC = [];
    static Vector2[] mUv = [], mLifeReserve = [];
    /// <summary>The corners as they were written, and whether they follow the curve of critical hits.</summary>
    static Vector4[] mOriginalPosAlphaSizable = [];

    /// <summary>The digits of the last number, the last digit first.</summary>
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

    /// <summary>Whatever is missing, the fight goes on without numbers.</summary>
    static bool CanShow => PlayerPreferenceData.BShowNoticeUI && mRenderer != null && mData != null;

    /// <summary>Puts the boards before the main camera of a new scene.</summary>
    public static void Init()
    {
        OnLeaveStage();
        mDamageBoardIndex = 0;
        mDamageActiveTime = mComboActiveTime = -5f;
        mObject = BuiltIn.Load<Template>(nameof(GPUBillboardBufferData)).Lives(out var look) ? SceneObject.Copy(look) : null;
        if (mObject == null || !mObject.Get<GPUBillboardBufferData>().Lives(out mData))
        {
            if (!hasWarned) DebugLogger.LogWaring("Without GPUBillboardBufferData no numbers float.");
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

    /// <summary>Whoever still reports a hit afterwards is not heard.</summary>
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

    /// <summary>What was written is seen in this same frame.</summary>
    static void Show(ref float activeTime, float seconds)
    {
        activeTime = Math.Max(activeTime, Clock.SinceSceneLoad + seconds);
        mRenderer!.Enabled = true;
        mMesh!.Touch();
    }

    /// <summary>Takes a number apart; gives how many digits it has, none below 1.</summary>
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
            // The shader says where it is: no camera may leave it out.
            Triangles = triangles, Bounds = new Bounds(default, Vector3.One * 100000f),
        };
        mRenderer = holder.Add<MeshRenderer>();
        mRenderer.CastsShadow = false;
        mRenderer.Enabled = false;
        mRenderer.Mesh = mMesh;
        mRenderer.SharedMaterial = data.GPUBillboardMaterial;
    }

    /// <param name="x">Of its middle, from the anchor.</param>
    /// <param name="half">Half its width and height.</param>
    /// <param name="cell">The upper left corner of its picture.</param>
    /// <param name="motion">Goes into the tangents.</param>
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

    /// <summary>How far a cell lies to the right of the first one and below it.</summary>
    static Vector2 Cell(GPUBillboardBufferComboData look, int index) => new(look.wh.x * (index % look.columnCount), look.wh.y * (index / look.columnCount));
}
