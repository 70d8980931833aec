#pragma once

#include "base/forward.h"

namespace platform
{

// Information about the machine and its user, and services of the desktop.
class System
{
public:
    static int MemoryMB();
    static bool IsMobile();
    static bool HasDesktop(); // a display, a clipboard and a browser exist

    // The user's language by the game's numbers: 1 English, 2 German, 3 Russian, 4 French, 5 Portuguese, 6 Spanish, 7
    // simplified Chinese. 1 for all others.
    static int LanguageId();
    static int LanguageIdOf(std::string_view locale); // "de_AT.UTF-8"

    // A random id of this installation, never empty. It gives access to the player's account, so treat it as a secret.
    static const std::string& DeviceId();

    static std::string Clipboard();
    static void SetClipboard(std::string_view text);

    // Opens http and https addresses in the browser. Does nothing off screen.
    static void OpenUrl(std::string_view address);
    static void OpenFile(const std::string& path); // with the desktop's program for it
    static const std::string& LastOpenedUrl(); // or file; for tests and journeys
};

}
