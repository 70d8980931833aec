#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

class SettingsCategoryButton;
class SettingsPanel;

// The player's options, a page for each category. Closing it saves the account.
class SettingsDialog : public engine::Dialog
{
public:
    explicit SettingsDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller); // whose tutorial waits meanwhile; or none
    void Hide(bool instant = false) override;

private:
    struct Category {
        Ref<SettingsCategoryButton> button;
        Ref<SettingsPanel> page;
    };

    void AddCategory(std::string_view title, Ref<SettingsPanel> page);
    void Choose(std::size_t index);
    void Close() { Hide(); }

    const Ref<GenericDialogBackground> background;
    Ref<engine::Drawable> leftPane;
    Ref<engine::Drawable> rightPane;
    std::vector<Category> categories;
    Weak<TutorialController> pausedTutorial;
};

}
