#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The free gift of an offer: its picture in a glowing box, with a word above it. Pointing at it tells the rest.
// Nothing in the game makes one yet.
class OfferBadge : public engine::Drawable
{
public:
    static constexpr float BoxSize = 56;

    OfferBadge();
    void Init(BuffDef& buff);
    void Init(ChestCardDef& card, std::string_view caption);
    void InitShinyCards(std::int32_t count); // sure to be in the chests

private:
    void Show(std::int32_t graphicID, std::string_view caption, std::string_view number);
    void Describe(ToolTipData& data);

    Ref<engine::Drawable> glow;
    Ref<engine::Drawable> box;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> number;
    Ref<engine::Drawable> caption;
    HoverTip tip;
    Ref<ChestCardDef> card; // the tooltip; or none
};

}
