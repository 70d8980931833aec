/*
 * Lets the player pick a familiar for one place. Show() stores the controller and the place, lists
 * the familiars as cards, writes what they do there, and sizes the dialog to fit before it opens.
 * Pressing a card leads to Chosen(), which asks for confirmation where potions would be used up,
 * and then to Assign(), which makes the change and closes the dialog. The place is held weakly, so
 * both steps check that it still exists.
 */
#include "game/console/panels/familiars/console_familiar_selector.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_sections.h"
#include "game/console/panels/adventure/console_bullet_list.h"
#include "game/console/panels/familiars/console_familiar_section.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/potion_manager_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

// Eight cards fit beside each other, two rows below each other; more are scrolled.
constexpr float margin = 24, gap = 10, top = 76;
// Comes to 8 * 190 - 10 = 1510, which is exactly the width at which the section puts eight cards
// in a row without stretching the gaps. Two rows are 2 * 200 + 10 = 410 high.
constexpr float listWidth = 8 * (ConsoleFamiliarCard::CardSize.x + gap) - gap, textWidth = listWidth - 2 * margin;
constexpr float mostHeight = 2 * ConsoleFamiliarCard::CardSize.y + gap;

// Tells in one sentence what familiars do at this kind of place. An empty result means there is
// nothing to tell, and Layout() then hides the text and its frame.
std::string Description(const FamiliarSlot& place, std::string_view name)
{
    const Hero* const hero = place.GetAssignedHero();
    const auto text = [&](Symbol key, std::string_view english) {
        // Not each place has a hero, so the name falls back to an empty text; the sentences used
        // without a hero don't contain $hero_name.
        return game::Text(key, english, {{"$slot_name", name}, {"$hero_name", hero ? hero->Def().Name() : ""}});
    };
    switch (place.GetAssignmentType()) {
    case AssignmentType::Ultimates:
        return text("FAMILIARSELECTOR_ALLOWS_TO_ULTIMATE_TEXT"_sym,
            "Assigning familiars to $slot_name allows them to trigger ultimates for you.");
    case AssignmentType::Clicks:
        return text("FAMILIARSELECTOR_ALLOWS_TO_DAMAGE_TEXT"_sym,
            "Assigning familiars to $slot_name allows them to damage enemies for you.");
    // A seat without a hero is described as the one that levels Player Attack.
    case AssignmentType::Seat:
        return hero ? text("allows_familiar_to_level_hero"_sym,
                          "Assigning a familiar to $slot_name allows them to level $hero_name for you.")
                    : text("FAMILIARSELECTOR_ALLOWS_TO_LEVEL_TEXT"_sym,
                          "Assigning a familiar to $slot_name allows them to level Player Attack for you.");
    case AssignmentType::BuffType:
        return text("FAMILIARSELECTOR_ALLOWS_TO_BUFF_TYPE_TEXT"_sym,
            "Assigning familiars to $slot_name allows them to trigger certain kinds of potions for you.");
    case AssignmentType::BuffSpecific:
        return text("FAMILIARSELECTOR_ALLOWS_TO_BUFF_SPECIFIC_TEXT"_sym,
            "Assigning familiars to $slot_name allows them to trigger a specific potion for you.");
    case AssignmentType::AutoProgress:
        return text("FAMILIARSELECTOR_ALLOWS_TO_AUTO_PROGRESS_TEXT"_sym,
            "Assigning familiars to $slot_name allows them to keep auto-progress on for you.");
    case AssignmentType::UltimateSpecific:
    case AssignmentType::None:
        break;
    }
    return "";
}

}

