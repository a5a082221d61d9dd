namespace AIToolkit;

// Stand-in: nobody is led by the client.
public class GameUpdater : Engine.Component;
