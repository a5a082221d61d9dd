/*
 * Creates objects through ResourceManager from a small store of templates, and loads a texture
 * from an installed bundle. The constructor writes builtin.assetbundle into a temporary folder and
 * creates the fixture on it, so Prefab/UI/FaceItem is the one template in the store. The instance
 * counter is static, so the test that uses it resets it at the end.
 */
using Engine;

/// <summary>Tests for objects created from the templates that ship with the program.</summary>
public sealed class ResourceManagerTests : IDisposable
{
    readonly string content = Directory.CreateTempSubdirectory("content-").FullName;
    readonly GameFixture game;

    public ResourceManagerTests()
    {
        // The block closes the file before the fixture is created, which gets the folder as its
        // content.
        using (var store = File.Create($"{content}/builtin.assetbundle"))
            BundleFormat.Write(store, "builtin", [], [InstalledBundle.Template("Prefab/UI/FaceItem")]);
        game = new GameFixture(start: false, content: content);
    }

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(content, recursive: true);
    }

    [Theory]
    [InlineData(3, "EmotionButton03")]
    [InlineData(12, "EmotionButton12")]
    public void Rows_are_named_after_their_index(int index, string name)
    {
        var list = new SceneObject("list");
        list.Transform.LocalScale = new Vector3(2f, 2f, 2f);
        var row = ResourceManager.LoadEmotionButton(list, index);
        Assert.Equal((name, list.Transform, Vector3.One), (row!.Name, row.Transform.Parent, row.Transform.LocalScale));
        Assert.Null(ResourceManager.LoadChatLink(list));
    }

    [Fact]
    public void Instances_are_counted_by_their_current_name()
    {
        var first = ResourceManager.InstantiateResource("Prefab/UI/FaceItem", "smile");
        var second = ResourceManager.InstantiateResource("Prefab/UI/FaceItem", "smile");
        Assert.Equal(2, ResourceManager.m_ResourceInstantCounter["smile"]);
        // The count is looked up by the name at the time of destruction: as "frown", the object
        // leaves the count of "smile" at 2.
        first!.Name = "frown";
        ResourceManager.DestroyResource(ref first, true);
        Assert.Null(first);
        Assert.Equal(2, ResourceManager.m_ResourceInstantCounter["smile"]);
        ResourceManager.DestroyResource(second);
        Assert.Equal(1, ResourceManager.m_ResourceInstantCounter["smile"]);
        ResourceManager.ResetResourceLoadCounter();
    }

    [Fact]
    public void Textures_are_loaded_from_bundles_and_cached_until_the_scene_changes()
    {
        InstalledBundle.Write(BundleManager.PathTextureData, "Card/Fox", PackedAsset.Pack("Fox", "picture", new Picture(4, 2).Pack()));
        var fox = Assert.IsType<Picture>(ResourceManager.LoadResource("Texture/Card/Fox"));
        // With the files gone, the second load can only succeed from the cache. Once the cache is
        // cleared, loading fails with one error.
        Directory.Delete(BundleManager.LocalPathRoot + BundleManager.PathTextureData, recursive: true);
        Assert.True(ResourceManager.LoadResource("Texture/Card/Fox") == fox);
        BundleManager.ClearSyncLoadTextureCache();
        Assert.Null(ResourceManager.LoadResource("Texture/Card/Fox"));
        Assert.StartsWith("Load Texture Bundle Failed:", Assert.Single(game.TakeErrors()));
    }
}
