/*
 * Builds its parts once in the constructor and fills them whenever Show is given an event. After
 * that Update drives it: the dialog hides when the event is gone or no longer active, and
 * otherwise time goes on to the countdown and the quest box, with the figures rewritten once the
 * event's remaining seconds have changed. The quest box has to be brought up to date before
 * ShowCounts runs, because the gems from quests are the box's reward times its number of completed
 * quests. The shop can be reached by banner, button or gamepad, and opening it hides this dialog.
 */
#include "game/dialogs/features/emergence_dialog.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/features/emergence_quest_box.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/widgets/generic_countdown_timer.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 900, height = 520;
constexpr float edge = 28, top = 52, merchantWidth = 200, upperHeight = 140;
// The layout runs downwards from these: questY is 52 + 140 + 20 = 212 and the quest box is 176
// high, so questEnd is 388. The timer, the banner and the FAQ button are placed from there and
// have to fit above 520.
constexpr float questY = top + upperHeight + 20, questEnd = questY + EmergenceQuestBox::size.y;
constexpr float gemsX = edge + EmergenceQuestBox::size.x + 24, gemSize = 48, betweenColumns = 40;
constexpr Vector2 bannerSize{150, 70};
constexpr std::int32_t timerWidth = 180;

// The gem amounts in ShowCounts all go through here, so that they read alike.
std::string Written(Quad amount)
{
    return engine::Utils::FormatBigNumber(amount, false, 6);
}

}

