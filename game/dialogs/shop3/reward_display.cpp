/*
 * Shows one season reward as a chest card, as a familiar on a pedestal or as a hero skin, and
 * stays empty when it finds nothing to show. Init first hides the children and then turns on those
 * the reward needs, so nothing of an earlier reward stays. Layout places the parts whether they
 * are shown or not, so it doesn't depend on the kind of reward.
 */
#include "game/dialogs/shop3/reward_display.h"

#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float nameWidth = 190; // unscaled

Ref<engine::Drawable> AddFigure(engine::Drawable& to)
{
    const auto figure = New<engine::Drawable>();
    figure->UseRealTime = true;
    to.addChild(figure);
    return figure;
}

}

RewardDisplay::RewardDisplay()
    : card(New<ChestCard>()),
      hero(AddFigure(*this)),
      pedestal(AddFigure(*this)),
      familiar(AddFigure(*this)),
      nameText(engine::AddLabel(
          *this, "", "Verdana14", {.width = nameWidth, .align = "center", .color = UIConstants::LighterGrey}))
{
    addChild(card);
    Init(nullptr);
}

void RewardDisplay::Init(const SeasonRewardDef* reward)
{
    for (engine::Drawable* const part : GetAllChildren())
        part->SetVisible(false);
    if (!reward)
        return;
    // A card wins over the type: a reward that has one shows no figure and no name.
    if (ChestCardDef* const def = reward->GetChestCardDef()) {
        card->Init(Game::Instance().ActiveValdrunsInstance()->Controller(), *def, true);
        card->ShowEquippedHero();
        card->SetVisible(true);
        return;
    }
    // front() needs a filled list; without effects an empty Json takes its place, and the
    // reference keeps that temporary alive.
    const Json& effect = reward->Effects.empty() ? Json() : reward->Effects.front();
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (reward->Type == SeasonRewardType::Familiar) {
        // An unknown familiar shows no pedestal either.
        if (const FamiliarDef* const def = definitions.GetFamiliarDefByID(SafeRead::Int(effect, "familiar_id"_sym))) {
            pedestal->LoadFromGraphicID(UIConstants::FamiliarPedestalGraphicID);
            pedestal->SetVisible(true);
            ShowFigure(*familiar, def->XLGraphicID(), def->Name);
        }
    } else if (reward->Type == SeasonRewardType::ValdrunSkin) {
        const HeroSkinDef* const skin = definitions.GetHeroSkinDefByID(SafeRead::Int(effect, "skin_id"_sym));
        // A skin whose hero isn't defined stays hidden too.
        if (skin && definitions.GetHeroDefByID(skin->HeroID))
            ShowFigure(*hero, skin->LargeGraphicID(), skin->Name);
    }
}

void RewardDisplay::ShowFigure(engine::Drawable& figure, std::int32_t graphicID, std::string_view name)
{
    figure.LoadFromGraphicID(graphicID);
    figure.SetVisible(true);
    engine::ChangeText(*nameText, name);
    nameText->SetVisible(true);
}

void RewardDisplay::Layout(float height, float scale)
{
    nameText->SetScale(scale);
    // The label is centred by hand: at scale 1 it runs from -95 to 95.
    nameText->SetPosition({-nameWidth * scale / 2, 0});
    card->SetCardScale(scale);
    card->Layout();
    // Half its height down, the card's upper edge meets that of this display.
    card->SetPosition({0, float(card->CardHeight()) / 2});
    hero->SetScale(1.3f * scale);
    hero->SetPosition({0, height - 13 * scale});
    pedestal->SetScale(0.45f * scale);
    pedestal->SetPosition({0, height - 12 * scale});
    familiar->SetScale(1.8f * scale);
    // Measured from the pedestal, which must be placed first: at height 400 and scale 1 that is at
    // 388 and the familiar at 297.
    familiar->SetPosition({0, pedestal->Y() - 91 * scale});
}

}
