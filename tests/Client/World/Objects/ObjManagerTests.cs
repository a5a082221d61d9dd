/*
 * Exercises ObjManager, the registry that maps IDs to scene objects, through the characters that
 * VillageWorld creates. Removal takes a delay: with zero the character goes to a pool at once,
 * otherwise its body stays for that many seconds while the ID is already free. A pooled character
 * compares equal to null although the object still exists, so the tests use reference comparisons
 * to tell reuse from a new object. Destruction may take effect only at the end of a frame, which
 * is why many checks follow a Step.
 */
using Engine;
using static GlobalDefine;

/// <summary>Tests for the objects in the scene, and for their removal and reuse.</summary>
public sealed class ObjManagerTests : IDisposable
{
    readonly VillageWorld world = new VillageWorld().Open();

    public void Dispose() => world.Dispose();

    static ObjManager Objects => ObjManager.Instance;

    [Fact]
    public void The_clients_own_IDs_are_above_those_of_the_scene()
    {
        var limit = Objects.sceneMaxObjNum;
        Assert.Equal(5000, limit);
        // The free ID starts just above the limit, at 5001. Taking 5001 moves it to 5002, taking
        // 5000 leaves it alone, and removing 5001 makes that ID the free one again.
        Assert.Equal(limit + 1, Objects.freePrivateID);
        VillageWorld.Create(limit + 1);
        VillageWorld.Create(limit);
        Assert.Equal(limit + 2, Objects.freePrivateID);
        Assert.True(Objects.RemoveObj(limit + 1, 0f));
        Assert.Equal(limit + 1, Objects.freePrivateID);
        // Removing an ID that no object has also returns true.
        Assert.True(Objects.RemoveObj(4321, 0f));
    }

    [Fact]
    public void Characters_take_precedence_over_other_objects_with_the_same_ID()
    {
        var item = new SceneObject("item").Add<ClientItemObj>();
        Objects.AddObj(7, item);
        Assert.Same(item, Objects.GetObj<ObjWLP>(7));
        // From here the item can't be found under ID 7, not even when asked for by its own type.
        var cha = VillageWorld.Create(7);
        Assert.Same(cha, Objects.GetObj<ObjWLP>(7));
        Assert.Null(Objects.GetObj<ClientItemObj>(7));
        Assert.False(Objects.GetEnumeratorByType(ObjType.OBJTYPE_INVALID).MoveNext());
    }

    [Fact]
    public void The_newer_of_two_objects_with_the_same_ID_remains()
    {
        ClientItemObj first = new SceneObject("first").Add<ClientItemObj>(), second = new SceneObject("second").Add<ClientItemObj>();
        Objects.AddObj(7, first);
        Objects.AddObj(7, second);
        var stranger = VillageWorld.Create(8);
        var self = VillageWorld.CreateSelf(8);
        // The replaced objects are checked after a frame, by which time they equal null.
        world.Game.Step();
        Assert.True(first == null && stranger == null);
        Assert.Equal((second, self), (Objects.GetObj<ClientItemObj>(7), Objects.GetObj(8)));
    }

    [Fact]
    public void Only_the_player_is_kept_when_the_scene_changes()
    {
        ClientCha self = VillageWorld.CreateSelf(), other = VillageWorld.Create(7);
        world.Game.Step(2);
        var root = self.Object;
        Objects.OnLeaveSceneAndGoGameScene();
        world.Game.Step();
        // The player is only set aside here: it equals null and its object is inactive, but the
        // instance survives, and the next CreateSelf returns it even under another ID.
        Assert.True(self == null && other == null && Objects.PlayerCha == null && ClientCI.GetClientCI()!.GetClientCha() == null);
        Assert.False(root.Active);
        Assert.Same(self, VillageWorld.CreateSelf(9));
        Assert.True(self != null && root.ActiveInTree && ReferenceEquals(Objects.GetObj(9), self));

        Objects.OnLeaveSceneAndGoGameScene();
        // No main player results from this role attribute, and the object that was set aside is
        // destroyed immediately, without a Step.
        Objects.CreateMainPlayer(new Obj_Init_Data { m_ObjID = 9, m_RoleAttrID = 12345 });
        Assert.True(root == null && Objects.PlayerCha == null);
        root = VillageWorld.CreateSelf(9).Object;
        Objects.OnLeaveSceneAndGoGameScene();
        // Going on to the login scene gives up the player that the previous call had set aside.
        Objects.OnLeaveSceneAndGoLoginScene();
        world.Game.Step();
        Assert.True(root == null);
    }

