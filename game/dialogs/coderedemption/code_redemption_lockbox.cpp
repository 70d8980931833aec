/*
 * Lets the player enter a code of 12 or 16 characters on a row of letter wheels and redeem it for
 * chest loot. Show resets the dialog, listens to the keyboard and switches off the hot keys; Hide
 * undoes the last two. Keys, paste, mouse and gamepad all act on the same wheels, from which Code
 * builds the text that Submit sends. A successful answer is stored in loot, and DropChains plays
 * the unlocking and ends in Hide. FinishHide then passes the loot on, or reports a cancel if there
 * is none. While opening is set, input is shut out.
 */
#include "game/dialogs/coderedemption/code_redemption_lockbox.h"

#include "base/text.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/gui_manager.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/dialog_transitioner_expand.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/hot_key_manager.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/coderedemption/code_redemption_spin_wheel.h"
#include "game/dialogs/coderedemption/redeem_code.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"
#include "platform/app/system.h"
#include "platform/input/gui.h"
#include "platform/input/input.h"

namespace game
{

namespace
{

constexpr std::int32_t shortCode = 12, longCode = 16;
constexpr Vector2 stageSize{1920, 1080};
constexpr Rect boxArea{190, 250, 1540, 520};
// edge is the margin at both ends of the row of wheels and gap the space between two of them;
// SetLength derives the wheel width from both.
constexpr float edge = 60, wheelHeight = 330, gap = 14;
constexpr float selectInterval = 0.2f, turnInterval = 0.1f; // the least time between steps
constexpr float chainSeconds = 2.3f, boxDelay = 1;
constexpr float chainLength = 720; // of its picture

// They are drawn in a little, and then fall away faster and faster.
float ChainWay(float seconds)
{
    // The sum is a cubic Bezier curve from 0 to 1 with inner control values -0.2 and 0.05, scaled
    // by 1.2 * 720 = 864. At 0.2 seconds it gives about -55, the pull inwards, and at 1 second
    // 864. It is also used beyond 1, where it keeps growing: about 7600 at 2.3 seconds, far off
    // the stage.
    const float rest = 1 - seconds;
    return 1.2f * chainLength * (3 * rest * seconds * (0.05f * seconds - 0.2f * rest) + seconds * seconds * seconds);
}

}

CodeRedemptionLockbox::CodeRedemptionLockbox(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, "BGThick")),
      glow(engine::AddGraphic(*this, "RadialGlow")),
      stage(New<engine::Drawable>()),
      box(New<engine::Drawable>())
{
    Transitioner = New<engine::DialogTransitionerExpand>(*this);
    glow->SetAlpha(0.3f);
    addChild(stage);
    for (Ref<engine::Drawable>& chain : chains)
        chain = engine::AddGraphic(*stage, "UI_CodeRedemption_Chain");
    // Empty nodes that Layout shifts out to the real screen edges, so the controls on them keep
    // their distance from a corner at any aspect ratio. Index 0 is the top right, 1 the bottom
    // left and 2 the bottom right.
    for (Ref<engine::Drawable>& corner : corners) {
        corner = New<engine::Drawable>();
        stage->addChild(corner);
    }
    chains[2]->SetRotation(90);
    // Added after the chains, so that it covers their inner ends.
    stage->addChild(box);
    engine::AddPanel(*box, "BGThick", boxArea);
    engine::AddLabel(*box, game::Text("unlock_locked_chest"_sym, "Unlock a Locked Chest"), "Zhavarr36",
        {.at = {boxArea.x, boxArea.y + 14}, .width = boxArea.width, .align = "center", .outlined = true});
    // All 16 wheels are built once and SetLength hides the last four for a short code, so an index
    // below longCode is valid in either mode.
    for (std::int32_t i = 0; i < longCode; ++i) {
        wheels.push_back(New<CodeRedemptionSpinWheel>());
        wheels.back()->SetName(base::Concat("wheel ", i + 1));
        wheels.back()->OnTouched = Bind(this, [this, i] { Select(i); });
        box->addChild(wheels.back());
    }
    frame = engine::AddPanel(*box, "UI_BorderGreenSelect");
    // The frame lies over the selected wheel and would otherwise take the clicks meant for it.
    frame->SetMouseEnabled(false);
    const auto addButton = [](engine::Drawable& to, std::string_view graphic, std::string_view text, Vector2 size,
                               Vector2 at, Callback<void()> clicked) {
        const Ref<engine::DrawableButton> button = engine::AddButton(to, graphic, text, size, at);
        button->SetButtonText(text, "Zhavarr22");
        button->OnClick = std::move(clicked);
        return button;
    };
    const float below = boxArea.y + boxArea.height;
    unlockButton = addButton(*box, "Button_Green", game::Text("unlock"_sym, "UNLOCK"), {260, 72},
        {(stageSize.x - 260) / 2, below - 92}, Bind<&CodeRedemptionLockbox::Submit>(this));
    // The text stays empty here because SetLength writes it, naming the length that a click would
    // switch to.
    lengthButton = addButton(
        *corners[1], "Button_SimpleGreen", "", {250, 56}, {40, 984}, Bind<&CodeRedemptionLockbox::ToggleLength>(this));
    pasteButton
        = addButton(*corners[1], "Button_SimpleGreen", game::Text("paste_from_clipboard"_sym, "Paste From Clipboard"),
            {280, 56}, {310, 984}, Bind<&CodeRedemptionLockbox::PasteClipboard>(this));
    faqButton = addButton(*corners[2], "Button_SimpleBlue", game::Text("faq"_sym, "FAQ"), {160, 56},
        {stageSize.x - 200, 984}, Bind<&CodeRedemptionLockbox::ShowFAQ>(this));
    closeButton = addButton(*corners[0], "UI_CloseButton", "", {42, 42}, {stageSize.x - 82, 40}, Bind(this, [this] {
        // The check sits here and not in Hide, because the end of the chain animation has to call
        // Hide while opening is still set.
        if (!opening)
            Hide();
    }));
    closeButton->SetName("close lockbox");
    constexpr float questionWidth = 660;
    engine::AddLabel(*corners[2],
        game::Text("have_a_question_faq"_sym, "Have a question? Want to get more combinations? Check out the FAQ"),
        "Verdana20", {.at = {stageSize.x - 220 - questionWidth, 986}, .width = questionWidth, .align = "right"});
    if (engine::IsConsole())
        ShowPrompts();
    SetButtonAction(engine::GamepadButton::A, Bind<&CodeRedemptionLockbox::Submit>(this));
    SetButtonAction(engine::GamepadButton::X, Bind<&CodeRedemptionLockbox::ToggleLength>(this));
    SetButtonAction(engine::GamepadButton::Y, Bind<&CodeRedemptionLockbox::ShowFAQ>(this));
}

