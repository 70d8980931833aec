/*
 * Shows one running campaign: a map picture with a marker for each role that has a player, and
 * round it name, rules, clocks, points, health, supplies and messages. Init fills these parts and
 * subscribes to the campaign's events, which then refresh single parts; potions used, messages
 * read and rewards claimed go through Refill, which runs Init and Layout again. Layout has to
 * follow Init, as it alone places the markers. It also works out the field, which the placing
 * methods share and which the event handlers use again between layouts. Clear ends the
 * subscriptions.
 */
#include "game/dialogs/trials/trials_campaign_panel.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/defs/campaigns/trials_player_def.h"
#include "game/defs/campaigns/trials_role_def.h"
#include "game/dialogs/bullet_list.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/trials/trials_complete_dialog.h"
#include "game/dialogs/trials/trials_details.h"
#include "game/dialogs/trials/trials_dps_breakdown.h"
#include "game/dialogs/trials/trials_health_bar.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/dialogs/trials/trials_messages.h"
#include "game/dialogs/trials/trials_previous_campaign_display.h"
#include "game/dialogs/trials/trials_role_marker.h"
#include "game/dialogs/trials/trials_supplies.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/visuals/effects/particle_system.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr std::int32_t mapGraphicID = 11012;
constexpr Vector2 mapSize{960, 503}; // in which places are counted, however large the picture is
constexpr float mostStretched = 1.06f; // a little, rather than with narrow strips beside it
constexpr Vector2 steamingKettle{700, 212};
constexpr Color sky = Color::FromHex(0x241d4a), ground = Color::FromHex(0x6f64a6); // at the picture's edges
constexpr float leastHeight = 790; // on smaller screens all of it shrinks
constexpr float edge = 10, gap = 8, padding = 12;
constexpr float nameWidth = 340, nameHeight = 72, leftWidth = 328;
constexpr float bossHeight = 56, clockHeight = 34, clockStep = 39;
constexpr float leastRules = 40; // two lines; else all on the left shrinks instead
constexpr std::int32_t rulesMaskLayer = 3;
constexpr std::int32_t previousWidth = 240;
// The values index the list from PointsTitles and the lines of the tooltip, so their order must
// match the titles.
enum PointsLine : std::size_t { Base, VictoryBonus, HeroBonus, Most };

// Only the part above 1 is shown: a multiplier of 1.25 is formatted from 25, and 1 from 0.
std::string Percent(double multiplier)
{
    return base::Concat(engine::Utils::FormatBigNumber((multiplier - 1) * 100), "%");
}

std::vector<std::string> PointsTitles()
{
    return {game::Text("trials_campaign_base"_sym, "Base"),
        game::Text("trials_campaign_victory_bonus"_sym, "Victory Bonus"),
        game::Text("trials_campaign_valdrun_bonus"_sym, "Valdrun Bonus"), game::Text("trials_campaign_max"_sym, "Max")};
}

void SetArea(engine::Drawable& frame, const Rect& area)
{
    frame.SetPosition(area.Position());
    frame.SetWidth(area.width);
    frame.SetHeight(area.height);
}

void MakeSmoke(ParticleSystem& smoke)
{
    smoke.SetParticleGraphics(std::vector<std::string>{"Effect_TrialsSmokeParticle_1", "Effect_TrialsSmokeParticle_2"});
    smoke.RemoveDrawablesWhenDone = false;
    smoke.SetTimeToLive(10);
    smoke.SpawnRate = 0.25f;
    smoke.OverrideParticleChanceOfSpawning = 1; // there are few enough
    // Opacity rises from 0 to 0.8 at 0.2, holds until 0.6 and is back at 0 at the end, so that a
    // puff neither pops in nor breaks off. Its scale grows all the while, from 0.6 to 1.
    for (const auto& [alpha, at] : {std::pair(0.f, 0.f), {0.8f, 0.2f}, {0.8f, 0.6f}, {0.f, 1.f}})
        smoke.AlphaLerp.Add(alpha, at);
    for (const auto& [scale, at] : {std::pair(0.6f, 0.f), {0.8f, 0.2f}, {0.9f, 0.6f}, {1.f, 1.f}})
        smoke.ScaleLerp.Add({scale, scale}, at);
}

}

