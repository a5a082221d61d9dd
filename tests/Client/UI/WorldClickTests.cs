/*
 * Taps the screen where several characters stand and checks which one the player targets. The
 * mixed case runs in both orders of creation, so the order cannot decide the result.
 */
using Engine;

public sealed class WorldClickTests : IDisposable
{
    const int Friend = 11, Enemy = 12;

    readonly VillageWorld world = new VillageWorld().Open();

    public void Dispose() => world.Dispose();

    /// <summary>All characters are at the same position.</summary>
    [Theory]
    [InlineData(new[] { Enemy }, Enemy)]
    [InlineData(new[] { Enemy, Friend }, Friend)]
    [InlineData(new[] { Friend, Enemy }, Friend)]
    public void A_click_selects_a_friend_rather_than_an_enemy(int[] there, int target)
    {
        var self = VillageWorld.CreateSelf();
        foreach (var id in there)
        {
            var figure = VillageWorld.Create(id, x: 54f, group: id == Friend ? GlobalDefine.GroupAI_NeutralBegin : 4);
            // The groups must really make one character hostile and the other not, or the
            // selection below would prove nothing.
            Assert.Equal(id == Enemy, ClientCha.IsEnemy(self, figure));
        }
        world.Game.Step(2);
        // The tap aims one unit above the position of the first character, which is the position
        // of them all.
        world.Game.Run.Tap(Camera.Main!.WorldToScreen(ObjManager.Instance.GetObj(there[0])!.Transform.Position + Vector3.Up));
        Assert.Equal(target, self.GetTargetChaID());
    }
}
