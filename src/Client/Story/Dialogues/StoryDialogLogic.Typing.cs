/*
 * Types a dialogue text into the upper or lower label. InitAniDialog stores the text and sets
 * m_bAniDialog, and OnFrame then drives UpdateAniDialog until EndTyping clears the state. While
 * the flag is set, OnFixedStep does not count down the page.
 */
using Engine;
using WidgetKit;

// Text that appears letter by letter.
public partial class StoryDialogLogic
{
    const float m_AniDialogTime = 0.05f;
    const int ColourCode = 8;

    bool m_bAniDialog, m_bAniDialogTopUI;
    float m_fAniDialogTimer;
    string m_strAniDialog = "";
    int m_nAniDialogTextIndex;

    Label? TypedLabel => m_bAniDialogTopUI ? m_StoryDialogTopLabel : m_StoryDialogBottomLabel;

    public void InitAniDialog(string text, bool bTopUI)
    {
        m_StoryDialogTopLabel.SetText("");
        m_StoryDialogBottomLabel.SetText("");
        (m_strAniDialog, m_fAniDialogTimer, m_nAniDialogTextIndex, m_bAniDialogTopUI, m_bAniDialog) = (text, Clock.FixedNow, 0, bTopUI, text.Length > 0);
    }

    public override void OnFrame()
    {
        if (m_bAniDialog) UpdateAniDialog();
    }

    void UpdateAniDialog()
    {
        // The timer restarts from the current time, so a slow frame adds one step and does not
        // catch up on lost ones.
        if (Clock.FixedNow - m_fAniDialogTimer <= m_AniDialogTime) return;
        m_fAniDialogTimer = Clock.FixedNow;
        // A colour code is added together with the letter after it. For "[ff0000]Hi" the first
        // step adds "[ff0000]H" and moves the index to 9, and the second adds "i" and ends the
        // typing.
        var typed = GetColorSymbols();
        m_nAniDialogTextIndex += typed.Length;
        if (m_nAniDialogTextIndex < m_strAniDialog.Length) typed += m_strAniDialog[m_nAniDialogTextIndex++];
        if (TypedLabel.Lives(out var label)) label.Text += typed;
        if (m_nAniDialogTextIndex >= m_strAniDialog.Length) EndTyping();
    }

    /// <summary>Returns the colour code at the current position, such as [ff0000], because it must be added in one piece. Empty if there is none.</summary>
    string GetColorSymbols()
    {
        var at = m_nAniDialogTextIndex;
        // The length is checked first, because the index of the closing bracket could otherwise
        // lie beyond the end of the text.
        return at + ColourCode <= m_strAniDialog.Length && m_strAniDialog[at] == '[' && m_strAniDialog[at + ColourCode - 1] == ']' ? m_strAniDialog.Substring(at, ColourCode) : "";
    }

    void ShowAniDialogEnd()
    {
        // The label must be filled before EndTyping, which clears both the text and the choice of
        // label.
        if (TypedLabel.Lives(out var label)) label.Text = m_strAniDialog;
        EndTyping();
    }

    void EndTyping() => (m_strAniDialog, m_nAniDialogTextIndex, m_bAniDialogTopUI, m_bAniDialog) = ("", 0, false, false);
}
