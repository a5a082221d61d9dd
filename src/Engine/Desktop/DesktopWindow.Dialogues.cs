using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine;

// The system's own dialogues.
public sealed unsafe partial class DesktopWindow
{
    /// <summary>The system reads them for as long as a dialogue is open.</summary>
    static readonly SDL_DialogFileFilter* pictures = Filter("PNG, JPEG"u8, "png;jpg;jpeg"u8);

    static SDL_DialogFileFilter* Filter(ReadOnlySpan<byte> name, ReadOnlySpan<byte> pattern)
    {
        var filter = (SDL_DialogFileFilter*)NativeMemory.AllocZeroed((nuint)sizeof(SDL_DialogFileFilter));
        filter->name = Kept(name);
        filter->pattern = Kept(pattern);
        return filter;
    }

    static byte* Kept(ReadOnlySpan<byte> text)
    {
        var kept = (byte*)NativeMemory.AllocZeroed((nuint)text.Length + 1);
        text.CopyTo(new Span<byte>(kept, text.Length));
        return kept;
    }

    static byte* ownPictures;

    /// <summary>Begins with the pictures that the player took himself, if there are any.</summary>
    void AskForPicture()
    {
        if (ownPictures == null && Directory.Exists(Folders.Pictures)) ownPictures = Kept(Encoding.UTF8.GetBytes(Folders.Pictures + "/"));
        SDL_ShowOpenFileDialog(&OnChosen, 0, window, pictures, 1, ownPictures, false);
    }

    /// <summary>Comes on any thread, at any time, or never.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnChosen(nint unused, byte** files, int filter)
    {
        var path = files == null ? null : *files == null ? "" : Marshal.PtrToStringUTF8((nint)(*files)) ?? "";
        MainThread.Post(() => GameWindow.TakePicture(path));
    }
}
