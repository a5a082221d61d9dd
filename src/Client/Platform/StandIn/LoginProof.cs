using Connection;
using Engine;

/// <summary>
/// Adds the login token to requests to the player's own server so that its pages can identify the player. The token is never sent to any other
/// address.
/// </summary>
static class LoginProof
{
    public static void AddTo(WebRequest request)
    {
        var token = ConnectionLibrary.Current.AccessToken;
        if (token.Length > 0 && IsOwn(request.Address)) request.SetHeader("Authorization", "Bearer " + token);
    }

    static bool IsOwn(string address) => LoginData.serverRegionData is { } region && Uri.TryCreate(region.serverlist_url, UriKind.Absolute, out var own)
        && Uri.TryCreate(address, UriKind.Absolute, out var asked) && asked.GetLeftPart(UriPartial.Authority) == own.GetLeftPart(UriPartial.Authority);
}
