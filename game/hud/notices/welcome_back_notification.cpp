#include "game/hud/notices/welcome_back_notification.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/console/menu/console_look.h"
#include "game/defs/features/notification_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/game_text.h"
#include "game/hud/notices/welcome_back_inventory_panel.h"
#include "game/hud/notices/welcome_back_panel.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/widgets/ui_constants.h"
#include "platform/app/system.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr Color highlight{1, 0.80784315f, 0, 1}, goldTint{1, 0.8117647f, 0.023529412f, 1};
constexpr float gap = 10, sideMargin = 75, endMargin = 25, border = 14;
constexpr float tileGap = 10;
constexpr std::size_t tilesInRow = 4;
constexpr float reactionTime = 0.5f;
constexpr float longestLine = 30; // height of the line with the time

bool OnConsole()
{
    return engine::IsConsole();
}

float ContentWidth()
{
    return OnConsole() ? 580 : 456;
}

std::string_view SmallFont()
{
    return OnConsole() ? "Zhavarr18" : "Zhavarr20";
}

// "1D 0H 5M 12S"
std::string TimeText(std::int32_t seconds)
{
    const struct {
        std::int32_t size;
        Symbol word;
        std::string_view english;
    } units[]{{engine::Utils::OneDayInSeconds, "day_word_abbreviated"_sym, "d"},
        {engine::Utils::OneHourInSeconds, "hour_word_abbreviated"_sym, "h"},
        {engine::Utils::OneMinuteInSeconds, "minute_word_abbreviated"_sym, "m"},
        {1, "second_word_abbreviated"_sym, "s"}};
    std::string text;
    for (const auto& unit : units) {
        const std::int32_t count = seconds / unit.size;
        seconds %= unit.size;
        if (count > 0 || !text.empty() || unit.size == 1)
            text += base::Concat(text.empty() ? "" : " ", count, base::ToUpper(game::Text(unit.word, unit.english)));
    }
    return text;
}

// The graphic's id for a chest, a currency or tokens; 0 when its definition is gone.
std::int32_t IconOf(Symbol type, std::int32_t id)
{
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    if (type == "add_time_gate_key_piece"_sym)
        return UIConstants::TimeGatePieceGraphicID;
    if (type == "add_event_tokens"_sym) {
        const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
        return event && event->EventToken ? event->EventToken->GraphicID : 0;
    }
    if (type == "add_chest"_sym) {
        const ChestTypeDef* const chest = defs.GetChestTypeDefByID(id);
        return chest ? chest->GraphicID : 0;
    }
    if (type == "add_patron_currency"_sym) {
        const PatronDef* const patron = defs.GetPatronDefByID(id);
        return patron ? patron->CurrencyGraphicID : 0;
    }
    const ResetCurrencyDef* const currency = defs.GetResetCurrencyDefByID(id);
    return currency ? currency->GraphicID : 0;
}

Ref<Drawable> AddCentered(Drawable& to, std::string_view text, std::string_view font, const Color& color)
{
    return engine::AddLabel(to, text, font, {.width = ContentWidth(), .align = "center", .color = color});
}

void Resize(Drawable& panel, const Rect& area)
{
    panel.SetPosition(area.Position());
    panel.SetWidth(area.width);
    panel.SetHeight(area.height);
}

}

WelcomeBackNotification::WelcomeBackNotification()
    : blocker(engine::AddBox(*this, {}, Color::Black)),
      box(New<Drawable>())
{
    blocker->SetName("WelcomeBackBlocker");
    blocker->SetMouseEnabled(false);
    blocker->SetAlpha(0.75f);
    addChild(box);
    MakeFrame();
    title = AddCentered(*box, game::Text("welcome_back_caps"_sym, "WELCOME BACK!"), "Zhavarr36",
        OnConsole() ? UIConstants::LightYellow : Color::White);
    timeAway = AddCentered(*box, "", SmallFont(), Color::White);
    progress = New<WelcomeBackPanel>();
    box->addChild(progress);
    youEarned = AddCentered(*box, game::Text("you_earned_colon"_sym, "You earned: "), SmallFont(), Color::White);
    goldFrame = engine::AddPanel(*box, OnConsole() ? "ConsoleBorder" : "BGThin");
    goldGlow = engine::AddGraphic(*box, "WelcomeBackGoldGlow");
    coin = engine::AddGraphic(*box, "WelcomeBackIcon");
    gold = engine::AddLabel(*box, "", "Zhavarr36", {.color = goldTint});
    rested = New<WelcomeBackPanel>();
    box->addChild(rested);
    pressArea = engine::AddBox(*box, {}, Color::Clear);
    pressArea->Events().MouseDown.Add(Bind<&WelcomeBackNotification::Pressed>(this));
    debugButton = engine::AddButton(*box, "Button_Green", "COPY", {35, 30});
    debugButton->OnClick = Bind<&WelcomeBackNotification::DebugClicked>(this);
    debugText = engine::AddLabel(*box, "", "Verdana12", {.color = Color::White});
}