    [Fact]
    public void A_removed_monster_is_reused_for_the_next_one_of_its_type()
    {
        var first = VillageWorld.Create(7);
        world.Game.Step(2);
        Objects.RemoveObj(7, 0f);
        // No Step is needed, since a removal without delay pools the character straight away. It
        // now equals null, but its Object can still be read.
        Assert.True(first == null);
        Assert.False(first!.Object.Active);

        var second = VillageWorld.Create(8, x: 60f);
        Assert.Same(first, second);
        Assert.True(second != null && second.Object.ActiveInTree);
        // The reused character must take the ID, position and object name of its new role, not
        // those it had as number 7.
        Assert.Equal((8, 60f, "8"), (second.objID, second.Transform.Position.x, second.Object.Name));
        Assert.True(world.Game.StepUntil(() => second.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed));
    }

    [Fact]
    public void A_destroyed_monster_is_not_reused()
    {
        ClientCha kept = VillageWorld.Create(7), dying = VillageWorld.Create(8);
        Objects.RemoveObj(7, 0f);
        // This one is still waiting out its half second when it is destroyed, whereas the other is
        // already in the pool. The 20 frames below outlast the delay at 30 frames per second, so
        // its pending removal comes due on a destroyed object.
        Objects.RemoveObj(8, 0.5f);
        EngineObject.DestroyNow(kept.Object);
        EngineObject.DestroyNow(dying.Object);
        world.Game.Step(20);
        var next = VillageWorld.Create(9);
        Assert.True(next != null && !ReferenceEquals(next, kept) && !ReferenceEquals(next, dying));
    }

    [Fact]
    public void Only_a_few_monsters_per_type_are_kept_and_the_oldest_types_are_removed_first()
    {
        ClientCha[] same = [.. Enumerable.Range(1, 7).Select(static id => VillageWorld.Create(id))];
        foreach (var cha in same) Objects.RemoveObj(cha.objID, 0f);
        world.Game.Step();
        // Seven of one type are removed and the pool holds six, so one is destroyed.
        Assert.Equal(6, same.Count(IsKept));

        Objects.ClearAllCachedNpc();
        // When a monster of the tenth type is added to the pool, the five oldest types are deleted.
        ClientCha[] kinds = [.. Enumerable.Range(1, 10).Select(static id => VillageWorld.Create(id))];
        for (var i = 0; i < kinds.Length; i++)
        {
            // The pool sorts by this attribute, so changing it just before removal turns ten
            // similar characters into ten types, 300 to 309.
            kinds[i].objAttrID = 300 + i;
            Objects.RemoveObj(kinds[i].objID, 0f);
        }
        world.Game.Step();
        Assert.Equal([5, 6, 7, 8, 9], Enumerable.Range(0, 10).Where(i => IsKept(kinds[i])));

        // Sets the flag first because a pooled character equals null while it is not in use. After
        // that, only a destroyed one does. This alters the characters, so call it only once the
        // pool is no longer needed.
        static bool IsKept(ClientCha cha)
        {
            cha.bIsInUse = true;
            return cha != null;
        }
    }

    [Fact]
    public void A_body_stays_for_the_given_time_although_its_ID_is_free()
    {
        var cha = VillageWorld.Create(7);
        Objects.RemoveObj(7, 1f);
        Assert.Null(Objects.GetObj(7));
        // At 30 frames per second, 25 frames are about 0.83 seconds and the 10 below bring it to
        // 1.17, on either side of the one-second delay.
        world.Game.Step(25);
        Assert.True(cha != null && cha.Object.ActiveInTree);
        world.Game.Step(10);
        Assert.True(cha == null);
    }

