/*
 * Lets the player choose one of several upgrade paths for a hero, shown as a row of cards in a
 * panel below the hero's portrait and a question. Show fills the cards, fits the dialog to them,
 * opens it and gives the cards' buttons to the chat window. A chosen card calls ItemSelected,
 * which tells the caller and closes the active dialogs that offer the same upgrade. The waiting
 * flag serves two ends: on consoles it holds back choices for a moment after opening, and after a
 * choice it keeps out a second one.
 */
#include "game/dialogs/features/specialization_dialog.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/specialization_option.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"

#include <ranges>

namespace game
{

namespace
{

// The height is fixed, while Layout derives the width from the number of cards.
constexpr float height = 604;
constexpr float portraitScale = 1.6f;
constexpr float questionWidth = 287;
constexpr float panelPadding = 10, optionGap = 20;
constexpr float margin = 20; // beside and below the panel
constexpr float consoleTitleMiddle = 0.63f; // of the width: the hero stands left of it
constexpr float secondsBeforeInput = 0.75f; // for gamepads: the last press was meant for the battle

}

// The width of 200 is only provisional, since the cards are not known before Show; Layout gives
// the frame its real size.
SpecializationDialog::SpecializationDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(game::Text("specialization"_sym, "Specialization"), 200, std::int32_t(height),
          Bind<&SpecializationDialog::Close>(this))),
      portrait(New<engine::Drawable>())
{
    addChild(frame);
    frame->SetConsoleTitleMiddle(consoleTitleMiddle);
    portrait->SetScale(portraitScale);
    portrait->SetMouseEnabled(false);
    addChild(portrait);
    question = engine::AddLabel(*this, "", "Zhavarr26", {.width = questionWidth, .align = "center", .outlined = true});
    panel = engine::AddPanel(*this, "ContainerBox1");
    SetButtonAction(engine::GamepadButton::LeftBump, Bind(this, [this] { MoveSelection(-1); }));
    SetButtonAction(engine::GamepadButton::RightBump, Bind(this, [this] { MoveSelection(1); }));
    if (engine::IsConsole())
        SetBottomContextMenu(std::array{engine::ConsoleButtonData(engine::GamepadButton::A,
                                 base::Concat('$', game::Text("SELECT_TEXT"_sym, "Select")), "Zhavarr22")},
            true, "ConsoleDialogBanner", false, game::Text("CLOSE_TEXT"_sym, "Close"));
}

// Sets waiting afresh each time, so a dialog that has already answered once can take a choice
// again. With no choices it returns before anything is opened, and the callback is never stored or
// called.
void SpecializationDialog::Show(
    std::span<UpgradeDef* const> choices, Callback<void(UpgradeDef*)> selected, OstvarsGameController* controller)
{
    waiting = engine::IsConsole();
    if (waiting)
        inputDelay.Start(secondsBeforeInput, Bind<&SpecializationDialog::StopWaiting>(this));
    if (BottomContextMenu())
        BottomContextMenu()->SetVisible(!waiting);
    // ShowHero reads the first choice, so there must be at least one from here on.
    if (choices.empty()) {
        base::Log::Warning("No specializations available for selection!");
        return;
    }
    callback = std::move(selected);
    // The order matters: Layout measures the cards that ShowOptions fills, and reads the eye
    // height of the hero that ShowHero looks up.
    ShowOptions(choices, controller);
    ShowHero(*choices.front());
    Layout();
    ShowDialog(false, true); // choices are answered in the order in which they came up
    std::vector<Ref<engine::Drawable>> buttons;
    for (std::size_t i = 0; i < optionsShown; ++i)
        buttons.emplace_back(&options[i]->SelectButton());
    chatWindow.DeregisterOnClick = true;
    chatWindow.Open(std::move(buttons));
}

// The hints come when their buttons work.
void SpecializationDialog::StopWaiting()
{
    waiting = false;
    if (BottomContextMenu())
        BottomContextMenu()->SetVisible(true);
}

// Choices, the close button and the same choice made in another dialog come through here, so the
// chat window is closed along with the dialog in each of these cases.
void SpecializationDialog::Hide(bool instant)
{
    chatWindow.Close();
    Dialog::Hide(instant);
}

// Compares addresses, so the definition must be the very object that the data set returned to
// ShowHero, not an equal copy. The cast relies on the dialog name belonging to this class alone.
bool SpecializationDialog::IsOpenFor(const HeroDef& def)
{
    return std::ranges::any_of(engine::DialogManager::Instance().GetAllActiveDialogs("SpecializationDialog"_sym),
        [&](engine::Dialog* dialog) { return static_cast<SpecializationDialog*>(dialog)->hero == &def; });
}

void SpecializationDialog::ShowOptions(std::span<UpgradeDef* const> choices, OstvarsGameController* controller)
{
    std::vector<UpgradeDef*> sorted(choices.begin(), choices.end());
    // Sorted by ID, so the cards stand in the same order however the caller lists the choices.
    std::ranges::stable_sort(sorted, {}, &UpgradeDef::ID);
    optionsShown = sorted.size();
    // Cards are added but never removed. After three choices and then two, the third card stays in
    // options, hidden, and optionsShown is 2; code that walks the cards must stop there.
    while (options.size() < optionsShown) {
        options.push_back(New<SpecializationOption>());
        addChild(options.back());
    }
    for (std::size_t i = 0; i < options.size(); ++i) {
        options[i]->SetVisible(i < optionsShown);
        if (i < optionsShown)
            options[i]->Init(*sorted[i], Bind<&SpecializationDialog::ItemSelected>(this), controller);
    }
}

