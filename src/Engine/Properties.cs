using System.Runtime.CompilerServices;

[assembly: Engine.PropertiesAreData]
[assembly: InternalsVisibleTo("Engine.Tests")]
[assembly: InternalsVisibleTo("Benchmarks")]
