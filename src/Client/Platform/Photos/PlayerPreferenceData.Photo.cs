// Photo mode settings.
public static partial class PlayerPreferenceData
{
    /// <summary>
    /// These strings identify the stored values. If one is changed, the value saved under the old
    /// key is no longer found and the setting returns to its default.
    /// </summary>
    const string keyCameraOther = "keyCameraOther";
    const string keyCameraFriend = "keyCameraFriend";
    const string keyCameraTong = "keyCameraTong";
    const string keyCameraMarry = "keyCameraMarry";
    const string keyCameraSworn = "keyCameraSworn";
    const string keyCameraNPC = "keyCameraNPC";
    /// <summary>
    /// Photographer compares this setting with 1 when photo mode starts and on each refresh, so
    /// storing a new value does not alter the scene by itself.
    /// </summary>
    const string keyCameraDOF = "keyCameraDOF";
    const string keyCameraLook = "keyCameraLook";
    const string keyCameraLogo = "keyCameraLogo";
    const string keyCameraLink = "keyCameraLink";

    /// <summary>1 shows all other players.</summary>
    public static int CameraOther { get => GetInt(keyCameraOther, 0); set => Set(keyCameraOther, value); }
    /// <summary>
    /// The second argument of GetInt is the value used while nothing is stored, so this setting
    /// starts at 0.
    /// </summary>
    public static int CameraFriend { get => GetInt(keyCameraFriend, 0); set => Set(keyCameraFriend, value); }
    public static int CameraTong { get => GetInt(keyCameraTong, 0); set => Set(keyCameraTong, value); }
    public static int CameraMarry { get => GetInt(keyCameraMarry, 0); set => Set(keyCameraMarry, value); }
    public static int CameraSworn { get => GetInt(keyCameraSworn, 0); set => Set(keyCameraSworn, value); }

    public static int CameraNPC { get => GetInt(keyCameraNPC, 0); set => Set(keyCameraNPC, value); }

    /// <summary>1 turns on depth of field.</summary>
    public static int CameraDOF { get => GetInt(keyCameraDOF, 1); set => Set(keyCameraDOF, value); }

    /// <summary>0 shows the player's weapon. Any other value hides it.</summary>
    public static int CameraLook { get => GetInt(keyCameraLook, 0); set => Set(keyCameraLook, value); }
    /// <summary>
    /// Starts at 1, unlike the character settings above, so a stored 0 is needed to change it.
    /// </summary>
    public static int CameraLogo { get => GetInt(keyCameraLogo, 1); set => Set(keyCameraLogo, value); }
    public static int CameraLink { get => GetInt(keyCameraLink, 1); set => Set(keyCameraLink, value); }
}
