/*
 * Fills and arranges a box for one achievement, which a list can use again for another. Init
 * stores the achievement and sets picture, texts and star, then UpdateProgress compares the user's
 * value with the required one. Layout places the parts from the outside inwards, because the
 * description gets the room that the others leave. The prompt for tracking depends on the
 * selection, the star and the size of the picture's frame, so ShowTrackPrompt runs again after a
 * change to one of them.
 */
#include "game/dialogs/collections/achievement_box.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/progress/achievement_def.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float margin = 12, textGap = 4, barHeight = 28, checkSize = 28, starSize = 30;

}

AchievementBox::AchievementBox() : background(New<SimpleSquare>())
{
    addChild(background);
    iconFrame = engine::AddPanel(*this, "ContainerBox1");
    icon = engine::AddIcon(*this, "", {});
    title = engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true});
    description = engine::AddLabel(*this, "", "Verdana15", {.color = CollectionColors::BoxItemHighlightBlue});
    effect = engine::AddLabel(*this, "", "Verdana14", {.color = CollectionColors::TextOrange});
    progressBar = New<LabelledProgressBar>();
    progressBar->ShowRaw = true;
    checkmark = New<Checkmark>(std::int32_t(checkSize));
    trackToggle = New<TrackChallengeToggle>();
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{progressBar, checkmark, trackToggle})
        addChild(part);
    promptGround = engine::AddBox(*this, {}, Color::Black);
    promptGround->SetAlpha(0.5f);
    trackPrompt = New<engine::ConsoleButton>();
    addChild(trackPrompt);
    // Nothing is selected yet, so this hides the prompt and its ground.
    ShowTrackPrompt();
}

void AchievementBox::Init(AchievementDef& shown)
{
    achievement = &shown;
    isSelected = engine::GamepadManager::Instance().SelectedElement() == this; // the list may have refilled the box
    // There may be no running game; the effect is then described without a controller.
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    icon->Clear();
    icon->SetGraphicByID(shown.Graphic);
    // Takes back the grey that ShowLocked may have left from an earlier achievement.
    icon->SetGreyscale(false);
    engine::ChangeText(*title, shown.Name);
    engine::ChangeText(*description, shown.Description());
    engine::ChangeText(*effect, shown.GetEffectDescription(party ? party->Controller() : nullptr, true));
    trackToggle->Init(GameSettings::Instance().ChallengeTrackingEnabled ? achievement : nullptr);
    if (engine::IsConsole())
        trackToggle->ShowToolTipOnHover = false;
    UpdateProgress();
}

void AchievementBox::HideEffect()
{
    // Arranges the box anew at the size the background got from the last Layout, so that the other
    // parts can use the changed room.
    engine::ChangeText(*effect, "");
    Layout(background->Width(), background->Height());
}

void AchievementBox::ShowLocked()
{
    icon->SetGreyscale(true);
}

void AchievementBox::UpdateProgress()
{
    // Reads the stored achievement, so Init must have run before.
    const Quad value = UserData::Instance().AchievementHandler().GetUserAchievementValue(achievement->ID);
    const bool isComplete = value >= achievement->RequiredAchievementValue;
    if (isComplete)
        progressBar->ShowFull(game::Text("COMPLETED_TEXT"_sym, "Completed!"));
    else
        progressBar->Update(value, achievement->RequiredAchievementValue);
    checkmark->SetGreyscale(!isComplete);
    if (isComplete) // also before it is unlocked
        trackToggle->Init(nullptr);
    // Comes after the star's change, because the prompt shows only while the star is visible.
    ShowTrackPrompt();
}

