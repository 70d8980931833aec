#pragma once

#include "base/forward.h"

namespace platform
{

// Facts and services of the machine and its user.
class System
{
public:
    static int MemoryMB();
    static bool IsMobile();
    static bool HasDesktop(); // a screen that somebody may look at, with a clipboard and a browser

    // The user's language as the game numbers them: 1 English, 2 German, 3 Russian, 4 French, 5 Portuguese, 6 Spanish,
    // 7 Chinese. 1 for all others, Chinese in traditional characters among them.
    static int LanguageId();
    static int LanguageIdOf(std::string_view locale); // "de_AT.UTF-8"

    // Names this installation: random, the same in every run, never empty. It opens the player's account, so it is a
    // secret.
    static const std::string& DeviceId();

    static std::string Clipboard();
    static void SetClipboard(std::string_view text);

    // In the user's browser; http and https only. Off screen nothing opens.
    static void OpenUrl(std::string_view address);
    static const std::string& LastOpenedUrl(); // for tests and journeys
};

}
