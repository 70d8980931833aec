/*
 * Draws and drives the round tiles on the strip of ultimates. A shared base places the picture,
 * its border and up to three lines of text; one tile built on it follows a hero's ultimate attack,
 * the other the party's ultimate damage. Arrange lays a tile out for its present state, while the
 * Update methods keep it current and redraw little when nothing has changed. The attack tile shows
 * and fires nothing until Init has given it a hero. A press of A passes CanFire and leaves through
 * OnUltimateUsed, so the tile doesn't start the attack itself.
 */
#include "game/console/console_ultimate_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/shape_drawer.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

using engine::Utils::FormatBigNumber;

namespace
{

// The lines get 220 - 68 - 6 = 146 of the panel's width: they begin 4 to the right of the picture,
// which is 64 wide, and end 6 before the panel's edge.
constexpr float panelWidth = 220, iconSize = 42, textLeft = 68, textWidth = panelWidth - textLeft - 6, ringRadius = 32;
constexpr float lineIconSize = 12, lineIconGap = 2;
constexpr std::int32_t ringMask = 86, tipDistance = 25;
const Color ready{0.65f, 1, 0.4f}, queued{1, 0.92f, 0.02f}, brass = Color::FromHex(0xeeb552);

// Minutes aren't split into hours: 75 seconds give "01:15" and 3600 give "60:00".
std::string TimeLeft(std::int32_t seconds)
{
    const auto twoDigits = [](std::int32_t number) { return base::Concat(number < 10 ? "0" : "", number); };
    return base::Concat(twoDigits(seconds / 60), ":", twoDigits(seconds % 60));
}

}

// --- The round picture

ConsoleRoundTile::ConsoleRoundTile()
    : ConsoleTile({Size, Size}, panelWidth, 1.2f),
      round(New<engine::Drawable>()),
      border(New<engine::Drawable>("UltimateCircleBorder")),
      icon(engine::AddIcon(*round, "", {iconSize, iconSize}, {-iconSize / 2, -iconSize / 2}))
{
    Above().addChild(round);
    // Puts the origin of the round part in the middle of the tile. What is added to it is placed
    // around (0, 0), hence the icon's offset of minus half its size.
    round->SetPosition({Size / 2, Size / 2});
    // The icon is a child already, from the initializer list, so the background must go in at
    // index 0 to lie beneath it. The border is added last and lies over both.
    round->addChildAt(New<engine::Drawable>("UltimateCircleBG"), 0);
    round->addChild(border);
    border->SetTint(brass);
    for (std::size_t i = 0; i < lines.size(); ++i) {
        lines[i] = engine::AddLabel(
            Above(), "", i == 0 ? "Zhavarr14" : "Zhavarr10", {.width = textWidth, .align = "center", .outlined = true});
        lineIcons[i] = engine::AddIcon(Above(), "", {lineIconSize, lineIconSize});
    }
}

void ConsoleRoundTile::Arrange()
{
    ShowFrame(Selected());
    // Just the visibility changes here. ShowLines sets texts and places without looking at it, so
    // lines can be filled while they are hidden.
    for (std::size_t i = 0; i < lines.size(); ++i) {
        lines[i]->SetVisible(Selected());
        lineIcons[i]->SetVisible(Selected());
    }
}

// White means that there is nothing special to show: the border goes back to brass, while the glow
// takes the white as it is.
void ConsoleRoundTile::SetColor(const Color& to)
{
    border->SetTint(to == Color::White ? brass : to); // as other frames are
    SetGlow(to);
}

void ConsoleRoundTile::ShowLines(
    std::initializer_list<std::string_view> texts, std::initializer_list<std::string_view> icons)
{
    constexpr float iconRoom = lineIconSize + lineIconGap;
    std::vector<engine::Arrangement> rows;
    // Goes through all the lines, also those without a text in this call, so that nothing stays
    // from an earlier one. An icon is dropped when its line is empty.
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const std::string_view text = i < texts.size() ? texts.begin()[i] : "";
        const std::string_view icon = i < icons.size() && !text.empty() ? icons.begin()[i] : "";
        lineIcons[i]->SetGraphicByName(icon);
        // An icon needs 12 + 2 = 14. That much is taken off on both sides, which leaves 146 - 28 =
        // 118 and keeps the text centred in the panel.
        lines[i]->SetTextAreaWidth(icon.empty() ? textWidth : textWidth - 2 * iconRoom);
        engine::ChangeText(*lines[i], text);
        // Empty lines get no row, so the others are centred in the height of the tile without
        // gaps.
        if (!text.empty())
            rows.emplace_back(lines[i]);
    }
    engine::Column(0, rows, engine::Across::Middle).PlaceInMiddleOf({textLeft, 2, textWidth, Size - 4});
    // Must follow the placing of the column, as it reads the lines' positions. The text is centred
    // in its area: one that is 80 wide in 118 starts at 19, so its icon goes to 19 - 14 = 5. The
    // icon's lower edge is level with that of the text.
    for (std::size_t i = 0; i < lines.size(); ++i) {
        const engine::Drawable& line = *lines[i];
        lineIcons[i]->SetPosition(line.Position()
            + Vector2{(line.TextAreaWidth() - line.TextWidth()) / 2 - iconRoom, line.TextHeight() - lineIconSize});
    }
}

