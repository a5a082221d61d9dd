using Engine;

namespace NewbieLogicScripts;

// Steps that block paths and open them again.

public class CreateDynamicBlock : ShortStep
{
    const int Seen = 276, Unseen = -1;

    public Vector2 startPos, endPos;
    public int index;
    public bool needShowEffect = true;

    public void Init(Vector2 startPos, Vector2 endPos) => (this.startPos, this.endPos) = (startPos, endPos);

    protected override void Do() => SceneMng.Instance.AddDynamicBlock(startPos, endPos, index, needShowEffect ? Seen : Unseen);
}

public class ClearAllDynamicBlock : ShortStep
{
    protected override void Do() => SceneMng.Instance.DeleteAllDynamicBlock();
}

/// <summary>Kept for scripts. Does nothing.</summary>
public class DeleteAllDynamicBlock : ShortStep
{
    protected override void Do() { }
}

/// <summary>Adds a permanent wall.</summary>
public class Guide_DynamicBlock : ShortStep
{
    static readonly Vector2[] corners = [new(91f, 81f), new(92.57f, 82.98f), new(93.69f, 82.76f), new(93.69f, 87.66f), new(90.4f, 90.1f)];

    protected override void Do()
    {
        for (var i = 1; i < corners.Length; i++) Navigation.SetMapObstructionsLine(corners[i - 1].x, corners[i - 1].y, corners[i].x, corners[i].y, false);
    }
}
