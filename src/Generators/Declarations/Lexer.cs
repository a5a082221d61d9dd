/*
 * Splits the whole text into tokens in the constructor and then lets the readers walk through them
 * with a single forward position. Peek and AtEnd look at the current token, while Take and the
 * methods built on it consume it or throw a DeclarationException. The list ends with an empty
 * token, which Take refuses to pass, so the position stays valid. Comments do not become tokens
 * but are kept by line, for NoteAt.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generators.Declarations;

readonly record struct Token(string Text, TextSpan Span, int Line);

/// <summary>Thrown at the first syntax error, which is then reported as a build error at its position.</summary>
sealed class DeclarationException(TextSpan span, string message) : Exception(message)
{
    public TextSpan Span { get; } = span;
}

/// <summary>
/// Splits a declaration file into names, numbers, strings and symbols. The syntax of .proto and .fbs files is the same at this level. A comment at
/// the end of a line becomes the note of the declaration on that line.
/// </summary>
sealed class Lexer
{
    readonly string path;
    readonly SourceText source;
    readonly List<Token> tokens = [];
    /// <summary>
    /// Keyed by line number, counted from 0 like Token.Line.
    /// </summary>
    readonly Dictionary<int, string> notes = [];
    int next;

    public Lexer(string path, SourceText source)
    {
        this.path = path;
        this.source = source;
        Split(source.ToString());
    }

    public Token Peek => tokens[next];
    public bool AtEnd => Peek.Text.Length == 0;

    public Token Take() => AtEnd ? throw Error(Peek, "unexpected end of file") : tokens[next++];

    public bool TryTake(string text)
    {
        if (Peek.Text != text) return false;
        next++;
        return true;
    }

    public Token Expect(string text)
    {
        var token = Take();
        return token.Text == text ? token : throw Error(token, $"expected '{text}', found '{token.Text}'");
    }

    public Token Name()
    {
        var token = Take();
        // Take does not return the empty end token, so there is a first character to test.
        return IsWordStart(token.Text[0]) ? token : throw Error(token, $"expected a name, found '{token.Text}'");
    }

    public int Number()
    {
        var token = Take();
        // A minus sign is part of the token, so "-5" is accepted. "1.5" is also a single token but
        // fails here, as do values outside the range of int.
        return int.TryParse(token.Text, out var value) ? value : throw Error(token, $"expected a number, found '{token.Text}'");
    }

    public string? NoteAt(Token token) => notes.TryGetValue(token.Line, out var note) ? note : null;

    public Location LocationOf(TextSpan span) => Location.Create(path, span, source.Lines.GetLinePositionSpan(span));
    public Location LocationOf(Token token) => LocationOf(token.Span);

    public static DeclarationException Error(Token token, string message) => new(token.Span, message);

    void Split(string text)
    {
        int at = 0, line = 0;
        while (at < text.Length)
        {
            var c = text[at];
            // Lines are counted only here. That works because comments and strings both stop
            // before a line break and leave it to this loop.
            if (c == '\n') line++;
            if (char.IsWhiteSpace(c))
            {
                at++;
                continue;
            }
            var start = at;
            if (c == '/' && at + 1 < text.Length && text[at + 1] == '/')
            {
                while (at < text.Length && text[at] != '\n') at++;
                // For "x; // hi" the comment starts at 3 and ends at 8, so the 3 characters from 5
                // are taken and trimmed to "hi". Trimming also removes the carriage return of
                // Windows line ends.
                notes[line] = text.Substring(start + 2, at - start - 2).Trim();
                continue;
            }
            if (c == '"')
            {
                // Steps over the opening quote before testing, as it would otherwise end the
                // string at once. There are no escape sequences.
                do at++;
                while (at < text.Length && text[at] != '"' && text[at] != '\n');
                if (at == text.Length || text[at] == '\n') throw new DeclarationException(new TextSpan(start, 1), "the string is not closed");
                at++;
            }
            else if (IsWordStart(c) || char.IsDigit(c) || c == '-')
            {
                // The first character is already accepted, so a minus sign can only start a token:
                // "a-1" becomes "a" and "-1".
                do at++;
                while (at < text.Length && (IsWordStart(text[at]) || char.IsDigit(text[at]) || text[at] == '.'));
            }
            else
            {
                at++;
            }
            tokens.Add(new Token(text.Substring(start, at - start), TextSpan.FromBounds(start, at), line));
        }
        tokens.Add(new Token("", new TextSpan(text.Length, 0), line));
    }

    static bool IsWordStart(char c) => char.IsLetter(c) || c == '_';
}
