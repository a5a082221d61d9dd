using System.Globalization;

/// <summary>The version of the resources, and the revision that they were built from.</summary>
public sealed class ResVersion
{
    public static readonly ResVersion Empty = new("");

    /// <summary>Parses a version. Text that does not have exactly two parts counts as 0.0. Throws an exception if a part is not a number.</summary>
    public ResVersion(string resVerisonStr)
    {
        if (resVerisonStr.Split('.') is not [var number, var revision]) return;
        ResVersionNumber = int.Parse(number, CultureInfo.InvariantCulture);
        SVNCommitVersion = int.Parse(revision, CultureInfo.InvariantCulture);
    }

    public int ResVersionNumber { get; }
    public int SVNCommitVersion { get; }
    public string ResVersionStr => string.Create(CultureInfo.InvariantCulture, $"{ResVersionNumber}.{SVNCommitVersion}");
    public override string ToString() => ResVersionStr;
}
