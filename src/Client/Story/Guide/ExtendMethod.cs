/// <summary>Registers a screen with the beginners' guide.</summary>
public static class ExtendMethod
{
    /// <summary>
    /// If functionType is already taken, the manager logs an error and keeps the earlier screen.
    /// </summary>
    public static void RegisterNewBieGuide(this INewBieGuide obj, int functionType) =>
        NewBieGuideManager.Instance.RegisterFunctionType(functionType, obj);

    /// <summary>
    /// Only the number is passed on, so whichever screen is registered under it is removed.
    /// </summary>
    public static void UnRegisterNewBieGuide(this INewBieGuide obj, int functionType) =>
        NewBieGuideManager.Instance.UnRegisterFunctionType(functionType);
}
