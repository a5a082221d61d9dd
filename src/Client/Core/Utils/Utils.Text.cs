/*
 * Formats text, turns colours into hex digits and finds types by name. Converter and Assembly
 * build their strings through Text.Format, which uses the invariant culture, so the results do not
 * depend on system settings. Only Assembly keeps state: a cache of found types and a list of
 * assembly names taken once, which lacks assemblies loaded later.
 */
using System.Globalization;
using Engine;

namespace GCGame;

public partial class Utils
{
    /// <summary>Formats strings, without allocating an array for up to three values.</summary>
    public static partial class Text
    {
        public static string Format<T>(string format, T arg)
        {
            ArgumentNullException.ThrowIfNull(format);
            return string.Format(CultureInfo.InvariantCulture, format, arg);
        }

        public static string Format<T1, T2>(string format, T1 arg1, T2 arg2)
        {
            ArgumentNullException.ThrowIfNull(format);
            return string.Format(CultureInfo.InvariantCulture, format, arg1, arg2);
        }

        public static string Format<T1, T2, T3>(string format, T1 arg1, T2 arg2, T3 arg3)
        {
            ArgumentNullException.ThrowIfNull(format);
            return string.Format(CultureInfo.InvariantCulture, format, arg1, arg2, arg3);
        }

        public static string Format(string format, params object?[] args)
        {
            // If both arguments are null, the exception names the format, just as it does when
            // only the format is null.
            if (args == null) throw new ArgumentNullException(format == null ? nameof(format) : nameof(args));
            ArgumentNullException.ThrowIfNull(format);
            return string.Format(CultureInfo.InvariantCulture, format, args);
        }

        public static string GetFullName<T>(string name) => GetFullName(typeof(T), name);

        public static string GetFullName(Type type, string name) =>
            string.IsNullOrEmpty(name) ? type.FullName! : Format("{0}.{1}", type.FullName, name);
    }

    public static class Converter
    {
        public static string Color2Str(Colour color, bool includeAlpha) => Color2Str(color, "", "", includeAlpha);
        public static string Color2Str(Colour color, string prefix, bool includeAlpha) => Color2Str(color, prefix, "", includeAlpha);

        /// <summary>Returns "RRGGBB", or "RRGGBBAA" if the alpha value is included.</summary>
        public static string Color2Str(Colour color, string? prefix, string? suffix, bool includeAlpha)
        {
            // X2 pads each channel to two digits, so red 1, green 0 and blue 0 give "FF0000".
            var digits = Text.Format("{0:X2}{1:X2}{2:X2}", Byte(color.r), Byte(color.g), Byte(color.b));
            return prefix + digits + (includeAlpha ? Text.Format("{0:X2}", Byte(color.a)) : "") + suffix;
        }

        /// <summary>
        /// Clamping keeps the product within 0 to 255, and the cast drops the fraction: 0.5 gives
        /// 127.5, then 127, which is written as "7F".
        /// </summary>
        static byte Byte(float channel) => (byte)(Maths.Clamp01(channel) * 255f);
    }

    /// <summary>Finds the game's types by name.</summary>
    public static class Assembly
    {
        static readonly Dictionary<string, Type> s_CachedTypes = [];
        static readonly string[] s_LoadedAssemblyNames = [.. AppDomain.CurrentDomain.GetAssemblies().Select(a => a.FullName!)];

        /// <summary>
        /// Returns a copy, so that callers cannot change the list that the type search uses.
        /// </summary>
        public static string[] GetLoadedAssemblyNames() => [.. s_LoadedAssemblyNames];

        /// <summary>Returns null if no loaded assembly contains the type.</summary>
        public static Type? GetTypeWithinLoadedAssemblies(string typeName)
        {
            if (string.IsNullOrEmpty(typeName)) throw new ArgumentException("Type name is invalid.");
            if (s_CachedTypes.TryGetValue(typeName, out var known)) return known;
            // A name without an assembly is found here only in this assembly or the core library.
            // The loop then tries it with each listed assembly name and stops at the first match.
            var type = Type.GetType(typeName);
            for (var i = 0; type == null && i < s_LoadedAssemblyNames.Length; i++)
                type = Type.GetType(Text.Format("{0}, {1}", typeName, s_LoadedAssemblyNames[i]));
            // Only hits are stored, so a name that was not found is searched for again on the next
            // call.
            if (type != null) s_CachedTypes.Add(typeName, type);
            return type;
        }
    }
}
