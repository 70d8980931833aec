#include "game/hud/bottombar/formation_preview.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float spread = 1.7f, heroScale = 0.35f; // of the battlefield's

}

FormationPreview::FormationPreview(OstvarsGameController* controller)
    : controller(controller),
      background(engine::AddPanel(*this, "BGStandard", {0, 0, Width, Height})),
      places(New<engine::Drawable>()),
      previewText(engine::AddLabel(*this, "", "Zhavarr16", {.at = {0, 8}, .width = Width, .align = "center"})),
      noSaveText(engine::AddLabel(*this, game::Text("no_save_data_found_text"_sym, "No Save Data Found"), "Zhavarr18",
          {.at = {0, Height / 2}, .width = Width, .align = "center"})),
      familiarText(engine::AddLabel(*this, "", "Verdana14", {.width = Width, .align = "center"}))
{
    places->SetContainerSortMode(SortMode::Z);
    addChildAt(places, 1);
    engine::AddGraphic(*this, "BorderFlair_2", {-9, 5});
    engine::AddGraphic(*this, "BorderFlair_2", {Width + 9, 5})->SetScaleX(-1);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void FormationPreview::Init(std::int32_t favourite)
{
    places->RemoveAllChildren();
    const UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    const FormationSaveV2Def* const save = saves.GetFavoriteFormation(favourite);
    engine::ChangeText(
        *previewText, save ? save->Name : game::Text("unassigned_formation_text"_sym, "Unassigned Formation"));
    const GameRules* const rules = controller->CurrentRules();
    const bool isFilled = save && !save->Formation.empty();
    noSaveText->SetVisible(!isFilled);
    familiarText->SetVisible(false);
    if (isFilled && rules) {
        ShowPlaces(*rules->Formation, save->Formation);
        ShowFamiliarCount(save->GetFamiliarCount());
    }
}

void FormationPreview::ShowPlaces(const FormationDef& formation, std::span<const std::int32_t> heroes)
{
    Vector2 far;
    for (const Ref<FormationSlotDef>& slot : formation.Slots)
        far = {std::max(far.x, slot->Location.x * spread), std::max(far.y, slot->Location.y * spread + 5)};
    const Vector2 shift{std::trunc((Width - far.x) / 2), std::trunc((Height - far.y) / 2)}; // above the familiars
    const std::vector<FormationSlot*>& slots = controller->GetFormation().Slots();
    for (std::size_t i = 0; i < formation.Slots.size(); ++i) {
        const Vector2 place = formation.Slots[i]->Location * spread + shift + Vector2{0, 5};
        const Hero* const there = i < slots.size() ? slots[i]->GetHero() : nullptr;
        const bool isEscort = there && there->IsEscort();
        const Ref<engine::Drawable> marker
            = engine::AddGraphic(*places, isEscort ? "AdventureIncompleteX" : "HeroCircleHover", place);
        marker->SetScaleX(isEscort ? 0.5f : heroScale);
        marker->SetScaleY(isEscort ? 0.4f : heroScale);
        if (i < heroes.size() && heroes[i] > 0)
            ShowHero(heroes[i], i, place);
    }
}

void FormationPreview::ShowHero(std::int32_t heroID, std::size_t slot, Vector2 place)
{
    const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(heroID);
    if (!hero)
        return;
    const auto picture = New<engine::Drawable>(hero->GraphicID());
    picture->SetPosition(place);
    picture->SetScale(heroScale);
    picture->SetZ(place.y);
    const std::vector<FormationSlot*>& slots = controller->GetFormation().Slots();
    if (slot >= slots.size() || !controller->GameInstance().HeroHandler().SlotCanPutHero(*slots[slot], hero)) {
        picture->SetGreyscale(true);
        picture->SetAlpha(0.9f);
    }
    places->addChild(picture);
}

void FormationPreview::ShowFamiliarCount(std::int32_t count)
{
    const std::int32_t owned = UserData::Instance().FamiliarHandler().FamiliarsByID().Count();
    if (owned == 0)
        return;
    familiarText->SetVisible(true);
    engine::ChangeText(*familiarText,
        base::Concat(count, " / ", owned, " ",
            game::Text("FORMATIONSAVEDIALOGPREVIEW_FAMILIARS_ASSIGNED_TEXT"_sym, "Familiars Assigned")));
    familiarText->SetY(Height - 15 - familiarText->TextHeight());
}

}
