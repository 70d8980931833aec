#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class DropShadowText;
}

namespace game
{

class GenericDialogBackground : public engine::Drawable
{
public:
    // The callback must hide the dialog.
    GenericDialogBackground(std::string_view title, std::int32_t width, std::int32_t height, Callback<void()> onClosed,
        bool useDragonFlair = false, bool hasClose = true);
    void Layout(std::int32_t width, std::int32_t height);
    void SetTitle(std::string_view);
    Callback<void()> OnCloseClicked;
    void AddExtraTitlebarWidth(std::int32_t);
    void SetTitlebarLeftFlair(std::string_view graphic);
    void SetTitlebarRightFlair(std::string_view graphic);
    void EnableGradient();
    void RemoveGradient(); // before Layout
    float BottomOfTitleBar() const; // where content begins, on consoles too
    float TitleBoxHeight() const;
    float BackgroundWidth() const;
    float BackgroundHeight() const;
    float ContentWidth() const;
    float ContentHeight() const;
    float BorderSize() const;
    float BorderShadowSize() const;
    float CloseButtonLeft() const;
    float CloseButtonBottom() const;
    float TopOfMainBG() const;
    engine::Drawable& ContentHolder() const; // inside the border
    engine::DrawableButton& CloseButton();
    engine::DropShadowText& TitleText();
    engine::Drawable& TitleBox() const;
    FlairContainer& BorderFlair();
    FlairContainer& ChainFlair();
};

}
