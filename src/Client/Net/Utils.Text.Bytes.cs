using System.Text;

namespace GCGame;

public partial class Utils
{
    public static partial class Text
    {
        /// <summary>
        /// Returns the bytes from <paramref name="nStartIndex"/> up to, but not including, <paramref name="nCount"/> in decimal, without separators.
        /// Returns an empty string outside debug mode.
        /// </summary>
        public static string BytesToString(byte[] byteData, int nStartIndex, int nCount)
        {
            if (!PlatformHelper.IsEnableDebugMode() || nStartIndex < 0 || nStartIndex >= byteData.Length || nStartIndex >= nCount) return "";
            var text = new StringBuilder();
            foreach (var b in byteData.AsSpan(nStartIndex, Math.Min(nCount, byteData.Length) - nStartIndex)) text.Append(b);
            return text.ToString();
        }
    }
}
