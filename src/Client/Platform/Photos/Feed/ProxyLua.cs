using Engine;

namespace com.trvn
{
    /// <summary>A script function whose arguments are pushed one by one.</summary>
    public interface VirtualLuaFunction
    {
        bool BeginCall();
        void Push(int value);
        void Push(string? value);
        void Push(double value);
        void Push(object? value);
        void EndPCall();
    }

    /// <summary>
    /// Passes results to the feed's scripts. One script function receives them all, with the callback ID of the request as its first argument. A call
    /// with -1 instead means that the callback ID in the second argument is no longer in use.
    /// </summary>
    public static class ProxyLua
    {
        const int NoId = -1;

        static VirtualLuaFunction? luaFunc;
        static ProxyLua() => GameStatics.EndWithGame(static () => luaFunc = null);

        public static void SetProxyLua(VirtualLuaFunction? function) => luaFunc = function;

        public static bool BeginPush(int id)
        {
            if (id == NoId || luaFunc is null || !luaFunc.BeginCall()) return false;
            luaFunc.Push(id);
            return true;
        }

        public static void Push(int value) => luaFunc?.Push(value);
        public static void Push(string? value) => luaFunc?.Push(value);
        public static void Push(double value) => luaFunc?.Push(value);
        public static void Push(bool value) => luaFunc?.Push((object)value);
        public static void Push(Picture? value) => luaFunc?.Push((object?)value);
        public static void Push(WebRequest? value) => luaFunc?.Push((object?)value);
        public static void Push(object? value) => luaFunc?.Push(value);

        public static void EndPCall()
        {
            try
            {
                luaFunc?.EndPCall();
            }
            catch (Exception e)
            {
                Log.Error("com.trvn.ProxyLua.EndPcall Error:" + e);
            }
        }

        public static void DestoryId(ref int id)
        {
            if (id != NoId && luaFunc is not null && luaFunc.BeginCall())
            {
                luaFunc.Push(NoId);
                luaFunc.Push(id);
                EndPCall();
            }
            id = NoId;
        }

        /// <summary>Calls the script function with the given values.</summary>
        internal static void Call(int id, params object?[] values)
        {
            if (!BeginPush(id)) return;
            foreach (var value in values) Push(value);
            EndPCall();
        }
    }
}

namespace com.common.utils
{
    /// <summary>Callbacks, keyed by event name.</summary>
    public class EventDispatcherObserver<T>
    {
        readonly Dictionary<string, Delegate> m_DelegateDic = [];

        public void Dispatch(string key, T value)
        {
            if (!m_DelegateDic.TryGetValue(key, out var listeners)) return;
            foreach (var listener in listeners.GetInvocationList().OfType<Action<T>>()) listener(value);
        }
    }

    public static class EventDispatcherStatic<T>
    {
        static readonly EventDispatcherObserver<T> mEventController = new();
        public static void Dispatch(string key, T value) => mEventController.Dispatch(key, value);
    }
}