// In the lower left corner of the picture.
void AchievementBox::ShowTrackPrompt()
{
    const bool isShown = isSelected && engine::IsConsole() && trackToggle->Visible();
    trackPrompt->SetVisible(isShown);
    promptGround->SetVisible(isShown);
    if (!isShown)
        return;
    const bool isTracked = trackToggle->TrackedState() == TrackChallengeToggle::State::Tracked;
    trackPrompt->Init(engine::ConsoleButtonData(engine::GamepadButton::A,
        "$ " + (isTracked ? game::Text("untrack"_sym, "Untrack") : game::Text("track"_sym, "Track")), "Zhavarr16"));
    trackPrompt->Layout();
    constexpr float rim = 4;
    // The width has to be measured at full size, or the scale of the last call would count twice.
    // With a frame 116 wide, a prompt of 80 grows by 100 / 80 = 1.25; a prompt of 50 stops at 1.5.
    trackPrompt->SetScale(1);
    trackPrompt->SetScale(std::min((iconFrame->Width() - 4 * rim) / trackPrompt->Width(), 1.5f));
    // Measured after scaling. The prompt is at most the frame's width less 16, so its ground, 8
    // wider, still leaves a rim of 4 on both sides.
    const Vector2 room = trackPrompt->Size() + Vector2{2 * rim, 2 * rim};
    promptGround->Sprite().SetAsBox(std::int32_t(room.x), std::int32_t(room.y), Color::Black);
    promptGround->SetPosition({iconFrame->X() + rim, iconFrame->Y() + iconFrame->Height() - rim - room.y});
    trackPrompt->SetPosition(promptGround->Position() + Vector2{rim, rim});
}

void AchievementBox::Layout(float width, float height)
{
    const float scale = DataSummaryUtils::ElementScale(1), edge = std::floor(margin * scale);
    background->SetSize(std::int32_t(width), std::int32_t(height));
    DataSummaryUtils::ScaleFont(*effect, "Verdana14");
    // The picture is a square at the left, as high as the box without its edges. At scale 1 a
    // height of 124 gives a side of 100, and the texts begin at 124.
    const float side = height - 2 * edge;
    iconFrame->SetPosition({edge, edge});
    iconFrame->SetWidth(side);
    iconFrame->SetHeight(side);
    icon->SetSize(side - 2 * edge, side - 2 * edge, 2);
    icon->SetPosition({2 * edge, 2 * edge});
    // The width includes the present scale, so the new one is worked out from both: at scale 0.5
    // and 20 wide, a size of 30 needs 0.5 * 30 / 20 = 0.75. A star without a width would divide by
    // zero.
    if (trackToggle->Width() > 0)
        trackToggle->SetScale(trackToggle->ScaleX() * starSize * scale / trackToggle->Width());
    trackToggle->SetPosition({width - edge - starSize * scale, edge});

    const float left = 2 * edge + side, room = width - left - edge;
    // The title ends where the star begins, so the star must have its place by now.
    title->SetTextAreaWidth(trackToggle->X() - left);
    title->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr20")));
    effect->SetTextAreaWidth(room);
    const float check = std::floor(checkSize * scale);
    checkmark->SetSize(std::int32_t(check));
    // Bar, gap and checkmark together fill the room exactly.
    progressBar->SetSize(room - check - edge / 2, barHeight * scale);
    const engine::Arrangement below
        = engine::Column(textGap * scale, {engine::Row(edge / 2, {progressBar, checkmark}), effect});
    // The lower group stands on the bottom edge, and the description is shrunk into what remains
    // under the title. At scale 1 and a height of 124, a group of 48 begins at 64; a title of 22
    // then leaves 64 - 12 - 22 - 4 = 26.
    const float bottom = height - edge - below.Size().y, gap = textGap * scale;
    below.PlaceAt({left, bottom});
    description->ScaleTextToFit(room, bottom - edge - std::ceil(title->TextHeight()) - gap,
        engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Verdana15")));
    engine::Column(gap, {title, description}).PlaceAt({left, edge});
    // The prompt is fitted to the frame, which has just changed its size.
    ShowTrackPrompt();
}

bool AchievementBox::OnGamepadSelectionChanged(bool selected)
{
    isSelected = selected;
    ShowTrackPrompt();
    return true; // the usual ring shows it
}

bool AchievementBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The star decides whether it uses the button. If it does, the prompt may have to change
    // between "Track" and "Untrack".
    const bool isUsed = trackToggle->OnGamepadButton(button, mode);
    if (isUsed)
        ShowTrackPrompt();
    return isUsed;
}

}
