// One game to a process: stations that share one follow each other.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
