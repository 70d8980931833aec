/*
 * Shows a locked year in two halves: the hero and the locked mark on the left, the explanation,
 * the unlock button and the player's pieces on the right. Show fills in texts and figure for the
 * year set by SetYear, and Layout places them by their measured sizes. A click runs AskToUnlock,
 * which asks for confirmation and leads to Unlock or, when the price isn't met, to BuyPieces. The
 * answer to Unlock goes through Answered to OnAnswered, on which the special event dialog looks at
 * the year again.
 */
#include "game/dialogs/event/event_year_locked_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/cost.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/event/special_event_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/patrons/currency_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_time_gate_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t piecesGraphic = 3378, piecesPack = 54; // a premium item
constexpr std::int32_t promptSize = 28;
constexpr float heroScale = 1.25f, lockSize = 32;
constexpr float glowSize = 128; // of its graphic
const Color light = Color::FromHex(0x8FC4F0); // as in the choice of years
constexpr Vector2 unlockSize{230, 40}, buySize{90, 46};

// Consoles have no button in it.
Vector2 PurseSize()
{
    return {engine::IsConsole() ? 240.f : 350.f, 70};
}

std::string Paragraphs(std::initializer_list<std::string> parts)
{
    std::string all;
    // The blank line goes only before a part that follows some text, so two parts get one between
    // them and a single part stays as it is.
    for (const std::string& part : parts)
        all += (all.empty() ? "" : "\n\n") + part;
    return all;
}

}

// Builds the parts once; what depends on the year stays empty until Show. The initializers run in
// the order of the members in the class, and each Add call puts its child on the panel at once, so
// moving a member there also changes what lies on top of what.
EventYearLockedPanel::EventYearLockedPanel()
    : background(engine::AddPanel(*this, "ContainerBox2_SideBar")),
      title(engine::AddLabel(*this, "", "Zhavarr24", {.outlined = true})),
      glow(engine::AddGraphic(*this, "RadialGlow")),
      figure(engine::AddGraphic(*this, "")),
      lock(engine::AddIcon(*this, "Icon_BigLock", {lockSize, lockSize})),
      lockedText(engine::AddLabel(*this, game::Text("EVENTYEARCHOICEOPTION_YEAR_LOCKED_TEXT"_sym, "Year Locked"),
          "Zhavarr18", {.outlined = true})),
      description(engine::AddLabel(*this, "", "Verdana14", {.width = 1, .align = "center"})),
      unlockButton(engine::AddButton(*this, "Button_SimpleGreen", " ", unlockSize)),
      purse(New<engine::Drawable>()),
      pieces(New<CurrencyDisplay>())
{
    glow->SetTint(light);
    glow->SetAlpha(0.6f);
    figure->SetScale(heroScale);
    figure->UseRealTime = true;
    unlockButton->SetIconOffset(std::int32_t(unlockSize.x / 2) - 24, 0); // behind the text
    unlockButton->OnClick = Bind<&EventYearLockedPanel::AskToUnlock>(this);
    addChild(purse);
    const Vector2 purseSize = PurseSize();
    engine::AddPanel(*purse, "FancyInnerContainerBox", {0, 0, purseSize.x, purseSize.y});
    purse->addChild(pieces);
    if (!engine::IsConsole()) {
        // The purse is 350 wide here, so with the button's 90 and a margin of 12 there is 248 left
        // for the amount.
        const auto buy = engine::AddButton(*purse, "Button_SimpleBlue",
            game::Text("EVENTYEARLOCKEDPANEL_BUY_MORE_TEXT"_sym, "Buy More"), buySize,
            {purseSize.x - buySize.x - 12, (purseSize.y - buySize.y) / 2});
        buy->OnClick = Bind<&EventYearLockedPanel::BuyPieces>(this);
        // What follows is for consoles alone. Elsewhere details and prompt stay null, which Show
        // and Layout have to allow for.
        return;
    }
    details = engine::AddLabel(*this, "", "Verdana12", {.width = 1, .align = "center"});
    prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::X, "$", "Zhavarr20", promptSize));
    addChild(prompt);
}

