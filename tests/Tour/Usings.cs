// The process can only run one game, so stations must not run in parallel.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