void CodeRedemptionLockbox::ShowPrompts()
{
    unlockButton->SetConsoleButton(engine::GamepadButton::A);
    lengthButton->SetConsoleButton(engine::GamepadButton::X);
    faqButton->SetConsoleButton(engine::GamepadButton::Y);
    closeButton->SetConsoleButton(engine::GamepadButton::B, 0, false, false);
    closeButton->SetButtonText(game::Text("CLOSE_TEXT"_sym, "Close"), "Zhavarr22");
    closeButton->SetDimensions(160, 42);
    closeButton->SetX(stageSize.x - 200);
    pasteButton->SetVisible(false);
    lengthButton->SetDimensions(550, 56); // over the place of "Paste From Clipboard"
}

void CodeRedemptionLockbox::Show(OstvarsGameController* of, OpenChestDialog* chests)
{
    controller = of;
    chestDialog = chests;
    // Loot left from an earlier round would make FinishHide open it again. The lines below also
    // take back what DropChains did to the mouse, the chains and the box.
    loot.clear();
    opening = false;
    stage->SetMouseChildren(true);
    unlockButton->SetEnabled(true);
    MoveChains(0);
    MoveBox(0);
    Layout();
    // length itself is kept between showings, so the dialog returns with the number of wheels last
    // used. The call also puts the frame back on the selected wheel, which Hide has reset to the
    // first.
    SetLength(length);
    engine::GUIManager::Instance().Add(this, Bind<&CodeRedemptionLockbox::HandleGuiEvent>(this));
    if (HotKeyManager* const keys = controller ? controller->GetHotKeyManager() : nullptr)
        hadHotkeys = std::exchange(keys->Enabled, false); // letters are typed here
    ShowDialog();
}

void CodeRedemptionLockbox::Hide(bool instant)
{
    // Ignores a call that comes during the hide, so the stored hot key state is put back once for
    // each Show.
    if (!Active() || IsHiding())
        return;
    engine::GUIManager::Instance().Remove(this);
    if (HotKeyManager* const keys = controller ? controller->GetHotKeyManager() : nullptr)
        keys->Enabled = hadHotkeys;
    for (const Ref<CodeRedemptionSpinWheel>& wheel : wheels) {
        wheel->Release();
        wheel->SetCharacter(0);
    }
    selected = 0;
    Dialog::Hide(instant);
}

