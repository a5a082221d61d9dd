using System.Security.Cryptography;
using System.Text;
using Engine;
using OrvanePort;

public sealed class PortableTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose() => world.Dispose();

    public class Note
    {
        [System.Xml.Serialization.XmlAttribute] public int Id = 3;
        public string Text = "Käse <b>";
    }

    [Theory]
    [InlineData(0)]
    [InlineData(55)]
    [InlineData(56)]
    [InlineData(64)]
    [InlineData(1000)]
    public void Checksums_match_those_of_the_system(int length)
    {
        var data = RandomNumberGenerator.GetBytes(length);
        Assert.Equal(Convert.ToHexString(MD5.HashData(data)), new OrvanePortMD5.MD5CryptoServiceProvider().ComputeHash(new MemoryStream(data)));
    }

    [Fact]
    public void Objects_can_be_saved_as_text_and_loaded_again()
    {
        var path = Folders.Persistent + "/note.xml";
        var text = XmlHelper.XmlSerialize(new Note(), Encoding.UTF8);
        Assert.StartsWith("<Note", text);
        Assert.DoesNotContain("xmlns", text);
        Assert.Equal("Käse <b>", XmlHelper.XmlDeserialize<Note>(text, Encoding.UTF8)?.Text);
        XmlHelper.XmlSerializeToFile(new Note { Id = 4 }, path, Encoding.UTF8);
        Assert.Equal(4, XmlHelper.XmlDeserializeFromFile<Note>(path, Encoding.UTF8)?.Id);
        Assert.Null(XmlHelper.XmlDeserializeFromFile<Note>(path + "x", Encoding.UTF8));
        Assert.Empty(world.TakeErrors());
        Assert.Null(XmlHelper.XmlDeserialize<Note>("<Note", Encoding.UTF8));
        Assert.StartsWith("Deserialize object from string error  e: ", Assert.Single(world.TakeErrors()));
        Assert.Equal("a?"u8.ToArray(), PortUtil.StringToASCII("a湖"));
    }

    [Theory]
    [InlineData("Linux 6.1.0 x64", 6)]
    [InlineData("System 10 build 19.3", 19)]
    [InlineData("System 10", 0)]
    public void The_os_version_is_the_number_before_the_last_dot(string system, int version)
    {
        Device.SystemText = system;
        Assert.Equal(version, OSVersionCode.Instance.GetOperationSystemVersion);
    }
}