void WelcomeBackNotification::MakeFrame()
{
    if (!OnConsole()) {
        frame = engine::AddPanel(*box, "BGStandard");
        underline = engine::AddGraphic(*box, "RedUnderlineShort");
        okButton = engine::AddButton(*box, "Button_SimpleGreen", game::Text("okay"_sym, "Okay"), {100, 50});
        okButton->OnClick = Bind<&WelcomeBackNotification::Pressed>(this);
        return;
    }
    frameInside = engine::AddBox(*box, {}, Color::Black);
    footer = engine::AddPanel(*box, "ConsoleDialogBanner");
    header = engine::AddPanel(*box, "ConsoleDialogBanner");
    frame = engine::AddPanel(*box, "ConsoleDialogBorder");
    closePrompt = New<engine::ConsoleButton>();
    closePrompt->Init(engine::ConsoleButtonData(base::Concat("[B] ", game::Text("CLOSE_TEXT"_sym, "Close"))));
    closePrompt->Layout();
    box->addChild(closePrompt);
}

// --- What was won

void WelcomeBackNotification::Init(const NotificationDef& won, Callback<void()> clicked)
{
    active = true;
    untilSeen.Start(reactionTime, nullptr, engine::Repeat::Once, engine::FrameTime::Real);
    onClick = std::move(clicked);
    for (Drawable* const tile : std::exchange(tiles, {}))
        tile->RemoveFromParent();

    ShowTimeAway(won.TimeAway);
    gold->SetText(
        base::Concat(engine::Utils::FormatBigNumber(won.GoldReceived), ' ', game::Text("goober_gold_name"_sym, "Gold")),
        "Zhavarr36");
    ShowProgress(won);
    rested->SetVisible(won.SpedUpSeconds >= 1);
    rested->Init("Buff_Rested",
        base::Concat(
            "Your rested valdruns will progress at an increased speed for {", TimeText(won.SpedUpSeconds), "}."),
        WelcomeBackPanel::Style::Framed);
    ShowEventTokens(won);
    for (const Loot& loot : CountLoot(won))
        ShowLoot(loot);
    debugText->SetText(won.DebugString, "Verdana12");
    debugText->SetVisible(false);
    debugButton->SetAlpha(0);
    Layout();
    if (OnConsole())
        engine::GamepadManager::Instance().PushOwner(*this);
}

void WelcomeBackNotification::ShowTimeAway(std::int32_t seconds)
{
    timeAway->SetTextWithHighlightFormating(
        game::Text(
            "you_were_away_for_offline"_sym, "You were away for $offlineTime.", {{"$offlineTime", TimeText(seconds)}}),
        highlight, SmallFont(), "center");
    if (!OnConsole())
        timeAway->ScaleTextToFit({}, longestLine, engine::Utils::GetFontList("Zhavarr20", "Zhavarr9"));
}

void WelcomeBackNotification::ShowProgress(const NotificationDef& won)
{
    progress->SetVisible(won.EndArea >= 1);
    if (won.ResetsDone >= 1 && !UserData::Instance().TikkorHandler().TikkorSaves().empty())
        return progress->InitTikkorResets(won);
    const std::string areas
        = TextIf(won.EndArea <= won.StartArea, {"got_as_far_as_area"_sym, "Got as Far as {Area $area}"},
            {"progressed_from_area_to"_sym, "Progressed From {Area $startArea to $summedAreas}"},
            {{"$area", won.EndArea}, {"$startArea", won.StartArea}, {"$summedAreas", won.EndArea}});
    progress->Init("Icon_WelcomeBackArea", areas, WelcomeBackPanel::Style::Filled, won.StoppedReason);
}

