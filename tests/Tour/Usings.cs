// Only one game can run in a process, so the stations in it run one after another.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