// What depends on the event starts out as an empty text or an icon without a graphic, and waits
// for Show.
EmergenceDialog::EmergenceDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "", {width, height}),
      quest(New<EmergenceQuestBox>())
{
    SetClickBackgroundToClose(false);
    AddMerchant();
    addChild(quest);
    quest->SetPosition({edge, questY});
    AddGems();

    timeLeft = New<GenericCountdownTimer>(game::Text("emergence_event_ends"_sym, "EMERGENCE EVENT ENDS"));
    timeLeft->ForceWidth(timerWidth);
    timeLeft->SetScale(1.5f);
    timeLeft->SetPosition({edge, questEnd + 26});
    addChild(timeLeft);
    shopBanner = engine::AddIcon(*this, "", bannerSize, {(width - bannerSize.x) / 2, questEnd + 16});
    shopBanner->Events().MouseClick.Add(Bind<&EmergenceDialog::OpenShop>(this));
    const std::string learnMore = game::Text("learn_more_faq"_sym, "Learn More (FAQ)");
    // On a console the bottom menu names the FAQ and tracking actions. Elsewhere there is no such
    // menu, and a button opens the FAQ.
    if (engine::IsConsole()) {
        const std::string track = game::Text("toggle_daily_tracking"_sym, "Toggle Quest Tracking");
        SetBottomContextMenu(std::array{engine::ConsoleButtonData(engine::GamepadButton::X, "$" + learnMore),
                                 engine::ConsoleButtonData(engine::GamepadButton::A, "$" + track)},
            true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
        LayoutBottomContextMenu();
    } else {
        constexpr Vector2 faqSize{220, 40};
        engine::AddButton(
            *this, "Button_SimpleGreen", learnMore, faqSize, {float(width) - edge - faqSize.x, questEnd + 32})
            ->OnClick = Bind<&EmergenceDialog::ShowFAQ>(this);
    }
    // These are set on every platform, outside the branch above. Y isn't named in the bottom menu:
    // its sign is on the shop button, which AddGems makes.
    SetButtonAction(engine::GamepadButton::A, Bind<&EmergenceQuestBox::ToggleTracked>(quest));
    SetButtonAction(engine::GamepadButton::X, Bind<&EmergenceDialog::ShowFAQ>(this));
    SetButtonAction(engine::GamepadButton::Y, Bind<&EmergenceDialog::OpenShop>(this));
}

void EmergenceDialog::AddMerchant()
{
    // Three edges are taken off: left of the bubble, between it and the merchant, and right of
    // him. That leaves 900 - 84 - 200 = 616, so the bubble ends at 644 and the merchant begins at
    // 672.
    const float bubbleWidth = float(width) - 3 * edge - merchantWidth;
    engine::AddPanel(*this, "TimeGate_SpeechBubble", {edge, top, bubbleWidth, upperHeight});
    // The text keeps 20 free on both sides of the bubble. Its height here is provisional, since
    // Speak centres each line once it is known how tall it is.
    speech = engine::AddLabel(
        *this, "", "Zhavarr18", {.at = {edge + 20, top}, .width = bubbleWidth - 40, .color = Color::FromHex(0x2b1d38)});
    merchant = engine::AddIcon(*this, "", {merchantWidth, upperHeight}, {float(width) - edge - merchantWidth, top});
    merchant->Events().MouseClick.Add(Bind<&EmergenceDialog::Speak>(this));
}

void EmergenceDialog::AddGems()
{
    gem = engine::AddIcon(*this, "", {gemSize, gemSize}, {gemsX, questY});
    gemCount = engine::AddLabel(*this, "", "Zhavarr26", {.at = {gemsX + gemSize + 10, questY + 8}});
    engine::AddLabel(*this, game::Text("corrupted_gems_plural"_sym, "Corrupted Gems"), "Zhavarr20",
        {.at = {gemsX, questY + gemSize + 8}});
    const auto statistics = engine::AddLabel(*this, game::Text("emergence_stats"_sym, "Emergence stats") + ":",
        "Zhavarr18", {.at = {gemsX, questY + gemSize + 38}});
    // Measured from the heading instead of fixed, so the columns start below it however tall its
    // text turns out, and on a whole pixel.
    const float below = std::ceil(statistics->Y() + statistics->TextHeight());
    earned = engine::AddLabel(*this, "", "Verdana12", {.at = {gemsX, below}});
    // Starts at the same place as the other column. ShowCounts moves it to the right when the
    // width of that one is known.
    available = engine::AddLabel(*this, "", "Verdana12", {.at = {gemsX, below}});
    constexpr Vector2 shopSize{150, 50};
    const auto shop = engine::AddButton(*this, "Button_SimpleBlue", game::Text("SHOP_TEXT"_sym, "Shop"), shopSize,
        {float(width) - edge - shopSize.x, questY});
    shop->OnClick = Bind<&EmergenceDialog::OpenShop>(this);
    if (engine::IsConsole())
        shop->SetConsoleButton(engine::GamepadButton::Y);
}

// --- Showing

void EmergenceDialog::Show(SpecialEventHandler& shown)
{
    // Has to be set before ShowCounts, which reads the gems through it.
    event = &shown;
    Frame().SetTitle(shown.Name);
    Resize({width, height}); // for the title
    // An event may come without gem information. ShowCounts makes the same check and then leaves
    // its texts alone.
    if (const CorruptedGemInfo* const gems = shown.EventGem) {
        merchant->SetGraphicByID(gems->MerchantGraphicID);
        gem->SetGraphicByID(gems->GraphicID);
    }
    shopBanner->SetGraphicByID(shown.EmergenceShopPromoBannerGraphicID);
    quest->Init(shown);
    Speak();
    // Remembered here, so that Update doesn't repeat the work below until the remaining time has
    // moved on.
    shownSecond = shown.TimeLeft();
    timeLeft->Init(Game::Instance().ActiveValdrunsInstance()->Controller(), std::int32_t(shown.TimeLeft()));
    ShowCounts();
    ShowDialog();
}

void EmergenceDialog::Hide(bool instant)
{
    // The tip is hidden through the class and not through this dialog's children, so it has to be
    // asked for here before the dialog goes.
    TrackChallengeToggle::HideToolTip();
    FramedDialog::Hide(instant);
}

void EmergenceDialog::Speak()
{
    static const std::pair<Symbol, std::string_view> lines[]{
        {"emergence_event_dialog_description"_sym,
            "Something comes up from below. It brings gems, and I buy them. Do the quest of the day, and there are "
            "more."},
        {"zhoran_enclave_message_2"_sym, "Don't ask what they are for. I don't ask where you found them."},
        {"zhoran_enclave_message_3"_sym, "Mind the third step. It wasn't there this morning."},
        {"zhoran_enclave_message_4"_sym, "When this is over I was never here."},
    };
    // The exchange returns the old value, so the first call gives the introduction and later ones
    // pick at random, which may repeat a line. Show doesn't reset the flag: a dialog that is
    // opened again starts with a random line.
    const auto& [key, english] = std::exchange(hasSpoken, true)
        ? lines[engine::Utils::GetRandom(0, std::int32_t(std::size(lines)))]
        : lines[0];
    engine::ChangeText(*speech, game::Text(key, english));
    // Must come after the text is changed, as it needs the new height. A text 60 high goes to 52 +
    // floor((140 - 60) / 2) = 92.
    speech->SetY(top + std::floor((upperHeight - speech->TextHeight()) / 2));
}

void EmergenceDialog::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    // The event is held weakly and can vanish while the dialog is open, so this check comes before
    // anything that reads it.
    if (!event || !event->Active)
        return Hide();
    timeLeft->Update(elapsed);
    quest->Update(elapsed);
    // Stores the new time and compares the old one with it. With 3600 stored, frames that still
    // read 3600 stop here, and the first that reads 3599 goes on. What has to move in every frame
    // belongs above this line.
    if (std::exchange(shownSecond, event->TimeLeft()) == event->TimeLeft())
        return;
    quest->Refresh(*event);
    ShowCounts();
}

