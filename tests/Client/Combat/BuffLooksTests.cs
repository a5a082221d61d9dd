/*
 * Runs buffs on characters with real models and tables, and checks that looks, effects and pools
 * end up right. Add and Remove pass server messages directly to their handlers, and
 * world.Game.Step then lets loading, effects and timers advance. The main test mixes buffs with
 * changes of body, shape and life in RunRandomSteps, which undoes everything at its end, and
 * compares Look and IdleObjects before and after. The other tests use a second character or place
 * effects in the world.
 */
using ContentBuilder.Tables;
using Engine;
using GCGame.Table;
using SPacket.SocketInstance;
using static GlobalDefine;

/// <summary>Tests for the visual effects of buffs, with the real models and all buffs of the game.</summary>
public sealed class BuffLooksTests : IDisposable
{
    const int Id = 11, OriginalBody = 1, OtherBody = 2, OtherShape = 4, Steps = 300;

    static readonly string[] keywords = ["RIMLIGHT_ON", "IceEffect_ON", "DissolveEffect_ON"];
    static readonly IReadOnlyDictionary<string, string> rows = TableSources.Read($"{PackedContent.Root}/content/tables");

    /// <summary>Packs the content, because the models are loaded from bundles.</summary>
    static readonly string content = PackedContent.Folder;

    /// <summary>
    /// Reading rows runs all static initializers of the class, so the content is packed before the
    /// world opens.
    /// </summary>
    readonly VillageWorld world = new VillageWorld(more: [.. new[] { "BuffTable", "BuffEffect", "BuffValue", "Effects" }.Select(static t => (t, rows[t]))]).Open();
    readonly Random dice = new(7);
    readonly ClientCha cha;
    /// <summary>
    /// Serves as the buff ID and also lengthens each new buff: the first lasts 6 seconds, the
    /// second 7.
    /// </summary>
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

    /// <summary>The character also changes equipment, transforms, dies and is revived during the test.</summary>
    [Fact]
    public void Ended_buffs_leave_nothing_behind()
    {
        var look = Look();
        // The first 100 steps fill the pools. Both counts of idle objects are taken after all
        // buffs are removed, so a smaller second count means that an object was not returned.
        RunRandomSteps(Steps / 3);
        var idle = IdleObjects();
        RunRandomSteps(Steps);
        Assert.Equal(look, Look());
        Assert.All(idle.Zip(IdleObjects()), static pool => Assert.True(pool.Second >= pool.First, "A pool did not get all its objects back."));
    }

    const int OtherId = 12, Haste = 404, Frozen = 7;

    static EffectManager Effects => GameManager.gameManager.EffectManager;

    /// <summary>The buffs of a character that comes into view arrive before its model is loaded.</summary>
    [Fact]
    public void An_effect_waits_for_the_model_and_appears_once()
    {
        var other = VillageWorld.Create(OtherId);
        Add(Haste, OtherId);
        world.Game.Step();
        var effect = TableManager.GetBuffEffectByID(TableManager.GetBuffTableByID(Haste, 0)!.EffectID, 0)!.FootEffect;
        Assert.Equal((false, 0), (other.visualManager!.isMainModelBoneLoadFinish, Effects.GetEffectCountByID(effect)));
        Assert.True(world.Game.StepUntil(() => Effects.GetEffectCountByID(effect) > 0));
        // Change the body while the buff is active; the new model must not get a second copy of
        // the effect.
        other.visualManager.defaultRoleModelID = OtherBody;
        other.SetEquipVisual(new int[(int)EquipVisual.EQUIPVISUAL_MAX], null, null, null, null);
        world.Game.Step(30);
        Assert.Equal(1, Effects.GetEffectCountByID(effect));
    }

    /// <summary>
    /// A normal removal leaves effect 166, a removal by another buff leaves neither effect, and
    /// death gives effect 167 and sets the destroy type.
    /// </summary>
    [Theory]
    [InlineData(BuffRemoveType.NormalRemove, 1, 0, ObjDestroyType.ObjDestroyType_Invalid)]
    [InlineData(BuffRemoveType.RemoveByAdd, 0, 0, ObjDestroyType.ObjDestroyType_Invalid)]
    [InlineData(BuffRemoveType.Die, 0, 1, ObjDestroyType.ObjDestroyType_Vanish)]
    public void The_server_decides_whether_ice_breaks_or_shatters(BuffRemoveType reason, int splinters, int shatters, ObjDestroyType end)
    {
        var other = VillageWorld.Create(OtherId);
        Assert.True(world.Game.StepUntil(() => other.materialeffectController is not null));
        Add(Frozen, OtherId);
        world.Game.Step(10);
        Remove(other.buffManager!.GetBuff(Frozen)!, reason, OtherId);
        world.Game.Step(10);
        Assert.Equal((splinters, shatters, end), (Effects.GetEffectCountByID(166), Effects.GetEffectCountByID(167), other.clientDestroyType));
    }

