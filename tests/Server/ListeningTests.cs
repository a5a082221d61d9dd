namespace Server.Tests;

/// <summary>Those that listen to the server's log run alone: others write into it, too.</summary>
[CollectionDefinition(nameof(ListeningTests), DisableParallelization = true)]
public sealed class ListeningTests;