// --- An ultimate attack

ConsoleUltimateItem::ConsoleUltimateItem(OstvarsGameController* controller)
    : controller(controller),
      shade(New<engine::Drawable>("UltimateCircleBG")),
      ring(New<engine::Drawable>()),
      dot(New<engine::Drawable>("UltimateCooldownDot")),
      time(engine::AddLabel(
          Round(), "", "Zhavarr16", {.at = {-Size / 2, -11}, .width = Size, .align = "center", .outlined = true})),
      fireHint(New<engine::ConsoleButton>())
{
    const auto mask = New<engine::Drawable>("UltimateCircleMask");
    mask->SetMask(ringMask);
    shade->SetTint({0, 0, 0});
    shade->SetAlpha(0.7f);
    ring->SetTint({0.94f, 0.32f, 0.35f});
    ring->SetMaskedBy(mask);
    // The time became a child in the initializer list. Taking its index puts the shade above the
    // icon and the border but below the digits.
    Round().addChildAt(shade, Round().getChildIndex(time));
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{mask, ring, dot, fireHint})
        Round().addChild(part);
    fireHint->Init(engine::ConsoleButtonData(engine::GamepadButton::A, "$", "Zhavarr20", 30));
    // The layout comes first, because centring the hint needs its width and height.
    fireHint->Layout();
    fireHint->SetPosition({-fireHint->Width() / 2, -fireHint->Height() / 2});
}

engine::Drawable& ConsoleUltimateItem::AttackIcon() const
{
    return Icon();
}

// May be called again to give the tile another hero; the listener is added the first time only.
// The hero must have an ultimate attack, as its icon and cool-down are read at once.
void ConsoleUltimateItem::Init(Hero& of)
{
    if (!std::exchange(listens, true))
        controller->ActiveCampaign().EventDispatcher().HeroAttackFailed.Add(
            Bind<&ConsoleUltimateItem::AttackFailed>(this));
    hero = &of;
    SetName(base::Concat("ultimate of ", hero->Def().Name()));
    Icon().SetGraphicByID(hero->UltimateAttack()->AttackIconId);
    // No cool-down gives -1 seconds, so ShowCooldown sets the time and the visibility anew even if
    // the new hero has as many seconds left as the last one.
    secondsShown = -1;
    angleShown = -1;
    ShowCooldown();
}

void ConsoleUltimateItem::Arrange()
{
    ConsoleRoundTile::Arrange();
    // Without a hero or an ultimate, the frame and the visibility of the lines are all that is
    // set.
    if (!hero || !hero->UltimateAttack())
        return;
    ShowState();
    ShowTexts();
}

void ConsoleUltimateItem::ShowTexts()
{
    AttackDef* const attack = hero->UltimateAttack();
    // Update counts from here, so its next refresh comes a second after the last texts, whoever
    // asked for them.
    sinceTexts = 0;
    if (!InUse())
        return ShowLines({attack->Name});
    if (waitsForEnemies)
        return ShowLines({attack->Name, game::Text("waits_for_enemies"_sym, "Waits for enemies")});
    // Just the first damage value is shown. If there is none, the second line is the hero's name
    // alone, without an icon.
    const std::vector<Quad> damage = hero->GetAttackTooltipDamage(*attack, true);
    ShowLines({attack->Name,
                  damage.empty() ? hero->Def().Name()
                                 : base::Concat(hero->Def().Name(), ": ", FormatBigNumber(damage.front(), true), " ",
                                       game::Text("damage"_sym, "Damage")),
                  attack->ShowCooldown
                      ? base::Concat(engine::Utils::FormatNumber(attack->CooldownTime(), "0.##"),
                            game::Text("second_word_abbreviated"_sym, "s"), " ", game::Text("cooldown"_sym, "Cooldown"))
                      : ""},
        {"", damage.empty() ? "" : "ConsoleUltimateDamageIcon", "ConsoleUltimateCooldownIcon"});
}

