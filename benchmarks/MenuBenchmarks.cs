/*
 * Logs in, measures how long four windows take to open, and then loads the chat with thousands of
 * lines to measure new lines and scrolling. The order matters: the first opening of a window can
 * only be seen once, so it comes before all repeated measurements. Opening is measured in elapsed
 * time, while the chat results use ThreadClock. Talk leaves the chat window open, and its later
 * steps depend on that.
 */
using System.Diagnostics;
using Engine;
using Games.KRChat;
using WidgetKit;

namespace Benchmarks;

/// <summary>The cost of a busy chat, and the time it takes to open windows.</summary>
public sealed class MenuBenchmarks : IBenchmark
{
    /// <summary>
    /// One line every 3 frames is 20 lines per second at 60 frames per second, the rate named in
    /// the result. A round of 90 frames adds 30 lines.
    /// </summary>
    const int Lines = 5000, FramesPerLine = 3, Frames = 90, Rounds = 8, Scroll = 600;

    static readonly (string Name, UIPathData Path)[] windows =
        [("the chat", UIInfo.ChatInfoRoot), ("the team", UIInfo.Group), ("the settings", UIInfo.SystemSetting), ("the skills", UIInfo.SkillLearnUIRoot)];

    public string Group => "menus";

    public void Run(Results results)
    {
        using var play = new Play(draws: false);
        play.Enter("ada");
        play.Until("the news", static () => UIManager.Instance!.IsUIShow(UIInfo.HouGongGao));
        UIManager.CloseUI(UIInfo.HouGongGao);
        Results.Settle(() => play.Step());

        // Called directly and not through Results.Best, because a second call would find the
        // windows already opened once.
        results.Report("slowest window, opened for the first time", Slowest(), "ms");
        results.Report("slowest window, reopened", Results.Best(Slowest), "ms");

        Talk(results, play);

        double Slowest() => windows.Max(window => Open(play, window.Path));
    }

    /// <summary>
    /// The time ends one frame after the window is reported as shown, so that frame's work is
    /// included. Only the client is stepped meanwhile, so the window must be able to open without
    /// the server. Closing it and the ten steps after that are not timed.
    /// </summary>
    static double Open(Play play, UIPathData path)
    {
        var from = Stopwatch.GetTimestamp();
        UIManager.ShowUI(path);
        while (!UIManager.Instance!.IsUIShow(path)) play.Run.Step();
        play.Run.Step();
        var time = Stopwatch.GetElapsedTime(from).TotalMilliseconds;
        UIManager.CloseUI(path);
        for (var i = 0; i < 10; i++) play.Step();
        return time;
    }

    static void Talk(Results results, Play play)
    {
        LuaManager.GetInstance().DoString($"for i = 1, {Lines} do Chat.AddSystem('Line ' .. i) end ChatWindow.Open(Chat.System)");
        play.Until("the chat", static () => UIManager.Instance!.IsUIShow(UIInfo.ChatInfoRoot));
        Results.Settle(() => Mean(play, talks: true));
        // Quiet and busy rounds alternate, so a change in the load of the machine affects both.
        // The difference of the two minimums is the cost of the added lines alone.
        double quiet = double.MaxValue, busy = double.MaxValue;
        for (var round = 0; round < Rounds; round++)
        {
            quiet = Math.Min(quiet, Mean(play, talks: false));
            busy = Math.Min(busy, Mean(play, talks: true));
        }
        results.Report("20 chat lines per second, per frame", busy - quiet, "ms");

        var list = UIManager.Instance!.GetUIGameObject(UIInfo.ChatInfoRoot)!.GetInTree<ChatLoopScrollView>()!;
        results.Report("chat lines that exist as objects", list.m_ListTable!.Transform.ChildCount, "");
        // Scroll up to the oldest line and back down, several times.
        var step = Scroll;
        results.Report("longest frame while the chat is scrolled", Enumerable.Range(0, Rounds).Min(_ =>
        {
            step = -step;
            var longest = 0.0;
            // Covers 5000 * 26 = 130,000 units in 217 moves of 600. The sign of step changes
            // before each round, so rounds go in opposite directions, and the next round starts
            // where the last one ended.
            for (var way = 0; way < Lines * 26; way += Scroll)
            {
                var from = ThreadClock.Milliseconds;
                list.scrollView!.MoveRelative(new Vector3(0f, step, 0f));
                // Only the move itself is timed. The game step after it is left out.
                longest = Math.Max(longest, ThreadClock.Milliseconds - from);
                play.Step();
            }
            return longest;
        }), "ms");
    }

    /// <summary>
    /// The server is stepped before the clock is read, so its work does not count. The script call
    /// that adds a line does count.
    /// </summary>
    static double Mean(Play play, bool talks)
    {
        var time = 0.0;
        for (var i = 0; i < Frames; i++)
        {
            play.StepServer();
            var from = ThreadClock.Milliseconds;
            if (talks && i % FramesPerLine == 0) LuaManager.GetInstance().DoString("Chat.AddSystem('Another line of many')");
            play.Run.Step();
            time += ThreadClock.Milliseconds - from;
        }
        return time / Frames;
    }
}
