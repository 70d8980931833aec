/*
 * Shows all familiars and, below them, the places where they can work, both as sections of cards.
 * Show() subscribes to the account's events and fills the sections; while the panel is shown,
 * Update() fills them again whenever isOutdated is set. Two overloads of EntryOf() turn a familiar
 * or a place into the contents of a card, callbacks included. Pressing a familiar buys it or
 * changes its assignment, while pressing a place opens ConsoleFamiliarSelector for it. Until
 * familiars are discovered, a hint stands in for the sections.
 */
#include "game/console/panels/familiars/console_modal_familiar_panel.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/forward.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_sections.h"
#include "game/console/panels/familiars/console_familiar_section.h"
#include "game/console/panels/familiars/console_familiar_selector.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/familiars/familiar.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"
#include "game/visuals/familiars/familiar_task.h"

namespace game
{

namespace
{

// The slot number that is listed first among its kind and isn't looked up as a hero's seat.
constexpr std::int32_t playersAttack = 99;

}

ConsoleModalFamiliarPanel::ConsoleModalFamiliarPanel(ConsoleModalMenuDialog& menu)
    : ConsoleModalPanel(menu),
      sections(New<ConsoleSections>()),
      familiars(New<ConsoleFamiliarSection>(game::Text("FAMILIARS_TEXT"_sym, "Familiars"))),
      places(New<ConsoleFamiliarSection>(game::Text("SLOTS_TEXT"_sym, "Slots"))),
      hint(engine::AddLabel(*this,
          game::Text("CONSOLEMODALFAMILIARPANEL_UNLOCK_FAMILIARS_TEXT"_sym,
              "Unlock Familiars by reaching area 66 in any campaign!"),
          "Zhavarr26", {.width = 720, .align = "center", .outlined = true}))
{
    addChild(sections);
}

// --- Showing and hiding

void ConsoleModalFamiliarPanel::Show()
{
    // Hide() drops these subscriptions, so changes made while the panel is hidden go unheard. That
    // is why Show() always fills the sections itself instead of relying on isOutdated.
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    for (auto* const event :
        {&account.FamiliarUnlocked, &account.FamiliarAssignmentChanged, &account.FamiliarSkinChanged})
        listen(*event, Bind<&ConsoleModalFamiliarPanel::Changed>(this));
    Fill();
    sections->SetSections({familiars, places});
}

void ConsoleModalFamiliarPanel::Hide()
{
    listen.Clear();
}

void ConsoleModalFamiliarPanel::Update(float)
{
    // Filling here rather than on each event means that several changes between two updates cost a
    // single refill.
    if (isOutdated)
        Fill();
}

void ConsoleModalFamiliarPanel::Layout(std::int32_t width, std::int32_t height)
{
    sections->Layout(width, height);
    // The hint shares the area with the sections, which works because Fill() makes just one of the
    // two visible.
    engine::Arrangement(hint).PlaceInMiddleOf({0, 0, float(width), float(height)});
}

void ConsoleModalFamiliarPanel::Fill()
{
    isOutdated = false;
    hint->SetVisible(!UserData::Instance().FamiliarHandler().Discovered());
    sections->SetVisible(!hint->Visible());
    ConsoleFamiliarGroup all;
    for (FamiliarDef* const known : OstvarsGameDataSet::Instance().FamiliarDefines()) {
        // The player's own copy is preferred, as it carries the assignment and the look. A
        // familiar without one is shown from its general definition, unless it is marked to stay
        // hidden until owned.
        FamiliarDef* const owned = UserData::Instance().FamiliarHandler().GetFamiliarByID(known->ID);
        if (owned || !known->ShowOnlyIfOwned)
            all.Entries.push_back(EntryOf(owned ? *owned : *known));
    }
    familiars->Fill({std::move(all)});
    places->Fill(Places());
}

FamiliarDisplay& ConsoleModalFamiliarPanel::Familiars() const
{
    return Controller().GetFamiliarDisplay();
}

// --- Familiars

ConsoleFamiliarEntry ConsoleModalFamiliarPanel::EntryOf(FamiliarDef& familiar)
{
    const std::int32_t party = Controller().GameInstance().GameInstanceId();
    // A negative slot means that the familiar has no place in this party. If it is assigned all
    // the same, it works in another one. Slot 0 is a valid place here.
    const bool isElsewhere = familiar.IsAssigned() && familiar.GetInstanceAssignmentSlot(party) < 0;
    ConsoleFamiliarEntry entry{.Name = familiar.Name,
        .FamiliarGraphicID = familiar.LooksID(),
        .IsAway = !familiar.Owned || isElsewhere,
        .OnPressed = Bind(this, [this, chosen = Ref(&familiar)] { Pressed(*chosen); })};
    if (familiar.IsAssigned())
        entry.Task = familiar.Assignment;
    // The prompts follow from the state: not owned offers to buy, owned without work points to the
    // places below, and work in this party offers to unassign. A familiar busy in another party is
    // drawn grey and gets no press prompt.
    if (!familiar.Owned) {
        entry.Note = "[ConsoleTipLocked] " + game::Text("LOCKED_TEXT"_sym, "Locked");
        entry.PressPrompt = "$ " + game::Text("buy_word"_sym, "Buy");
    } else if (!familiar.IsAssigned())
        entry.PressPrompt = game::Text("assign_below"_sym, "Assign Below");
    else if (!isElsewhere)
        entry.PressPrompt = "$ " + game::Text("UNASSIGN_TEXT"_sym, "Unassign");
    // Prompt and callback are set together. Without skins both stay empty, and the card then
    // reports X as unused.
    if (!UserData::Instance().FamiliarHandler().GetAvailableSkins(familiar.ID).empty()) {
        entry.SkinPrompt = "$ " + game::Text("swap_skins"_sym, "Swap Skins");
        entry.OnSkin = Bind(this, [this, chosen = Ref(&familiar)] { NextSkin(*chosen); });
    }
    return entry;
}

void ConsoleModalFamiliarPanel::Pressed(FamiliarDef& familiar)
{
    // An owned familiar without work falls through both conditions, so a press does nothing; its
    // prompt points to the places instead.
    if (!familiar.Owned)
        GameDialogs::Instance().OfferFamiliar(
            familiar, Controller(), engine::EngineSettings::Instance().ScreenSize() / 2);
    else if (familiar.IsAssigned())
        Familiars().PlaceInEmptySlot(familiar, false);
}

// After the last one comes its own look.
void ConsoleModalFamiliarPanel::NextSkin(FamiliarDef& familiar)
{
    const std::vector<FamiliarSkinDef*> skins = UserData::Instance().FamiliarHandler().GetAvailableSkins(familiar.ID);
    const auto worn = std::ranges::find(skins, familiar.SkinDef);
    // With skins A and B, its own look isn't found in the list and leads to A, A leads to B, and B
    // leads to the end, which is passed on as null for its own look. An empty list gives null as
    // well, because its begin is its end.
    const auto next = worn == skins.end() ? skins.begin() : worn + 1;
    Familiars().SetSkin(familiar, next == skins.end() ? nullptr : *next);
}

// --- Places

std::vector<ConsoleFamiliarGroup> ConsoleModalFamiliarPanel::Places()
{
    // The order here is the order on the screen; groups of potions are appended behind these.
    std::vector<ConsoleFamiliarGroup> groups{
        Places(game::Text("player_attack"_sym, "Player Attack"), {AssignmentType::Clicks}),
        Places(game::Text("ultimates"_sym, "Ultimates"), {AssignmentType::Ultimates, AssignmentType::UltimateSpecific}),
        Places(game::Text("level_valdruns"_sym, "Level Valdruns"), {AssignmentType::Seat}),
        Places(game::Text("auto_progress"_sym, "Auto Progress"), {AssignmentType::AutoProgress})};
    // An index rather than a pointer or reference, because the vector grows in the loop below and
    // may move its elements.
    std::optional<std::size_t> single; // where the kinds of one potion stand together
    const auto add = [this](ConsoleFamiliarGroup& to, AssignmentType type, std::int32_t number) {
        // A place that this party doesn't have is skipped, so a group can end up empty.
        if (FamiliarSlot* const place = Familiars().GetFamiliarSlotByAssignment(type, number))
            to.Entries.push_back(EntryOf(*place));
    };
    if (GameSettings::Instance().NewBuffFamiliars)
        for (const BuffGroupDef& potions : PotionManagerDialog::AllBuffGroups()) {
            // Groups of a single potion share one "Buffs" group, created at the first of them.
            // With groups of 1, 3 and 1 potions, the result is "Buffs" with up to two places,
            // followed by one titled group with up to four: the place for the whole group, then
            // one for each potion.
            if (potions.BuffIDs.size() == 1) {
                if (!single) {
                    single = groups.size();
                    groups.push_back({.Title = game::Text("buffs"_sym, "Buffs")});
                }
                add(groups[*single], AssignmentType::BuffSpecific, potions.BuffIDs.front());
                continue;
            }
            ConsoleFamiliarGroup& group = groups.emplace_back();
            group.Title = game::Text("fam_slot_buffs"_sym, "Buffs: $title", {{"$title", potions.Title}});
            add(group, AssignmentType::BuffType, potions.FamiliarAssignment);
            for (const std::int32_t id : potions.BuffIDs)
                add(group, AssignmentType::BuffSpecific, id);
        }
    // Has to wait until the loop is done: removing groups earlier would shift the position kept in
    // single.
    std::erase_if(groups, [](const ConsoleFamiliarGroup& group) { return group.Entries.empty(); });
    return groups;
}

ConsoleFamiliarGroup ConsoleModalFamiliarPanel::Places(std::string title, std::initializer_list<AssignmentType> types)
{
    ConsoleFamiliarGroup group{.Title = std::move(title)};
    for (const AssignmentType type : types) {
        std::vector<FamiliarSlot*> slots = Familiars().GetAllFamiliarSlotsByType(type);
        // Brings the Player Attack slot to the front and, being stable, leaves the others in the
        // order in which they were returned.
        std::ranges::stable_partition(
            slots, [](const FamiliarSlot* place) { return place->AssignmentSlot() == playersAttack; });
        for (FamiliarSlot* const place : slots)
            if (type != AssignmentType::UltimateSpecific || place->Dropable) // the ultimate is there
                group.Entries.push_back(EntryOf(*place));
    }
    return group;
}

ConsoleFamiliarEntry ConsoleModalFamiliarPanel::EntryOf(FamiliarSlot& place)
{
    QuellaneGameInstance& party = Controller().GameInstance();
    const AssignmentType type = place.GetAssignmentType();
    const std::int32_t number = place.AssignmentSlot();
    ConsoleFamiliarEntry entry{.Name = FamiliarTask(type, number, party),
        .Place = type,
        .PressPrompt
        = "$ " + (place.IsEmpty() ? game::Text("assign"_sym, "Assign") : game::Text("reassign"_sym, "Reassign"))};
    if (place.GetFamiliar())
        entry.FamiliarGraphicID = place.GetFamiliar()->Def().LooksID();
    // The number is a seat just for some types; for potions it is a key of another sort. The hero
    // found is therefore used only in the branches that check for a seat or a specific ultimate.
    const Hero* const hero = number == playersAttack ? nullptr : party.HeroHandler().GetHeroInSeat(number);
    // Each branch picks the backdrop. Where no hero or potion is found the IDs stay 0, and the
    // card falls back to the mark of the place's type.
    if (type == AssignmentType::Seat && hero)
        entry.PortraitID = hero->Def().ConsolePortraitGraphic;
    else if (type == AssignmentType::UltimateSpecific && hero && hero->UltimateAttack()) {
        entry.Name = base::Concat(hero->Def().Name(), ": ", hero->UltimateAttack()->Name);
        entry.PictureID = hero->UltimateAttack()->AttackIconId;
    } else if (type == AssignmentType::BuffType) {
        const BuffGroupDef* const potions = PotionManagerDialog::GetBuffGroupForFamiliarAssignment(number);
        entry.Name = game::Text("fam_slot_buffs"_sym, "Buffs: $title", {{"$title", entry.Name}});
        entry.PictureID = potions ? potions->GraphicID : 0;
    } else if (type == AssignmentType::BuffSpecific) {
        const BuffDef* const potion = OstvarsGameDataSet::Instance().GetBuffDefByID(number);
        entry.Name = engine::Utils::Replace(game::Text("fam_slot_buff"_sym, "Buff: name"), "name", entry.Name);
        entry.PictureID = potion ? potion->InventoryGraphic : 0;
    }
    // Stays behind the branches above, as it copies the final name for the selector's title. The
    // place is held weakly because it can vanish while the card is still shown; the press then
    // does nothing.
    entry.OnPressed = Bind(this, [this, chosen = Weak<FamiliarSlot>(&place), name = entry.Name] {
        if (chosen)
            engine::DialogManager::Instance().GetDialog<ConsoleFamiliarSelector>().Show(Controller(), *chosen, name);
    });
    return entry;
}

// --- Gamepad

engine::GamepadElements ConsoleModalFamiliarPanel::GetAllGamepadElements() const
{
    // While the hint is shown, the hidden cards must not be selectable, so no elements are
    // offered.
    return sections->Visible() ? sections->Elements() : engine::GamepadElements();
}

bool ConsoleModalFamiliarPanel::OnGamepadOwnerAxis(
    engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return sections->OnAxis(axis, mode, stick);
}

}
