#pragma once

#include "engine/display/drop_shadow_text.h"
#include "engine/display/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The frame of large dialogs: a panel with a title plate on its upper edge, ornaments, and a button that closes it.
// Call Layout at each change of size; contents go beside it, placed by its measures. On consoles it is plainer.
class GenericDialogBackground : public engine::Drawable
{
public:
    enum class Lamp : bool { None, OnTitle };
    enum class CloseCross : bool { None, InCorner };
    // The callback must hide the dialog.
    GenericDialogBackground(std::string_view title, std::int32_t width, std::int32_t height, Callback<void()> onClosed,
        Lamp lamp = Lamp::None, CloseCross cross = CloseCross::InCorner);
    void Layout(std::int32_t width, std::int32_t height);
    Callback<void()> OnCloseClicked;

    // The plate's size follows at the next layout.
    void SetTitle(std::string_view to);
    // On consoles, from the next layout on: where the middle of the title stands, as a share of the width.
    void SetConsoleTitleMiddle(float share) { consoleTitleMiddle = share; }
    void AddExtraTitlebarWidth(std::int32_t width) { extraWidth = width; }
    void SetTitlebarLeftFlair(std::string_view graphic);
    void SetTitlebarRightFlair(std::string_view graphic);
    void EnableGradient(); // a red shine, from the next layout on
    void RemoveGradient();

    float BottomOfTitleBar() const; // where contents begin, on consoles too
    float TitleBoxHeight() const;
    float BackgroundWidth() const;
    float BackgroundHeight() const;
    float ContentWidth() const; // inside the border
    float ContentHeight() const;
    float BorderSize() const;
    float BorderShadowSize() const;
    float CloseButtonLeft() const;
    float CloseButtonBottom() const;
    float TopOfMainBG() const;

    engine::Drawable& ContentHolder() const { return *contentHolder; }
    engine::DrawableButton& CloseButton() const { return *closeButton; }
    engine::DropShadowText& TitleText() const { return *titleText; }
    engine::Drawable& TitleBox() const { return *titleBox; }
    FlairContainer& BorderFlair() const { return *borderFlair; }
    FlairContainer& ChainFlair() const { return *chainFlair; }

private:
    void CloseClicked() { OnCloseClicked(); }
    void BecomeConsoleFrame();
    void PlaceTitle(float width);
    void PlaceConsoleTitle(float width);
    void PlaceOrnaments();

    Ref<FlairContainer> chainFlair;
    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> gradient;
    Ref<engine::Drawable> contentHolder;
    Ref<FlairContainer> borderFlair;
    Ref<engine::Drawable> titleBox;
    Ref<engine::UniformScaledGraphic> titleLeftFlair;
    Ref<engine::UniformScaledGraphic> titleRightFlair;
    Ref<engine::DropShadowText> titleText;
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::Drawable> lampHead;
    Ref<engine::Drawable> lampTail;
    Ref<engine::Drawable> consoleTitle; // only on consoles
    Ref<engine::Drawable> consoleBackground;
    std::int32_t extraWidth = 0;
    float consoleTitleMiddle = 0.5f;
};

}
