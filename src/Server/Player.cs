using System.Numerics;
using Connection;
using Server.Accounts;
using Server.Activities;
using Server.Net;
using Server.Social;
using Server.Story;
using Server.World;

namespace Server;

/// <summary>A logged-in player, who first sees the characters of the account and then enters the game with one of them.</summary>
public sealed partial class Player(GameServer server, Account account, Session session)
{
    /// <summary>How long players stay in the game after losing their connection, in seconds.</summary>
    const double KeepFor = 60;

    const double LongestKeep = 600;

    /// <summary>The number of records accepted from a player per second. Further ones have to wait, so a flood only delays its sender.</summary>
    const double RecordsPerSecond = 300;

    const double RecordsAtOnce = 1000;

    /// <summary>The time between saves of the player's position, in seconds. Everything else is saved as soon as it changes.</summary>
    const double SaveEvery = 30;

    readonly RecordWriter writer = new();
    readonly HashSet<Figure> seen = [];
    double keep = KeepFor;
    double silence, brokenFor;
    double untilSave = SaveEvery;
    long heard;
    double allowance = RecordsAtOnce;
    Character? character;

    /// <summary>A character that was created in this step and has not been saved yet.</summary>
    Character? unsaved;

    /// <summary>Whether the player has been told that saving fails, but not yet that it works again.</summary>
    bool isWarned;
    Scene? scene;

    /// <summary>The scene that the client is loading, or null. The player will arrive there at <see cref="arrival"/>.</summary>
    Scene? ahead;
    (float X, float Z) arrival;

    internal DeedTopic Deeds => field ??= new(this);
    internal MissionTopic Missions => field ??= new(this);
    internal LetterTopic Letters => field ??= new(this);

    /// <summary>The player's topics, in the order in which they are called.</summary>
    internal Topic[] Topics => field ??= [Deeds, new RewardTopic(this), new CardTopic(this), Letters, Missions];

    internal GameServer Server => server;
    public Account Account => account;
    public Session Session => session;
    public Character? Character => character;
    public Scene? Scene => scene;

    /// <summary>Whether the player has entered the game. Selecting a character is not enough.</summary>
    internal bool IsPlaying { get; private set; }

    /// <summary>Whether the player is in this scene or loading it.</summary>
    internal bool IsIn(Scene place) => (scene ?? ahead) == place;

    /// <summary>The player's own figure, or null outside a scene.</summary>
    public Figure? Figure { get; private set; }

    public void Step(double seconds)
    {
        allowance = Math.Min(allowance + seconds * RecordsPerSecond, RecordsAtOnce);
        try
        {
            for (; allowance >= 1 && unsaved == null && session.TryReceive(out var record); allowance--)
                Take(record);
        }
        catch (InvalidDataException e)
        {
            ServerLog.Info($"{account.Name} sent invalid data and was disconnected: {e.Message}");
            session.Link?.Close();
        }

        StepLoot(seconds);
        StepGathering(seconds);
        if ((untilSave -= seconds) <= 0)
            SavePlace();
        StepTeam(seconds);
        foreach (var topic in Topics)
            topic.Step(seconds);
        StepDrinks();

        if (!session.IsConnected)
            brokenFor += seconds;
        else if (brokenFor > 0)
        {
            ResendTimes(brokenFor);
            brokenFor = 0;
        }

        StepDungeon();

        // Clients send something every few seconds. After a long silence, the connection is dead even if no error was reported.
        silence = session.TotalReceived != heard ? 0 : silence + seconds;
        heard = session.TotalReceived;
        // Players without a selected character get more time, because they may be in the prologue, which the client runs by itself.
        if (silence > (character == null ? LongestKeep : keep) || session.IsOverrun)
            Dismiss();
    }

    /// <param name="isSaved">Whether all changes made in this step are on disk.</param>
    internal void EndStep(bool isSaved)
    {
        ReportCreation(isSaved);
        if (scene != null && isSaved == isWarned)
        {
            isWarned = !isSaved;
            if (isSaved)
                Notify(Notice.SavedAgain);
            else
                Send(Messages.Notice(Notice.CannotSave, "", GC_Notice.TYPE.MessageBox));
        }
        if (scene != null && server.Accounts.TakeUnreportedDamage())
            Send(Messages.Notice(Notice.WasDamaged, "", GC_Notice.TYPE.MessageBox));
        session.Link?.Flush();
        if (character != null && server.Accounts.IsFaulty(character))
            throw new InvalidDataException("The character cannot be saved.");
    }

    public void Send(ReadOnlySpan<byte> record) => session.Send(record);

