/*
 * Checks what the engine keeps between runs and what it must not keep: stored preferences and
 * secrets, the log, the file dialogue and other static state. xUnit builds the class anew for each
 * test and disposes it afterwards, so a test has its own temporary folder, and Run starts a
 * headless engine that saves there. The engine is reached through static members, so most tests
 * hold a run open while they call them; disposing the run ends the session, and a second run on
 * the same folder stands for a restart. Several tests also read or write the files directly,
 * either before a run starts or while it is open.
 */
using Engine;

namespace EngineTests;

public sealed class HostTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("host-").FullName;
    public void Dispose() => Directory.Delete(folder, recursive: true);

    Headless Run() => Headless.Create(new HeadlessOptions { Persistent = folder });

    [Fact]
    public void Preferences_and_secrets_survive_a_restart()
    {
        // Declared outside the first run so that it can be compared after the restart, which shows
        // that the identifier is stored and not drawn anew.
        string id;
        using (Run())
        {
            Preferences.Set("int", 5);
            Preferences.Set("float", 1.5f);
            Preferences.Set("text", "12");
            Preferences.Set("word", "中文 \"quoted\"");
            Preferences.Set("gone", 1);
            Preferences.Delete("gone");
            SecretStore.Set("password", "hidden words");
            id = Device.Id;
        }
        // Joins the text of the files directly in the folder, so the secret may not appear in
        // readable form in whichever of them holds it. Nothing called Save, so the values must
        // have been written by the time the run was disposed.
        Assert.DoesNotContain("hidden words", string.Concat(Directory.GetFiles(folder).Select(File.ReadAllText)), StringComparison.Ordinal);
        using (var run = Run())
        {
            Assert.Equal((5, 1.5f, "12", "中文 \"quoted\""), (Preferences.GetInt("int"), Preferences.GetFloat("float"), Preferences.GetText("text"), Preferences.GetText("word")));
            // Only strings that contain an integer are converted to another type.
            Assert.Equal((12, 7, 7f, "x"), (Preferences.GetInt("text"), Preferences.GetInt("word", 7), Preferences.GetFloat("int", 7f), Preferences.GetText("int", "x")));
            Assert.False(Preferences.Has("gone"));
            Assert.Equal(("hidden words", null, id), (SecretStore.Get("password"), SecretStore.Get("other"), Device.Id));

            // Gives the stored entry a new name and leaves its value as it is. Reading the new
            // name must give null and not the secret saved under the old one, and neither that nor
            // clearing the entry with null may report an error.
            var secrets = File.ReadAllText(folder + "/secrets.json");
            File.WriteAllText(folder + "/secrets.json", secrets.Replace("password", "another"));
            Assert.Null(SecretStore.Get("another"));
            SecretStore.Set("another", null);
            Assert.Empty(run.TakeErrors());
        }
    }

    [Fact]
    public void Damaged_settings_are_renamed_and_replaced()
    {
        // Written before the run starts, so that the engine meets it at its first read. The text
        // breaks off inside a key and cannot be parsed, which is why the getter below falls back
        // to its default of 3.
        File.WriteAllText(folder + "/preferences.json", "{ half a fi");
        using var run = Run();
        Assert.Equal(3, Preferences.GetInt("int", 3));
        Preferences.Set("int", 4);
        Preferences.Save();
        Assert.Equal("{ half a fi", File.ReadAllText(folder + "/preferences.json.damaged"));
        Assert.Contains("\"int\": 4", File.ReadAllText(folder + "/preferences.json"));
    }

    /// <summary>Another instance changes the file after this one has read it.</summary>
    [Fact]
    public void Two_instances_keep_each_others_settings()
    {
        File.WriteAllText(folder + "/preferences.json", """{ "Ints": { "both": 1, "mine": 1, "gone": 1 }, "Floats": {}, "Texts": {} }""");
        using (Run())
        {
            // This read has to come before the file is changed: it makes the run hold the old
            // values, so that the later save really has two differing states to combine.
            Assert.Equal(1, Preferences.GetInt("both"));
            File.WriteAllText(folder + "/preferences.json", """{ "Ints": { "both": 2, "mine": 1, "gone": 1, "theirs": 2 }, "Floats": {}, "Texts": {} }""");
            Preferences.Set("mine", 3);
            Preferences.Delete("gone");
            Preferences.Save();
            // Saving does not bring the other instance's values into memory: this run still has 1
            // for "both" and nothing for "theirs", which gives the default 0.
            Assert.Equal((1, 0), (Preferences.GetInt("both"), Preferences.GetInt("theirs")));
        }
        // This run did not touch "both" and "theirs", so the file keeps 2 and 2 from the other
        // instance, while "mine" = 3 and the removal of "gone" come from this run. A save that
        // wrote out its whole memory would put "both" back to 1 and lose "theirs".
        using (Run()) Assert.Equal((2, 3, 2, false), (Preferences.GetInt("both"), Preferences.GetInt("mine"), Preferences.GetInt("theirs"), Preferences.Has("gone")));
    }

    [Fact]
    public void Settings_are_saved_when_the_process_is_terminated()
    {
        const string variable = "XDG_DATA_HOME";
        var usual = Environment.GetEnvironmentVariable(variable);
        // The environment belongs to the whole process, so the usual value is put back in the
        // finally block. If it was null, setting it again removes the variable.
        Environment.SetEnvironmentVariable(variable, folder);
        try
        {
            // The callback sends the signal to the process that runs the tests. Run therefore has
            // to catch it and return, or the test host would end here. The preference is set
            // without Save, so shutting down must write it.
            DesktopRun.Run(RunOptions.Parse(["--headless"]), static () =>
            {
                Preferences.Set("int", 5);
                // Use the shell's built-in "kill", because small systems do not have the program.
                System.Diagnostics.Process.Start("sh", ["-c", $"kill -TERM {Environment.ProcessId}"]);
            });
            // Searches subfolders because the engine picks its own path below the given folder.
            // Assert.Single also demands that exactly one such file was written.
            Assert.Contains("\"int\": 5", File.ReadAllText(Assert.Single(Directory.GetFiles(folder, "preferences.json", SearchOption.AllDirectories))));
        }
        finally
        {
            Environment.SetEnvironmentVariable(variable, usual);
        }
    }

    /// <summary>Some systems do not provide the speed, or provide invalid values.</summary>
    [Fact]
    public void The_processor_speed_is_that_of_the_fastest_core()
    {
        Assert.Equal(0, Device.MaxMHz(folder + "/missing"));
        // The values are in kHz, so 5100000 becomes 5100 MHz. The texts of cpu2 and cpu3 are not
        // numbers, and 99999999999 does not fit into an int; they must be passed over without
        // throwing or winning as the highest.
        foreach (var (processor, highest) in new[] { ("cpu0", "2400000\n"), ("cpu1", "5100000\n"), ("cpu2", "<unknown>"), ("cpu3", ""), ("cpu4", "99999999999") })
        {
            Directory.CreateDirectory($"{folder}/{processor}/cpufreq");
            File.WriteAllText($"{folder}/{processor}/cpufreq/cpuinfo_max_freq", highest);
        }
        // This name also begins with "cpu" but has no speed file, and cpu5 below has a folder
        // where the file should be, so reading it fails. Neither may disturb the result.
        Directory.CreateDirectory(folder + "/cpuidle");
        Directory.CreateDirectory(folder + "/cpu5/cpufreq/cpuinfo_max_freq");
        Assert.Equal(5100, Device.MaxMHz(folder));
    }

    [Fact]
    public void A_folder_with_the_name_of_a_settings_file_is_renamed()
    {
        string[] files = ["preferences.json", "preferences.json.lock", "secrets.json", "secrets.key"];
        // The inner folder makes each of them non-empty, so it can neither be removed as an empty
        // folder nor lose its content unnoticed: "kept" must turn up again below the renamed
        // folder.
        foreach (var file in files) Directory.CreateDirectory($"{folder}/{file}/kept");
        using var run = Run();
        Preferences.Set("int", 4);
        Preferences.Save();
        SecretStore.Set("password", "hidden words");
        Assert.Equal("hidden words", SecretStore.Get("password"));
        foreach (var file in files) Assert.True(File.Exists($"{folder}/{file}") && Directory.Exists($"{folder}/{file}.damaged/kept"));
    }

    [Fact]
    public void Two_programs_share_one_generated_secret()
    {
        using var run = Run();
        var other = "";
        // Started from within the first generator, so its call to Keep begins while the first one
        // is still unfinished. The sleep gives it time to get there. Without mutual exclusion it
        // would find no secret and return its own.
        var second = new Thread(() => other = SecretStore.Keep("account", static () => "the second's"));
        var own = SecretStore.Keep("account", () =>
        {
            second.Start();
            Thread.Sleep(50);
            return "the first's";
        });
        // The other thread assigns the variable, so it may only be read after the join.
        second.Join();
        Assert.Equal(("the first's", "the first's"), (own, other));
    }

    [Fact]
    public void Nothing_is_saved_if_the_home_folder_is_not_writable()
    {
        const string variable = "XDG_DATA_HOME";
        var usual = Environment.GetEnvironmentVariable(variable);
        // A folder cannot be created below a file, not even by an administrator.
        File.WriteAllText(folder + "/home", "");
        Environment.SetEnvironmentVariable(variable, folder + "/home");
        try
        {
            string own;
            // Run would name the writable test folder itself. Here the folder has to follow from
            // the environment variable, or the failure would not arise.
            using (var run = Headless.Create(HeadlessOptions.Player))
            {
                Assert.Contains("nothing will be saved", run.Unsaved);
                Assert.False(Folders.AreLasting);
                // Kept for the check after the run: the engine falls back to a folder that works
                // as usual while the run lasts and is deleted when it is disposed.
                own = Folders.Persistent;
                Preferences.Set("int", 5);
                Preferences.Save();
                Assert.True(File.Exists(own + "/preferences.json"));
                Assert.Empty(run.TakeErrors());
            }
            Assert.False(Directory.Exists(own));
        }
        finally
        {
            Environment.SetEnvironmentVariable(variable, usual);
        }
    }

    [Fact]
    public void Log_listeners_only_receive_messages_from_the_main_thread_and_not_their_own()
    {
        using var run = Run();
        var heard = new List<string>();
        void Listen(string text, string trace, LogKind kind)
        {
            heard.Add($"{kind} {text}");
            // Logs from inside the listener. If this message were delivered too, it would show up
            // in the list and call the listener again without end.
            Log.Info("an echo");
        }
        void Fail(string text, string trace, LogKind kind) => throw new InvalidOperationException("a bad listener");
        // Subscribed before Listen, so Listen only hears something if the exception of one
        // listener does not keep the message from the next.
        Log.Received += Fail;
        Log.Received += Listen;
        try
        {
            Log.Info("one");
            var worker = new Thread(() => Log.Error("from a worker"));
            worker.Start();
            worker.Join();
            Log.Warning("two");
        }
        finally
        {
            Log.Received -= Listen;
            Log.Received -= Fail;
        }
        Assert.Equal(["Log one", "Warning two"], heard);
    }

    [Fact]
    public void Only_one_file_dialogue_is_open_at_a_time()
    {
        using var run = Run();
        var opened = 0;
        GameWindow.ImageDialogue = () => opened++;
        List<string?> chosen = [];
        foreach (var answer in new[] { "cat.png", "", null })
        {
            GameWindow.ChooseImage(chosen.Add);
            // Asks again while the first dialogue is open. This request is dropped together with
            // its callback, so three rounds give three openings and three answers instead of six.
            // An empty or null answer closes the dialogue just as a file name does.
            GameWindow.ChooseImage(chosen.Add);
            GameWindow.FinishImageDialogue(answer);
        }
        GameWindow.ImageDialogue = null;
        Assert.Equal(3, opened);
        Assert.Equal(["cat.png", "", null], chosen);
    }

    [Fact]
    public void No_state_is_left_for_the_next_run()
    {
        using (var run = Run())
        {
            run.Resize(300, 200);
            Device.Memory = 100;
            App.TargetFrameRate = 5;
            Clock.Scale = 0.1f;
            GameWindow.ShowToast("hello");
            new SceneObject("kept").Survive();
            run.Step();
            Assert.Equal("hello", GameWindow.Toast);
        }
        using (var run = Run())
        {
            // The first run changed most of these static values, so they would show here if they
            // were not reset between runs. Even the object marked with Survive has to be gone.
            Assert.Equal((1280, 720, 8192, 30, 1f, 0), (GameWindow.Width, GameWindow.Height, Device.Memory, App.TargetFrameRate, Clock.Scale, Clock.Frame));
            Assert.Equal("", GameWindow.Toast);
            Assert.Null(SceneObject.Find("kept"));
            Assert.DoesNotContain('\\', Folders.Persistent + Folders.StreamingAssets);
            Assert.False(Folders.Data.EndsWith('/'));
        }
    }
}
