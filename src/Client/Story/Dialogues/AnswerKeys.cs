using Engine;
using WidgetKit;

/// <summary>
/// Keyboard control for dialogues. The answers are numbered, and Enter chooses the first one. As with a click, the answer is chosen when the key is
/// released.
/// </summary>
public sealed class AnswerKeys : Component
{
    const int Margin = 22;

    readonly record struct Answer(Button Button, SceneObject Cap, Label Number);

    /// <summary>The key symbol, which is copied and placed beside each answer.</summary>
    public EngineObject? m_Cap;

    readonly List<Button> shown = [];
    Answer[] answers = [];
    Button? chosen;
    int key;
    bool usesKeys;

    public override void OnStart()
    {
        answers = [.. Object.GetAllInTree<Button>(inactive: true).Select(AddCap)];
        ShowNumbers();
    }

    Answer AddCap(Button button)
    {
        // Leave space for the symbol on both sides, because the text is centred.
        button.GetInTree<Label>(inactive: true)!.Width -= 2 * Margin;
        var cap = SceneObject.Copy(m_Cap, button.Transform)!;
        cap.Active = false;
        cap.SetLayer(Object.Layer, true);
        cap.Transform.LocalPosition = new Vector3(Margin - button.Get<Widget>()!.Width / 2, 0f, 0f);
        return new Answer(button, cap, cap.GetInTree<Label>(inactive: true)!);
    }

    public override void OnDisabled() => chosen = null;

    public override void OnFrame()
    {
        ShowNumbers();
        if (!UIManager.HearsKeys(Object)) return;
        if (chosen != null && InputState.KeyReleased(key))
        {
            var answer = chosen;
            chosen = null;
            if (shown.Contains(answer)) answer.OnClick();
            return;
        }
        for (var i = 0; i < shown.Count; i++)
            if (InputState.KeyPressed('1' + i)) Choose(shown[i], '1' + i);
        if (shown.Count > 0 && InputState.KeyPressed(Keys.Enter)) Choose(shown[0], Keys.Enter);
    }

    void Choose(Button answer, int pressed)
    {
        (chosen, key) = (answer, pressed);
        answer.SetState(ButtonState.Pressed, true);
        if (PlayerControl.Instance.Lives(out var hand)) hand.RememberKeyBoard();
    }

    void ShowNumbers()
    {
        usesKeys |= PlayerControl.Instance.Lives(out var hand) && hand.IsPlayerUseKeyBoard(SkillBarKeys.Forgotten);
        shown.Clear();
        foreach (var answer in answers)
        {
            if (!answer.Button.Object.ActiveInTree) continue;
            shown.Add(answer.Button);
            answer.Cap.Active = usesKeys;
            answer.Number.Text = shown.Count.ToString();
        }
    }
}
