// A process can only run one game, so the stations in it run one after the other.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
