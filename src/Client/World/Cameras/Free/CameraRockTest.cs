/*
 * Previews a shake on the main camera and stores its curves as tab-separated text. Play starts the
 * shake; OnFrame counts down the delay, then samples the curves at the elapsed time and adds them
 * to the pose that Place computes, until m_fNeedRockTime is reached. Outside a shake, the offsets
 * are derived again from m_Scale. WriteCurveValue appends a block of rows for each curve that has
 * keys and remembers its ID, and InitRockOff rebuilds a curve from the rows with a given ID.
 */
using System.Globalization;
using System.Text;
using Engine;

/// <summary>
/// A test tool for camera shakes. Six curves control the camera's position and direction. They can be saved to a file in the user's data folder, and
/// loaded again by ID.
/// </summary>
public class CameraRockTest : Component
{
    const string FileName = "AnimationCurveRet.txt";
    /// <summary>
    /// Must match the number of fields that Write joins, because InitRockOff skips shorter rows.
    /// </summary>
    const int Columns = 10;

    const string Header = "动画曲线ID\t描述\t曲线节点索引\t时间\t值\t切入正切角度\t切出正切角度\t正切模式\t"
        + "开始WrapMode（0Default 1Clamp 1Once 2Loop 4PingPong 8ClampForever）\t结束WrapMode（0Default 1Clamp 1Once 2Loop 4PingPong 8ClampForever）";

    public float m_CameraXOffset = 7.8f, m_CameraYOffset = 8f, m_CameraZOffset = -9f;
    public float m_CameraXOffsetMax = 7.8f, m_CameraYOffsetMax = 8f, m_CameraZOffsetMax = -9f;
    public float m_CameraXOffsetMin = 4f, m_CameraYOffsetMin = 4f, m_CameraZOffsetMin = -5f;
    public float m_Scale = 1f, m_CenterOffest = 0.6f, m_fNeedRockTime, m_fDelayTime, m_fRockTime;
    public Vector3 m_PlayerPos;
    public bool m_bIsPlayRock;
    public Curve m_XRockOff = new(), m_YRockOff = new(), m_ZRockOff = new(), m_RXRockOff = new(), m_RYRockOff = new(), m_RZRockOff = new();

    /// <summary>
    /// The ID of the rows last saved for this curve, or -1 before the first save. InitRockOff
    /// answers -1 with an empty curve.
    /// </summary>
    public int PosxIndex { get; set; } = -1;
    public int PosYIndex { get; set; } = -1;
    public int PosZIndex { get; set; } = -1;
    public int RXIndex { get; set; } = -1;
    public int RYIndex { get; set; } = -1;
    public int RZIndex { get; set; } = -1;

    public void SetRockXCurve(Curve curve) => m_XRockOff = curve;
    public void SetRockYCurve(Curve curve) => m_YRockOff = curve;
    public void SetRockZCurve(Curve curve) => m_ZRockOff = curve;
    public void SetRockRXCurve(Curve curve) => m_RXRockOff = curve;
    public void SetRockRYCurve(Curve curve) => m_RYRockOff = curve;
    public void SetRockRZCurve(Curve curve) => m_RZRockOff = curve;

    static string FilePath => UserConfigData.DataPath + FileName;

    public override void OnStart()
    {
        if (GameManager.gameManager != null) Transform.Position = m_PlayerPos;
    }

    public override void OnFrame()
    {
        if (!Camera.Main.Lives(out var camera)) return;
        if (m_bIsPlayRock)
        {
            m_fDelayTime -= Clock.Delta;
            // While the delay is still running, control falls through to the resting pose below.
            if (m_fDelayTime <= 0f)
            {
                // The frame that ends the shake does not place the camera; the next one puts it
                // back in the resting pose.
                if (m_fRockTime >= m_fNeedRockTime) (m_bIsPlayRock, m_fDelayTime, m_fRockTime) = (false, 0f, 0f);
                else Rock(camera.Transform);
                return;
            }
        }
        // A scale of 0 gives the minimum and 1 the maximum. With x from 4 to 7.8, a scale of 0.5
        // gives 5.9.
        m_CameraXOffset = m_CameraXOffsetMin + (m_CameraXOffsetMax - m_CameraXOffsetMin) * m_Scale;
        m_CameraYOffset = m_CameraYOffsetMin + (m_CameraYOffsetMax - m_CameraYOffsetMin) * m_Scale;
        m_CameraZOffset = m_CameraZOffsetMin + (m_CameraZOffsetMax - m_CameraZOffsetMin) * m_Scale;
        Place(camera.Transform, Vector3.Zero, Vector3.Zero);
    }

