#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace game
{

class LanguageSettingsPanel;

// For testers, who may have no languages among their settings.
class SelectLanguageDialog : public engine::Dialog
{
public:
    explicit SelectLanguageDialog(engine::Drawable* parentClip);
    void Show();

private:
    void Close() { Hide(); }

    const Ref<LanguageSettingsPanel> languages;
};

}
