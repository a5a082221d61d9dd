namespace Quorvel;

/// <summary>The one of its kind, made when it is first asked for.</summary>
public class TSingleton<T> where T : class, new()
{
    public static T instance => Singleton<T>.Instance;
}

/// <summary>One that has to be started and ended.</summary>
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