// Children are added from back to front: the three boxes, the picture and the smoke lie under the
// frames and texts. The tip is built on pointsArea, so that member must stay declared before
// pointsTip.
TrialsCampaignPanel::TrialsCampaignPanel()
    : above(engine::AddBox(*this, {}, sky)),
      beside(engine::AddBox(*this, {}, Color::White)),
      below(engine::AddBox(*this, {}, ground)),
      picture(New<engine::UniformScaledGraphic>()),
      smoke(New<ParticleSystem>()),
      pointsIcon(New<engine::UniformScaledGraphic>()),
      pointsArea(New<engine::Drawable>()),
      pointsDetails(New<TrialsDetails>(PointsTitles())),
      pointsTip(*pointsArea)
{
    addChild(picture);
    MakeSmoke(*smoke);
    addChild(smoke);
    addChild(&smoke->ParticleLayer());

    nameFrame = engine::AddPanel(*this, "Trials_Shade");
    banner = engine::AddIcon(*this, "Zhavarr_Banner", {52, 52});
    name = engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true, .color = TrialsLook::Ember});
    difficulty = engine::AddLabel(*this, "", "Verdana14");

    left = New<engine::Drawable>();
    addChild(left);
    rulesFrame = engine::AddPanel(*left, "Trials_Shade");
    day = engine::AddLabel(*left, "", "Zhavarr16");
    rules = New<BulletList>("circle_8");
    rulesWindow = New<engine::ScrollWindow<std::int32_t, BulletList>>(rulesMaskLayer);
    // The window gets the one list that the panel owns instead of a new one for each entry. Giving
    // it back only takes it off its parent, so PlaceRules can move it between the window and the
    // left box.
    rulesWindow->DisplayItemSource = Bind(this, [this](std::int32_t) { return rules; });
    rulesWindow->DisplayItemReturn = [](BulletList* shown) { shown->RemoveFromParent(); };
    left->addChild(rulesWindow);
    breakdown = New<TrialsDPSBreakdown>();
    left->addChild(breakdown);
    warningIcon = engine::AddIcon(*left, "Warning_Icon", {20, 20});
    warning = engine::AddLabel(*left, game::Text("trials_party_waiting_for_reset"_sym), "Verdana12",
        {.width = leftWidth - 2 * padding - 26, .color = TrialsLook::Honey});

    supplies = New<TrialsSupplies>();
    supplies->OnPotionUsed = Bind<&TrialsCampaignPanel::Refill>(this);
    addChild(supplies);
    for (Clock& clock : clocks)
        clock = {engine::AddPanel(*this, "Trials_Shade"), engine::AddIcon(*this, "Icon_Prestige", {28, 28}),
            engine::AddLabel(*this, "", "Verdana12")};

    bossFrame = engine::AddPanel(*this, "Trials_Shade");
    addChild(pointsIcon);
    pointsIcon->SetSize(42, 42);
    points = engine::AddLabel(*this, "", "Zhavarr14", {.color = TrialsLook::Butter});
    pointsName = engine::AddLabel(*this, "", "Verdana10", {.color = TrialsLook::Pale});
    addChild(pointsArea);
    // It serves only as the area that the tip is tied to; its white box must not be seen over the
    // icon and the texts.
    pointsArea->SetAlpha(0);
    pointsTip.OnShow = Bind<&TrialsCampaignPanel::ShowPoints>(this);
    health = New<TrialsHealthBar>();
    addChild(health);
    partyTotal = engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true, .color = TrialsLook::Butter});

    previous = New<TrialsPreviousCampaignDisplay>();
    previous->OnClaim = Bind<&TrialsCampaignPanel::ShowResults>(this);
    addChild(previous);
    messages = New<TrialsMessages>();
    messages->OnRead = Bind<&TrialsCampaignPanel::Refill>(this);
    addChild(messages);
}

