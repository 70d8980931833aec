/*
 * Draws the front of a card from a face, a tinted frame, a jewel and a row of chevrons, and
 * supplies the colour tables for rarity and shininess. The constructor makes the parts that stay,
 * while Init can run again for another card and replaces the jewel and the set of attached
 * chevrons. The tables are indexed by enum value, so their order and length must follow the enums.
 */
#include "game/widgets/chest_card_bg.h"

#include "engine/ui/kit.h"
#include "game/defs/items/rarity.h"
#include "game/user/account/user_options.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using UIConstants::Rgb;

const Color& ChestCardBG::GetRarityColor(Rarity rarity)
{
    // Six entries, so the rarity must lie between 0 and 5. Being static, the table outlives the
    // returned reference.
    static constexpr Color colors[]{{0.8f, 0.8f, 0.8f, 1}, Color::White, {0, 0.624f, 0, 1}, {0.059f, 0.431f, 0.729f, 1},
        {0.624f, 0, 1, 1}, {1, 0.86f, 0, 1}};
    return colors[std::size_t(rarity)];
}

const Color& ChestCardBG::GetRarityBorderColor(Rarity rarity)
{
    static constexpr Color colors[]{
        Rgb(204, 204, 204), Rgb(204, 204, 204), Rgb(83, 225, 5), Rgb(42, 140, 250), Rgb(162, 0, 255), Rgb(255, 153, 0)};
    return colors[std::size_t(rarity)];
}

const Color& ChestCardBG::GetShininessColor(Shininess shininess)
{
    static constexpr Color colors[]{Rgb(123, 77, 54), Rgb(165, 176, 195), Rgb(253, 186, 55)};
    return colors[std::size_t(shininess)];
}

ChestCardBG::ChestCardBG() : front(AddGraphic(*this, "CardFront")), border(AddGraphic(*this, "CardFront_Border"))
{
    SetMouseChildren(false);
    for (Ref<Drawable>& chevron : chevrons)
        chevron = New<Drawable>("CardChevron");
    // The frame may get its size only when its graphic has loaded, so the mouse area is set now
    // and once more then.
    border->OnGraphicLoaded.Add(Bind<&ChestCardBG::FrameLoaded>(this));
    FrameLoaded();
}

void ChestCardBG::FrameLoaded()
{
    SetAdditionalMouseRect(Rect{0, 0, border->Width(), border->Height()});
}

void ChestCardBG::Init(Rarity rarity, Shininess shininess, bool isFeat)
{
    const Color& color = GetRarityBorderColor(rarity);
    border->SetSequence(0);
    border->SetTint(color);
    front->SetSequence(isFeat ? 4 : int(shininess));

    // The graphic depends on the card, so the jewel is made anew. For feats the shininess does not
    // matter.
    removeChild(jewel);
    jewel = AddGraphic(*this,
        isFeat                              ? "CardRarityGem_Feat"
            : shininess == Shininess::Gold  ? "CardRarityGem_Gold"
            : shininess == Shininess::Shiny ? "CardRarityGem_Silver"
                                            : "CardRarityGem_Bronze");
    // Rarities 0 and 1 share sequence 0; rarity 5 uses sequence 4.
    jewel->SetSequence(std::max(0, int(rarity) - 1));
    jewel->SetStopAtEnd(true);
    if (UserOptions::Instance().DisableFlashingEffects)
        jewel->gotoAndStop(0);
    else
        jewel->gotoAndPlay(0);

    // Shows as many chevrons as the rarity's number: rarity 3 puts them at x 15, 25 and 35, rarity
    // 0 shows none. Each is detached first, so a lower rarity drops those of the previous card.
    for (int i = 0; i < int(chevrons.size()); ++i) {
        Drawable& chevron = *chevrons[std::size_t(i)];
        removeChild(&chevron);
        if (i >= int(rarity))
            continue;
        chevron.SetTint(color * 0.6f);
        chevron.SetPosition({float(10 * i + 15), chevron.Height() / 2 + 1});
        addChild(&chevron);
    }
}

}
