// The world is one: tests of the client run one after the other.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