// Leaves out the rules of the area and the transition between areas, which CanFire adds. An attack
// that is queued already isn't ruled out either.
bool ConsoleUltimateItem::AttackAllowed() const
{
    const AttackDef* const attack = hero ? hero->UltimateAttack() : nullptr;
    return attack && attack->Ready() && hero->Alive() && hero->AttacksEnabled() && hero->UltimateAttackEnabled
        && hero->ShouldAllowUlts();
}

bool ConsoleUltimateItem::CanFire() const
{
    // Having no current rules counts as not being allowed to fire.
    const GameRules* const rules = controller->CurrentRules();
    return AttackAllowed() && rules && rules->AllowUltimates && !controller->Transitioning();
}

void ConsoleUltimateItem::AttackFailed(ActiveCampaignData&, Hero& of)
{
    // The event may be about another hero. It matters only for this hero's queued attack, and only
    // the first time, until ShowState clears the flag.
    if (&of != hero || waitsForEnemies || !hero->UltimateAttack() || !hero->UltimateAttack()->Queued)
        return;
    waitsForEnemies = true;
    ShowTexts();
}

void ConsoleUltimateItem::ShowState()
{
    // Unlike AttackAllowed this doesn't ask for Ready(), so an ultimate that is merely cooling
    // down keeps its colours. Grey is for a hero who couldn't use it anyway, or for the time
    // between areas.
    const bool able = hero->Alive() && hero->AttacksEnabled() && hero->UltimateAttackEnabled && hero->ShouldAllowUlts()
        && !controller->Transitioning();
    const bool isQueued = hero->UltimateAttack()->Queued;
    Icon().SetGreyscale(!able);
    SetHighlighted(!isQueued && CanFire());
    // Yellow while queued, green while in use and ready to fire, otherwise white. A queued attack
    // loses its yellow when it is no longer allowed, for example because the hero has died.
    SetColor(isQueued && AttackAllowed() ? queued : !isQueued && InUse() && CanFire() ? ready : Color::White);
    fireHint->SetVisible(InUse() && CanFire() && !isQueued);
    // With another kind of screen the hint stays as it was.
    if (const auto* const screen = dynamic_cast<const ConsoleOstvarsGameScreen*>(&controller->GameScreen()))
        fireHint->SetEnabled(screen->Hears(engine::GamepadButton::A));
    // The note about waiting goes as soon as the attack is no longer queued. The exchange clears
    // the flag, so the texts are written again just once.
    if (!isQueued && std::exchange(waitsForEnemies, false))
        ShowTexts();
}

void ConsoleUltimateItem::Update(float elapsed)
{
    if (!hero || !hero->UltimateAttack())
        return;
    TakeFamiliar();
    ShowCooldown();
    ShowState();
    if ((sinceTexts += elapsed) > 1 && InUse())
        ShowTexts(); // the damage changes with levels, places and other heroes
}

// The ring fills from the top.
void ConsoleUltimateItem::ShowCooldown()
{
    const AttackDef& attack = *hero->UltimateAttack();
    const float left = std::max(0.f, attack.CooldownTimer()), whole = attack.CooldownTime();
    // Rounded up, so that 0.2 seconds still read as 00:01, and the ring and the time vanish only
    // when the timer has reached 0.
    const auto seconds = std::int32_t(std::ceil(left));
    if (std::exchange(secondsShown, seconds) != seconds) {
        for (engine::Drawable* const part : {shade.Get(), ring.Get(), dot.Get(), time.Get()})
            part->SetVisible(seconds > 0);
        engine::ChangeText(*time, TimeLeft(seconds));
    }
    // With 3 of 12 seconds left this is (1 - 0.25) * 360 = 270, three quarters of the ring. A
    // cool-down of 0 counts as full, which avoids dividing by it.
    const float angle = whole > 0 ? (1 - std::min(1.f, left / whole)) * 360 : 360;
    // The sector is drawn again only after more than one degree. The comparison is with the angle
    // last drawn, so small steps add up instead of being lost.
    if (seconds == 0 || std::abs(angle - angleShown) <= 1)
        return;
    angleShown = angle;
    engine::ShapeDrawer::DrawSector(*ring, ringRadius, 0, angle, -90, 20, true);
    // The dot sits at the end of the arc. Taking off 90 makes 0 the top; an angle of 270 becomes
    // 180 and puts the dot at (-28, 0), left of the middle.
    const float radians = (angle - 90) * std::numbers::pi_v<float> / 180;
    dot->SetXYUnrounded(Vector2{std::cos(radians), std::sin(radians)} * (ringRadius - 4));
}