// --- Display

void TrialsCampaignPanel::Init(TrialsCampaignDef& of)
{
    // Refill comes here again and again with the same campaign; without this, each round would add
    // another set of subscriptions and every event would be handled several times.
    Clear();
    // Only a plain pointer: handlers, tooltip and Refill read it later, so the campaign has to
    // live as long as they may run.
    campaign = &of;
    picture->SetGraphicByID(mapGraphicID);
    smoke->Activate(nullptr);
    ShowName();
    ShowRules();
    ShowRoles();
    supplies->Init(*campaign);
    messages->Init(*campaign);

    pointsIcon->SetGraphicByID(UserLegendaryHandler::PointsGraphicID);
    engine::ChangeText(*points, TrialsLook::Amount(campaign->PointsMax));
    engine::ChangeText(*pointsName, UserData::Instance().LegendaryHandler().PointsName());
    ShowPrevious();

    news(campaign->OnTotalDamageUpdated, Bind<&TrialsCampaignPanel::DamageChanged>(this));
    news(campaign->OnTodayTimerUpdated, Bind<&TrialsCampaignPanel::ShowTodayLeft>(this));
    news(campaign->OnWeekTimerUpdated, Bind<&TrialsCampaignPanel::ShowWeekLeft>(this));
    // There may be no active player, and then no DPS updates are followed; the DPS is still shown
    // once below.
    if (campaign->ActivePlayer)
        news(campaign->ActivePlayer->OnDPSUpdated, Bind<&TrialsCampaignPanel::DPSChanged>(this));
    news(UserData::Instance().EventDispatcher().TrialsRewardClaimed, Bind<&TrialsCampaignPanel::Refill>(this));
    // The handlers are called once by hand, or these parts would keep their old contents until the
    // first event arrives.
    DamageChanged();
    DPSChanged();
    ShowTodayLeft();
    ShowWeekLeft();
}

// Stops the events, the markers and the smoke, but leaves the texts and the campaign pointer as
// they are. Init starts all of it again.
void TrialsCampaignPanel::Clear()
{
    news.Clear();
    for (const auto& [role, marker] : markers)
        marker->Clear();
    smoke->Deactivate();
}