void SpecializationDialog::ShowHero(const UpgradeDef& choice)
{
    // The hero is null when the ID is unknown. The name then comes from the upgrade if it has one,
    // and is otherwise empty.
    hero = OstvarsGameDataSet::Instance().GetHeroDefByID(choice.HeroID);
    const std::string name = !choice.SpecializationHeroName.empty() ? choice.SpecializationHeroName
        : hero                                                      ? hero->Name()
                                                                    : std::string();
    engine::ChangeText(*question,
        base::Concat(game::Text("SPECIALIZATIONDIALOG_CHOOSE_AN_TEXT"_sym, "Choose an upgrade path for"), " ", name));
    // A graphic given by the upgrade goes before the hero's own; an ID of 0 or less counts as
    // none.
    if (choice.SpecializationHeroGraphicID > 0)
        portrait->LoadFromGraphicID(choice.SpecializationHeroGraphicID);
    else if (hero)
        portrait->LoadFromGraphicID(hero->GraphicLarge());
}

void SpecializationDialog::Layout()
{
    const std::vector<engine::Arrangement> cards(options.begin(), options.begin() + std::ptrdiff_t(optionsShown));
    // Off consoles this is 2 * 10 + 2 * 230 = 480, on consoles 2 * 10 + 2 * 360 = 740, so a single
    // card doesn't make the dialog too narrow for the title and the question.
    const float leastWidth = 2 * panelPadding + 2 * SpecializationOption::FixedSize().x; // as for two cards
    const engine::Arrangement row
        = engine::Framed(panel, panelPadding, engine::Spread({engine::Row(optionGap, cards)}), {leastWidth, 0});
    const float width = row.Size().x + 2 * margin;
    // Measured up from the lower edge, so a higher row of cards takes its room from the portrait
    // and not from the margin. A row 364 high begins at 604 - 20 - 364 = 220.
    const float panelTop = height - margin - row.Size().y;
    row.PlaceIn({margin, panelTop, row.Size().x, row.Size().y});
    frame->Layout(std::int32_t(width), std::int32_t(height));

    const float top = frame->BottomOfTitleBar() / 2, belowEyes = engine::IsConsole() ? 20 : 16;
    // The scaled eye height is added so that heroes of different size have their eyes on about the
    // same level. An EyeHeight of 50 moves the portrait down by 1.6 * 50 = 80.
    portrait->SetPosition({width / 2 - SpecializationOption::FixedSize().x * 2 / 3,
        top + (panelTop - top) / 4 + portraitScale * float(hero ? hero->EyeHeight : 0) + belowEyes});
    engine::Arrangement(question).PlaceInMiddleOf({width / 2 - 40, top / 2, questionWidth, panelTop - top / 2});

    // The size is set twice: the bottom menu is laid out with the unscaled one, and the scaled one
    // replaces it at the end.
    DialogWidth = std::int32_t(width);
    DialogHeight = std::int32_t(height);
    if (BottomContextMenu())
        LayoutBottomContextMenu();
    // Shrinks a dialog that is wider than the screen, but never enlarges one. A width of 1600 on a
    // screen of 1280 gives 0.8, and the height goes from 604 to 483.
    const float scale = std::min(float(engine::EngineSettings::Instance().ScreenWidth) / width, 1.f);
    SetScale(scale);
    scaleAfterTransition = {scale, scale};
    DialogWidth = std::int32_t(scale * width);
    DialogHeight = std::int32_t(scale * height);
}

void SpecializationDialog::ItemSelected(UpgradeDef& upgrade)
{
    // Tests and sets the flag in one step, so the callback runs at most once for each Show, even
    // when the button and the chat choose in quick succession. During the console delay the choice
    // is dropped.
    if (std::exchange(waiting, true))
        return;
    callback(&upgrade);
    // This dialog needs no Hide of its own, because it offers the upgrade too and so is found
    // among the active ones.
    for (engine::Dialog* const open : engine::DialogManager::Instance().GetAllActiveDialogs(DialogName()))
        if (static_cast<SpecializationDialog*>(open)->Offers(upgrade)) // the same choice may have come up twice
            open->Hide();
}

bool SpecializationDialog::Offers(const UpgradeDef& upgrade) const
{
    // Looks only at the cards in use, since hidden ones still hold the upgrade of an earlier Show.
    return std::ranges::any_of(options | std::views::take(std::ptrdiff_t(optionsShown)),
        [&](const SpecializationOption* option) { return option->Upgrade() == &upgrade; });
}

// --- Gamepad

engine::GamepadElements SpecializationDialog::GetAllGamepadElements() const
{
    return {options.begin(), options.begin() + std::ptrdiff_t(optionsShown)};
}

// B attacks in the battle, so a press that was meant for that doesn't close the dialog either.
bool SpecializationDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return (waiting && button == engine::GamepadButton::B) || Dialog::OnGamepadOwnerButton(button, mode);
}

void SpecializationDialog::MoveSelection(std::int32_t by)
{
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    const engine::GamepadElements all = GetAllGamepadElements();
    // When no card is selected, the search yields the number of cards. With three cards that is 3:
    // a step left gives 2, and a step right gives 4, which is clamped to 2, so both select the
    // last card. The selection stops at the ends and doesn't wrap.
    const auto selected = std::ranges::find(all, gamepad.SelectedElement()) - all.begin();
    gamepad.SelectElement(all[std::size_t(std::clamp<std::ptrdiff_t>(selected + by, 0, std::ssize(all) - 1))]);
}

}
