// The engine's state belongs to one thread at a time.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
