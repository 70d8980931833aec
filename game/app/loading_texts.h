#pragma once

#include "game/app/game_settings.h"

#include <string_view>

namespace game
{

// Texts of the loading screen until the definitions bring all texts. "$prog" stands for the downloaded bytes.
struct LoadingTexts {
    std::string_view SelectingServer;
    std::string_view Loading;
    std::string_view LoadingDefinitions;
    std::string_view VerifyingDefinitions;
    std::string_view NoGamepadDetected;
    std::string_view Recheck;
    std::string_view DisableGamepad;

    static const LoadingTexts& In(GameLanguage);
};

}