void EmergenceDialog::ShowCounts()
{
    CorruptedGemInfo* const gems = event->EventGem;
    if (!gems)
        return;
    gems->GetAmountForDrop(); // brings the next line's amount up to date
    // What drops have brought so far plus what could still be had, rounded to whole gems: 40
    // earned and 12.6 eligible give 53.
    const double expected = gems->CorruptedGemsEarnedFromThisEvent + std::nearbyint(gems->CurrentEligibleForAmount);
    const auto write = [](Symbol key, std::string_view english, std::string_view mark, std::string_view value) {
        return game::Text(key, english, {{mark, value}});
    };
    engine::ChangeText(*gemCount, "x" + Written(gems->InventoryCount()));
    // Both columns consist of a header and two lines. Keep their line breaks in step, or the rows
    // no longer stand side by side.
    engine::ChangeText(*earned,
        base::Concat(game::Text("emergence_header_you"_sym, "Your"), "\n",
            write("emergence_event_gem_progress"_sym, "x$amount from drops", "$amount",
                Written(gems->CorruptedGemsEarnedFromThisEvent)),
            "\n",
            write("emergence_quest_gem_progress"_sym, "x$amount from quests", "$amount",
                Written(quest->GemsForEachQuest() * quest->QuestsCompleted()))));
    // Depends on the text just written. If that is 130.5 wide, this column starts at ceil(452 +
    // 130.5) + 40 = 623, and the next line gives it the 249 that remain up to the right edge.
    available->SetX(std::ceil(gemsX + earned->TextWidth()) + betweenColumns);
    available->SetTextAreaWidth(float(width) - edge - available->X());
    // The maximum has two marks while the helper fills one, so $eventMax is replaced in a second
    // step.
    engine::ChangeText(*available,
        base::Concat(game::Text("emergence_header_available"_sym, "Available"), "\n",
            base::Replace(write("emergence_max_progress"_sym, "$max/$eventMax maximum", "$max", Written(expected)),
                "$eventMax", Written(gems->TotalExpectedEventGems)),
            "\n",
            write("emergence_early_end_explanation"_sym, "Drops end $time early", "$time",
                engine::Utils::FormatTime2(
                    gems->EndEarlyBySeconds, engine::Utils::TimeResolution::Minutes, false, 1))));
}

// --- Actions

void EmergenceDialog::OpenShop()
{
    GameDialogs::Instance().ShowShopDialog("emergence_dialog_shop_button",
        Game::Instance().ActiveValdrunsInstance()->Controller(), {.category = "corrupted_gem"_sym, .itemView = true});
    Hide();
}

void EmergenceDialog::ShowFAQ()
{
    // This dialog stays open meanwhile, which is why the FAQ asks for the layer DialogsOver.
    GameDialogs::Instance().ShowFAQDialog(game::Text("emergence_faq_title"_sym, "Emergence Events FAQ"),
        game::Text("emergence_faq"_sym), {}, engine::UseLayer::DialogsOver);
}

}
