// Stand-in: there is no preview of skills.
public class RoleSkillPreviewController
{
    public static void EnterSkillPreview(string raceName) { }
}
