// The game world consists of static state, so the tests must run one at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
