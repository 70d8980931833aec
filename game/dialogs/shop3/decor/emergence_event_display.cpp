/*
 * Presents a merchant with the player's corrupted gems, a countdown and a remark, which differ by
 * whether an event is active. Init reads that state and fills everything in; when the countdown
 * ends it calls Init again, so the panel changes over by itself. Positions are fixed within
 * BaseSize, except for the gem count, which is centred anew as its width changes. Clear ends the
 * countdown and the listening to the gems.
 */
#include "game/dialogs/shop3/decor/emergence_event_display.h"

#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/shop3/currency_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

namespace
{

constexpr float margin = 14, speechPadding = 24, speechTail = 18;
constexpr Rect bubble{margin, 230, EmergenceEventDisplay::BaseSize.x - 2 * margin, 130};

}

EmergenceEventDisplay::EmergenceEventDisplay()
    : gems(New<ShopCurrencyDisplay>()),
      timeTitle(engine::AddLabel(*this, "", "Zhavarr18", {.width = BaseSize.x, .align = "center"})),
      timeText(engine::AddLabel(*this, "", "Zhavarr18", {.width = BaseSize.x, .align = "center"})),
      countdown(*timeText)
{
    // The time labels are children already, so the panel is put at index 0 to lie behind them.
    if (!engine::IsConsole())
        addChildAt(engine::AddPanel(*this, "ContainerBox1Transparent", {0, 0, BaseSize.x, BaseSize.y}), 0);
    addChild(gems);
    // A longer or shorter number changes the width, and with it the centred position.
    gems->OnNumberChanged = Bind<&EmergenceEventDisplay::PlaceGems>(this);
    timeTitle->SetPosition({0, 82});
    timeText->SetPosition({0, 108});
    countdown.Format = &CountdownText::InWords;
    countdown.OnOver = Bind<&EmergenceEventDisplay::Init>(this);
    merchant = New<engine::Drawable>();
    merchant->SetPosition({BaseSize.x * 0.4f, BaseSize.y}); // below the tail of what he says
    // Added before the speech bubble, which therefore lies over him.
    addChild(merchant);
    engine::AddPanel(*this, "SpeechBubble", bubble);
    speech = engine::AddLabel(*this, "", "Zhavarr18",
        {.at = {bubble.x + speechPadding, bubble.y + speechPadding},
            .width = bubble.width - 2 * speechPadding,
            .color = Color::FromHex(0x35203f)});
    faqButton = engine::AddButton(*this, "Button_Blue", game::Text("learn_more_faq"_sym, "Learn More (FAQ)"),
        {engine::IsConsole() ? BaseSize.x : 180, 55});
    faqButton->SetPosition({(BaseSize.x - faqButton->Width()) / 2, 152});
    faqButton->OnClick = Bind<&EmergenceEventDisplay::ShowFAQ>(this);
    if (engine::IsConsole())
        faqButton->SetConsoleButton(engine::GamepadButton::X);
}

void EmergenceEventDisplay::Init()
{
    const UserSpecialEvents& events = UserData::Instance().SpecialEvents();
    const SpecialEventHandler* const event = events.GetActiveEmergenceEvent();
    // Without an event, or with one that has no gem, the independent gems supply the count and the
    // merchant's picture.
    CorruptedGemInfo& info = event && event->EventGem ? *event->EventGem : CorruptedGemInfo::EventIndependent();
    // May be repeated without Clear, as this Init of the gems drops its own former subscription.
    gems->Init(info);
    gems->Layout(56, 1);
    // The callback has already placed the gems during their Init, but Layout may change the width
    // and doesn't call it.
    PlaceGems();
    merchant->LoadFromGraphicID(info.MerchantGraphicID);
    engine::ChangeText(*timeTitle,
        event ? game::Text("emergence_active_for"_sym, "The ground stays open for")
              : game::Text("next_emergence_in"_sym, "It opens again in"));
    // Active, the time runs to the event's end, otherwise to the next one's start.
    const engine::SimpleTimeRemaining left
        = event ? engine::SimpleTimeRemaining(std::int32_t(event->TimeLeft())) : events.TimeToNextEmergenceEvent;
    countdown.Init(left, "$time");
    // The text has 130 - 2 * 24 = 82 of height, inside the padding.
    speech->SetText(MerchantSays(event != nullptr, left.TimeRemaining()), {}, bubble.height - 2 * speechPadding,
        engine::Utils::GetFontList("Zhavarr18", "Zhavarr10"));
    // Centres the text in the bubble without its tail: of 130 - 18 = 112, a text of 40 leaves 36
    // above it, which puts it at 266.
    speech->SetY(bubble.y + (bubble.height - speechTail - speech->TextHeight()) / 2);
}

void EmergenceEventDisplay::PlaceGems()
{
    gems->SetPosition({(BaseSize.x - gems->Width()) / 2, margin});
}

std::string EmergenceEventDisplay::MerchantSays(bool active, std::int32_t secondsLeft)
{
    constexpr std::int32_t day = 86400;
    // The first remark is the first text of its list and later ones are random. Clear doesn't
    // reset this. The number indexes either list, so both need three texts.
    const std::int32_t which = std::exchange(greeted, true) ? engine::Utils::GetRandom(0, 3) : 0;
    if (active) {
        const std::string texts[]{
            game::Text("zhoran_enclave_message_1"_sym, "The ground is up, and so am I. What did you find?"),
            game::Text("zhoran_enclave_message_2"_sym, "I take the odd gems. Somebody has to."),
            game::Text("zhoran_enclave_message_4"_sym, "They glow at night. I sleep with a hat on my face.")};
        return texts[which];
    }
    // Whole days, but at least one: 200000 seconds give 2, and an hour gives 1 instead of 0.
    const std::initializer_list<engine::TextMark> days{{"$daysUntilNextEvent", std::max(1, secondsLeft / day)}};
    const std::string texts[]{
        game::Text("zhoran_enclave_message_5"_sym,
            "All quiet below. Days until it isn't: $daysUntilNextEvent. My stall stays open.", days),
        game::Text("zhoran_enclave_message_6"_sym, "If you have gems left, I have things left.", days),
        game::Text("zhoran_enclave_message_7"_sym, "I listened at the ground. It said $daysUntilNextEvent.", days)};
    return texts[which];
}

void EmergenceEventDisplay::ShowFAQ()
{
    GameDialogs::Instance().ShowFAQDialog(game::Text("emergence_faq_title"_sym, "Emergence Events FAQ"),
        game::Text("emergence_faq"_sym), {}, engine::UseLayer::DialogsOver);
}

void EmergenceEventDisplay::Clear()
{
    // A countdown left running would call Init at its end and subscribe to the gems again.
    countdown.Stop();
    gems->Clear();
}

bool EmergenceEventDisplay::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The owner passes its buttons on to here, and the FAQ button, set to X on consoles, decides
    // whether one is its own.
    return faqButton->OnGamepadButton(button, mode);
}

}
