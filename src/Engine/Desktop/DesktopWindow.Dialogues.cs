using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using SDL;
using static SDL.SDL3;

namespace Engine;

// Contains the system's file dialog.
public sealed unsafe partial class DesktopWindow
{
    /// <summary>The filter for image files. It is never freed, because the system reads it for as long as a dialog is open.</summary>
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

    /// <summary>Opens a dialog to choose an image. It starts in the folder of the player's screenshots, if there is one.</summary>
    void ChooseImage()
    {
        if (ownPictures == null && Directory.Exists(Folders.Pictures)) ownPictures = Kept(Encoding.UTF8.GetBytes(Folders.Pictures + "/"));
        SDL_ShowOpenFileDialog(&OnChosen, 0, window, pictures, 1, ownPictures, false);
    }

    /// <summary>Called when the dialog closes, on any thread. Some systems never call it.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnChosen(nint unused, byte** files, int filter)
    {
        var path = files == null ? null : *files == null ? "" : Marshal.PtrToStringUTF8((nint)(*files)) ?? "";
        MainThread.Post(() => GameWindow.FinishImageDialogue(path));
    }
}