// In the order in which each kind was found first.
std::vector<WelcomeBackNotification::Loot> WelcomeBackNotification::CountLoot(const NotificationDef& won)
{
    std::vector<Loot> all;
    const auto add = [&all](Symbol type, std::int32_t id, Quad amount) {
        const auto known
            = std::ranges::find_if(all, [type, id](const Loot& loot) { return loot.Type == type && loot.ID == id; });
        if (known != all.end())
            known->Amount += amount;
        else
            all.push_back({type, id, amount});
    };
    for (const Json& entry : won.BossLoot) {
        const Quad count = SafeRead::Quad(entry, "count"_sym);
        for (const Symbol type : {"add_chest"_sym, "add_patron_currency"_sym, "add_reset_currency"_sym})
            if (entry.Has(type))
                add(type, SafeRead::Int(entry, type), count);
        if (entry.Has("add_event_tokens"_sym))
            add("add_event_tokens"_sym, 0, count);
        for (const Symbol type : {"add_soft_currency"_sym, "add_red_gems"_sym, "add_time_gate_key_piece"_sym})
            if (entry.Has(type))
                add(type, 0, SafeRead::Quad(entry, type));
    }
    const Json& resets = won.ResetLoot;
    if (resets.Has("chest_changes"_sym))
        for (const auto& [chest, change] : SafeRead::DictIntObj(resets, "chest_changes"_sym))
            add("add_chest"_sym, chest,
                std::max(0, SafeRead::Int(change, "after"_sym, -1) - SafeRead::Int(change, "before"_sym, -1)));
    if (resets.Has("red_rubies_before"_sym) && resets.Has("total_red_rubies"_sym))
        add("add_red_gems"_sym, 0,
            std::max(
                0, SafeRead::Int(resets, "total_red_rubies"_sym) - SafeRead::Int(resets, "red_rubies_before"_sym)));
    if (won.CurrentResetCurrency && resets.Has("reset_currency"_sym))
        add("add_reset_currency"_sym, won.CurrentResetCurrency->ID, SafeRead::Quad(resets, "reset_currency"_sym));
    return all;
}

WelcomeBackInventoryPanel& WelcomeBackNotification::AddTile(std::string_view amount)
{
    const Ref<WelcomeBackInventoryPanel>& tile = tiles.emplace_back(New<WelcomeBackInventoryPanel>(amount));
    box->addChild(tile);
    return *tile;
}

void WelcomeBackNotification::ShowEventTokens(const NotificationDef& won)
{
    for (const auto& [id, amount] : won.EventTokens) {
        const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetEvent(id);
        if (event && event->EventToken && amount > 0)
            AddTile(engine::Utils::FormatBigNumber(amount, true)).Icon().SetGraphicByID(event->EventToken->GraphicID);
    }
    std::ranges::reverse(tiles); // the latest event first
}

void WelcomeBackNotification::ShowLoot(const Loot& loot)
{
    if (loot.Amount <= 0)
        return;
    const std::string amount = engine::Utils::FormatBigNumber(
        loot.Amount, false, GameSettings::MaxWelcomeBackNotificationDigitsBeforeScientific);
    if (loot.Type == "add_soft_currency"_sym)
        AddTile(amount).Icon().SetGraphicByName("Icon_GemPile1");
    else if (loot.Type == "add_red_gems"_sym)
        AddTile(amount).Icon().SetGraphicByName("MarrovineY2_Icon_RedGem");
    else if (const std::int32_t icon = IconOf(loot.Type, loot.ID); icon > 0)
        AddTile(amount).Icon().SetGraphicByID(icon);
}

// --- Layout

void WelcomeBackNotification::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    blocker->Sprite().SetAsBox(screen.ScreenWidth + 2, screen.ScreenHeight, Color::Black);
    if (OnConsole())
        LayoutConsole();
    else
        LayoutDesktop();
    debugButton->SetPosition({frame->X() + 5, frame->Y() + frame->Height() - 35});
    debugText->SetPosition({debugButton->X() + 40, debugButton->Y() + (30 - debugText->TextHeight()) / 2});
}

// Returns where the last row ends.
float WelcomeBackNotification::PlaceTiles(Vector2 corner, float width)
{
    const float size = std::floor((width - float(tilesInRow - 1) * tileGap) / tilesInRow);
    for (std::size_t i = 0; i < tiles.size(); ++i) {
        tiles[i]->Layout(size);
        tiles[i]->SetPosition(corner + Vector2{float(i % tilesInRow), float(i / tilesInRow)} * (size + tileGap));
    }
    return tiles.empty() ? corner.y : tiles.back()->Y() + size + gap;
}

