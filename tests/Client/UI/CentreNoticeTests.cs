/// <summary>
/// Checks that CentreNoticeLogic fills numbered placeholders, and returns the text as it is when
/// they do not fit the arguments.
/// </summary>
public sealed class CentreNoticeTests : IDisposable
{
    readonly GameFixture world = new(start: false);

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("{0} joins {1}", "Ann joins Elm")]
    [InlineData("{0} joins {", "{0} joins {")]
    [InlineData("{0} joins {2}", "{0} joins {2}")]
    [InlineData("{name} joins", "{name} joins")]
    public void A_message_that_does_not_match_its_arguments_is_shown_unchanged(string text, string shown)
    {
        // The text is filled twice, but an unsuitable one must report only one error.
        for (var i = 0; i < 2; i++) Assert.Equal(shown, CentreNoticeLogic.Filled(text, ["Ann", "Elm"]));
        Assert.Equal(text == shown ? 1 : 0, world.TakeErrors().Length);
    }
}
