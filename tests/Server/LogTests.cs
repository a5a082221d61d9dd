namespace Server.Tests;

/// <summary>Tests that read the server's log. They cannot run in parallel with others, which also write to it.</summary>
[CollectionDefinition(nameof(LogTests), DisableParallelization = true)]
public sealed class LogTests;
