/*
 * Checks that packets meant for scripts reach the Lua function RecNetPacket unchanged, with
 * LuaManager started before the network manager.
 */
using System.Text;
using Engine;

namespace ClientTests.Net;

public class ScriptTests
{
    [Fact]
    public void Packets_for_scripts_arrive_with_all_their_bytes()
    {
        using var world = new NetWorld(beforeNet: game => StartScripts(game, """
            seen = {}
            function RecNetPacket(id, body) seen[#seen + 1] = id .. ":" .. #body .. ":" .. body:byte(2) end
            function Seen() return table.concat(seen, " ") end
            """));
        // The third and fourth byte are the ID, signed and low byte first: 5, 1 gives 261 and
        // 0xFF, 0xFF gives -1. The first body contains a zero byte, which must not cut it short.
        world.Library.Deliver([0xFC, 0, 0xFF, 0xFF, 1, 0, 255], [0xFC, 7, 5, 1, 65, 66]);
        world.Step();
        Assert.Equal("-1:3:0 261:2:66", LuaManager.GetInstance().CallFunction("Seen", [])![0]);
    }

    static void StartScripts(GameManager game, string main)
    {
        var lua = game.Object.Add<LuaManager>();
        LuaManager.LuaBundleNames = [];
        lua.Loader.AddScripts("lua_system_kr.assetbundle", [ScriptFiles.Text("Main.lua", Encoding.UTF8.GetBytes(main))]);
        var start = lua.StartTask(lua.StartLua());
        // The start is a task that needs frames to advance, so frames are run until it ends, 5000
        // at most.
        for (var i = 0; i < 5000 && !start.Done; i++)
        {
            Thread.Sleep(1);
            FrameLoop.Step(0.001f);
        }
        Assert.True(LuaManager.IsValid());
    }
}