    public void SendPacket(ReadOnlySpan<byte> packet) => session.Send(writer.Start(RecordKind.Data).Bytes(packet).Record);

    /// <summary>Ends the session for good.</summary>
    /// <param name="isReplaced">Whether the account has logged in elsewhere. The client then shows this as the reason.</param>
    public void Dismiss(bool isReplaced = false)
    {
        server.Forget(this);
        session.Link?.Send(isReplaced ? [(byte)RecordKind.Farewell, SlotStatus.Replaced] : [(byte)RecordKind.Farewell]);
        session.Detach(); // Ignore anything else that the client has sent.
        LeaveGame();
    }

    /// <summary>Disconnects the player after an error so that the game continues for everyone else.</summary>
    internal void LetGo(Exception why)
    {
        ServerLog.Error($"{account.Name} was disconnected because of an error: {why}");
        try
        {
            Dismiss();
        }
        catch (Exception e)
        {
            ServerLog.Error($"Cannot close the session of {account.Name} properly: {e}");
        }
    }

    void Take(ReadOnlySpan<byte> record)
    {
        var reader = new RecordReader(record);
        switch ((RecordKind)reader.Byte())
        {
            case RecordKind.Data:
                TakeFrame(reader.Rest);
                break;
            case RecordKind.CharacterList:
                SendCharacters();
                break;
            case RecordKind.SelectCharacter:
                Select(reader.Int32());
                break;
            case RecordKind.DeleteCharacter:
                Delete(reader.Int32());
                break;
            case RecordKind.CreateCharacter:
                _ = reader.Int32(); // The slot is ignored, because characters are listed in the order of their creation.
                Create(reader.Int32(), reader.Int32(), reader.Rest);
                break;
            case RecordKind.EnterGame:
                EnterGame();
                break;
            case RecordKind.LeaveGame:
                LeaveGame();
                break;
            case RecordKind.Background:
                keep = reader.Int32() != 0 ? Math.Clamp(reader.Int32() / 1000.0, KeepFor, LongestKeep) : KeepFor;
                break;
            case RecordKind.Farewell:
                Dismiss();
                break;
        }
    }

    /// <summary>
    /// Enters the game with the selected character. If the player is already entering, for example after a double click, only the answer is repeated.
    /// </summary>
    void EnterGame()
    {
        var canEnter = character != null && scene == null;
        Send(writer.Start(RecordKind.EnterResult).Int32(canEnter ? LoginResult.Success : LoginResult.Failed).Record);
        if (!canEnter || IsPlaying)
            return;
        IsPlaying = true;

        var welcome = GC_Init_ClientCI.Take();
        welcome.SetNAtbModelID(character!.Model);
        welcome.SetNCharID(character.Id);
        welcome.SetNCreateTime((int)character.CreatedAt);
        welcome.SetNServerTimeZoneS((int)TimeZoneInfo.Local.GetUtcOffset(DateTimeOffset.UtcNow).TotalSeconds);
        Send(Messages.Record(welcome));
        ShowGoods();
        JoinAgain();
        foreach (var topic in Topics)
            topic.Enter();

        var last = server.FindScene(character.Scene);
        if (last != null && last.Contains(character.X, character.Z))
        {
            // A building may have been added there since the last login.
            var place = last.Ground.Nearest(new Vector2(character.X, character.Z));
            GoTo(last, place.X, place.Y);
        }
        else
            GoTo(server.FindScene(server.World.Start)!);
    }

    void GoTo(Scene next) => GoTo(next, next.Plan.Entry[0], next.Plan.Entry[1]);

    /// <summary>Sends the client to a scene. The figure appears there once the client has loaded it.</summary>
    void GoTo(Scene next, float x, float z)
    {
        LeaveScene(leavesGame: false);
        (ahead, arrival) = (next, (x, z));
        if (!next.Plan.IsPrivate)
            (character!.Scene, character.X, character.Z) = (next.Plan.Id, x, z);
        SendPacket(LegacyPackets.EnterScene(next.Plan.Id, character!.Id, server.CalendarTime, next.Plan.Id, x, z));
    }

