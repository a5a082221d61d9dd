// Stand-in: no handlers yet.
public class ConfigGameSetting
{
    public static void OnPlayerPreferenceDataChange(string key) { }
}
