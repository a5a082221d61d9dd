// Stand-in: there are no mounts.
public class MountDataManager;
