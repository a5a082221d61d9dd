using Engine;

namespace com.trvn
{
    /// <summary>A script function, called step by step.</summary>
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
    /// The feed's one way back to the scripts: their function hears the number that they gave to a request, and what came of it. After -1
    /// follows a number that is free again.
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

        /// <summary>A whole call.</summary>
        internal static void Tell(int id, params object?[] values)
        {
            if (!BeginPush(id)) return;
            foreach (var value in values) Push(value);
            EndPCall();
        }
    }
}

namespace com.common.utils
{
    /// <summary>Callbacks by the name of an event.</summary>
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
