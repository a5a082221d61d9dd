/*
 * Draws read-only pages about the device, program, screen, graphics, scene, folders, clock and
 * quality settings. Each page overrides OnDrawScrollableWindow and passes a heading with pairs of
 * label and text to DrawSection. The pages keep no state of their own, so the texts are built
 * afresh from static sources such as Device, Clock and RenderSettings. Rows without a source hold
 * a fixed text or the shared Nothing constant. Small public functions turn raw numbers, such as a
 * battery level or a time scale, into readable words.
 */
using System.Globalization;
using Engine;
using static GCGame.Utils;

namespace KRCommon;

// Pages with information about the device and the program. It is read again each time a page is drawn.
public partial class DebuggerManager
{
    /// <summary>Shown for information that only phones provide.</summary>
    const string Nothing = "Not available";

    /// <summary>
    /// Formats with the invariant culture, so a half is written 0.5 even where the system language
    /// uses a decimal comma.
    /// </summary>
    static string Number(float value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>
    /// Mixes values read from Device with fixed answers for a desktop program. The operating system
    /// family is a chain of checks in which anything that is neither Windows nor macOS is reported
    /// as Linux.
    /// </summary>
    public sealed class SystemInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow() => DrawSection("System Information",
            ("Device Unique ID:", Device.Id),
            ("Device Name:", Device.Name),
            ("Device Type:", "Desktop"),
            ("Device Model:", Device.Model),
            ("Processor Type:", Device.Processor),
            ("Processor Count:", $"{Device.Processors}"),
            ("Processor Frequency:", Text.Format("{0} MHz", Device.ProcessorMHz)),
            ("Memory Size:", Text.Format("{0} MB", Device.Memory)),
            ("Operating System Family:", OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "MacOS" : "Linux"),
            ("Operating System:", Device.SystemText),
            ("Battery Status:", Nothing),
            ("Battery Level:", GetBatteryLevelString(Device.Battery)),
            ("Supports Audio:", $"{Sounds.Available}"),
            ("Supports Location Service:", $"{false}"),
            ("Supports Accelerometer:", $"{false}"),
            ("Supports Gyroscope:", $"{false}"),
            ("Supports Vibration:", $"{false}"));

        /// <summary>
        /// Expects a fraction, with a negative number meaning that no level is known. The result is
        /// rounded to whole percent: 0.256 becomes 26%, 0 becomes 0% and -1 becomes Unavailable.
        /// Values above 1 are not limited, so 1.5 would read 150%.
        /// </summary>
        public static string GetBatteryLevelString(float batteryLevel) =>
            batteryLevel < 0f ? "Unavailable" : string.Create(CultureInfo.InvariantCulture, $"{batteryLevel * 100f:F0}%");
    }

