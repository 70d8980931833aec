#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A boost of the party: a box of the top bar, or what an event gives one hero.
struct ConsoleBuff {
    Weak<ActiveBuffBox> Box;
    SpecialEventHandler* Event = nullptr;
    const HeroDef* Hero = nullptr; // with Event
    bool operator==(const ConsoleBuff&) const = default;
};

// Its card: the picture, dark as far as its time has passed, beside it the name, the effect and the time left.
class ConsoleBuffItem : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 540, FixedHeight = 180;

    ConsoleBuffItem();
    void Init(const ConsoleBuff& shown, OstvarsGameController& controller);
    void ShowTime(); // and the effect: both change while the card is shown

private:
    void Show(std::string_view newName, std::string_view newEffect, std::int32_t graphicID, std::int32_t rarity);
    void ShowEffect(std::string_view text);

    ConsoleBuff buff;
    const Ref<engine::Drawable> pictureGround, pictureFrame;
    const Ref<engine::UniformScaledGraphic> picture;
    const Ref<engine::Drawable> shade;
    const Ref<engine::Drawable> name, line, effect, timeTitle, time;
};

}