ConsoleFamiliarSelector::ConsoleFamiliarSelector(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "", {600, 400}),
      list(New<ConsoleSections>()),
      familiars(New<ConsoleFamiliarSection>("")),
      textFrame(engine::AddPanel(*this, "ConsoleBorder")),
      description(engine::AddLabel(*this, "", "Zhavarr20", {.width = textWidth})),
      notes(New<ConsoleBulletList>())
{
    addChild(list);
    addChild(notes);
    SetBottomContextMenu({}, true, "ConsoleContextBG", true, " " + game::Text("CLOSE_TEXT"_sym, "Close"));
    // Bound once for the dialog rather than at each Show(), so the handler itself has to ignore
    // events that come while the dialog is closed or closing.
    UserData::Instance().EventDispatcher().FamiliarUnlocked.Add(Bind<&ConsoleFamiliarSelector::FamiliarUnlocked>(this));
}

void ConsoleFamiliarSelector::Show(OstvarsGameController& of, FamiliarSlot& at, std::string_view placeName)
{
    // The steps below depend on these members and on each other: listing needs the controller,
    // explaining needs the place and its name, and Layout() measures what both have produced.
    controller = &of;
    place = &at;
    name = placeName;
    Frame().SetTitle(base::Concat(game::Text("select_familiar"_sym, "Select Familiar"), " - ", name));
    ListFamiliars();
    Explain();
    Layout();
    ShowDialog();
}

// Another party may win one while this is open.
void ConsoleFamiliarSelector::FamiliarUnlocked()
{
    if (!Active() || IsHiding())
        return;
    // The text about the place isn't written anew, but a longer list can add a row, which moves
    // everything below it.
    ListFamiliars();
    Layout();
}

// Familiars without work come first.
void ConsoleFamiliarSelector::ListFamiliars()
{
    std::vector<FamiliarDef*> offered
        = UserData::Instance().FamiliarHandler().FamiliarsAvailable(controller->GameInstance());
    // The ID settles the order among familiars with the same assignment, so cards don't change
    // places between two listings.
    std::ranges::sort(
        offered, {}, [](const FamiliarDef* familiar) { return std::pair(familiar->Assignment, familiar->ID); });
    ConsoleFamiliarGroup group;
    for (FamiliarDef* const familiar : offered) {
        ConsoleFamiliarEntry& entry = group.Entries.emplace_back();
        entry.Name = familiar->Name;
        entry.FamiliarGraphicID = familiar->LooksID();
        // Familiars that already work somewhere are offered too; the mark in the corner shows what
        // they would be taken from.
        if (familiar->IsAssigned())
            entry.Task = familiar->Assignment;
        entry.PressPrompt = "$ " + game::Text("assign"_sym, "Assign");
        // The callback holds its own reference to the familiar, as the card can be pressed long
        // after this list of pointers is gone.
        entry.OnPressed = Bind(this, [this, chosen = Ref(familiar)] { Chosen(*chosen); });
    }
    familiars->Fill({std::move(group)});
    list->SetSections({familiars});
}

void ConsoleFamiliarSelector::Explain()
{
    engine::ChangeText(*description, Description(*place, name));
    // The same dialog serves one place after another, so notes from a previous Show() are cleared
    // even if this place gets none.
    notes->Clear();
    if (place->GetAssignmentType() != AssignmentType::Clicks)
        return;
    // Each note is ticked or crossed by the number of familiars now on Player Attack. With 5 of
    // them, the notes for 3 and 5 are ticked and the one for 6 is crossed.
    const auto add = [this](std::int32_t needed, std::string_view text) {
        const bool isMet = controller->GetFamiliarDisplay().NumClickers() >= needed;
        notes->AddItem(text, isMet ? "ConsoleCheckboxSelect" : "ConsoleBulletCross");
    };
    add(3,
        game::Text("familiars_to_pick_up_gold"_sym,
            "Assign 3 familiars to Player Attack to also allow them to pick up gold."));
    add(5,
        game::Text("familiars_to_pick_up_boss_loot"_sym,
            "Assign 5 familiars to Player Attack to also allow them to pick up boss loot bags."));
    add(6,
        game::Text("familiars_to_hit_distractions"_sym,
            "Assign 6 familiars to Player Attack to also allow them to hit distractions."));
}

