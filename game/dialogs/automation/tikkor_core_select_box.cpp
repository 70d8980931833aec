/*
 * Shows a party's core with its level and lets the player pick another from small squares laid out
 * around the box. SwapClick gathers the cores, ShowChoices puts them up, and a pick goes through
 * Choose to Assign, which tells the owner by OnCoreSwapped. While choices are up, the box listens
 * for presses anywhere and, on a console, owns the gamepad; SwapEnd undoes both. The list of
 * choices doubles as the sign that they are open. Init must have set the party before a choice is
 * made.
 */
#include "game/dialogs/automation/tikkor_core_select_box.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/tikkor_core_choice.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_data.h"

namespace game
{

namespace
{

constexpr float iconSize = 48, edge = 6, hoverScale = 1.05f, barHeight = 16;
constexpr float choiceStep = TikkorCoreChoice::FixedWidth + 4;
constexpr std::int32_t mostInRow = 3;

UserTikkorHandler& Cores()
{
    return UserData::Instance().TikkorHandler();
}

}

TikkorCoreSelectBox::TikkorCoreSelectBox()
    : GearedBox(Metal::Steel),
      icon(engine::AddIcon(*this, "Icon_TikkorCore", {iconSize, iconSize})),
      swapSign(engine::AddIcon(*this, "Icon_Swap", {18, 14}, {4, 4})),
      noCore(engine::AddLabel(*this, game::Text("TIKKORCORESELECTBOX_NO_CORE_TEXT"_sym, "No Core"), "Zhavarr14")),
      levelBar(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar")),
      tip(*container)
{
    addChild(levelBar);
    levelBar->SetTextOffsetY(-2);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{icon, swapSign, levelBar}) {
        part->SetMouseEnabled(false);
        // The pointer is to meet the box beneath these parts, not the parts themselves.
        part->SetMouseChildren(false);
    }
    // Choices left open when the box is deactivated would keep the mouse handler and the gamepad,
    // so they close with it.
    Events().Deactivated.Add(Bind<&TikkorCoreSelectBox::SwapEnd>(this));
    UserData::Instance().EventDispatcher().TikkorCoreExpGained.Add(Bind<&TikkorCoreSelectBox::ExperienceGained>(this));
}

void TikkorCoreSelectBox::Init(UserInstanceData& shown)
{
    SwapEnd();
    party = &shown;
    // Clears what the previous party showed. Init doesn't look up the new party's core; the owner
    // follows with UpdateCoreID.
    UpdateCoreID(0);
}

// --- The core

void TikkorCoreSelectBox::UpdateCoreID(std::int32_t coreID)
{
    // Owners may pass 0 or a negative ID for no core. Both become 0, so the comparisons in Choose
    // and ExperienceGained have one value to deal with.
    currentCoreID = std::max(coreID, 0);
    const bool hasCore = currentCoreID > 0;
    const TikkorCoreDef* const core = OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(currentCoreID);
    if (core && core->GraphicID > 0)
        icon->SetGraphicByID(core->GraphicID);
    else
        icon->SetGraphicByName("Icon_TikkorCore");
    icon->SetGreyscale(!hasCore);
    glow->SetVisible(hasCore);
    noCore->SetVisible(!hasCore);
    levelBar->SetVisible(hasCore);
    tip.SetText(hasCore
            ? game::Text("cores_provide_max_7_days"_sym, "Cores provide a maximum of 7 days offline progression.")
            : "");
    ShowLevel();
}

void TikkorCoreSelectBox::ShowLevel()
{
    const TikkorCoreData* const core = Cores().GetTikkorCoreData(currentCoreID);
    // With no core, or one the account has no record of, the bar keeps its old contents.
    if (!core)
        return;
    const LevelInfo level = core->GetLevelInfo();
    // At the highest level the bar is simply full, whatever progress the record reports.
    levelBar->UpdateBar(level.IsMaxLevel ? 1 : level.ProgressPercent, false);
    levelBar->OverrideText(level.IsMaxLevel
            ? game::Text("max"_sym, "Max")
            : game::Text("hero_list_item_level"_sym, "Lvl $(amount)", {{"$(amount)", level.Level}}),
        "Verdana10");
}

void TikkorCoreSelectBox::ExperienceGained(std::int32_t coreID)
{
    if (coreID == currentCoreID)
        ShowLevel();
}

void TikkorCoreSelectBox::Layout(std::int32_t width, std::int32_t height)
{
    // The wheels need room beside the box, so the contents are placed within the narrower inner
    // width.
    const float inner = std::floor(float(width) - GearDefaultSize);
    PlaceBox(inner, float(height));
    icon->SetPosition({(inner - iconSize) / 2, edge});
    noCore->SetPosition({(inner - noCore->TextWidth()) / 2, float(height) - edge - noCore->TextHeight()});
    // The bar is inner - 16 wide and starts at 8, which centres it. Its filling starts 3 in and is
    // 6 narrower, so 3 remain at either end: an inner width of 100 gives a bar of 84 and a filling
    // of 78.
    levelBar->SetProgressBarMaxSize({3, 3, inner - 22, 9});
    levelBar->Layout(std::int32_t(inner) - 16, std::int32_t(barHeight));
    // Half the bar's height hangs below the box's lower edge.
    levelBar->SetPosition({8, float(height) - barHeight / 2});
}

void TikkorCoreSelectBox::Entered()
{
    GearedBox::Entered();
    icon->SetScale(hoverScale);
    swapSign->SetScale(1.1f);
}

void TikkorCoreSelectBox::Left()
{
    GearedBox::Left();
    icon->SetScale(1);
    swapSign->SetScale(1);
}

// --- Others to choose

std::vector<TikkorCoreDef*> TikkorCoreSelectBox::OwnedCores()
{
    std::vector<TikkorCoreDef*> owned;
    // Walks the definitions rather than the account's records, so the choices come in the order of
    // the game data.
    for (TikkorCoreDef* const core : OstvarsGameDataSet::Instance().TikkorCoreDefines())
        if (Cores().GetTikkorCoreData(core->ID))
            owned.push_back(core);
    return owned;
}

void TikkorCoreSelectBox::SwapClick()
{
    std::vector<TikkorCoreDef*> offered = OwnedCores();
    // Null adds the choice of taking the core away, and comes last.
    offered.push_back(nullptr);
    ShowChoices(offered, false);
}

// In as few rows as can be; the first is the shortest, and the farthest from the box.
void TikkorCoreSelectBox::ShowChoices(std::span<TikkorCoreDef* const> cores, bool below)
{
    // Closes choices that are still open, so the handler and the gamepad's ownership are never
    // added twice. This also happens when there turns out to be nothing to offer.
    SwapEnd();
    const auto count = std::int32_t(cores.size());
    if (count == 0)
        return;
    tip.Hide(); // lies where they appear
    // Rounds up: 7 cores need (7 + 2) / 3 = 3 rows.
    const std::int32_t rows = (count + mostInRow - 1) / mostInRow;
    const float nextRow = below ? -choiceStep : choiceStep;
    // Starts at the row farthest from the box and works towards it. Above the box, two rows start
    // at -104 and the next is at -52; below it, the order runs upwards from the lowest row.
    float y = below ? container->Height() + 4 + choiceStep * float(rows - 1) : -choiceStep * float(rows);
    for (std::int32_t first = 0, inRow = count / rows; first < count; first += inRow, y += nextRow) {
        // The first row takes the rounded-down average and the later ones up to three. Five cores
        // give 2 and 3, eight give 2, 3 and 3. The loop's step reads inRow, so it has to be set
        // before the body ends.
        inRow = first == 0 ? count / rows : std::min(mostInRow, count - first);
        // Each row is centred on the box by itself. A row wider than the box gets a negative left
        // and sticks out on both sides.
        const float left = std::floor((container->Width() - choiceStep * float(inRow)) / 2);
        for (std::int32_t i = 0; i < inRow; ++i) {
            const Ref<TikkorCoreChoice> choice = New<TikkorCoreChoice>(cores[std::size_t(first + i)]);
            choice->OnSelect = Bind<&TikkorCoreSelectBox::Choose>(this);
            choice->SetPosition({left + choiceStep * float(i), y});
            addChild(choice);
            choices.push_back(choice);
        }
    }
    engine::MouseUpdater::Instance().MouseDown.Add(Bind<&TikkorCoreSelectBox::PressedAnywhere>(this));
    if (engine::IsConsole())
        engine::GamepadManager::Instance().PushOwner(*this);
    OnChoicesChanged();
}

void TikkorCoreSelectBox::SwapEnd()
{
    // Without this, closing twice would tell the owner of a change that didn't happen.
    if (choices.empty())
        return;
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&TikkorCoreSelectBox::PressedAnywhere>(this));
    engine::GamepadManager::Instance().RemoveOwner(*this);
    // The list is emptied before the squares go, so IsShowingChoices is already false when
    // OnChoicesChanged runs. The loop holds the old list until it is through.
    for (const Ref<TikkorCoreChoice>& choice : std::exchange(choices, {}))
        choice->RemoveFromParent();
    OnChoicesChanged();
}