    /// <summary>
    /// Describes the running program. The platform row and the editor row both come from App.Kind,
    /// so they cannot disagree.
    /// </summary>
    public sealed class EnvironmentInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow()
        {
            // The name and version are taken from the assembly that defines SceneObject, so the
            // label and value of that row follow the engine library by themselves. The build
            // identifier below comes from the module that holds GameManager and helps to tell two
            // different builds apart.
            var engine = typeof(SceneObject).Assembly.GetName();
            DrawSection("Environment Information",
                ("Product Name:", App.Title),
                ("Company Name:", Nothing),
                ("Game Identifier:", App.Identifier),
                ("Application Version:", App.Version),
                ($"{engine.Name} Version:", $"{engine.Version}"),
                ("Platform:", $"{App.Kind}"),
                ("System Language:", Device.Culture.EnglishName),
                ("Cloud Project Id:", Nothing),
                ("Build Guid:", $"{typeof(GameManager).Module.ModuleVersionId}"),
                ("Target Frame Rate:", $"{App.TargetFrameRate}"),
                ("Internet Reachability:", $"{Device.Network}"),
                ("Background Loading Priority:", Nothing),
                ("Is Playing:", $"{true}"),
                ("Run In Background:", $"{true}"),
                ("Install Name:", Nothing),
                ("Install Mode:", Nothing),
                ("Sandbox Type:", Nothing),
                ("Is Mobile Platform:", $"{false}"),
                ("Is Console Platform:", $"{false}"),
                ("Is Editor:", $"{App.Kind == PlatformKind.Editor}"),
                ("Is Focused:", $"{App.Focused}"));
        }
    }

    /// <summary>
    /// Describes the game window. The fixed rows for the cursor lock and automatic rotation do not
    /// change with the window's state.
    /// </summary>
    public sealed class ScreenInformationWindow : ScrollableDebuggerWindowBase
    {
        /// <summary>
        /// Plain data for the two formatting functions below, which can therefore be used with any
        /// sizes and not just the current window.
        /// </summary>
        public readonly record struct Resolution(int Width, int Height, int RefreshRate);

        protected override void OnDrawScrollableWindow()
        {
            // Built once so that the current resolution and the list below show the same numbers.
            // The rate is the target frame rate of the program, not one measured on the monitor.
            var now = new Resolution(GameWindow.Width, GameWindow.Height, App.TargetFrameRate);
            DrawSection("Screen Information",
                ("Current Resolution", GetResolutionString(now)),
                ("Screen DPI", GameWindow.Dpi.ToString("F2", CultureInfo.InvariantCulture)),
                ("Screen Orientation", $"{GameWindow.Rotations}"),
                ("Is Full Screen", $"{GameWindow.FullScreen}"),
                ("Sleep Timeout", GetSleepTimeoutDescription(GameWindow.SleepTimeout)),
                ("Cursor Visible", $"{GameWindow.PointerVisible}"),
                ("Cursor Lock State", "None"),
                ("Auto Landscape Left", $"{false}"),
                ("Auto Landscape Right", $"{false}"),
                ("Auto Portrait", $"{false}"),
                ("Auto Portrait Upside Down", $"{false}"),
                // Windows can have any size, so there is no list of resolutions.
                ("Support Resolutions", GetResolutionsString([now])));
        }

        /// <summary>
        /// A window of 1280 by 720 with a rate of 60 gives "1280 x 720 @ 60Hz".
        /// </summary>
        public static string GetResolutionString(Resolution resolution) => Text.Format("{0} x {1} @ {2}Hz", resolution.Width, resolution.Height, resolution.RefreshRate);
        /// <summary>
        /// Keeps the order of the array and puts a separator only between entries, so a single
        /// entry looks the same as GetResolutionString and an empty array gives an empty text.
        /// </summary>
        public static string GetResolutionsString(Resolution[] resolutions) => string.Join("; ", resolutions.Select(GetResolutionString));

        /// <summary>
        /// Two negative numbers are special settings and have names. Any other number is shown
        /// unchanged, so 30 becomes "30".
        /// </summary>
        public static string GetSleepTimeoutDescription(int sleepTimeout) => sleepTimeout switch
        {
            -2 => "System Setting",
            -1 => "Never Sleep",
            _ => Text.Format("{0}", sleepTimeout),
        };
    }

    /// <summary>
    /// Describes the graphics device and what the renderer supports. Names, version and size limits
    /// are read from Device, and the shader level from DeviceNativeManager.
    /// </summary>
    public sealed class GraphicsInformationWindow : ScrollableDebuggerWindowBase
    {
        /// <summary>
        /// The rows about supported features are constants, not the result of a query. If the
        /// renderer gains or loses a feature, its row has to be edited here, because nothing else
        /// updates it.
        /// </summary>
        protected override void OnDrawScrollableWindow() => DrawSection("Graphics Information",
            ("Device ID:", Nothing),
            ("Device Name:", Device.Graphics),
            ("Device Vendor ID:", Nothing),
            ("Device Vendor:", Device.GraphicsVendor),
            ("Device Type:", "OpenGLCore"),
            ("Device Version:", Device.GraphicsVersion),
            ("Memory Size:", Nothing),
            ("Multi Threaded:", $"{false}"),
            ("Shader Level:", GetShaderLevelString(DeviceNative.DeviceNativeManager.ShaderLevel)),
            ("NPOT Support:", "Full"),
            ("Max Texture Size:", $"{Device.MaxTextureSize}"),
            ("Max Cubemap Size:", $"{Device.MaxCubeMapSize}"),
            ("Copy Texture Support:", "None"),
            ("Supported Render Target Count:", "1"),
            ("Supports Sparse Textures:", $"{false}"),
            ("Supports 3D Textures:", $"{false}"),
            ("Supports 3D Render Textures:", $"{false}"),
            ("Supports 2D Array Textures:", $"{false}"),
            ("Supports Shadows:", $"{true}"),
            ("Supports Raw Shadow Depth Sampling:", $"{false}"),
            ("Supports Render To Cubemap:", $"{false}"),
            ("Supports Compute Shader:", $"{false}"),
            ("Supports Instancing:", $"{true}"),
            ("Supports Image Effects:", $"{true}"),
            ("Supports Cubemap Array Textures:", $"{false}"),
            ("Supports Motion Vectors:", $"{false}"),
            ("Graphics UV Starts At Top:", $"{false}"),
            ("Uses Reversed ZBuffer:", $"{false}"));

        /// <summary>
        /// The level holds the major version in the tens and the minor version in the last digit.
        /// For 45, the division gives 4 and the remainder 5, so the text is "Shader Model 4.5".
        /// </summary>
        public static string GetShaderLevelString(int shaderLevel) => Text.Format("Shader Model {0}.{1}", shaderLevel / 10, shaderLevel % 10);
    }

    /// <summary>
    /// Shows the number of scenes and the state of the active one. The name and path rows both show
    /// the scene's name.
    /// </summary>
    public sealed class SceneInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow()
        {
            // Fetched once, so that the name, loaded state and root count all describe the same
            // scene.
            var scene = Scenes.Active;
            DrawSection("Scene Information",
                ("Scene Count:", $"{Scenes.Count}"),
                ("Scene Count In Build Settings:", Nothing),
                ("Active Scene Name:", scene.Name),
                ("Active Scene Path:", scene.Name),
                ("Active Scene Build Index:", Nothing),
                ("Active Scene Is Dirty:", $"{false}"),
                ("Active Scene Is Loaded:", $"{scene.Loaded}"),
                ("Active Scene Root Count:", $"{scene.Roots.Count}"));
        }
    }

    /// <summary>
    /// Lists the folders in use as Folders reports them. They are only displayed; nothing here
    /// checks that they exist.
    /// </summary>
    public sealed class PathInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow() => DrawSection("Path Information",
            ("Data Path:", Folders.Data),
            ("Persistent Data Path:", Folders.Persistent),
            ("Streaming Assets Path:", Folders.StreamingAssets),
            ("Temporary Cache Path:", Folders.Cache));
    }

    /// <summary>
    /// Shows the clock values for the moment of drawing. Several rows share a source: smooth delta
    /// time repeats the delta time, the particle maximum repeats the longest frame, and the
    /// rendered frame count repeats the frame count. Equal numbers in those rows are therefore not
    /// separate measurements.
    /// </summary>
    public sealed class TimeInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow() => DrawSection("Time Information",
            ("Time Scale", Text.Format("{0} [{1}]", Clock.Scale, GetTimeScaleDescription(Clock.Scale))),
            ("Realtime Since Startup", Number(Clock.RealNow)),
            ("Time Since Level Load", Number(Clock.SinceSceneLoad)),
            ("Time", Number(Clock.Now)),
            ("Fixed Time", Number(Clock.FixedNow)),
            ("Unscaled Time", Number(Clock.UnscaledNow)),
            ("Fixed Unscaled Time", Number(Clock.UnscaledNow)),
            ("Delta Time", Number(Clock.Delta)),
            ("Fixed Delta Time", Number(Clock.FixedDelta)),
            ("Unscaled Delta Time", Number(Clock.UnscaledDelta)),
            ("Fixed Unscaled Delta Time", Number(Clock.FixedDelta)),
            ("Smooth Delta Time", Number(Clock.Delta)),
            ("Maximum Delta Time", Number(Clock.LongestFrame)),
            ("Maximum Particle Delta Time", Number(Clock.LongestFrame)),
            ("Frame Count", $"{Clock.Frame}"),
            ("Rendered Frame Count", $"{Clock.Frame}"),
            ("Capture Frame Rate", "0"),
            ("In Fixed Time Step", $"{Clock.InFixedStep}"));

        /// <summary>
        /// The order of the cases matters. Zero and below are taken first, so the second case
        /// covers only values between 0 and 1: 0 is Pause, 0.5 is Slower and 2 is Faster. Exactly 1
        /// matches no comparison and becomes Normal, as would NaN.
        /// </summary>
        public static string GetTimeScaleDescription(float timeScale) => timeScale switch
        {
            <= 0f => "Pause",
            < 1f => "Slower",
            > 1f => "Faster",
            _ => "Normal",
        };
    }

    /// <summary>
    /// Draws three sections one after the other, in a single scrollable page. Settings that can
    /// change are read from RenderSettings and App, and the other rows are constants.
    /// </summary>
    public sealed class QualityInformationWindow : ScrollableDebuggerWindowBase
    {
        protected override void OnDrawScrollableWindow()
        {
            // Anti-aliasing is the one row of this section that follows a setting.
            DrawSection("Rendering Information",
                ("Active Color Space:", "Gamma"),
                ("Desired Color Space:", "Gamma"),
                ("Max Queued Frames:", "1"),
                ("Pixel Light Count:", "1"),
                ("Master Texture Limit:", "0"),
                ("Anisotropic Filtering:", "Disable"),
                ("Anti Aliasing:", $"{RenderSettings.AntiAliasing}"),
                ("Realtime Reflection Probes:", $"{false}"),
                ("Billboards Face Camera Position:", $"{false}"));
            // Quality and distance follow the settings. Shadows are either on or off, so the
            // quality row has just two possible texts.
            DrawSection("Shadows Information",
                ("Shadow Resolution:", Nothing),
                ("Shadow Quality:", RenderSettings.Shadows ? "All" : "Disable"),
                ("Shadow Projection:", "StableFit"),
                ("Shadow Distance:", Number(RenderSettings.ShadowDistance)),
                ("Shadow Near Plane Offset:", "0"),
                ("Shadow Cascades:", "1"),
                ("Shadow Cascade 2 Split:", "0"),
                ("Shadow Cascade 4 Split:", $"{Vector3.Zero}"));
            // One and two bones have their own names, and every other number falls through to
            // FourBones, so 4 and an unexpected 3 look alike.
            DrawSection("Other Information",
                ("Blend Weights:", RenderSettings.SkinBones switch { 1 => "OneBone", 2 => "TwoBones", _ => "FourBones" }),
                ("VSync Count:", $"{App.VerticalSync}"),
                ("LOD Bias:", Number(RenderSettings.LodBias)),
                ("Maximum LOD Level:", $"{RenderSettings.MaximumDetail}"),
                ("Particle Raycast Budget:", "0"),
                ("Async Upload Time Slice:", Text.Format("{0} ms", 0)),
                ("Async Upload Buffer Size:", Text.Format("{0} MB", 0)),
                ("Soft Particles:", $"{false}"),
                ("Soft Vegetation:", $"{false}"));
        }
    }
}