void CodeRedemptionLockbox::FinishHide()
{
    // Empty loot means that the dialog was closed without a win or that the win held no cards; the
    // locked chest then goes back. Other loot goes to the chest dialog that started this, but only
    // if that is still the open one. In the remaining case OpenLoot picks the dialog.
    const Ref<OpenChestDialog> chests = chestDialog.Get();
    if (chests && loot.empty())
        chests->CodeLockboxCancelled();
    else if (chests && chests == OpenChestDialog::FindOpen())
        chests->OpenCodeLockbox(std::exchange(loot, {}));
    else if (!loot.empty())
        OpenLoot();
    Dialog::FinishHide();
}

void CodeRedemptionLockbox::OpenLoot()
{
    // The exchange empties loot as it is handed over. If the answer arrives during the hide, it is
    // opened from here, and FinishHide then finds nothing to open a second time.
    if (OpenChestDialog::FindOpen()) // it may be opening another chest
        GameDialogs::Instance().ShowOpenChestDialog(controller, std::exchange(loot, {}));
    else
        GameDialogs::Instance().ShowOpenChestDialog(controller).OpenCodeLockbox(std::exchange(loot, {}));
}

// --- Layout

void CodeRedemptionLockbox::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const auto width = float(screen.ScreenWidth), height = float(screen.ScreenHeight);
    const float scale = engine::Utils::FindScaleToFit(stageSize.x, stageSize.y, width, height);
    static_cast<engine::DialogTransitionerExpand&>(*Transitioner).SetValues(width / 2, height / 2, 0, 0);
    DialogWidth = screen.ScreenWidth;
    DialogHeight = screen.ScreenHeight;
    background->SetWidth(width);
    background->SetHeight(height);
    glow->SetPosition({width / 2, height / 2});
    glow->SetScaleX(width / 128);
    glow->SetScaleY(height / 128);
    stage->SetScale(scale);
    // What the screen has beyond the stage on each side, in stage units. At 3840 x 2400 the scale
    // is 2 and this is {0, 60}, so the stage moves down by 120 screen units and the corner nodes
    // move by 60 stage units up or down to the edges.
    const Vector2 beyond{(width / scale - stageSize.x) / 2, (height / scale - stageSize.y) / 2}; // the stage
    stage->SetPosition(beyond * scale);
    corners[0]->SetPosition({beyond.x, -beyond.y});
    corners[1]->SetPosition({-beyond.x, beyond.y});
    corners[2]->SetPosition(beyond);
}

void CodeRedemptionLockbox::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    Layout();
    Dialog::ResolutionChanged(width, height);
}

void CodeRedemptionLockbox::SetLength(std::int32_t to)
{
    length = to;
    // The last wheel has no gap after it, so one gap is added before dividing. With 12 wheels the
    // step is (1540 - 120 + 14) / 12 = 119.5 and a wheel is 105.5 wide; the last one ends at 1670,
    // exactly 60 before the right side of the box.
    const float step = (boxArea.width - 2 * edge + gap) / float(length);
    for (std::int32_t i = 0; i < longCode; ++i) {
        CodeRedemptionSpinWheel& wheel = *wheels[std::size_t(i)];
        // Hidden wheels keep their letters, so going from 16 to 12 and back brings the last four
        // back.
        wheel.SetVisible(i < length);
        wheel.Layout(step - gap, wheelHeight);
        wheel.SetPosition({boxArea.x + edge + float(i) * step, boxArea.y + 76});
    }
    const std::int32_t other = length == shortCode ? longCode : shortCode;
    lengthButton->SetButtonText(engine::IsConsole()
            ? game::Text("switch_character_mode"_sym, "Switch to $number character mode", {{"$number", other}})
            : base::Concat(other, " ", game::Text("characters"_sym, "Characters")),
        "Zhavarr22");
    const Rect window = wheels.front()->Window();
    frame->SetWidth(window.width + 8);
    frame->SetHeight(window.height);
    frame->SetY(wheels.front()->Y() + window.y);
    // With index 15 selected, a change to 12 wheels moves the selection to 11. The tween is
    // stopped before the frame is placed, or it would carry the frame on to a position from the
    // old spacing.
    selected = std::min(selected, length - 1);
    frameTween.Stop();
    frame->SetX(FrameX());
}