// The answer may come when the dialog has left.
void TrialsCampaignPanel::Refill()
{
    if (!AttachedToRoot())
        return;
    // New texts can have other sizes and new markers have no place yet, so the last known size is
    // laid out once more.
    Init(*campaign);
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void TrialsCampaignPanel::ShowName()
{
    TrialsLook::ShowPlayerName(*name, campaign->CampaignName());
    const TrialsDifficultyDef* const def = campaign->DifficultyDef();
    engine::ChangeText(*difficulty, def ? def->Name : std::string());
}

void TrialsCampaignPanel::ShowRules()
{
    engine::ChangeText(
        *day, base::Concat(game::Text("trials_campaign_current_day"_sym, "Current Day"), ": ", campaign->CurrentDay));
    rules->Clear();
    for (const std::string& rule : campaign->GameRulesStrings)
        rules->AddLine(rule, "Verdana12");
}

void TrialsCampaignPanel::ShowRoles()
{
    // Markers are kept by role and used again by later campaigns. A role without a player in this
    // one only has its marker hidden, so a marker that exists need not be visible.
    for (TrialsRoleDef* const role : campaign->Handler->Roles()) {
        // A reference into the dictionary: looking up a new role adds an empty entry, which the
        // next lines fill in place.
        Ref<TrialsRoleMarker>& marker = markers[role];
        if (!marker) {
            marker = New<TrialsRoleMarker>();
            marker->StartButton().OnClick = Bind<&TrialsCampaignPanel::StartClicked>(this);
            addChildAt(marker, getChildIndex(nameFrame)); // boxes may cover it
        }
        TrialsPlayerDef* const player = campaign->GetRolePlayer(*role);
        marker->SetVisible(player);
        if (player)
            marker->Init(*player);
    }
}

void TrialsCampaignPanel::ShowPoints(ToolTipData& data) const
{
    const std::string name = UserData::Instance().LegendaryHandler().PointsName();
    const std::vector<std::string> titles = PointsTitles();
    // Only the first and the last line are amounts of points and carry their name; the two bonuses
    // between them are percentages.
    for (const PointsLine line : {Base, Most})
        pointsDetails->SetTitle(line, base::Concat(titles[line], " ", name, ":"));
    pointsDetails->Set(Base, TrialsLook::Amount(campaign->PointsBase), UserLegendaryHandler::PointsGraphicID);
    pointsDetails->Set(VictoryBonus, Percent(campaign->PointsVictoryMultiplier));
    pointsDetails->Set(HeroBonus, Percent(campaign->PointsServerHeroMultiplier));
    // A multiplier of 1 or less gives no bonus, and the line would only read 0% or lower.
    pointsDetails->SetShown(HeroBonus, campaign->PointsServerHeroMultiplier > 1);
    pointsDetails->Set(Most, TrialsLook::Amount(campaign->PointsMax), UserLegendaryHandler::PointsGraphicID);
    pointsDetails->Layout();
    data.BuildFrom(*pointsDetails);
}

void TrialsCampaignPanel::ShowPrevious()
{
    TrialsCampaignDef* const unclaimed = campaign->Handler->PendingUnclaimedCampaign();
    previous->SetVisible(unclaimed);
    if (unclaimed)
        previous->Init(*unclaimed);
}

void TrialsCampaignPanel::DamageChanged()
{
    const TrialsDifficultyDef* const def = campaign->DifficultyDef();
    // Without a difficulty, the full health is given as 0.
    health->Init(campaign->ZhavarrCurrentHealth(), campaign->TotalBonusZhavarrDamage, def ? def->ZhavarrHealth : 0);
}

void TrialsCampaignPanel::DPSChanged()
{
    // Taken before Init, which can change the height. The whole left side is arranged again only
    // if it did, not at each DPS update.
    const float height = breakdown->Height();
    breakdown->Init(*campaign);
    if (breakdown->Height() != height) // a bonus has come or gone
        PlaceUpperLeft();
    engine::ChangeText(*partyTotal,
        base::Concat(game::Text("trials_campaign_party_total"_sym, "Party Total"), ": ", campaign->TotalCurrentDPS(),
            " ", game::Text("DPS_TEXT"_sym, "DPS")));
    // The text is aligned to the right, so its left end moves with each new number. The result
    // must equal the one in PlaceBottom, where the same 24 are counted from the boss frame's right
    // end.
    partyTotal->SetX(field.x + field.width - edge - 24 - std::ceil(partyTotal->TextWidth()));
}

void TrialsCampaignPanel::ShowTodayLeft()
{
    const auto seconds = std::int64_t(campaign->TimeLeftToday());
    engine::ChangeText(*clocks[0].text,
        game::Text("trials_campaign_time_left_today"_sym, "Time Left Today") + ": "
            + engine::Utils::FormatTime(seconds, seconds < engine::Utils::OneHourInSeconds));
    // The clock's text counts the campaign's day, but the warning goes by the user's own day,
    // which the handler knows; the two need not end together.
    const bool isOver = campaign->Handler->TimeLeftUserDayEnd() <= 0;
    // The timer reports repeatedly, while the arrangement changes only when the warning comes or
    // goes.
    if (warning->Visible() != isOver) {
        warning->SetVisible(isOver);
        warningIcon->SetVisible(isOver);
        PlaceUpperLeft();
    }
}

void TrialsCampaignPanel::ShowWeekLeft()
{
    const auto seconds = std::int64_t(campaign->TimeLeftWeek());
    engine::ChangeText(*clocks[1].text,
        game::Text("trials_campaign_time_left_week"_sym, "Time Left This Week") + ": "
            + engine::Utils::FormatTime(seconds, seconds < engine::Utils::OneHourInSeconds));
}

// A refusal may have told that nothing is left to claim.
void TrialsCampaignPanel::ShowResults(TrialsCampaignDef& ended)
{
    // The results are shown over the panel, which is filled again only once that dialog has
    // finished hiding.
    GameDialogs::Instance()
        .ShowTrialsCompleteDialog(ended, false)
        .OnHideFinish.Add(Bind<&TrialsCampaignPanel::Refill>(this));
}

// --- Layout

void TrialsCampaignPanel::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    // A height of 395 gives 0.5. All is then laid out in a room twice as large, 790 high, and the
    // panel's scale brings it back to 395. A height of 790 or more leaves the scale at 1.
    const float shrunk = std::min(1.f, float(height) / leastHeight);
    SetScale(shrunk);
    const Vector2 room{float(width) / shrunk, float(height) / shrunk};
    const float scale = std::min(room.x / mapSize.x, room.y / mapSize.y);
    const Vector2 plain = mapSize * scale;
    // In a room of 1580 by 790 the scale is about 1.57 and the plain width about 1508. As 1580 is
    // below 1.06 times that, about 1598, the picture is stretched to the full width. At 1700 it
    // keeps 1508 and leaves 96 on each side.
    const Vector2 shown{
        room.x < mostStretched * plain.x ? room.x : plain.x, room.y < mostStretched * plain.y ? room.y : plain.y};
    const Vector2 corner{std::floor((room.x - shown.x) / 2), std::floor((room.y - shown.y) / 2)};
    field = {corner.x, 0, shown.x, room.y};
    picture->SetSize(plain.x, plain.y, 2);
    // The size keeps the picture's proportions; the slight stretch of one direction is put on top
    // by the node's own scale.
    picture->SetScaleX(shown.x / plain.x);
    picture->SetScaleY(shown.y / plain.y);
    picture->SetPosition(corner);
    // The boxes above and below are both as high as the top margin, which is 0 where the picture
    // fills the height; the middle one takes the rest.
    const auto roomWidth = std::int32_t(room.x), top = std::int32_t(corner.y), bottom = std::int32_t(room.y) - top;
    above->Sprite().SetAsBox(roomWidth, top, sky);
    beside->SetY(corner.y);
    beside->Sprite().SetAsBox(roomWidth, bottom - top, ground, sky);
    below->SetY(float(bottom));
    below->Sprite().SetAsBox(roomWidth, top, ground);
    // Turns a place on the map into one in the panel, following the stretch: with a picture 1580
    // wide, x = 480, the middle of 960, lies 790 from its left edge.
    const auto place
        = [&](Vector2 at) { return corner + Vector2{at.x * shown.x / mapSize.x, at.y * shown.y / mapSize.y}; };
    smoke->SetPosition(place(steamingKettle));
    // Size and speed grow with the picture, or the smoke would look too small and slow on a large
    // map.
    smoke->SetBaseScale(1.1f * scale);
    smoke->InitialVelocity = {0, -20 * scale};
    smoke->VelocityJitter = {0, 15 * scale};
    for (const auto& [role, marker] : markers)
        marker->SetPosition(place({float(role->LocationPositionX), float(role->LocationPositionY)}));
    // Both must come first: the supplies get the width that the name frame leaves, and the
    // messages and the previous campaign stand on top of the boss frame.
    PlaceUpperLeft();
    PlaceBottom();
    const float right = field.x + field.width - edge;
    supplies->SetPosition({right, field.y + edge});
    supplies->Layout(right - (nameFrame->X() + nameFrame->Width()) - gap);
    messages->SetPosition({right, bossFrame->Y() - gap});
    previous->Layout(previousWidth);
    previous->SetPosition(
        {right - TrialsMessages::ButtonSize - gap - previousWidth, bossFrame->Y() - gap - previous->Height()});
}

