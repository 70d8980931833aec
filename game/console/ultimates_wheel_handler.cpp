/*
 * Builds a wheel wedge for each seated hero, coloured by the state of the hero's ultimate attack,
 * and queues that attack when the wedge is chosen. GetWheelDetails makes the wedges with their
 * countdown labels, and Update keeps the labels current. IsDirty is raised when a wedge no longer
 * matches its attack, so that the owner asks for new ones. Use hands each attack it queues to a
 * list that Update watches until the attack is no longer queued.
 */
#include "game/console/ultimates_wheel_handler.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/game_text.h"
#include "game/hud/notices/cinematic_popup.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

using Colors = engine::GamepadSelectorWheelColors;

bool UltimatesWheelHandler::AllowsUltimates() const
{
    const GameRules* const rules = controller.CurrentRules();
    return rules && rules->AllowUltimates;
}

Color UltimatesWheelHandler::ColorOf(Hero& hero) const
{
    // Grey covers what rules the attack out altogether. After that queued comes before ready, so
    // an attack that is both shows yellow, and orange remains for one that is neither.
    const AttackDef* const attack = hero.UltimateAttack();
    if (!attack || !hero.ShouldAllowUlts() || !AllowsUltimates() || hero.Benched())
        return Colors::Grey;
    return attack->Queued ? Colors::Yellow : attack->Ready() ? Colors::Green : Colors::Orange;
}

// By seat.
UltimatesWheelHandler::Wedges UltimatesWheelHandler::GetWheelDetails()
{
    constexpr float iconSize = 150, unknownSize = 75;
    const UserInstanceHeroHandler& heroes = controller.GameInstance().HeroHandler();
    std::vector<Hero*> seated;
    std::ranges::copy_if(heroes.HeroesInInstance(), std::back_inserter(seated),
        [&](const Hero* hero) { return heroes.IsHeroSeated(*hero); });
    std::ranges::sort(seated, {}, [](const Hero* hero) { return hero->Def().SeatID; });
    // Cleared before the Update below, which may raise it again if a queued attack has been
    // released in the meantime.
    IsDirty = false;
    // The old labels sit on the icons of the former wedges, so they go before new ones are made.
    countdowns.clear();
    Wedges wedges;
    for (Hero* const hero : seated) {
        const AttackDef* const attack = hero->UltimateAttack();
        const Ref<engine::Drawable> icon
            = attack ? MakeIcon(attack->AttackIconId, "", iconSize) : MakeIcon(0, "Icon_Question_Large", unknownSize);
        // Heroes without an ultimate get no countdown. The icon's origin is its middle, so the
        // label starts at x = -75, spans the icon's 150 and sits at y = 55, 20 above the lower
        // edge at 75.
        if (attack)
            countdowns.push_back({hero,
                engine::AddLabel(*icon, "", "Verdana12",
                    {.at = {-iconSize / 2, iconSize / 2 - 20}, .width = iconSize, .align = "center"})});
        wedges.emplace_back(
            Describe(*hero), icon, hero->Def().ID, AllowsUltimates() && !hero->Benched(), false, ColorOf(*hero));
        wedges.back().SetCallbacks(Bind(this, [this, hero] { Use(*hero); }));
    }
    // Fills the new labels at once, so that they do not stay empty until the next update.
    Update(0);
    return wedges;
}

