/*
 * Checks how references such as "#{12}" are replaced by dictionary text, how arguments, name and
 * sex are filled in, and how errors are shown. The constructor points the static
 * TableManager.LoadFunc at five small rows and calls Reset, so that the next lookup loads them.
 * Dispose restores the loader and resets the login data, because these statics outlive the test.
 */
using ContentBuilder.Tables;
using GCGame;
using GCGame.Table;

namespace Client.Tests.Data;

/// <summary>
/// Tests in the same collection do not run in parallel, which matters because the loader is static.
/// </summary>
[Collection("tables")]
public sealed class StrDictionaryTests : IDisposable
{
    readonly Func<string, byte[]?> loader = TableManager.LoadFunc;

    public StrDictionaryTests()
    {
        var texts = TableWriter.Write("StrDictionary", """
            [
              { "Id": 12, "StrDictionary": "{0} has {1}#r" }, { "Id": -5, "StrDictionary": "minus" },
              { "Id": 1387, "StrDictionary": "Sir" }, { "Id": 1388, "StrDictionary": "Lady" }, { "Id": 1390, "StrDictionary": "her" }
            ]
            """);
        // The loader ignores the file name, so tests here cannot use a table other than
        // StrDictionary.
        TableManager.LoadFunc = _ => texts;
        TableManager.Reset();
    }

    public void Dispose()
    {
        TableManager.LoadFunc = loader;
        TableManager.Reset();
        (LoginData.m_sbIsMale, LoginData.m_sRoleName) = (false, "xxx");
    }

    /// <summary>
    /// The first, second and last characters are not checked, so "X{ 12 ]" works like "#{12}". With
    /// too few arguments the text comes back unformatted behind "format exception".
    /// </summary>
    [Theory]
    [InlineData("#{12}", new object[0], "{0} has {1}\n")]
    [InlineData("X{ 12 ]", new object[] { "Ann", 2.5 }, "Ann has 2.5\n")]
    [InlineData("#{12}", new object[] { "Ann" }, "format exception{0} has {1}\n")]
    [InlineData("#{9}", new object[0], "#{9} -- ClientDictionary ERROR2")]
    [InlineData("ab", new object[0], "ab -- ClientDictionary ERROR1 Length < 3")]
    [InlineData("", new object[0], "EmptyString -- ClientDictionary ERROR0")]
    public void Client_references_are_replaced_by_their_text(string reference, object[] args, string text) =>
        Assert.Equal(text, StrDictionary.GetClientDictionaryString(reference, args));

    /// <summary>
    /// Arguments follow the reference, separated by "*". Without them the raw text is returned,
    /// "#r" included. A trailing "*" gives one empty argument, which is too few for two
    /// placeholders.
    /// </summary>
    [Theory]
    [InlineData("#{12}*x*3", "x has 3\n")]
    [InlineData("#{12}", "{0} has {1}#r")]
    [InlineData("#{12}*", "format exception{0} has {1}\n")]
    [InlineData("12", "12 -- ServerDictionaryFormat ERROR1 FirstChar is not #")]
    [InlineData("#1", "#1 -- ServerDictionaryFormat ERROR2 Length < 3")]
    [InlineData("#{abc}", "#{abc} -- ServerDictionaryFormat ERROR3")]
    [InlineData("#{9}*x", "#{9} -- ClientDictionary ERROR2")]
    [InlineData(null, "EmptyString -- ServerDictionaryFormat ERROR0")]
    public void Server_references_are_replaced_by_their_text(string? reference, string text) =>
        Assert.Equal(text, StrDictionary.GetServerDictionaryFormatString(reference));

    [Fact]
    public void A_string_can_be_requested_by_number()
    {
        Assert.Equal("minus", StrDictionary.GetClientDictionaryString(-5));
        Assert.True(StrDictionary.IsClientDictionaryString("#{-5}"));
        Assert.True(StrDictionary.IsServerDictionaryFormatString("#{12}*whatever"));
        Assert.False(StrDictionary.IsServerDictionaryFormatString("{12}"));
        // Three characters pass the length check, but there is no number to parse.
        Assert.Throws<FormatException>(() => StrDictionary.GetClientDictionaryString("#{}"));
    }

    /// <summary>
    /// The table has no male form beside "her", so $G is empty for a man.
    /// </summary>
    [Theory]
    [InlineData(true, "Ann, Sir: \n")]
    [InlineData(false, "Ann, Lady: her\n")]
    public void The_name_and_sex_of_the_player_are_filled_in(bool isMale, string text)
    {
        (LoginData.m_sbIsMale, LoginData.m_sRoleName) = (isMale, "Ann");
        Assert.Equal(text, StrDictionary.GetClientString_WithNameSex("$N, $R: $G#r"));
    }

    [Theory]
    [InlineData("", "")]
    [InlineData("plain 100", "plain 100")]
    [InlineData("国家的门派", "國家的門派")]
    public void Simplified_characters_are_converted_to_traditional_ones(string simplified, string traditional) =>
        Assert.Equal(traditional, ChineseStringUtility.ToTraditional(simplified));
}
