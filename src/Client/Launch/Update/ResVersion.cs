using System.Globalization;

/// <summary>The patch level of the resources, and the revision that they were built from.</summary>
public sealed class ResVersion
{
    public static readonly ResVersion Empty = new("");

    /// <summary>Anything but two parts counts as 0.0; a part that is no number is an error.</summary>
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
