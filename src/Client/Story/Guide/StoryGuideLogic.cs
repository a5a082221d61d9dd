/*
 * Plays the opening texts and then reports to the guide scripts. NewPlayerGuide selects the texts
 * and starts a countdown, and each finished typewriter effect starts the next label. OnClick
 * closes the window when no label is left or the countdown ends, whichever comes first.
 */
using Engine;
using WidgetKit;

/// <summary>The introduction to the tutorial, which shows four lines of text one after another.</summary>
public class StoryGuideLogic : Component, INewBieGuide
{
    public enum NewPlayerGuideEnum { Invalid = -1, NewBieCopyScene = 1 }

    public static StoryGuideLogic? Instance { get; private set; }

    public TextureWidget? Texture;
    public Label[] Labels = [];
    public Typewriter[] LabelEffects = [];
    public int currentLabelIndex;
    public string[] allText = [];
    public NewPlayerGuideEnum currentGuideIndex = NewPlayerGuideEnum.Invalid;
    /// <summary>
    /// Seconds for the whole introduction, not for each line. OnFixedStep counts this field down
    /// directly and nothing here resets it.
    /// </summary>
    public float waitTime = 4f;
    bool startRecordTime;

    static StoryGuideLogic() => GameStatics.EndWithGame(static () => Instance = null);

    public override void OnWake() => (Instance, currentLabelIndex) = (this, 0);

    public override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this)) Instance = null;
    }

    /// <summary>
    /// Other numbers leave the texts as they are, but the countdown still runs and OnClick passes
    /// the number on.
    /// </summary>
    public void NewPlayerGuide(int index)
    {
        (currentGuideIndex, startRecordTime) = ((NewPlayerGuideEnum)index, true);
        if (currentGuideIndex == NewPlayerGuideEnum.NewBieCopyScene)
            allText = [Captions.Of("紂\n魔\n封\n印\n四\n十\n九\n年"), Captions.Of("熒\n惑\n守\n心"), Captions.Of("心\n宿\n漸\n微"), Captions.Of("預\n示\n大\n禍\n降\n臨\n.\n.\n.")];
    }

    /// <summary>Called by the typewriter effects in the template.</summary>
    public void OnTypeEffectFinish()
    {
        // The index moves on before it is used. With four labels, the end of label 3 asks for
        // label 4, which does not exist, and the window closes.
        if (!StartEffect(++currentLabelIndex)) OnClick();
    }

    public bool StartEffect(int index)
    {
        // Labels, texts and effects belong together by index, so the shortest of the three arrays
        // sets the number of lines.
        if (index >= Labels.Length || index >= allText.Length || index >= LabelEffects.Length) return false;
        LabelEffects[index].Enabled = true;
        Labels[index].Text = allText[index];
        Labels[index].Enabled = true;
        LabelEffects[index].Advance(0f);
        return true;
    }

    public override void OnFixedStep()
    {
        if (!startRecordTime) return;
        waitTime -= Clock.Delta;
        if (waitTime < 0f) OnClick();
    }

    public void OnClick()
    {
        // The countdown and the last effect can both arrive here, and the second call finds
        // Invalid and does nothing.
        if (currentGuideIndex == NewPlayerGuideEnum.Invalid) return;
        var guide = (int)currentGuideIndex;
        // Clear the guide first so that the event is only triggered once.
        (currentGuideIndex, startRecordTime) = (NewPlayerGuideEnum.Invalid, false);
        UIManager.CloseUI(UIInfo.StoryGuideLogic);
        NewBieGuideManager.Instance.ClickEvent_Trigger(NewBieGuideManager.StoryGuideLogic, guide);
    }

    public SceneObject? GetGuideObj(int nIndex) => null;
    public void SkipPlayerGuide(object? obj) { }
}
