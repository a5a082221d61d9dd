/*
 * Merges the parsed declaration files into sorted lists of messages and tables, then checks what a
 * single file cannot show. All the work happens in the constructor: it sorts the files, flattens
 * their contents and runs the checks, which add to Errors instead of throwing. The lists are
 * filled even when there are errors, so look at Errors before relying on them.
 */
using Microsoft.CodeAnalysis;

namespace Generators.Declarations;

/// <summary>The contents of all declaration files. Finds errors that involve more than one file.</summary>
sealed class DeclarationSet
{
    public DeclarationSet(IEnumerable<DeclarationFile> files)
    {
        // Files with distinct topics get the same order however they are passed in. This also
        // fixes the order of the errors and which of two duplicates counts as the first, because
        // OrderBy is stable.
        Files = files.OrderBy(file => file.Topic, StringComparer.Ordinal).ToList();
        Messages = Files.SelectMany(file => file.Messages).Where(message => message.Id != 0).OrderBy(message => message.Id).ToList();
        Tables = Files.SelectMany(file => file.Tables).OrderBy(table => table.Order).ToList();
        Errors = Files.SelectMany(file => file.Errors).ToList();
        // A file is read only up to its first error, so later declarations may be missing here.
        // The checks below would report them as unknown types or gaps.
        if (Errors.Count > 0) return;

        CheckNames(Files.SelectMany(file => file.Messages).Select(message => (message.Name, message.Location)));
        CheckNames(Tables.Select(table => (table.Name, table.Location)));
        CheckSequence(Messages.Select(message => (message.Name, message.Id, message.Location)), "id");
        CheckSequence(Tables.Select(table => (table.Name, table.Order, table.Location)), "order");
        CheckFieldTypes();
        CheckNamedTables();
    }

    public List<DeclarationFile> Files { get; }

    /// <summary>Gets the messages that have an ID, in order of their IDs.</summary>
    public List<MessageDeclaration> Messages { get; }

    /// <summary>Gets the tables in the order of the registry.</summary>
    public List<TableDeclaration> Tables { get; }

    public List<DeclarationError> Errors { get; }

    /// <summary>Names must differ in more than their case, because message IDs and handler classes use them in upper case.</summary>
    void CheckNames(IEnumerable<(string Name, Location Location)> declared)
    {
        var seen = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        foreach (var (name, location) in declared)
            if (!seen.Add(name)) Errors.Add(new DeclarationError(location, $"{name} is declared more than once (names are not case-sensitive)"));
    }

    /// <summary>
    /// Needs its input in ascending order of the numbers. With the ids 1, 2, 2, 4, the second 2 is
    /// below the expected 3 and is reported as a duplicate with 3 as the next free id. Then 4 is
    /// reported because 3 is not used.
    /// </summary>
    void CheckSequence(IEnumerable<(string Name, int Number, Location Location)> declared, string what)
    {
        var names = declared.ToLookup(one => one.Number, one => one.Name);
        // The range has one number more than there are distinct numbers in use, so First finds a
        // free one even if nothing is declared.
        var free = Enumerable.Range(1, names.Count + 1).First(number => !names.Contains(number));
        var expected = 1;
        foreach (var (name, number, location) in declared)
        {
            if (number < expected) Errors.Add(new DeclarationError(location, $"{name} has the same {what} as {names[number].First()}. The next free {what} is {free}"));
            else if (number > expected) Errors.Add(new DeclarationError(location, $"{name} has {what} {number}, but {what} {expected} is not used"));
            // Continuing from the number found reports a gap once, not again for each later
            // declaration.
            expected = number + 1;
        }
    }

    void CheckFieldTypes()
    {
        // Messages without an ID are included, because fields may use them as types. Names of
        // enums are not.
        var known = new HashSet<string>(Files.SelectMany(file => file.Messages).Select(message => message.Name));
        foreach (var field in Files.SelectMany(file => file.Messages).SelectMany(message => message.Fields))
            if (field.IsMessage && !known.Contains(field.Type))
                Errors.Add(new DeclarationError(field.Location, $"unknown type '{field.Type}'. Use the name of a message or one of {string.Join(", ", ProtoReader.ScalarTypes)}"));
    }

    void CheckNamedTables()
    {
        var known = new HashSet<string>(Tables.Select(table => table.Name));
        foreach (var names in Tables.SelectMany(table => table.Columns).Select(column => column.Names))
            if (names != null && !known.Contains(names.Table))
                Errors.Add(new DeclarationError(names.Location, $"unknown table '{names.Table}'"));
    }
}