// Arranges the name frame and the left box from the field of the last layout, so that DPSChanged
// and ShowTodayLeft can call it without a full Layout.
void TrialsCampaignPanel::PlaceUpperLeft()
{
    const Vector2 corner{field.x + edge, field.y + edge};
    const engine::Arrangement title = engine::Row(padding, {banner, engine::Column(0, {name, difficulty})});
    // A long name widens the frame beyond 340, which leaves less width to the supplies.
    SetArea(*nameFrame, {corner.x, corner.y, std::max(nameWidth, title.Size().x + 2 * padding), nameHeight});
    title.PlaceAt(corner + Vector2{padding, std::floor((nameHeight - title.Size().y) / 2)});

    const float top = corner.y + nameHeight + gap;
    // The left box must end above the two clocks. In a field 790 high this is 790 - 10 - 56 - 78 -
    // 8 = 638, and with the top at 90, 548 remain.
    const float bottom = field.y + field.height - edge - bossHeight - 2 * clockStep - gap;
    breakdown->Layout(std::int32_t(leftWidth - 2 * gap));
    const engine::Arrangement warningRow = engine::Row(6, {warningIcon, warning});
    // What stands under the rules is measured first, since the rules get whatever height is left
    // over.
    const float below = gap + breakdown->Height() + gap + (warning->Visible() ? warningRow.Size().y + gap : 0);
    day->SetPosition({padding, padding});
    float y = padding + std::ceil(day->TextHeight()) + 4;
    // The height really used comes back, so that few rules draw the breakdown up instead of
    // leaving a hole.
    y += PlaceRules(y, bottom - top - y - below) + gap;
    breakdown->SetPosition({gap, y});
    y += breakdown->Height() + gap;
    if (warning->Visible()) {
        warningRow.PlaceAt({padding, y});
        y += warningRow.Size().y + gap;
    }
    SetArea(*rulesFrame, {0, 0, leftWidth, y});
    left->SetPosition({corner.x, top});
    // If the contents need 685 where 548 are free, the box shrinks to 0.8. It is not enlarged when
    // there is room to spare, nor made smaller than half.
    left->SetScale(std::clamp((bottom - top) / y, 0.5f, 1.f));
}

