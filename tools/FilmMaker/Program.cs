/*
 * Renders four shots in order, either as a video with music or as chosen frames in PNG files. The
 * shots share one stage and one running frame number, and the first two also share the lantern
 * list, which LakeShot fills before DockShot uses it. The shot ends are checked against the music
 * before any frame is recorded.
 */
using System.Globalization;
using Engine;
using FilmMaker;
using ModelMaker;

const string usage = """
    FilmMaker FILE.mp4         makes the intro film
    FilmMaker FOLDER SECOND…   saves single frames, given by their time
    """;

CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
var isFilm = args is [var file] && file.EndsWith(".mp4", StringComparison.Ordinal);
if (!isFilm && args.Length < 2)
{
    Console.Error.WriteLine(usage);
    return 2;
}
const int width = 1280, height = 720;
// Times become frame numbers counted over the whole film: 2.5 s is frame 75. The set is empty when
// a film is made.
HashSet<int> stills = [.. args[1..].Select(static second => (int)(float.Parse(second) * Stage.Rate))];
using var stage = new Stage(width, height);
List<Lamp> lanterns = [];
Shot[] film = [new LakeShot(stage, lanterns), new DockShot(stage, lanterns), new GateShot(stage), new LightShot(stage)];
var end = 0f;
// Compared as text with at most two decimals, which hides small rounding errors in the running
// sum.
string shots = Row(film.Select(shot => end += shot.Seconds)), music = Row(FilmMusic.Cuts);
if (shots != music)
{
    Console.Error.WriteLine($"The shots end at {shots} s, but the music expects {music} s. Change the times in tools/ModelMaker/Sounds/FilmMusic.cs.");
    return 1;
}
using var recorder = isFilm ? new Recorder(width, height) : null;
if (!isFilm) Directory.CreateDirectory(args[0]);
var frame = 0;
foreach (var shot in film)
{
    if (!isFilm && stills.Count == 0) break;
    shot.Begin();
    for (var i = 0; i < (int)MathF.Round(shot.Seconds * Stage.Rate); i++, frame++)
    {
        // Frames that are not kept are still shown and stepped, because later ones build on the
        // game time that has passed.
        var isKept = isFilm || stills.Remove(frame);
        shot.Show((float)i / Stage.Rate);
        stage.Frame(isSeen: isKept);
        if (!isKept) continue;
        var picture = Stage.Picture();
        if (recorder != null) recorder.Take(picture);
        else File.WriteAllBytes(Path.Combine(args[0], $"{(float)frame / Stage.Rate:00.0}.png"), picture.ToPng());
        EngineObject.DestroyNow(picture);
    }
}
recorder?.Finish(args[0], FilmMusic.Make());
return 0;

static string Row(IEnumerable<float> seconds) => string.Join(", ", seconds.Select(static second => $"{second:0.##}"));