void CodeRedemptionLockbox::ToggleLength()
{
    SetLength(length == shortCode ? longCode : shortCode);
}

void CodeRedemptionLockbox::Select(std::int32_t index)
{
    // The clamp lets callers step past either end. After typing on the last of 12 wheels,
    // Select(12) stays on 11, so further letters replace that one.
    selected = std::clamp(index, 0, length - 1);
    frameTween.UseRealTime = true;
    frameTween.Init(
        Bind<&CodeRedemptionLockbox::MoveFrame>(this), engine::SimpleTween::QuadEaseOut, frame->X(), FrameX(), 0.3f);
}

float CodeRedemptionLockbox::FrameX() const
{
    // The frame is 8 wider than the wheel's window, so it starts 4 to the left to stand out
    // equally on both sides.
    return wheels[std::size_t(selected)]->X() - 4;
}

void CodeRedemptionLockbox::MoveFrame(float x)
{
    frame->SetX(x);
}

// --- Entering a code

void CodeRedemptionLockbox::Paste(std::string_view code)
{
    if (code.empty())
        return;
    std::vector<std::int32_t> indices;
    // Characters without an index on the wheel are skipped and don't count towards the length, and
    // whatever follows the sixteenth usable one is dropped.
    for (const char typed : code)
        if (const auto index = CodeRedemptionSpinWheel::IndexOf(typed); index && indices.size() < longCode)
            indices.push_back(*index);
    // Up to 12 usable characters give the short mode and 13 or more the long one. A shorter paste
    // fills only the first wheels: after 5 characters the others keep their letters and the sixth
    // is selected.
    SetLength(indices.size() > shortCode ? longCode : shortCode);
    for (std::size_t i = 0; i < indices.size(); ++i)
        wheels[i]->SetCharacter(indices[i]);
    Select(std::int32_t(indices.size()));
}

void CodeRedemptionLockbox::PasteClipboard()
{
    if (!opening)
        Paste(platform::System::Clipboard());
}

std::string CodeRedemptionLockbox::Code() const
{
    std::string code;
    // Reads just the visible wheels, so letters left on hidden ones never get into a short code.
    for (std::int32_t i = 0; i < length; ++i)
        code += wheels[std::size_t(i)]->CurrentLetter();
    return code;
}

void CodeRedemptionLockbox::HandleGuiEvent()
{
    const platform::GuiEvent& event = platform::Gui::Current();
    // The FAQ can lie on top of this dialog; what is typed there must not turn the wheels below.
    if (opening || IsHiding() || engine::DialogManager::Instance().GetTopDialog() != this)
        return;
    platform::Gui::AskForLetters();
    // Mouse wheel notches are polled and don't belong to a single event, so they are read on the
    // repaint only. Reading them on each event could count the same notches several times.
    if (event.kind != platform::GuiEvent::Kind::Repaint)
        HandleKey(event);
    else if (const int notches = platform::Input::WheelNotches())
        wheels[std::size_t(selected)]->Turn(notches);
}

void CodeRedemptionLockbox::HandleKey(const platform::GuiEvent& event)
{
    using platform::GuiEvent;
    using platform::KeyCode;
    // Control and Command are excluded so that a shortcut such as the paste below doesn't also
    // type its letter. One event may carry several characters, and each moves the selection on by
    // one.
    if (event.kind == GuiEvent::Kind::Text && !event.control && !event.command) {
        for (const char typed : event.text)
            if (const auto index = CodeRedemptionSpinWheel::IndexOf(typed)) {
                wheels[std::size_t(selected)]->SetCharacter(*index);
                Select(selected + 1);
            }
    } else if (event.kind == GuiEvent::Kind::KeyDown) {
        if (event.key == KeyAt(KeyCode::A, 21) && (event.control || event.command))
            PasteClipboard();
        else if (event.key == KeyCode::Backspace || event.key == KeyCode::Left)
            Step({-1, 0}, turnInterval);
        else if (event.key == KeyCode::Right)
            Step({1, 0}, turnInterval);
        else if (event.key == KeyCode::Up || event.key == KeyCode::Down)
            Step({0, event.key == KeyCode::Up ? 1.f : -1.f}, turnInterval);
        else if (event.key == KeyCode::Return || event.key == KeyCode::KeypadEnter)
            Submit();
        else if (event.key == KeyCode::Escape)
            Hide();
    }
}

