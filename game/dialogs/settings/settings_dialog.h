#pragma once

#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

class SettingsCategoryButton;
class SettingsPanel;

// The player's options, a page for each category. Closing it saves the account.
class SettingsDialog : public FramedDialog
{
public:
    explicit SettingsDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller); // that party's tutorial waits meanwhile; or none
    void Hide(bool instant = false) override;

private:
    struct Category {
        Ref<SettingsCategoryButton> button;
        Ref<SettingsPanel> page;
    };

    void AddCategory(std::string_view title, Ref<SettingsPanel> page);
    void Choose(std::size_t index);

    Ref<engine::Drawable> leftPane;
    Ref<engine::Drawable> rightPane;
    std::vector<Category> categories;
    Weak<TutorialController> pausedTutorial;
};

}