    [Theory]
    [InlineData(166, 2, 1)]
    [InlineData(166, 0, 0)]
    [InlineData(9999, 2, 0)]
    public void The_server_can_place_an_effect_in_the_world(int effect, int seconds, int count)
    {
        new GC_ADDEFFECTHandler().Execute(new GC_AddEffect { PosX = 52, PosY = 53, EffectID = effect, Time = seconds });
        world.Game.Step(10);
        Assert.Equal(count, Effects.GetEffectCountByID(effect));
        // The message has a flat position: its PosY becomes z in the world.
        if (count > 0) Assert.Equal((52f, 53f), (EffectManager.worldEffectRoot!.Transform.Child(0).Position.x, EffectManager.worldEffectRoot.Transform.Child(0).Position.z));
    }

    void RunRandomSteps(int steps)
    {
        // Sorted, so that the seed picks the same buffs regardless of the order of the table.
        var kinds = TableManager.GetBuffTable().Keys.Order().ToArray();
        var shape = -1;
        for (var step = 0; step < steps; step++)
        {
            // Of the 20 numbers, 0 to 8 add a buff and 9 to 15 remove one. If there is none to
            // remove, 9 to 15 end up in the default case, like 19, and only time passes.
            switch (dice.Next(20))
            {
                case < 9:
                    Add(kinds[dice.Next(kinds.Length)]);
                    break;
                case < 16 when Buffs.Count > 0:
                    // The upper bound is exclusive, so the reason Die is not drawn here; in this
                    // run it comes from Die().
                    Remove(Buffs[dice.Next(Buffs.Count)], (BuffRemoveType)dice.Next((int)BuffRemoveType.Die));
                    break;
                case 16:
                    Dress(dice.Next(2) == 0 ? OriginalBody : OtherBody);
                    break;
                case 17:
                    // Undo the last shape first, so that at most one is active and a single call
                    // after the loop is enough. -1 stands for no shape.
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
        Dress(OriginalBody);
        while (Buffs.Count > 0) Remove(Buffs[0], BuffRemoveType.NormalRemove);
        // Wait until the last ice splinters have disappeared.
        world.Game.Step(120);
    }

    /// <summary>Adds a buff that lasts longer than all previous ones so that it is not rejected.</summary>
    void Add(int type, int bearer = Id) =>
        new GC_SERVER_OBJ_ADDBUFFHandler().Execute(new GC_Server_Obj_AddBuff { IBuffGUID = ++lastId, WID = bearer, WBuffID = type, FDuration = 5 + lastId, ISrcID = Id });

    static void Remove(Buff buff, BuffRemoveType reason, int bearer = Id) =>
        new GC_SERVER_OBJ_REMOVEBUFFHandler().Execute(new GC_Server_Obj_RemoveBuff { IBuffGUID = buff.guid, WID = bearer, IRemoveBuffReason = (uint)reason });

    void Dress(int body)
    {
        cha.visualManager!.defaultRoleModelID = body;
        cha.SetEquipVisual(new int[(int)EquipVisual.EQUIPVISUAL_MAX], null, null, null, null);
    }

    void Die()
    {
        // The character lists the buffs that end at death, and each is then removed by a message
        // with the reason Die. Between 0 and 9 steps pass before the revival.
        cha.SetDie(true, false);
        foreach (var buff in cha.buffManager!.GetBuffByDieRemove()) Remove(buff, BuffRemoveType.Die);
        world.Game.Step(dice.Next(10));
        cha.QuotaRevive();
    }

    /// <summary>Returns everything that a buff can change, as text.</summary>
    string Look() => string.Join("\n",
    [
        $"{cha.GetCurrStateType()} {cha.GetObjModelIDIncludeChangeModel()} {cha.clientDestroyType} {GameManager.gameManager.EffectManager.GetEffectCount()} effects",
        $"{cha.modelAnimation!.Enabled} {cha.animationController!.currAnimationState!.Enabled}",
        string.Join(" ", Enumerable.Range((int)RoleFlagType.HITDOWN, 29).Select(flag => $"{(RoleFlagType)flag}={cha.GetFlagStateValue((RoleFlagType)flag)}")),
        string.Join(" ", Enumerable.Range(0, (int)CharAtb.ChgAtb_Max).Select(cha.GetChaAtb)),
        .. cha.Object.GetAllInTree<Renderer>(true).SelectMany(static renderer => renderer.SharedMaterials.Select(material => $"{renderer.Name}: {Text(material)}")).Order(),
    ]);

    /// <summary>
    /// Keywords are listed in the order of the array, not that of the material, so equal materials
    /// give equal text. A missing material or shader gets a text too, so losing one shows up in the
    /// comparison.
    /// </summary>
    static string Text(Material material) => material == null ? "none"
        : $"{(material.Shader != null ? material.Shader.Name : "-")} {material.Colour} {material.GetFloat("_FinalColorScale")} {string.Join(" ", keywords.Where(material.HasKeyword))}";

    /// <summary>
    /// Finds the pools by reflection, so a new public field of BuffFactory is counted too, but it
    /// must be static and have GetPoolSize, or this throws. The caller pairs two results by
    /// position.
    /// </summary>
    static int[] IdleObjects() => [.. typeof(BuffFactory).GetFields().Select(static pool => (int)pool.FieldType.GetMethod("GetPoolSize")!.Invoke(pool.GetValue(null), null)!)];
}
