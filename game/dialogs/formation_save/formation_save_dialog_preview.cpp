/*
 * Draws a saved formation as a small battlefield. Init throws away the old picture, works out a
 * shift that centres the slots of the current adventure's formation, and puts a marker on each of
 * them. Where the list has a hero id, ShowHero adds that hero's graphic on top. Nothing of the
 * arguments is kept, so a change of ids or adventure shows only after another Init.
 */
#include "game/dialogs/formation_save/formation_save_dialog_preview.h"

#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

constexpr float spread = 1.7f, heroScale = 0.35f; // of the battlefield's

}

FormationSaveDialogPreview::FormationSaveDialogPreview()
{
    SetContainerSortMode(SortMode::Z);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void FormationSaveDialogPreview::Init(
    OstvarsGameController& controller, std::span<const std::int32_t> heroIDs, Vector2 box)
{
    RemoveAllChildren();
    const GameRules* const rules = controller.CurrentRules();
    if (!rules)
        return;
    const FormationDef& formation = *rules->Formation;
    Vector2 far;
    for (const Ref<FormationSlotDef>& slot : formation.Slots)
        far = {std::max(far.x, slot->Location.x * spread), std::max(far.y, slot->Location.y * spread + 5)};
    // Centres by the farthest slot and cuts to whole units. With a box 400 wide and the farthest
    // slot at x 200, far.x is 340 and the shift 30, so that slot lands at 370.
    const Vector2 shift{std::trunc((box.x - far.x) / 2), std::trunc((box.y - far.y) / 2)};
    const std::vector<FormationSlot*>& slots = controller.GetFormation().Slots();
    for (std::size_t i = 0; i < formation.Slots.size(); ++i) {
        const Vector2 place = formation.Slots[i]->Location * spread + shift + Vector2{0, 5};
        const Hero* const there = i < slots.size() ? slots[i]->GetHero() : nullptr;
        const bool isEscort = there && there->IsEscort();
        const Ref<engine::Drawable> marker
            = engine::AddGraphic(*this, isEscort ? "AdventureIncompleteX" : "HeroCircleHover", place);
        marker->SetScaleX(isEscort ? 0.5f : heroScale);
        marker->SetScaleY(isEscort ? 0.4f : heroScale);
        // Ids of zero or less, and slots past the end of the list, keep a bare marker.
        if (i < heroIDs.size() && heroIDs[i] > 0)
            ShowHero(controller, heroIDs[i], i, place);
    }
}

void FormationSaveDialogPreview::ShowHero(
    OstvarsGameController& controller, std::int32_t heroID, std::size_t slot, Vector2 place)
{
    const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(heroID);
    if (!hero)
        return;
    const auto picture = New<engine::Drawable>(hero->GraphicID());
    picture->SetPosition(place);
    picture->SetScale(heroScale);
    // The container sorts by Z, so heroes overlap by their row and not by the order of the slots.
    picture->SetZ(place.y);
    const std::vector<FormationSlot*>& slots = controller.GetFormation().Slots();
    // The size check must stay first: the controller's formation may have fewer slots than the
    // definition. Such a hero is shown grey.
    if (slot >= slots.size() || !controller.GameInstance().HeroHandler().SlotCanPutHero(*slots[slot], hero)) {
        picture->SetGreyscale(true);
        picture->SetAlpha(0.9f);
    }
    addChild(picture);
}

}