bool CodeRedemptionLockbox::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // While the chains fall, each button counts as handled, so the base class can't close the
    // dialog in the middle of it.
    return opening || Dialog::OnGamepadOwnerButton(button, mode);
}

bool CodeRedemptionLockbox::OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (opening || mode != engine::GamepadAxisMode::Impulse)
        return opening;
    // Compares the axes just as Step does, so the longer interval goes with the sideways timer. An
    // exact diagonal counts as a turn in both places.
    Step(stick, std::abs(stick.x) > std::abs(stick.y) ? selectInterval : turnInterval);
    return true;
}

// To another wheel or another letter. Held keys and sticks repeat faster than anybody can read.
void CodeRedemptionLockbox::Step(Vector2 direction, float interval)
{
    const bool isSideways = std::abs(direction.x) > std::abs(direction.y);
    // Each direction has its own timer, so moving to the next wheel doesn't delay turning it. A
    // step that comes too early is dropped, not queued: at 0.1 seconds, a held key gives at most
    // ten steps a second.
    engine::SimpleTimer& pace = isSideways ? selectPace : turnPace;
    if (pace.TimeLeft() > 0)
        return;
    pace.Start(interval, nullptr, engine::Repeat::Once, engine::FrameTime::Real);
    if (isSideways)
        Select(selected + (direction.x > 0 ? 1 : -1));
    else
        wheels[std::size_t(selected)]->Turn(direction.y > 0 ? 1 : -1);
}

void CodeRedemptionLockbox::ShowFAQ()
{
    GameDialogs::Instance().ShowFAQDialog(game::Text("combination_faq"_sym, "Combination FAQ"),
        game::Text("combinations_faq"_sym,
            "Combinations have 12 or 16 characters. Notices, news and friends know some. Each opens the box once."));
}

// --- The server's answer

void CodeRedemptionLockbox::Submit()
{
    if (opening || IsHiding() || !unlockButton->Enabled())
        return;
    // Disabled before the request, so that a second press can't send the code twice, and so that
    // an answer given within the call itself still leaves the button enabled.
    unlockButton->SetEnabled(false);
    RedeemCode(Code(), controller, Bind<&CodeRedemptionLockbox::Answered>(this));
}

void CodeRedemptionLockbox::Answered(const std::optional<ChestLootList>& won)
{
    unlockButton->SetEnabled(true);
    // Without a value there is nothing to open. If the dialog is still up, it keeps its letters
    // and the player can correct them.
    if (!won)
        return;
    loot = *won;
    if (Active() && !IsHiding())
        DropChains();
    else if (!loot.empty()) // the player didn't wait for the answer
        OpenLoot();
}

void CodeRedemptionLockbox::DropChains()
{
    opening = true;
    stage->SetMouseChildren(false);
    chainTween.UseRealTime = boxTween.UseRealTime = true;
    // Running linearly from 0 to 2.3 within 2.3 seconds, the tween hands MoveChains the elapsed
    // seconds, which is what ChainWay expects.
    chainTween.Init(
        Bind<&CodeRedemptionLockbox::MoveChains>(this), engine::SimpleTween::EaseLinear, 0, chainSeconds, chainSeconds);
    chainTween.OnFinish = Bind(this, [this] { Hide(); });
    // The box starts to rise after 1 second and takes 1 more to move up by a whole stage height.
    // It is therefore gone at about 2 seconds, before the chains finish at 2.3 and call Hide.
    boxTimer.Start(boxDelay,
        Bind(this,
            [this] {
                boxTween.Init(
                    Bind<&CodeRedemptionLockbox::MoveBox>(this), engine::SimpleTween::QuadEaseIn, 0, -stageSize.y, 1);
            }),
        engine::Repeat::Once, engine::FrameTime::Real);
}

void CodeRedemptionLockbox::MoveChains(float seconds)
{
    const float way = ChainWay(seconds);
    const float middle = boxArea.y + boxArea.height / 2;
    // At rest this is 360 - 60 = 300, so the left chain is centred at x = 190 - 300 = -110 and
    // reaches 60 units under the box. The negative start of ChainWay pushes it further in before
    // it leaves.
    const float outside = chainLength / 2 - 60 + way; // the rest is behind the box
    chains[0]->SetPosition({boxArea.x - outside, middle});
    chains[1]->SetPosition({boxArea.x + boxArea.width + outside, middle});
    chains[2]->SetPosition({stageSize.x / 2, boxArea.y + boxArea.height + outside});
}

void CodeRedemptionLockbox::MoveBox(float y)
{
    box->SetY(y);
}

}
