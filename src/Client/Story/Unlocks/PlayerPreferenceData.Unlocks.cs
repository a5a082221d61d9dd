public static partial class PlayerPreferenceData
{
    /// <summary>
    /// Unknown features and missing player data give false, as in FunctionOpenManager.
    /// </summary>
    public static bool IsFunctionOpen(int functionType) => FunctionOpenManager.Instance.IsFunctionOpen(functionType);
}
