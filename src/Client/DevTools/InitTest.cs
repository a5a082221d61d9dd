// Stand-in: the developers' test commands are missing.
public class InitTest : Engine.Component;
