/*
 * Loads the packed demo content without a window and checks that it is complete and readable.
 * Component types have to be offered before templates are loaded, so that the components named in
 * them can be created. One test loads single list items through ResourceManager, the other reads
 * all bundles, copies their templates and collects the errors logged on the way.
 */
using Engine;
using WidgetKit;

/// <summary>Tests for the demo content, as written by the packer.</summary>
public sealed class ContentTests : IDisposable
{
    readonly Headless run = Headless.Create(new HeadlessOptions { Content = PackedContent.Folder });
    public void Dispose() => run.Dispose();

    [Fact]
    public void The_templates_of_list_items_are_packed()
    {
        ComponentTypes.Offer(typeof(Widget).Assembly);
        SceneObject?[] parts =
        [
            ResourceManager.LoadEmotionButton(null, 1), ResourceManager.LoadChatLink(null), ResourceManager.LoadChatVIPIcon(null), ResourceManager.LoadMessageIcon(null),
            ResourceManager.LoadTitleInvestitiveItem(null, 1), ResourceManager.LoadLastSpeakerItem(null, 1), ResourceManager.LoadFastReplyItem(null, 1),
        ];
        Assert.DoesNotContain(null, parts);
    }

    [Fact]
    public void Every_asset_can_be_read_and_every_template_copied_without_errors()
    {
        ComponentTypes.Offer(typeof(Widget).Assembly);
        // Templates in the bundles also use components of the game itself, not just widgets.
        ComponentTypes.Offer(typeof(GameManager).Assembly);
        // Fails early with an instruction, since missing content would otherwise show up as
        // unclear errors.
        Assert.True(File.Exists(Folders.StreamingAssets + "/builtin.assetbundle"), "The content is not packed: run ContentBuilder pack.");

        // Open all bundles before reading, because assets refer to assets in other bundles.
        var bundles = Directory.EnumerateFiles(Folders.StreamingAssets, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Where(static f => f.EndsWith(".assetbundle") || f.EndsWith("/ui/ui")).Select(Bundle.Open).ToArray();
        // Copy the templates below an inactive object so that their components are not initialised.
        var inactive = new SceneObject("inactive") { Active = false };
        var faults = new List<string>();
        foreach (var bundle in bundles)
        {
            if (bundle == null) continue;
            // Reads all assets, including those that no template uses.
            bundle.ReadAll<EngineObject>();
            foreach (var template in bundle.ReadAll<Template>()) SceneObject.Copy(template, inactive.Transform);
            // Errors are gathered across bundles, so that a single run reports all of them.
            faults.AddRange(run.TakeErrors());
        }
        // Many templates can share one broken asset, so repeated messages are listed once.
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct()));
    }
}
