/*
 * Finds the root of the source tree by walking up from the program's folder to the first one with
 * an slnx file, then draws each atlas and the separate pictures into the content and source
 * folders below it. Contact sheets come last because they are made from the files that the earlier
 * steps saved.
 */
using SkinPainter;

// Redraws all images of the skin: dotnet run --project tools/SkinPainter
// With "--sheets FOLDER", it also saves contact sheets of the results.
var root = new DirectoryInfo(AppContext.BaseDirectory);
while (root is not null && root.GetFiles("*.slnx").Length == 0) root = root.Parent;
if (root is null)
{
    Console.Error.WriteLine("Cannot find the source tree. Run this program with dotnet run.");
    return 1;
}
var skin = Path.Combine(root.FullName, "content", "ui", "skin");

// Each name consists of a group and an atlas, and the list of methods decides which images the
// atlas holds.
Atlases.Draw(skin, "logincommon/skin", Frames.Draw, Buttons.Draw, Controls.Draw, Marks.Draw, Cells.Draw, Crests.Logo);
Atlases.Draw(skin, "logincommon/heads", Heads.Draw, Beasts.Draw);
Atlases.Draw(skin, "login/crests", Crests.Draw);
Atlases.Draw(skin, "common/icons", SkillIcons.Draw, BuffIcons.Draw, MenuIcons.Draw, LetterIcons.Draw, Banners.Draw);
Atlases.Draw(skin, "common/honours", Honours.Draw);
Atlases.Draw(skin, "main/hud", Hud.Draw, SkillBarParts.Draw);
var paintings = Path.Combine(root.FullName, "content", "builtin", "Pictures");
Scenery.Draw(paintings);
Numbers.Draw(Path.Combine(root.FullName, "content", "builtin", "GPUBillboardBufferData.png"));
WindowIcon.Draw(Path.Combine(root.FullName, "src", "Desktop"));
// The pattern matches exactly two arguments, the option and a folder.
if (args is ["--sheets", var target])
{
    Directory.CreateDirectory(target);
    foreach (var painting in Directory.GetFiles(paintings, "*.jpg")) Sheets.SavePng(painting, Path.Combine(target, Path.GetFileNameWithoutExtension(painting) + ".png"));
    // The search goes two levels down, to match the group and atlas folders. Only the last part of
    // the path names the sheet, so atlas names must differ between groups.
    foreach (var atlas in Directory.GetDirectories(skin).SelectMany(Directory.GetDirectories)) Sheets.Save(atlas, Path.Combine(target, Path.GetFileName(atlas) + ".png"));
}
Console.WriteLine($"Images saved in {skin}");
return 0;
