// Stand-in: no target is framed.
public class TargetFrameLogic;