// Measured for 1920 x 1080.
void ConsoleFamiliarSelector::Layout()
{
    // The cards are laid out first because their height decides the rest. Up to 8 familiars give
    // 200; 17 give three rows, 620, which is cut to 410 and scrolled. The text then starts at 76 +
    // 410 + 24 = 510.
    familiars->Layout(std::int32_t(listWidth));
    const float listHeight = std::clamp(familiars->Height(), ConsoleFamiliarCard::CardSize.y, mostHeight);
    list->SetPosition({margin, top});
    list->Layout(std::int32_t(listWidth), std::int32_t(listHeight));
    notes->Layout(std::int32_t(textWidth));
    notes->SetVisible(notes->Height() > 0);
    description->SetVisible(!description->Text().empty());
    textFrame->SetVisible(description->Visible());
    const float textTop = top + listHeight + margin;
    const Vector2 text = engine::Framed(textFrame, margin, engine::Column(gap, {description, notes}), {listWidth, 0})
                             .PlaceAt({margin, textTop});
    // Without a text the dialog ends one margin below the list, since textTop already includes
    // that margin.
    Resize({listWidth + 2 * margin, textTop + (textFrame->Visible() ? text.y + margin : 0)});
    LayoutBottomContextMenu();
    // All of the above is in unscaled units. The scale comes last, and the dialog's own width and
    // height are multiplied by it too, so that they match what is drawn.
    const float scale = ConsoleLook::Scale();
    SetScale(scale);
    scaleAfterTransition = {scale, scale};
    DialogWidth = std::int32_t(float(DialogWidth) * scale);
    DialogHeight = std::int32_t(float(DialogHeight) * scale);
}

// --- Choosing

void ConsoleFamiliarSelector::Chosen(FamiliarDef& familiar)
{
    // The place may have gone since the cards were listed; there is nothing left to assign to
    // then.
    if (!place)
        return Hide();
    // What the number means depends on the type: for BuffType it leads to a group of potions, for
    // BuffSpecific it is the ID of one potion. If the lookup finds nothing, the question shows
    // "error" as the name.
    const std::int32_t number = place->AssignmentSlot();
    std::string potions = "error", question;
    if (place->GetAssignmentType() == AssignmentType::BuffType) {
        if (const BuffGroupDef* const group = PotionManagerDialog::GetBuffGroupForFamiliarAssignment(number))
            potions = group->Title;
        question = game::Text("confirm_use_any_buffs"_sym,
            "Assigning this Familiar will cause it to start using any $name buffs immediately!");
    } else if (place->GetAssignmentType() == AssignmentType::BuffSpecific) {
        if (const BuffDef* const potion = OstvarsGameDataSet::Instance().GetBuffDefByID(number))
            potions = potion->Name;
        question = game::Text("confirm_use_any_buffs"_sym,
            "Assigning this Familiar will cause it to start using $name buffs immediately!");
    } else
        return Assign(familiar);
    // The other kinds of place have returned by now without a question. Declining does nothing
    // here, so the list stays open for another choice.
    GameDialogs::Instance().ShowPrettyMessageBox(engine::Utils::Replace(question, "$name", potions),
        game::Text("assign"_sym, "Assign"), game::Text("cancel"_sym, "Cancel"),
        Bind(this, [this, chosen = Ref(&familiar)](bool yes) {
            if (yes)
                Assign(*chosen);
        }));
}

// The familiar that was there takes the other one's place.
void ConsoleFamiliarSelector::Assign(FamiliarDef& familiar)
{
    FamiliarDisplay& display = controller->GetFamiliarDisplay();
    // Checked again because the answer to the question can come much later than the press. The
    // dialog closes whether or not the place is still there.
    if (place)
        display.AssignFamiliarToSlot(place, display.GetFamiliarByID(familiar.ID));
    Hide();
}

// --- Gamepad

engine::GamepadElements ConsoleFamiliarSelector::GetAllGamepadElements() const
{
    return list->Elements();
}

bool ConsoleFamiliarSelector::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return list->OnAxis(axis, mode, stick);
}

}
