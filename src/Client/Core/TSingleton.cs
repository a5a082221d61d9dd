namespace Quorvel;

/// <summary>Provides one shared instance of a class, which is created on first use.</summary>
public class TSingleton<T> where T : class, new()
{
    public static T instance => Singleton<T>.Instance;
}

/// <summary>A shared instance that must be initialised and shut down.</summary>
public class TStaticHelperBase<T> : TSingleton<T> where T : class, new()
{
    public bool hasInited { get; private set; }

    public void Init()
    {
        onInit();
        hasInited = true;
    }

    public void Uninit()
    {
        onUninit();
        hasInited = false;
    }

    protected virtual void onInit() { }
    protected virtual void onUninit() { }
}
