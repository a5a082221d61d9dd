/*
 * Checks that pictures survive being saved as PNG and that damaged JPEG files are refused without
 * harming the picture they were meant for.
 */
using System.Buffers.Binary;
using Engine;

namespace EngineTests;

public sealed class PictureFileTests
{
    [Fact]
    public void Transparent_pixels_keep_their_colours_and_rows_their_order()
    {
        using var run = Headless.Create();
        var picture = new Picture(3, 2);
        // The six pixels have four bytes each, some with an alpha of 0, 1 or 3. Multiplying
        // colours by alpha on the way would lose values such as 10, 20, 30 at alpha 0.
        picture.SetBlock(0, 0, 3, 2, [255, 0, 0, 255, 10, 20, 30, 0, 200, 100, 50, 3, 1, 2, 3, 128, 0, 0, 255, 255, 0, 255, 0, 1]);
        var copy = new Picture();
        Assert.True(copy.Load(picture.ToPng()));
        Assert.Equal(picture.Bytes.ToArray(), copy.Bytes.ToArray());
        Assert.True(copy.Load(new Picture(5, 7, PictureFormat.Alpha).ToPng()));
        Assert.Equal((5, 7, Colour.Black), (copy.Width, copy.Height, copy.Get(0, 0)));
    }

    [Theory]
    [InlineData("in a comment")]
    [InlineData("in the pixels")]
    [InlineData("of absurd size")]
    public void Damaged_images_are_rejected_without_allocating_memory(string damage)
    {
        using var run = Headless.Create();
        var file = new Picture(64, 64).ToJpeg();
        // FF C0 starts the JPEG frame header. Two bytes for the marker, two for the length and one
        // for the precision precede the height and width, hence the 5. Both are overwritten with
        // FFDC, which is 65500.
        var size = file.AsSpan().IndexOf([(byte)0xFF, (byte)0xC0]) + 5;
        if (damage == "of absurd size") BinaryPrimitives.WriteUInt32BigEndian(file.AsSpan(size), 0xFFDCFFDC);
        // The comment segment announces 0x2000 bytes, but only three follow.
        file = damage switch
        {
            "in a comment" => [.. file.AsSpan(0, 2), 0xFF, 0xFE, 0x20, 0x00, .. "cut"u8],
            "in the pixels" => file[..^40],
            _ => file,
        };
        var picture = new Picture(4, 4);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.False(picture.Load(file));
        // A picture of 65500 by 65500 pixels would need about 17 GB, so the limit of 1 MB proves
        // that the file is refused before its pixels are allocated.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1 << 20);
        Assert.Equal((4, 4, 64), (picture.Width, picture.Height, picture.Bytes.Length));
    }
}