// Puts the rules either straight into the left box or, if they are too high, into the scroll
// window. It starts afresh at each call, because the room may have changed since the last one.
float TrialsCampaignPanel::PlaceRules(float top, float room)
{
    constexpr auto width = std::int32_t(leftWidth - 2 * padding);
    // Has to be read before the window is emptied, or it would be false each time and every new
    // arrangement would move the scroll position.
    const bool scrolledBefore = rulesWindow->ItemCount() > 0;
    rulesWindow->Clear();
    rules->Layout(width);
    // With hardly any room a window would be useless, so the rules stand at full height here too,
    // and PlaceUpperLeft shrinks the whole box instead.
    if (rules->Height() <= room || room < leastRules) {
        left->addChild(rules);
        rules->SetPosition({padding, top});
        return std::ceil(rules->Height());
    }
    rules->RemoveFromParent();
    const std::int32_t inner = width - rulesWindow->ScrollBarWidth();
    // Laid out a second time, as the scroll bar takes some of the width; narrower lines may wrap
    // more often, so the height for the entry is read only afterwards.
    rules->Layout(inner);
    rulesWindow->SetPosition({padding, top});
    rulesWindow->Layout(width, std::int32_t(room));
    rulesWindow->AddItem(0, inner, std::int32_t(std::ceil(rules->Height())));
    if (!scrolledBefore) // else somebody may be reading
        rulesWindow->SetScrollPercent(1, true);
    return std::floor(room);
}