// Any other price, or none, is told as free.
bool EventYearLockedPanel::CostsPieces() const
{
    // The price may be missing, so it is tested before its type is read. A true result is what
    // lets the other methods dereference NextYearUnlockCost.
    return Event().NextYearUnlockCost && Event().NextYearUnlockCost->Type == CostType::TimeGatePieces;
}

std::string EventYearLockedPanel::YearName() const
{
    // Indices start at 0, so index 0 reads as Year 1.
    return base::Concat(game::Text("CONSOLEEVENTSELECTORITEM_YEAR_TEXT"_sym, "Year"), " ", YearIndex() + 1);
}

void EventYearLockedPanel::Show()
{
    // A year may have no heroes: then the title is the year's name alone, the figure is hidden and
    // the details are empty.
    const HeroDef* const hero = Year().Heroes.empty() ? nullptr : Year().Heroes.front();
    engine::ChangeText(*title, hero ? base::Concat(YearName(), " - ", hero->Name()) : YearName());
    figure->SetVisible(hero);
    if (hero) {
        figure->LoadFromGraphicID(hero->GraphicLarge());
        figure->SetSequence(hero->AnimationFrames.Idle());
        figure->gotoAndPlay(0);
    }
    if (details)
        engine::ChangeText(*details, hero ? Describe(*hero) : "");

    const bool costsPieces = CostsPieces();
    // Called only when costsPieces is true, as there may be no price otherwise.
    const auto price = [this] {
        const Cost& cost = *Event().NextYearUnlockCost;
        return engine::IsConsole() ? cost.GetAmountString() : base::Concat(cost.Amount);
    };
    unlockButton->SetButtonText(base::Concat(game::Text("UNLOCK_TEXT"_sym, "Unlock"), " ", YearName(),
        costsPieces ? base::Concat(" - x", price()) : base::Concat(" (", game::Text("free"_sym, "Free"), ")")));
    // The panel is shown again for other years, so an icon left by an earlier Show has to go when
    // this one is free.
    if (costsPieces)
        unlockButton->SetIcon(piecesGraphic);
    else
        unlockButton->RemoveIcon();
    purse->SetVisible(costsPieces);
    pieces->Init(piecesGraphic, game::Text("time_gate_pieces"_sym, "Time Gate Pieces"),
        UserData::Instance().TimeGateHandler().GatePieces);

    const std::string locked = game::Text("adventures_and_progress_locked"_sym,
        "Adventures and progress for this previous year Valdrun are currently locked.");
    engine::ChangeText(*description,
        costsPieces
            ? Paragraphs({locked,
                  game::Text("unlock_access_to_this_valdruns_adv"_sym,
                      "Unlock access to this Valdruns' adventures and progress for 6 Time Gate Pieces. You will also "
                      "immediately receive 5,000 event tokens.")})
            : Paragraphs({locked,
                  game::Text("you_can_choose_to_unlock_free"_sym,
                      "You can choose one of the previous years' Valdruns to unlock for free."),
                  game::Text("access_to_the_remaining_valdruns"_sym,
                      "Access to the remaining Valdruns' adventures and progress can be unlocked for time gate "
                      "pieces.")}));
}

