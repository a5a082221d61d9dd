// Stand-in: nobody is in a guild.
public class ClientChaTongInfo;