// The one that sits on this ultimate belongs to the other bar, which isn't shown here.
void ConsoleUltimateItem::TakeFamiliar()
{
    const UIController* const ui = controller->GameScreen().GetUIController();
    const Ref<FamiliarSlot>* const slot = ui ? ui->GetUltimatesBar().SpecificSlots().Find(hero->Def().SeatID) : nullptr;
    // Once the slot hangs on this tile there is nothing left to do, so Update can ask each time.
    if (!slot || (*slot)->Parent() == &Above())
        return;
    Above().addChild(*slot);
    (*slot)->SetPosition({-15, 0});
}

// A press of A is used up even if the attack can't be fired. Other buttons, other modes and a tile
// without a hero give false.
bool ConsoleUltimateItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (!hero || button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    if (CanFire()) {
        // CanFire has made sure that there is an ultimate. It doesn't look at Queued, so a press
        // on a queued attack is passed on too. ShowState then shows the outcome without waiting
        // for the next Update.
        OnUltimateUsed(*hero, *hero->UltimateAttack());
        ShowState();
    }
    return true;
}

// --- Total damage

ConsoleUltimateDamageItem::ConsoleUltimateDamageItem(OstvarsGameController* controller)
    : controller(controller),
      title(engine::AddLabel(Round(), game::Text("ult_dps"_sym, "Ult DPS"), "Zhavarr10",
          {.at = {-Size / 2, -17}, .width = Size, .align = "center", .outlined = true})),
      damage(engine::AddLabel(Round(), "", "Zhavarr14",
          {.at = {-Size / 2, -3},
              .width = Size,
              .align = "center",
              .outlined = true,
              .color = Color::FromHex(0xffc845)})),
      explanation(New<ColoredGameToolTip>())
{
    SetName("ultimate damage");
    explanationText.BuildFromDescription(UltimatesBar::UltDPSDesc());
    explanationText.DescriptionHasHighlight = true;
}

// Again while the item grows and its row moves.
void ConsoleUltimateDamageItem::Explain()
{
    // An empty place stands for "not in use". One comparison thus covers both moving and hiding,
    // and nothing happens while the place stays the same.
    const Rect place = InUse() ? ScreenBounds() : Rect();
    if (std::exchange(explainedAt, place) == place)
        return;
    if (!InUse())
        return explanation->Hide();
    // A tooltip that is already showing is only moved, not set up again.
    if (!explanation->Active())
        explanation->Init(explanationText, {.reduceSpacing = true});
    explanation->Show(*engine::DialogManager::Instance().TooltipLayer(), place, ToolTipPosition::Above, tipDistance);
}

void ConsoleUltimateDamageItem::Update()
{
    if (!std::exchange(listens, true))
        controller->ActiveCampaign().EventDispatcher().UltimateDPSChanged.Add(
            Bind<&ConsoleUltimateDamageItem::Changed>(this));
    // Changed just sets this flag, so several changes between two updates cost one Arrange. It
    // starts as true, which fills the tile at the first update.
    if (std::exchange(isOld, false))
        Arrange();
    Explain();
}

void ConsoleUltimateDamageItem::Arrange()
{
    ConsoleRoundTile::Arrange();
    if (!InUse())
        Explain(); // nothing any more
    const ActiveCampaignData& campaign = controller->ActiveCampaign();
    const Hero* const best = campaign.HighestHitHero();
    engine::ChangeText(*damage, FormatBigNumber(campaign.UltimateDamageDPS(), !InUse()));
    Icon().SetGreyscale(!best);
    // With no highest hit there is no hero to portray: a general icon in grey and a title take the
    // place.
    if (!best) {
        Icon().SetGraphicByName("Icon_UltimateLarge");
        return ShowLines({game::Text("ultimate_dps"_sym, "Ultimate DPS")});
    }
    Icon().SetGraphicByID(best->PortraitGraphic());
    if (!InUse())
        return ShowLines({base::Concat("from ", best->Def().Name())});
    // The time starts with a line break, so the second text fills two rows. Its seconds are
    // rounded up: 4.2 count as 5.
    ShowLines({base::Concat(game::Text("highest_hit"_sym, "Highest Hit"), ":"),
        game::Text("damage_by_valdrun_time_ago"_sym, "$damage By $valdrun $time ago",
            {{"$damage", FormatBigNumber(campaign.HighestHitDamage())}, {"$valdrun", best->Def().Name()},
                {"$time",
                    "\n"
                        + engine::Utils::FormatTime2(std::int32_t(std::ceil(campaign.TimeSinceHighestHit())),
                            engine::Utils::TimeResolution::Seconds, true, 2)}})});
}

}