void TikkorCoreSelectBox::PressedAnywhere(Vector2 at)
{
    // A press on a choice must leave it standing, because its click arrives later and would
    // otherwise find no square.
    if (std::ranges::none_of(choices, [&](const auto& choice) { return choice->ScreenBounds().Contains(at); }))
        SwapEnd();
}

void TikkorCoreSelectBox::Choose(TikkorCoreDef* core)
{
    // Closes first, so the choices are gone whether the pick changes anything, needs a question or
    // is dropped.
    SwapEnd();
    const std::int32_t chosen = core ? core->ID : 0;
    if (chosen == currentCoreID)
        return;
    // Taking away is told as party -1 with the core that leaves, not the one that comes.
    if (!core)
        return Assign(-1, currentCoreID);
    const TikkorCoreData* const owned = Cores().GetTikkorCoreData(chosen);
    // A core that no party holds is assigned at once; one in use is moved after the player agrees.
    if (!owned || owned->InstanceID <= 0)
        return Assign(party->InstanceId(), chosen);
    // The party's ID is taken now, as the box may have been given another party by the time the
    // player answers.
    GameDialogs::Instance().Ask(game::Text("TIKKORCORESELECTBOX_THIS_CORE_TEXT"_sym,
                                    "This core is already in use on another instance. Do you want to remove it from "
                                    "that instance and assign it to this one?"),
        Bind(this, [this, chosen, to = party->InstanceId()] { Assign(to, chosen); }));
}

