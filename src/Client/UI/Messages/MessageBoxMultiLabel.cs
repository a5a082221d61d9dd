/*
 * Shows a caption and three described values, fitting each row's labels to their text. OnWake
 * publishes the window through Instance and takes the font from Comment1Label. SetUp measures with
 * that font, so it has to run after OnWake, or the widths stay as they were.
 */
using Engine;
using WidgetKit;

/// <summary>A message box with three rows, each with a description and a value.</summary>
public class MessageBoxMultiLabel : Component
{
    public static MessageBoxMultiLabel? Instance;

    public Action? OnOK, OnCancel;
    public Label? CaptionLabel, Comment1Label, Content1Label, Comment2Label, Content2Label, Comment3Label, Content3Label;
    KitFont? m_Font;

    public override void OnWake()
    {
        Instance = this;
        if (Comment1Label != null) m_Font = Comment1Label.Font;
    }

    public override void OnDestroyed()
    {
        // Another window may have registered itself by now, and its reference must survive.
        if (ReferenceEquals(Instance, this)) Instance = null;
        OnOK = OnCancel = null;
    }

    public void SetUp(string caption, string comment1, string content1, string comment2, string content2, string comment3, string content3)
    {
        CaptionLabel.SetText(caption);
        Fill(Comment1Label, comment1);
        Fill(Content1Label, content1);
        Fill(Comment2Label, comment2);
        Fill(Content2Label, content2);
        Fill(Comment3Label, comment3);
        Fill(Content3Label, content3);
    }

    void Fill(Label? label, string text)
    {
        if (label == null) return;
        label.Text = text;
        // The cast drops the fraction before 5 is added, so a text 82.6 wide gives 87.
        if (m_Font != null) label.Width = (int)m_Font.PrintedSize(text).x + 5;
    }

    public void On_CloseClick() => UIManager.CloseUI(UIInfo.MessageBoxMultiLabel);
}