    void Arrive()
    {
        if (ahead == null)
            return;
        (scene, ahead) = (ahead, null);
        arrival = scene.FreePlace(arrival.X, arrival.Z); // Others may have moved there while the scene was loading.
        Promote(server.Settings.HeroLevel);
        Figure = new Figure
        {
            Id = server.NewFigureId(), Role = character!.Model, Name = character.Name, CharacterId = character.Id,
            Group = Rules.Hostility.Players, Level = character.Level, Equipment = character.Equipment,
            Colours = (character.HairColour, character.ClothesColour), X = arrival.X, Z = arrival.Z, Yaw = character.Yaw
        };
        told = (Figure.X, Figure.Z);
        walkedAt = 0;
        BeginDungeon();
        Figure.Fighter = scene.Battle?.Enter(Figure, this);
        if (character.Points is { } points)
            Figure.Fighter?.TakeUp(points);
        scene.Enter(this, Figure);
        Send(Messages.OwnNumbers(Figure));
        SendMoney();
        ApplyItems();
        foreach (var topic in Topics)
            topic.Arrive();
        ShowTeamMark();
        AllowDuels();
        SendDrinks();
        Send(Messages.Lines(scene.Plan.Id));
        if (Figure.Fighter != null)
        {
            LearnByItself();
            SendExperience();
            TakeUpBuffs(scene.Battle!, Figure.Fighter);
            RideOn();
        }
    }

    /// <summary>Changes the visible item in an equipment slot. 0 removes it.</summary>
    public void Wear(int slot, int visual)
    {
        if (character == null || (uint)slot >= (uint)character.Equipment.Length)
            return;
        character.Equipment[slot] = visual;
        if (Figure != null)
            scene!.Broadcast(Figure, Messages.Look(Figure));
    }

    /// <summary>Removes the player from the scene, even if storing their state fails.</summary>
    void LeaveScene(bool leavesGame)
    {
        try
        {
            if (Figure != null)
                KeepAll(leavesGame);
        }
        finally
        {
            if (Figure != null)
                scene!.Leave(this, Figure);
            ClosePrivateScene();
            (scene, ahead, Figure) = (null, null, null);
            seen.Clear();
            seenCrops.Clear();
        }
    }

    void KeepAll(bool leavesGame)
    {
        KeepPlace();
        if (Fighter != null)
            KeepBuffs(Fighter, leavesGame);
        KeepPoints();
        TakeAllLoot();
    }

    void LeaveGame()
    {
        var former = guild;
        try
        {
            LeaveTeam();
            LeaveScene(leavesGame: true);
        }
        finally
        {
            guild = null;
            guildInvitations.Clear();
            if (character != null)
            {
                ForgetGoods();
                server.Accounts.MarkChanged(character);
            }
            (character, IsPlaying, wantsToRide) = (null, false, false);
        }
        if (former != null)
            SendMembers(server, former);
    }

    void SavePlace()
    {
        untilSave = SaveEvery;
        if (Figure == null)
            return;
        KeepPlace();
        server.Accounts.MarkChanged(character!);
    }

    /// <summary>
    /// Stores the player's position. Players who leave in mid-air return to the point where they would have landed, and players who leave a dungeon
    /// return to where they entered it.
    /// </summary>
    void KeepPlace()
    {
        if (!scene!.Plan.IsPrivate)
            (character!.X, character.Z, character.Yaw) = Fighter?.Leap?.End is { } end ? (end.X, end.Z, Figure!.Yaw) : (Figure!.X, Figure.Z, Figure.Yaw);
    }

    internal bool Sees(Figure figure) => seen.Contains(figure);

    internal void See(Figure figure)
    {
        if (!seen.Add(figure))
            return;
        Send(Messages.Create(figure, figure == Figure ? Fighter?.Role.ModelId ?? 0 : 0));
        if (figure.Partner != null)
            Send(Messages.Partner(figure));
        if (figure.Mount != 0)
            Send(Messages.Mount(figure));
        if (figure.Fighter?.Leap is { } leap)
            Send(Messages.LeapGoesOn(figure, leap));
        if (figure.Target is { } target && figure != Figure)
            Send(Messages.Move(figure, MoveType.NpcRun, target));
        if (figure.Fighter is { } fighter)
            LearnState(fighter);
        if (figure.Fighter?.Player is { fightMode: not Peace } duellist)
            Send(Messages.FightMode(figure, duellist.fightMode));
        if (figure.Fighter?.Player is { team: not null } friend)
            Send(Messages.TeamMark(friend));
        figure.Fighter?.Player?.Deeds.ShowTitleTo(this);
        if (figure.Fighter?.Player?.guild is { } guild)
            Send(Messages.GuildMark(figure, guild));
    }

    internal void LoseSight(Figure figure) => LoseSight(figure, Messages.Destroy(figure));

    internal void LoseSight(Figure figure, ReadOnlySpan<byte> farewell)
    {
        if (seen.Remove(figure))
            Send(farewell);
    }
}
