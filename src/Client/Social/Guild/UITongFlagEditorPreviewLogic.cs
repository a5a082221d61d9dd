// Stand-in: guild flags are not drawn.
public class UITongFlagEditorPreviewLogic : Engine.Component
{
    public void InitPreview(int tongId, int flagStyle, string flagText) { }
}