// Works from left to right: icon, points with their name, then the health bar in what remains.
// Needs the field of the last layout.
void TrialsCampaignPanel::PlaceBottom()
{
    const Rect boss{field.x + edge, field.y + field.height - edge - bossHeight, field.width - 2 * edge, bossHeight};
    SetArea(*bossFrame, boss);
    pointsIcon->SetPosition({boss.x + 8, boss.y + 7});
    const engine::Arrangement amount = engine::Column(0, {points, pointsName});
    pointsArea->SetPosition(boss.Position());
    // Reaches from the frame's left end over the icon to the end of the longer text, so the tip
    // answers to all of them.
    pointsArea->Sprite().SetAsBox(std::int32_t(56 + amount.Size().x), std::int32_t(boss.height), Color::White);
    amount.PlaceAt({boss.x + 56, boss.y + std::floor((boss.height - amount.Size().y) / 2)});
    const float barLeft = std::ceil(boss.x + 56 + amount.Size().x + padding);
    health->SetPosition({barLeft, boss.y + 8});
    // In a frame 1560 wide with texts 90 wide, the bar starts 56 + 90 + 12 = 158 from the left and
    // is 1560 - 8 - 158 = 1394 wide.
    health->Layout(std::int32_t(boss.x + boss.width - 8 - barLeft), std::int32_t(boss.height) - 16);
    partyTotal->SetPosition({boss.x + boss.width - 24 - std::ceil(partyTotal->TextWidth()),
        boss.y + std::floor((boss.height - partyTotal->TextHeight()) / 2)});
    // Both clocks share the width of the wider one, and at least 268, so that their frames end on
    // one line.
    float clockWidth = 268;
    for (const Clock& clock : clocks)
        clockWidth = std::max(clockWidth, engine::Row(6, {clock.icon, clock.text}).Size().x + 24);
    // Starts two steps above the boss frame. A step of 39 with frames 34 high leaves 5 between the
    // clocks and 5 below the second.
    float y = boss.y - 2 * clockStep;
    for (const Clock& clock : clocks) {
        const engine::Arrangement row = engine::Row(6, {clock.icon, clock.text});
        SetArea(*clock.frame, {boss.x, y, clockWidth, clockHeight});
        row.PlaceAt({boss.x + 8, y + std::floor((clockHeight - row.Size().y) / 2)});
        y += clockStep;
    }
}

// --- Gamepad

engine::GamepadElements TrialsCampaignPanel::GetAllGamepadElements() const
{
    return engine::GamepadManager::Instance().GetAllChildrenElements(const_cast<TrialsCampaignPanel&>(*this));
}

// Takes the first marker that is shown and has its start button shown. The marker itself is tested
// as well, because a hidden one may still have a visible button.
engine::IGamepadElement* TrialsCampaignPanel::GetDefaultGamepadElement() const
{
    for (const auto& [role, marker] : markers)
        if (marker->Visible() && marker->StartButton().Visible())
            return &marker->StartButton();
    return nullptr;
}

bool TrialsCampaignPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Asked before the mode is checked, so that the previous campaign also gets modes other than
    // Down; all that follows reacts to Down alone.
    if (previous->Visible() && previous->OnGamepadButton(button, mode))
        return true;
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    // R3 opens and closes the messages, while B only closes them. With the messages closed, B
    // falls through to false and is reported as not handled.
    if (messages->IsOpen() && (button == engine::GamepadButton::R3 || button == engine::GamepadButton::B))
        messages->Close();
    else if (button == engine::GamepadButton::R3)
        messages->Open();
    else
        return false;
    return true;
}

bool TrialsCampaignPanel::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (axis != engine::GamepadAxis::RightStick || mode != engine::GamepadAxisMode::Sustain)
        return false;
    // One stick serves two lists: open messages take it, and the rules get it back when they are
    // closed.
    return messages->IsOpen() ? messages->ScrollByGamepad(stick) : rulesWindow->ScrollByGamepad(stick);
}

}
