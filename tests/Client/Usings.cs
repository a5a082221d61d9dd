// The game world is static, so the tests must run one at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