void WelcomeBackNotification::LayoutDesktop()
{
    const float width = ContentWidth(), fullWidth = width + 2 * sideMargin;
    float y = endMargin;
    title->SetPosition({sideMargin, y});
    y += title->TextHeight();
    underline->SetScaleX(1);
    underline->SetScaleX(title->TextWidth() / 2 / std::max(1.f, underline->Width()));
    underline->SetPosition({fullWidth / 2, y}); // its middle
    y += underline->Height() + gap;
    timeAway->SetPosition({sideMargin, y});
    y += timeAway->TextHeight() + gap;
    if (progress->Visible()) {
        progress->Layout(std::int32_t(fullWidth - 2 * gap));
        progress->SetPosition({gap, y});
        y += progress->Height() + gap;
    }
    youEarned->SetPosition({sideMargin, y});
    y += youEarned->TextHeight() + gap;

    Resize(*goldFrame, {sideMargin, y, width, coin->Height() + 2 * gap});
    coin->SetPosition(goldFrame->Position() + Vector2{gap, gap});
    const float besideCoin = coin->X() + coin->Width(), goldMiddle = (besideCoin + sideMargin + width) / 2;
    gold->SetPosition({goldMiddle - gold->TextWidth() / 2, coin->Y() + (coin->Height() - gold->TextHeight()) / 2});
    goldGlow->SetPosition({goldMiddle - goldGlow->Width() / 2, coin->Y() + (coin->Height() - goldGlow->Height()) / 2});
    y += goldFrame->Height() + gap;
    if (rested->Visible()) {
        rested->Layout(std::int32_t(width));
        rested->SetPosition({sideMargin, y});
        y += rested->Height() + gap;
    }
    y = PlaceTiles({sideMargin, y}, width);
    okButton->SetPosition({(fullWidth - 100) / 2, y});
    PlaceOnScreen({fullWidth, y + 50 + endMargin});
}

void WelcomeBackNotification::LayoutConsole()
{
    const float fullWidth = ContentWidth(), width = fullWidth - 2 * border;
    float y = border + gap;
    Resize(*header, {border, y, width, title->TextHeight() + timeAway->TextHeight() + 2 * gap});
    title->SetPosition({0, y + gap});
    timeAway->SetPosition({0, title->Y() + title->TextHeight()});
    y += header->Height() + gap;
    if (progress->Visible()) {
        progress->Layout(std::int32_t(width));
        progress->SetPosition({border, y});
        y += progress->Height() + gap;
    }
    youEarned->SetPosition({0, y});
    y += youEarned->TextHeight() + gap;

    Resize(*goldFrame, {border + gap, y, width - 2 * gap, coin->Height() + 2 * gap});
    const float middle = y + goldFrame->Height() / 2;
    coin->SetPosition({goldFrame->X() + 4 + gap, middle - coin->Height() / 2});
    gold->SetPosition({(fullWidth - gold->TextWidth()) / 2, middle - gold->TextHeight() / 2});
    goldGlow->SetPosition({(fullWidth - goldGlow->Width()) / 2, middle - goldGlow->Height() / 2});
    y += goldFrame->Height() + gap;
    if (rested->Visible()) {
        rested->Layout(std::int32_t(width - 2 * gap));
        rested->SetPosition({border + gap, y});
        y += rested->Height() + gap;
    }
    y = PlaceTiles({border + gap, y}, width - 2 * gap);

    const Vector2 prompt = closePrompt->Size();
    Resize(*footer, {border + width - prompt.x - 2 * gap, y, prompt.x + 2 * gap, prompt.y + 2 * gap});
    closePrompt->SetPosition(footer->Position() + Vector2{gap, gap});
    y += footer->Height() + gap;
    ConsoleLook::FillFrame(*frameInside, {fullWidth, y + border});
    PlaceOnScreen({fullWidth, y + border});
}

void WelcomeBackNotification::PlaceOnScreen(Vector2 size)
{
    Resize(*frame, {0, 0, size.x, size.y});
    pressArea->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), Color::Clear);
    for (Drawable* const part : std::initializer_list<Drawable*>{pressArea, okButton, debugButton})
        if (part)
            box->setChildIndex(part, -1);
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    box->SetPosition((Vector2{float(screen.ScreenWidth), float(screen.ScreenHeight)} - size) / 2);
}

// --- Clicks

// A press in the first moment was meant for something below.
void WelcomeBackNotification::Pressed()
{
    if (!untilSeen.Active())
        Clicked();
}

void WelcomeBackNotification::Clicked()
{
    if (!std::exchange(active, false))
        return;
    onClick();
    if (OnConsole())
        engine::GamepadManager::Instance().RemoveOwner(*this);
    UserData::Instance().EventDispatcher().FireWelcomeDialogClosed();
}

bool WelcomeBackNotification::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::B || mode != engine::GamepadButtonMode::Down)
        return false;
    Pressed();
    return true;
}

void WelcomeBackNotification::DebugClicked()
{
    if (debugText->Visible())
        return platform::System::SetClipboard(debugText->Text());
    debugButton->SetAlpha(1);
    debugText->SetVisible(true);
}

}