    void Rock(Transform camera)
    {
        m_fRockTime += Clock.Delta;
        var t = m_fRockTime;
        Place(camera, new Vector3(m_XRockOff.Evaluate(t), m_YRockOff.Evaluate(t), m_ZRockOff.Evaluate(t)),
            new Vector3(m_RXRockOff.Evaluate(t), m_RYRockOff.Evaluate(t), m_RZRockOff.Evaluate(t)));
    }

    void Place(Transform camera, Vector3 shift, Vector3 turn)
    {
        // The position has to be set first, because the view direction is measured from it.
        camera.LocalPosition = Transform.LocalPosition + new Vector3(m_CameraXOffset, m_CameraYOffset, m_CameraZOffset) + shift;
        // The turn is added to a direction of length 1, so the RX, RY and RZ curves hold shares of
        // that length and not degrees.
        var look = (Transform.Position + new Vector3(0f, m_CenterOffest, 0f) - camera.Position).Normalised + turn;
        if (look != Vector3.Zero) camera.Rotation = Quaternion.Look(look);
    }

    /// <summary>
    /// Restarts the shake from its beginning but leaves m_fDelayTime as it is, so a caller that
    /// wants a delay sets it too.
    /// </summary>
    public void Play() => (m_fRockTime, m_bIsPlayRock) = (0f, true);

    public void WriteCurveValue()
    {
        // Day, hour, minute and second form the ID, and the factor 10 leaves room for six curves.
        // Day 5 at 14:30:09 gives 51430090, so the curves get 51430091 to 51430096. The largest
        // result, 312359590, fits an int.
        var id = int.Parse(DateTime.Now.ToString("ddHHmmss", CultureInfo.InvariantCulture), CultureInfo.InvariantCulture) * 10;
        var text = new StringBuilder(File.Exists(FilePath) ? "" : Header + "\n");
        PosxIndex = Write(text, m_XRockOff, "PosX震屏持续时间:", PosxIndex, ref id);
        PosYIndex = Write(text, m_YRockOff, "PosY震屏持续时间:", PosYIndex, ref id);
        PosZIndex = Write(text, m_ZRockOff, "PosZ震屏持续时间:", PosZIndex, ref id);
        RXIndex = Write(text, m_RXRockOff, "RX震屏持续时间:", RXIndex, ref id);
        RYIndex = Write(text, m_RYRockOff, "RY震屏持续时间:", RYIndex, ref id);
        RZIndex = Write(text, m_RZRockOff, "RZ震屏持续时间:", RZIndex, ref id);
        Directory.CreateDirectory(UserConfigData.DataPath);
        File.AppendAllText(FilePath, text.ToString(), Encoding.Unicode);
    }

    int Write(StringBuilder text, Curve curve, string label, int before, ref int id)
    {
        // An empty curve writes no rows and uses up no ID, so its property keeps the ID of an
        // earlier save.
        if (curve.Keys.Length == 0) return before;
        id++;
        for (var i = 0; i < curve.Keys.Length; i++)
        {
            var key = curve.Keys[i];
            text.AppendJoin('\t', [id.ToString(CultureInfo.InvariantCulture), label + Number(m_fNeedRockTime), Number(i), Number(key.time), Number(key.value), Number(key.inSlope),
                Number(key.outSlope), Number(key.tangentMode), Number((int)curve.Before), Number((int)curve.After)]).Append('\n');
        }
        return id;
    }

    /// <summary>
    /// The round-trip format and the invariant culture let a saved value be read back unchanged
    /// under any system language.
    /// </summary>
    static string Number(float value) => value.ToString("R", CultureInfo.InvariantCulture);

    public static Curve InitRockOff(int id)
    {
        var keys = new List<CurveKey>();
        var (before, after) = (CurveWrap.Default, CurveWrap.Default);
        if (id != -1 && File.Exists(FilePath))
        {
            foreach (var line in File.ReadLines(FilePath, Encoding.Unicode))
            {
                var parts = line.Split('\t');
                // The header has enough columns too, but its first column is not a number, so the
                // ID comparison drops it.
                if (parts.Length < Columns || parts[0] != id.ToString(CultureInfo.InvariantCulture)) continue;
                // Skips the ID and the label, so numbers[0] is the key index, which is not used:
                // keys stay in file order. Text that is not a number becomes 0.
                var numbers = Array.ConvertAll(parts[2..Columns], static part => float.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : 0f);
                keys.Add(new CurveKey(numbers[1], numbers[2], numbers[3], numbers[4], (int)numbers[5]));
                (before, after) = ((CurveWrap)(int)numbers[6], (CurveWrap)(int)numbers[7]);
            }
        }
        return keys.Count == 0 ? new Curve() : new Curve([.. keys]) { Before = before, After = after };
    }
}
