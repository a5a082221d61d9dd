using SDL;
using static SDL.SDL3;

namespace Engine;

public sealed unsafe partial class DesktopWindow
{
    /// <summary>Takes in what happened since the last frame.</summary>
    public void ReadEvents()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e)) Handle(e);
    }

    private void Handle(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT: App.Quit(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED: ReadSize(); break;
        }
    }
}