void TikkorCoreSelectBox::Assign(std::int32_t partyID, std::int32_t coreID)
{
    UserInstanceData& changed = *party; // the owner may show another one in the box
    OnCoreSwapped(partyID, coreID);
    // Fired after the owner has made the change, so listeners read the new assignment.
    UserData::Instance().EventDispatcher().FireTikkorCoreSwapped(coreID);
    // A party need not have a running instance; if it has one, its displayed values are refreshed
    // for the new core.
    if (QuellaneGameInstance* const running = changed.AssignedGameInstance())
        running->GetActiveCampaignData().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

// --- Gamepad

void TikkorCoreSelectBox::OpenGrid()
{
    GameDialogs::Instance().ShowTikkorDialog(Game::Instance().ActiveValdrunsInstance()->Controller(), currentCoreID);
    OnSelect();
}

bool TikkorCoreSelectBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    const bool isA = button == engine::GamepadButton::A;
    if (mode != engine::GamepadButtonMode::Down || (!isA && button != engine::GamepadButton::Y))
        return false;
    // A opens the grid when there is a core. Y, or A on an empty box, offers the choices.
    isA&& currentCoreID > 0 ? OpenGrid() : SwapClick();
    return true;
}

engine::GamepadElements TikkorCoreSelectBox::GetAllGamepadElements() const
{
    return engine::GamepadElements(choices.begin(), choices.end());
}

engine::IGamepadElement* TikkorCoreSelectBox::GetDefaultGamepadElement() const
{
    return choices.empty() ? nullptr : choices.front().Get();
}

// The box handles the choice itself: the dialog below hears nothing.
bool TikkorCoreSelectBox::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button == engine::GamepadButton::B && mode == engine::GamepadButtonMode::Down)
        SwapEnd();
    // B closes the choices. The other buttons count as handled too and go no further while the box
    // owns the gamepad.
    return true;
}

}
