using System.Buffers.Binary;
using Engine;

/// <summary>Tests for the photo feed window. A script replaces the server and the widgets.</summary>
public sealed class PhotoFeedTests : IDisposable
{
    readonly GameFixture game = new();

    public void Dispose() => game.Dispose();

    /// <summary>Simulates a server that delivers one picture each time Arrive is called, in the order of the requests.</summary>
    const string Feed = """
        asked, waiting = 0, {}
        local answer
        local node
        function node() return { Object = { Active = true, Get = function() return {} end }, Active = true, Find = node } end
        local function part() return { Active = true, Transform = node() } end
        Moments = { New = function() return {
          SetLuaFunction = function(_, hear) answer = hear end,
          InitialNetHttp = function() end, InitCos = function() end, SetTakeInfo = function() end, DeleteDirectory = function() end, SetTakePhotoCallBackFuncID = function() end,
          HttpRequest = function(_, _, id) answer(id, '{ "photos": [' .. ('{ "photo": "p", "author": "Bea", "text": "", "own": false },'):rep(6):sub(1, -2) .. '] }') end,
          HttpDownLoad = function(_, url, id) asked = asked + 1 waiting[#waiting + 1] = function() answer(id, url, 0) end end,
          QueneWWWLoad = function(_, _, id) answer(id, { Bytes = photo }) end,
        } end }
        function Arrive() table.remove(waiting, 1)() end
        PhotoFeed:Awake({ List_Label = { [0] = {}, {} }, List_Object = { [0] = part(), part(), part(), part(), part() } })
        PhotoFeed.server = "http://here"
        PhotoFeed:Load()
        """;

    static int Number(string what) => LuaManager.GetInstance().DoString<int>("return " + what);

    [Theory]
    [InlineData(64, 6)]
    [InlineData(8192, 0)]
    public void Each_photo_is_loaded_once_and_oversized_ones_are_not_decoded(int side, int shown)
    {
        var photo = new Picture(64, 64).ToJpeg();
        var size = photo.AsSpan().IndexOf([(byte)0xFF, (byte)0xC0]) + 5;
        for (var i = 0; i < 2; i++) BinaryPrimitives.WriteUInt16BigEndian(photo.AsSpan(size + i * 2), (ushort)side);
        var scripts = LuaManager.GetInstance();
        scripts.DoString("function Take(bytes) photo = bytes end");
        scripts.CallFunction<byte>("Take", photo);
        scripts.DoString(Feed);
        var before = GC.GetAllocatedBytesForCurrentThread();
        while (Number("#waiting") > 0) scripts.DoString("Arrive()");
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 4 << 20);
        Assert.Equal(6, Number("asked"));
        scripts.DoString("shown = 0 for _, photo in ipairs(PhotoFeed.photos) do if photo.picture then shown = shown + 1 end end");
        Assert.Equal(shown, Number("shown"));
    }
}
