/*
 * Parses, orders and prints application versions. Both constructors fill the same three parts, one
 * from text through TryParseStringVersionToInts and the other by dividing a packed integer.
 * Equality and ordering go through AppVersionInt, which packs the parts into one number again, so
 * versions compare by number and not as text. Instances do not change after construction, so Empty
 * can be shared.
 */
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Engine;

/// <summary>The version of the installed application, which consists of three numbers from 0 to 99.</summary>
public sealed class AppVersion : IComparable<AppVersion>
{
    public const int ChiefVersionMaxValue = 99, SecondaryVersionMaxValue = 99, PatchVersionMaxValue = 99;
    /// <summary>
    /// Each part takes two decimal digits of the packed integer: 1.2.3 becomes 1 * 10000 + 2 * 100
    /// + 3 = 10203. The packing is unambiguous only while no part exceeds 99.
    /// </summary>
    public const int ChiefVersionMod = 10000, SecondaryVersionMod = 100;

    public static readonly AppVersion Empty = new("0.0.0");

    public AppVersion(string appVersionStr)
    {
        if (!TryParseStringVersionToInts(appVersionStr, out var chief, out var secondary, out var patch))
            throw new ArgumentException("Illegal version string:" + appVersionStr);
        (ChiefVersion, SecondaryVersion, PatchVersion) = (chief, secondary, patch);
    }

    public AppVersion(int appVersionInt)
    {
        if (appVersionInt is < 0 or > 999999) throw new ArgumentException("Illegal version integer.");
        ChiefVersion = appVersionInt / ChiefVersionMod;
        // For 10203, the remainder 203 divided by 100 gives 2.
        SecondaryVersion = appVersionInt % ChiefVersionMod / SecondaryVersionMod;
        PatchVersion = appVersionInt % SecondaryVersionMod;
    }

    public int ChiefVersion { get; }
    public int SecondaryVersion { get; }
    public int PatchVersion { get; }
    public string AppVersionStr => string.Create(CultureInfo.InvariantCulture, $"{ChiefVersion}.{SecondaryVersion}.{PatchVersion}");
    public int AppVersionInt => AppVersionExceptPatchVersion + PatchVersion;
    public int AppVersionExceptPatchVersion => ChiefVersion * ChiefVersionMod + SecondaryVersion * SecondaryVersionMod;

    /// <summary>Parses a version. Missing parts count as 0.</summary>
    public static bool TryParseStringVersionToInts(string? appVersionStr, out int chief, out int secondary, out int patch)
    {
        chief = secondary = patch = 0;
        // Null is treated as empty text, which splits into one empty part. Parse rejects that
        // part, so the result is false. "1.2" has two parts and gives 1.2.0.
        var parts = (appVersionStr ?? "").Split('.');
        if (parts.Length > 3)
        {
            Log.Error("AppVersion Parse String segments.Length is invalid :" + parts.Length);
            return false;
        }
        // The first bad part ends the chain, so only that part is logged and the later ones stay
        // 0.
        return Parse(parts, 0, "chief", ref chief) && Parse(parts, 1, "secondary", ref secondary) && Parse(parts, 2, "patch", ref patch);
    }

    static bool Parse(string[] parts, int index, string name, ref int value)
    {
        if (index >= parts.Length) return true;
        if (int.TryParse(parts[index], NumberStyles.Integer, CultureInfo.InvariantCulture, out value) && value is >= 0 and <= ChiefVersionMaxValue) return true;
        Log.Error($"AppVersion Parse String {name} is not int:{parts[index]}");
        return false;
    }

    /// <summary>
    /// 1.10.0 is 11000 and 1.9.0 is 10900, so 1.10.0 is the greater one, although it sorts first as
    /// text.
    /// </summary>
    public int CompareTo(AppVersion? other) =>
        other is null ? throw new ArgumentNullException(null, "Cannot compare with null.") : Math.Sign(AppVersionInt.CompareTo(other.AppVersionInt));

    public override bool Equals([NotNullWhen(true)] object? obj) => obj is AppVersion other && AppVersionInt == other.AppVersionInt;
    /// <summary>
    /// Equal versions have equal parts and so equal hashes. Different versions can collide: 1.2.0
    /// and 2.1.0 both give 3.
    /// </summary>
    public override int GetHashCode() => ChiefVersion ^ SecondaryVersion ^ PatchVersion;
    public override string ToString() => AppVersionStr;

    /// <summary>
    /// This is the static object.Equals, which accepts null: two nulls are equal, and null differs
    /// from every version. The ordering operators below throw on null instead.
    /// </summary>
    public static bool operator ==(AppVersion? a, AppVersion? b) => Equals(a, b);
    public static bool operator !=(AppVersion? a, AppVersion? b) => !Equals(a, b);
    public static bool operator <(AppVersion? a, AppVersion? b) => Compare(a, b) < 0;
    public static bool operator >(AppVersion? a, AppVersion? b) => Compare(a, b) > 0;
    public static bool operator <=(AppVersion? a, AppVersion? b) => Compare(a, b) <= 0;
    public static bool operator >=(AppVersion? a, AppVersion? b) => Compare(a, b) >= 0;

    static int Compare(AppVersion? a, AppVersion? b) => a is null ? throw new ArgumentNullException(null, "Cannot compare with null.") : a.CompareTo(b);
}
