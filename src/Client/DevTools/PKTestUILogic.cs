using System.Text;
using Engine;
using WidgetKit;

/// <summary>A test window that shows the player's sin value, whether the player is in combat, and which players can be attacked in self-defence.</summary>
public class PKTestUILogic : Component
{
    public Label? labelText;

    public override void OnEnabled()
    {
        if (ClientCI.GetClientCI() is not { } player || labelText == null) return;
        var text = new StringBuilder();
        text.Append("殺氣值：").Append(player.GetAtb(GlobalDefine.CharAtb.ChgAtb_Sin)).Append('\n');
        text.Append(player.IsInBattleStatus ? "在戰斗狀態" : "不在戰斗狀態").Append('\n');
        text.Append("仇恨列表：").Append('\n');
        foreach (var id in player.hatredInfoList.Keys)
            if (ObjManager.Instance.FindChaInSceneByCharID(id).Lives(out var cha)) text.Append(cha.Name).Append('\n');
        labelText.Text = text.ToString();
    }

    public void OnClose(SceneObject obj) => UIManager.CloseUI(UIInfo.PkTestUI);
}
