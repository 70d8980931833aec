#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// A small window that the player drags by its title, never off the screen. A link may stand beside its close button.
// The owner adds and removes it.
class DraggableUIBox : public engine::Drawable
{
public:
    DraggableUIBox(Ref<DraggableUIBoxContent>, std::string_view title, std::string_view topRightText = {},
        std::string_view topRightIcon = {}, Callback<void()> onTopRightClicked = {});
    void Init();
    void Layout(std::int32_t width, std::int32_t height);
    void SetTitle(std::string_view);
    void SetBoxPos(Vector2); // as far as the screen allows
    void FadeIn();
    void FadeOut(Callback<void()> done);
    void CloseUIBox(); // acts like the close button
    Callback<void()> OnCloseClicked;
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void AddLink(std::string_view text, std::string_view icon);
    void LinkEntered() { TintLink(Color::White); }
    void LinkLeft();
    void TintLink(const Color&);
    void LinkClicked() { onLinkClicked(); }
    void PlaceLink();
    void BeginDrag();
    void Drag(Vector2 pointer);
    void EndDrag(Vector2 pointer);
    void FadeTo(float alpha, Callback<void()> done);

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> fill; // behind the content
    Ref<engine::Drawable> moveIcon;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> dragRegion;
    Ref<engine::DrawableButton> closeButton;
    Ref<DraggableUIBoxContent> content;
    Ref<engine::Drawable> linkText; // or none
    Ref<engine::Drawable> linkIcon; // or none
    Ref<engine::Drawable> linkRegion; // none without text and icon, or when a click does nothing
    Callback<void()> onLinkClicked;
    Vector2 size;
    Vector2 grabbedAt;
    engine::SimpleTween fade;
};

}