Ref<engine::Drawable> UltimatesWheelHandler::Describe(Hero& hero) const
{
    const std::string name = hero.Def().Name();
    const std::string title
        = game::Text("ultimate_attack_for_hero"_sym, "Ultimate Attack for $heroName", {{"$heroName", name}});
    constexpr Color grey{0.8f, 0.8f, 0.8f, 1}, yellow{1, 0.92156863f, 0.015686275f, 1};
    AttackDef* const attack = hero.UltimateAttack();
    if (!attack)
        return MakeCenter(std::array{Line{title, "Zhavarr36", grey},
                              Line{game::Text("level_hero_to_unlock_ultimate"_sym,
                                       "Level up $hero to unlock their ultimate attack!", {{"$hero", name}}),
                                  "Zhavarr20", yellow},
                              Line{game::Text("LOCKED_TEXT"_sym, "Locked"), "Zhavarr20", grey}},
            {});
    const Ref<AttackDefSource> source = attack->GetDescriptionSource(&hero);
    EffectDescription description(&controller, source);
    description.InitFromDescriptionString(attack->Description());
    std::string amounts;
    const std::vector<Quad> damage = hero.GetAttackTooltipDamage(*attack, true);
    // Several amounts are joined, as in 100+50 Dmg, while a single one reads 100 Damage; with no
    // amounts the line is left out.
    for (const Quad amount : damage)
        amounts += base::Concat(amounts.empty() ? "" : "+", engine::Utils::FormatBigNumber(amount, true));
    std::vector<Line> lines{{attack->Name, "Zhavarr36", {1, 0, 0, 1}}, {title, "Zhavarr22", grey},
        {description.GetDescription(), "Zhavarr18", yellow}};
    if (!amounts.empty())
        lines.push_back({base::Concat(amounts, " ",
                             damage.size() > 1 ? game::Text("dmg"_sym, "Dmg") : game::Text("damage"_sym, "Damage")),
            "Zhavarr20", grey});
    if (attack->ShowCooldown)
        lines.push_back(
            {base::Concat(engine::Utils::FormatNumber(attack->CooldownTime(), "0.##"),
                 game::Text("second_word_abbreviated"_sym, "s"), " ", game::Text("cooldown"_sym, "Cooldown")),
                "Zhavarr20", grey});
    // Prompts are fixed when the wedge is made. Once a countdown ends, IsDirty has the wedges made
    // again, and the prompt appears then.
    std::vector<engine::ConsoleButtonData> prompts;
    if (attack->Ready())
        prompts.emplace_back(engine::GamepadButton::A, "$ " + game::Text("use"_sym, "Use"), "Zhavarr26", 48);
    return MakeCenter(lines, prompts);
}

void UltimatesWheelHandler::Use(Hero& hero)
{
    const UIController* const ui = controller.GameScreen().GetUIController();
    AttackDef* const attack = hero.UltimateAttack();
    // Checked at the moment of choosing, because the state may have changed since the wedge was
    // made. Without a UI controller the test for a cinematic is skipped.
    if (!AllowsUltimates() || (ui && ui->GetCinematicPopup().CinematicShowing()) || !attack || !attack->Ready()
        || attack->Queued)
        return;
    attack->Queue();
    // Remembered so that Update notices when the attack leaves the queue; IsDirty lets the wedge
    // turn yellow meanwhile.
    queued.emplace_back(attack);
    IsDirty = true;
}

void UltimatesWheelHandler::Update(float)
{
    for (Countdown& countdown : countdowns) {
        const AttackDef* const attack = countdown.hero->UltimateAttack();
        // Rounded up, so 0.2 seconds left still reads 1 and the label empties only when the timer
        // has run out. A hero who no longer has an ultimate counts as 0.
        const std::int32_t seconds = attack ? std::max(0, std::int32_t(std::ceil(attack->CooldownTimer()))) : 0;
        const std::int32_t before = std::exchange(countdown.shown, seconds);
        if (before == seconds)
            continue;
        engine::ChangeText(*countdown.time, seconds > 0 ? base::Concat(seconds) : "");
        // Only the step from a positive count to 0 calls for new wedges; going from 5 to 4 changes
        // just the label.
        IsDirty = IsDirty || (seconds == 0 && before > 0);
    }
    // The erasing has to stand before the ||: the other way round, an IsDirty already set would
    // skip it and leave released attacks in the list.
    IsDirty = std::erase_if(queued, [](const Ref<AttackDef>& attack) { return !attack->Queued; }) > 0 || IsDirty;
}

}
