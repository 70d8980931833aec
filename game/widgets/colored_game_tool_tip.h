#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_look.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class ColoredToolTip;

// A tooltip beside what it tells of: a frame in the colour of the item's rarity with the data's texts, or a loot card.
// Most use the shared one, GameDialogs::InitShowColoredToolTip; an own one is for tooltips that stay beside others.
class ColoredGameToolTip : public engine::Drawable
{
public:
    ColoredGameToolTip();
    void Init(ToolTipData& data, const ToolTipLook& look = {});
    // The source is a rectangle on the screen. It is moved as far as the screen's edges demand.
    ColoredGameToolTip& Show(engine::Drawable& layer, const Rect& of, ToolTipPosition side, std::int32_t distance,
        ToolTipAlignment alignedTo = ToolTipAlignment::Center);
    void MoveSource(Vector2 by); // the tooltip goes with it
    void Hide();
    bool Active() const { return active; }
    void SetActive(bool to) { active = to; }

    // After Init
    void SetOnClick(Callback<void()>); // for news: a click hides it and leads there. Before Show
    void SetBackground(std::string_view graphic);
    void SetArrow(bool shown, std::string_view graphic);
    void SetGarnishes(bool left, bool right); // in the upper corners
    float BackgroundWidth() const;
    float BackgroundHeight() const;

private:
    struct Fonts;

    void ShowCard(const ToolTipData& data);
    void ShowTexts(ToolTipData& data, const ToolTipLook& look);
    void ShowConsoleFrame(const ToolTipLook& look);
    void Layout();
    void PlaceArrow(Vector2 moved);
    void Clicked();

    Ref<Drawable> background;
    Ref<Drawable> leftGarnish;
    Ref<Drawable> rightGarnish;
    Ref<Drawable> arrow;
    Ref<ColoredToolTip> contents;
    Ref<ChestCard> card;
    Ref<Drawable> consoleBorder;
    Ref<Drawable> consoleBackground;
    Ref<engine::ConsoleButton> consoleButton;
    Callback<void()> onClose;
    Vector2 textPadding;
    Rect source;
    ToolTipPosition position{};
    ToolTipAlignment alignment{};
    float padding = 0;
    bool active = false;
    bool isCard = false;
};

}
