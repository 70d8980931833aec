#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/names.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/lists/page_dots.h"
#include "engine/ui/scroll/scroll_entry.h"
#include "engine/ui/widgets/hover_keys.h"

namespace engine
{

class DrawableButton;

// An entry of a CarouselScroll, without its data.
struct CarouselScrollCell : ScrollEntry {
    CarouselScrollCell(Vector2 size, bool newPage) : ScrollEntry(size.x, size.y), BaseSize(size), NewPage(newPage) { }
    const Vector2 BaseSize; // unscaled
    const bool NewPage; // begins a new page
    Vector2 Position; // on its page
    Vector2 IndexPosition; // the same in cells of its size

    Drawable* Clip() const { return clip; }
    virtual bool HasData() const = 0;
    virtual void TellIndexPosition() = 0;
    virtual void Pause() = 0;
};

// The pages of a CarouselScroll. On more than one page, beads between two arrows stand left of them.
class CarouselScrollBase : public Drawable, public IGamepadElementOwner
{
public:
    base::Object& AsObject() override { return *this; }

    void Init(); // follows wheel and pointer until Clear()
    void Clear();
    void Layout(float width, float height, Vector2 padding, float scale);
    std::int32_t GetPage() const { return pageIndex; }
    std::int32_t PageCount() const { return std::int32_t(pages.size()); }
    std::int32_t PageOf(const CarouselScrollCell& cell) const; // -1 before the layout
    void GoTo(std::int32_t page); // at once; before the layout, too
    void ScrollTo(std::int32_t page);
    void Scroll(std::int32_t change) { ScrollTo(pageIndex + change); }
    Callback<void(std::int32_t)> OnPageChanged;
    bool FlickEnabled = true;
    static constexpr std::int32_t BasePadding = 8; // to be scaled, for Layout

    GamepadElements GetAllGamepadElements() const override;
    IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override;

protected:
    explicit CarouselScrollBase(std::int32_t maskLayer);

    std::vector<Ref<CarouselScrollCell>> items;
    std::vector<Ref<CarouselScrollCell>> fillers;

private:
    using Page = std::vector<CarouselScrollCell*>;

    void Divide(Vector2 room, Vector2 padding, float scale);
    void LayoutBeads(const Rect& page, float height, float scale);
    void ShowPage();
    void ClearPage(std::int32_t page);
    void Slide(float part);
    void SlideEnded();
    void SlideFinished();

    void WheelTurned();
    void Turn(std::int32_t change);
    void PointerPressed();
    void PointerReleased();
    bool KeyPressed(platform::KeyCode key);
    void UpClicked() { Scroll(-1); }
    void DownClicked() { Scroll(1); }

    Ref<Drawable> mask;
    Ref<Drawable> shown; // the page
    Ref<Drawable> leaving; // the last one while pages turn
    Ref<Drawable> column; // the parent of beads, up and down
    Ref<Beads> beads;
    Ref<DrawableButton> up;
    Ref<DrawableButton> down;
    std::vector<Page> pages;
    std::int32_t pageIndex = 0;
    std::int32_t leftPage = 0; // while pages turn
    float restingY = 0; // of the page
    float way = 0; // of the turn that runs; upwards it is negative
    SimpleTween slideTween;
    SimpleTimer untilSeen; // a page that a held stick has turned to
    bool slides = false;
    bool follows = false;
    std::optional<float> pressedAt; // the height
    HoverKeys keys;
};

}
