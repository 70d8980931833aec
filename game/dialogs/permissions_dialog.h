#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/tutorial/forward.h"

namespace game
{

// Explains a permission before the system asks for it. The tutorial steps aside meanwhile.
// Nothing in the game makes one yet.
class PermissionsDialog : public engine::Dialog
{
public:
    explicit PermissionsDialog(engine::Drawable* parentClip);
    void Show(
        OstvarsGameController* controller, std::string_view textKey, Callback<void(PermissionsDialogResult)> answered);
    void Hide(bool instant = false) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

protected:
    struct Look {
        std::string title;
        std::string refusal;
        std::string note;
        std::int32_t margin; // beside it on large screens
    };
    PermissionsDialog(engine::Drawable* parentClip, const Look& look);

private:
    void Layout();
    void Answer(PermissionsDialogResult result);

    std::int32_t margin;
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> note;
    Ref<engine::DrawableButton> allow;
    Ref<engine::DrawableButton> refuse;
    Weak<TutorialController> paused; // or none
    Callback<void(PermissionsDialogResult)> onAnswer;
};

}
