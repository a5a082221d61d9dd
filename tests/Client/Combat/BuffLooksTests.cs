using ContentBuilder.Tables;
using Engine;
using GCGame.Table;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>What is seen of buffs, on the game's own figures and with all of its buffs.</summary>
public sealed class BuffLooksTests : IDisposable
{
    const int Id = 11, OwnBody = 1, OtherBody = 2, OtherShape = 4, Turns = 300;

    static readonly string[] keywords = ["RIMLIGHT_ON", "IceEffect_ON", "DissolveEffect_ON"];
    static readonly IReadOnlyDictionary<string, string> rows = TableSources.Read($"{PackedContent.Root}/content/tables");

    /// <summary>The figures need their bundles.</summary>
    static readonly string content = PackedContent.Folder;

    readonly VillageWorld world = new VillageWorld(more: [.. new[] { "BuffTable", "BuffEffect", "BuffValue", "Effects" }.Select(static t => (t, rows[t]))]).Open();
    readonly Random dice = new(7);
    readonly ClientCha cha;
    int lastId;

    public BuffLooksTests()
    {
        Assert.NotEmpty(content);
        cha = VillageWorld.CreateSelf(Id);
        Assert.True(world.Game.StepUntil(() => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
        world.Game.Step(10);
    }

    public void Dispose() => world.Dispose();

    List<Buff> Buffs => cha.buffManager!.allCurrentBuffSortByTime;

    /// <summary>Everything that can happen to a figure meanwhile: other clothes, other shapes, death and return.</summary>
    [Fact]
    public void Nothing_is_left_of_buffs_that_have_ended()
    {
        var look = Look();
        Live(Turns / 3);
        var idle = IdleObjects();
        Live(Turns);
        Assert.Equal(look, Look());
        Assert.All(idle.Zip(IdleObjects()), static pool => Assert.True(pool.Second >= pool.First, "A pool lost what was lent."));
    }

    void Live(int turns)
    {
        var kinds = TableManager.GetBuffTable().Keys.Order().ToArray();
        var shape = -1;
        for (var turn = 0; turn < turns; turn++)
        {
            switch (dice.Next(20))
            {
                case < 9:
                    Add(kinds[dice.Next(kinds.Length)]);
                    break;
                case < 16 when Buffs.Count > 0:
                    Remove(Buffs[dice.Next(Buffs.Count)], (BuffRemoveType)dice.Next((int)BuffRemoveType.Die));
                    break;
                case 16:
                    Dress(dice.Next(2) == 0 ? OwnBody : OtherBody);
                    break;
                case 17:
                    cha.ChangeModelBack(shape);
                    shape = dice.Next(2) == 0 ? -1 : cha.ChangeModel(OtherShape);
                    break;
                case 18:
                    Die();
                    break;
                default:
                    world.Game.Step(dice.Next(20));
                    break;
            }
            world.Game.Step(dice.Next(2));
        }
        cha.ChangeModelBack(shape);
        Dress(OwnBody);
        while (Buffs.Count > 0) Remove(Buffs[0], BuffRemoveType.NormalRemove);
        // The last splinters fall for a while.
        world.Game.Step(120);
    }

    /// <summary>Longer than any before, so that none is refused.</summary>
    void Add(int type) => new GC_SERVER_OBJ_ADDBUFFHandler().Execute(new GC_Server_Obj_AddBuff { IBuffGUID = ++lastId, WID = Id, WBuffID = type, FDuration = 5 + lastId, ISrcID = Id });

    static void Remove(Buff buff, BuffRemoveType reason) =>
        new GC_SERVER_OBJ_REMOVEBUFFHandler().Execute(new GC_Server_Obj_RemoveBuff { IBuffGUID = buff.guid, WID = Id, IRemoveBuffReason = (uint)reason });

    void Dress(int body)
    {
        cha.visualManager!.defaultRoleModelID = body;
        cha.SetEquipVisual(new int[(int)EquipVisual.EQUIPVISUAL_MAX], null, null, null, null);
    }

    void Die()
    {
        cha.SetDie(true, false);
        foreach (var buff in cha.buffManager!.GetBuffByDieRemove()) Remove(buff, BuffRemoveType.Die);
        world.Game.Step(dice.Next(10));
        cha.QuotaRevive();
    }

    /// <summary>Whatever a buff can change, as text.</summary>
    string Look() => string.Join("\n",
    [
        $"{cha.GetCurrStateType()} {cha.GetObjModelIDIncludeChangeModel()} {cha.clientDestroyType} {GameManager.gameManager.EffectManager.GetEffectCount()} effects",
        $"{cha.modelAnimation!.Enabled} {cha.animationController!.currAnimationState!.Enabled}",
        string.Join(" ", Enumerable.Range((int)RoleFlagType.HITDOWN, 29).Select(flag => $"{(RoleFlagType)flag}={cha.GetFlagStateValue((RoleFlagType)flag)}")),
        string.Join(" ", Enumerable.Range(0, (int)CharAtb.ChgAtb_Max).Select(cha.GetChaAtb)),
        .. cha.Object.GetAllInTree<Renderer>(true).SelectMany(static renderer => renderer.SharedMaterials.Select(material => $"{renderer.Name}: {Text(material)}")).Order(),
    ]);

    static string Text(Material material) => material == null ? "none"
        : $"{(material.Shader != null ? material.Shader.Name : "-")} {material.Colour} {material.GetFloat("_FinalColorScale")} {string.Join(" ", keywords.Where(material.HasKeyword))}";

    static int[] IdleObjects() => [.. typeof(BuffFactory).GetFields().Select(static pool => (int)pool.FieldType.GetMethod("GetPoolSize")!.Invoke(pool.GetValue(null), null)!)];
}