void EventYearLockedPanel::Layout(std::int32_t width, std::int32_t height)
{
    const Vector2 size{float(width), float(height)};
    // Rounded down to a whole number: the special event dialog gives 774 by 339, which makes 387.
    const float half = std::floor(size.x / 2);
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    // The title and the texts below are measured here, so a Layout is needed after Show has
    // changed them.
    title->SetPosition({(half - title->TextWidth()) / 2, 14});
    if (details) {
        details->SetTextAreaWidth(half);
        details->SetY(title->Y() + std::ceil(title->TextHeight()));
    }
    figure->SetPosition({half / 2, size.y - 76});
    // Fits the glow into the left half with 8 to spare: min(387, 339) - 8 = 331, a scale of about
    // 2.59 for a graphic of 128.
    glow->SetScale((std::min(half, size.y) - 8) / glowSize);
    glow->SetPosition({half / 2, size.y / 2}); // its pivot is its middle
    const engine::Arrangement state = engine::Row(8, {lock, lockedText});
    state.PlaceAt({(half - state.Size().x) / 2, size.y - 56});

    // The width comes before the column, since the height of the wrapped text decides where the
    // button goes.
    description->SetTextAreaWidth(half - 30);
    engine::Column(24, {description, engine::Row(8, {prompt, unlockButton})}, engine::Across::Middle)
        .PlaceAt({half, 40});
    const Vector2 purseSize = PurseSize();
    // Centred in the right half, 12 above the lower edge: with a half of 387 and a height of 339,
    // a purse 350 wide stands at 405.5, 257.
    purse->SetPosition({half + (half - purseSize.x) / 2, size.y - purseSize.y - 12});
    pieces->Layout(50);
    pieces->SetPosition({10, 10});
}

// --- Unlocking

void EventYearLockedPanel::AskToUnlock()
{
    // Runs the given step if the player confirms; a refusal does nothing. The inner callback keeps
    // its own copy of then, because say may have returned by the time of the answer.
    const auto say = [this](std::string_view message, std::string_view ok, Callback<void()> then) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            message, ok, game::Text("CANCEL_TEXT"_sym, "Cancel"), Bind(this, [then](bool yes) {
                if (yes)
                    then();
            }));
    };
    const std::string year = base::Concat(YearIndex() + 1), unlock = game::Text("UNLOCK_TEXT"_sym, "Unlock");
    // The free case has to leave first, because the lines below dereference the price.
    if (!CostsPieces())
        return say(game::Text("unlock_year_for_free"_sym,
                       "Unlock Year $year for free? The remaining event years will be unlockable for Time Gate Pieces.",
                       {{"$year", year}}),
            unlock, Bind<&EventYearLockedPanel::Unlock>(this));
    const Cost& cost = *Event().NextYearUnlockCost;
    if (cost.Met())
        return say(game::Text("unlock_year_for_cost"_sym, "Unlock Year $year for $cost?",
                       {{"$year", year}, {"$cost", cost.String()}}),
            unlock, Bind<&EventYearLockedPanel::Unlock>(this));
    // The price isn't met: the same kind of box tells what is missing, and confirming it leads to
    // BuyPieces instead of Unlock.
    say(base::Concat(game::Text("requires_amount"_sym, "Requires $amount.", {{"$amount", cost.String()}}), " ",
            game::Text("you_currently_have_amount"_sym, "You currently have $amount.",
                {{"$amount", UserData::Instance().TimeGateHandler().GatePieces}})),
        game::Text("EVENTYEARLOCKEDPANEL_BUY_MORE_TEXT"_sym, "Buy More"), Bind<&EventYearLockedPanel::BuyPieces>(this));
}

void EventYearLockedPanel::Unlock()
{
    // Nothing on the panel changes here; it stays as it is until the answer arrives.
    Event().UnlockYear(YearIndex(), Bind<&EventYearLockedPanel::Answered>(this));
}

void EventYearLockedPanel::BuyPieces()
{
    HideDialog<SpecialEventDialog>();
    constexpr std::string_view source = "event_dialog_time_gate";
    OstvarsGameController* const controller = Game::Instance().ActiveValdrunsInstance()->Controller();
    // The deal may be missing; on consoles a null pack becomes an empty item key.
    PremiumItemDef* const pack = UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(piecesPack);
    if (engine::IsConsole()) // the shop keeps its first category
        GameDialogs::Instance().ShowShopDialog(
            source, controller, {.itemKey = pack ? pack->GetShopItemKey() : "", .itemView = true});
    else
        GameDialogs::Instance().ShowPackInShopDialog(source, controller, pack);
}

}
