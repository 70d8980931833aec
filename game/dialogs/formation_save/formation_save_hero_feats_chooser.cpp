/*
 * Builds the card of one hero: portrait and name on top, below them a button for each feat slot
 * the hero has. A click opens the feat dialog, whose answer comes back through Choose, which
 * writes it into the shared choices and redraws that row. The card holds no feats of its own;
 * FeatIn looks them up in the choices each time, so these must outlive the card.
 */
#include "game/dialogs/formation_save/formation_save_hero_feats_chooser.h"

#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float head = 38, gap = 3, rim = 3;

}

FormationSaveHeroFeatsChooser::FormationSaveHeroFeatsChooser(
    HeroDef& hero, FormationSaveEditData& choices, Vector2 size)
    : hero(hero),
      choices(choices)
{
    IsGamepadTraversible = true;
    engine::AddPanel(*this, "BGThin", {0, 0, 34, 34});
    const Hero* const owned = UserData::Instance().HeroHandler().GetHeroByID(hero.ID);
    // A hero the player owns may have another portrait than the definition; the definition serves
    // for the rest.
    engine::AddIcon(*this, "", {28, 28}, {3, 3})
        ->SetGraphicByID(owned ? owned->PortraitGraphic() : hero.PortraitGraphic);
    engine::AddLabel(*this, hero.Name(), "Zhavarr16", {.at = {40, 8}, .width = size.x - 40});

    const std::int32_t count = UserData::Instance().FeatHandler().GetHeroFeatSlotCount(hero.ID);
    const std::int32_t rows = std::max(count, LeastRows);
    // The gap is part of each row's share. With a card 150.7 high and four rows, floor(112.7 / 4)
    // - 3 gives buttons 25 high, one every 28.
    const float height = std::floor((size.y - head) / float(rows)) - gap;
    for (std::int32_t row = 0; row < rows; ++row) {
        const float y = head + float(row) * (height + gap);
        // Fills up to LeastRows with faint panels: two slots give two buttons and two panels, five
        // slots give five lower buttons. The panels come last and are not in `slots`, so an index
        // there is also the row and the place in the hero's feat list.
        if (row >= count) {
            engine::AddPanel(*this, "ContainerBox1", {0, y, size.x, height})->SetAlpha(0.4f);
            continue;
        }
        const Ref<engine::DrawableButton> slot
            = engine::AddButton(*this, "Button_TinyDarkGray", " ", {size.x, height}, {0, y});
        slot->SetMinimumClickRegionSize(std::int32_t(height));
        slot->OnClick = Bind(this, [this, row] { Clicked(std::size_t(row)); });
        const auto side = float(slot->FaceHeight());
        slots.push_back({slot, engine::AddPanel(*slot, "UI_EquipmentBox", {0, 0, side, side}),
            engine::AddIcon(*slot, "", {side - 2 * rim, side - 2 * rim}, {rim, rim})});
        // The frame and icon lie on the button and would otherwise take its clicks.
        for (engine::Drawable* const part :
            std::initializer_list<engine::Drawable*>{slots.back().Frame, slots.back().Icon}) {
            part->SetMouseEnabled(false);
            part->SetMouseChildren(false);
        }
        // Only after the push_back, as ShowSlot reads the entry from `slots`.
        ShowSlot(std::size_t(row));
    }
}

std::int32_t FormationSaveHeroFeatsChooser::FeatIn(std::size_t slot) const
{
    // Looks without adding an entry; a hero with no list, or one too short, has -1 here.
    const std::vector<std::int32_t>* const feats = choices.Feats.Find(hero.ID);
    return feats && slot < feats->size() ? (*feats)[slot] : -1;
}

void FormationSaveHeroFeatsChooser::ShowSlot(std::size_t slot)
{
    const HeroFeatDef* const feat = OstvarsGameDataSet::Instance().GetHeroFeatDefByID(FeatIn(slot));
    const Slot& shown = slots[slot];
    shown.Button->SetButtonText(feat ? feat->Name : " ", "Zhavarr11");
    shown.Frame->gotoAndStop(feat ? feat->Rarity : 0);
    shown.Icon->SetVisible(feat);
    if (feat)
        shown.Icon->SetGraphicByID(feat->GraphicID);
}

void FormationSaveHeroFeatsChooser::Clicked(std::size_t slot)
{
    const std::vector<std::int32_t> used = choices.Feats.Get(hero.ID);
    // The dialog gets the hero's feats and the one now in this slot. Its answer arrives later, and
    // null empties the slot.
    GameDialogs::Instance().ShowFormationSaveChooseFeatDialog(hero.ID, used,
        Bind(this, [this, slot](HeroFeatDef* feat) { Choose(slot, feat); }),
        OstvarsGameDataSet::Instance().GetHeroFeatDefByID(FeatIn(slot)));
}

void FormationSaveHeroFeatsChooser::ClearSelected()
{
    // The edit dialog calls this on all cards at once; only the one whose button is selected finds
    // a match, the others do nothing.
    const engine::IGamepadElement* const selected = engine::GamepadManager::Instance().SelectedElement();
    for (std::size_t slot = 0; slot < slots.size(); ++slot)
        if (slots[slot].Button == selected)
            Choose(slot, nullptr);
}

void FormationSaveHeroFeatsChooser::Choose(std::size_t slot, HeroFeatDef* feat)
{
    // Returning here also keeps an unchanged slot from adding an entry for the hero.
    if (feat == OstvarsGameDataSet::Instance().GetHeroFeatDefByID(FeatIn(slot)))
        return;
    std::vector<std::int32_t>& feats = choices.Feats[hero.ID];
    // Slots skipped over are filled with -1: choosing for slot 2 when the list is {41} makes it
    // {41, -1, -1} first. Emptying a slot writes -1 and never shortens the list, so the later
    // slots keep their places.
    if (feats.size() <= slot)
        feats.resize(slot + 1, -1);
    feats[slot] = feat ? feat->ID : -1;
    ShowSlot(slot);
}

}
