// The channels shown on each chat page. Each decimal digit stands for one channel, and is 1 if the channel is shown or 0 if it is hidden.
public static partial class PlayerPreferenceData
{
    /// <summary>
    /// The settings are saved under these strings. Changing one would lose the player's saved
    /// choice and bring back the default.
    /// </summary>
    const string keyChannelConfig_World = "keyChannelConfig_World";
    const string keyChannelConfig_Tell = "keyChannelConfig_Tell";
    const string keyChannelConfig_Normal = "keyChannelConfig_Normal";
    const string keyChannelConfig_Team = "keyChannelConfig_Team";
    const string keyChannelConfig_Guild = "keyChannelConfig_Guild";
    const string keyChannelConfig_Master = "keyChannelConfig_Master";
    const string keyChannelConfig_Friend = "keyChannelConfig_Friend";
    const string keyChannelConfig_System = "keyChannelConfig_System";
    const string keyChannelConfig_CloseFriendMenu = "keyChannelConfig_CloseFriendMenu";

    /// <summary>
    /// The second argument applies while nothing is saved. These are decimal numbers, not bit
    /// masks, so a channel is read by dividing by powers of ten. Counted from the right, 11000011
    /// shows channels 1, 2, 7 and 8.
    /// </summary>
    public static int ChannelConfig_World { get => GetInt(keyChannelConfig_World, 11000011); set => Set(keyChannelConfig_World, value); }
    public static int ChannelConfig_Tell { get => GetInt(keyChannelConfig_Tell, 10); set => Set(keyChannelConfig_Tell, value); }
    /// <summary>
    /// Leading zeros are dropped, so 110 shows the second and third channels and hides all higher
    /// ones.
    /// </summary>
    public static int ChannelConfig_Normal { get => GetInt(keyChannelConfig_Normal, 110); set => Set(keyChannelConfig_Normal, value); }
    public static int ChannelConfig_Team { get => GetInt(keyChannelConfig_Team, 1010); set => Set(keyChannelConfig_Team, value); }
    public static int ChannelConfig_Guild { get => GetInt(keyChannelConfig_Guild, 10010); set => Set(keyChannelConfig_Guild, value); }
    public static int ChannelConfig_Master { get => GetInt(keyChannelConfig_Master, 100010); set => Set(keyChannelConfig_Master, value); }
    /// <summary>
    /// Shows the seventh channel alone. Unlike the pages above, it leaves out the second.
    /// </summary>
    public static int ChannelConfig_Friend { get => GetInt(keyChannelConfig_Friend, 1000000); set => Set(keyChannelConfig_Friend, value); }
    public static int ChannelConfig_System { get => GetInt(keyChannelConfig_System, 10000010); set => Set(keyChannelConfig_System, value); }
    /// <summary>
    /// An int has room for ten such digits, since 1111111111 fits but an eleventh digit does not.
    /// </summary>
    public static int ChannelConfig_CloseFriendMenu { get => GetInt(keyChannelConfig_CloseFriendMenu, 1); set => Set(keyChannelConfig_CloseFriendMenu, value); }
}