    [Fact]
    public void Two_models_load_per_frame_with_the_latest_equipment()
    {
        ClientCha[] all = [.. Enumerable.Range(1, 5).Select(static id => VillageWorld.Create(id))];
        // The characters' own models must finish first, or their loading would share the queue
        // with the requests below.
        Assert.True(world.Game.StepUntil(() => all.All(static cha => cha.GetModelState() == ModelObjWLP.ModelState.LoadedAndShowed)));
        List<(int Id, int Visual)> loaded = [];
        foreach (var visual in (int[])[4, 5]) Request(all[0], visual);
        foreach (var cha in all[1..]) Request(cha, 0);
        Objects.RemoveObj(2, 0f);
        world.Game.Step();
        // Both requests for character 1 are answered with visual 5, the later one, and together
        // count as one model. Character 2 was removed and is skipped, so character 3 is the second
        // model of this frame.
        Assert.Equal([(1, 5), (1, 5), (3, 0)], loaded);
        world.Game.Step();
        Assert.Equal([(4, 0), (5, 0)], loaded[3..]);

        // The callback reads the equipment when it runs, not when the request is made, so the list
        // shows what the character wears at loading time.
        void Request(ClientCha cha, int visual) =>
            Objects.AddInitEquipVisualQueue(cha, [visual], (_, _, _, _) => loaded.Add((cha.objID, cha.chaEquipVisual[0])), null, null, null);
    }

    [Fact]
    public void The_model_of_the_player_has_the_right_equipment_even_before_the_player_appears()
    {
        var data = ClientCI.GetClientCI()!;
        data.SetEquipVisualData([0, 0, 0, 0, 0, 6]);
        data.SetAtb((int)CharAtb.ChgAtb_RoleAttrID, 1, 0);
        data.SetAtb((int)CharAtb.ChgAtb_Profesion, 2, 0);
        GameManager.gameManager.PlayerDataPool.currentRoleData.ModelVisualID = 0;
        // With no player in the scene, the role, profession and equipment come from the ClientCI
        // data set above. Once CreateSelf has run, the character's own values win, as 3 and 7 show
        // below.
        Assert.Equal((1, 2, 6), Look(ActorObj.CreateMainPlayerModel()));
        var self = VillageWorld.CreateSelf();
        self.chaProfession = 3;
        self.SetEquipVisualData([0, 0, 0, 0, 0, 7]);
        Assert.Equal((1, 3, 7), Look(ActorObj.CreateMainPlayerModel()));

        // Gives three zeros if the actor is not alive, which matches neither expectation.
        static (int, int, int) Look(SceneObject? root) =>
            root!.Get<ActorObj>().Lives(out var actor) ? (actor.objAttrID, actor.chaProfession, actor.chaEquipVisual[5]) : default;
    }

    [Fact]
    public void Cutscene_actors_have_their_own_IDs_and_are_never_reused()
    {
        var actor = ActorObj.CreateModel(4, false)!.Get<ActorObj>()!;
        // The counter holds the ID given out last, so it equals that of the newest actor.
        Assert.Equal((65538, 65538), (actor.objID, ActorObj.actorID));
        Assert.Same(actor, Objects.GetObj(65538));
        Assert.True(world.Game.StepUntil(() => Layers.Name(actor.Object.Layer) == "DramaActor"));
        EngineObject.DestroyNow(actor.Object);
        // Destroying the object is enough to free its ID; no RemoveObj call is needed.
        Assert.Null(Objects.GetObj(65538));
        Assert.Null(Objects.GetOneCachedNpc(actor.objAttrID, new Obj_Init_Data()));
        Assert.Null(ActorObj.CreateModel(-1, false));

        // Actor IDs start again in each scene, so a new actor can have the same ID as a preloaded one. Destroying the preloaded actor must not remove
        // the new one.
        var ahead = ActorObj.CreatePreLoadModel(4)!;
        // Stepping the counter back makes the next actor take the ID that the preloaded one has.
        ActorObj.actorID--;
        var playing = ActorObj.CreateModel(4, false)!.Get<ActorObj>();
        EngineObject.DestroyNow(ahead);
        Assert.Same(playing, Objects.GetObj(ActorObj.actorID));
    }
}
