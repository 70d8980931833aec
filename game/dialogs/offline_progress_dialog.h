#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class OfflineProgressDialog : public engine::Dialog
{
public:
    void Show(OfflineProgressHandlerV2&);
    void SetBarPercent(float);
    void SetTitleText(std::string_view);
    void SetProgressText(std::string_view);
    void ShowSkipIn(float seconds, Callback<void()> onSkip);
    void SkipKeypress(); // each frame while the key is down
};

}
