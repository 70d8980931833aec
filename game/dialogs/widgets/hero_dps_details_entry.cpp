/*
 * Fills one row of the damage breakdown with a hero's two figures and their shares of the party's.
 * DamageFigures::Of picks the pair of calculations by the NewDPS setting, for heroes and party
 * alike, so that shares compare like with like. Init must assign a hero before UpdateDPSNumbers,
 * which reads his figures afresh on each call and gets the party's and the highest from its
 * caller.
 */
#include "game/dialogs/widgets/hero_dps_details_entry.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/widgets/counting_text.h"

namespace game
{

namespace
{

const Color dead{0.5f, 0.5f, 0.5f, 1};

}

DamageFigures DamageFigures::Of(const Hero& hero)
{
    const bool isNew = GameSettings::Instance().NewDPS;
    const Quad base = isNew ? hero.StaticBaseAttackDPS() : hero.BaseAttackDPS();
    // Only the base figure drops to 0 with death; the average is passed on as the hero reports it.
    return {hero.Alive() ? base : 0, isNew ? hero.InstrumentedAverageDPS() : hero.ModifiedBaseAttackDPS()};
}

DamageFigures DamageFigures::Of(const ActiveCampaignData& party)
{
    if (GameSettings::Instance().NewDPS)
        return {party.StaticAttackBasedDPS(), party.AveragedDPS()};
    return {party.AttackBasedDPS(), party.ModifiedAttackBasedDPS()};
}

// The square at the left holds the portrait, and the two columns halve the rest: at 300 by 50 they
// start at 50 and 175, each 125 wide.
HeroDPSDetailsEntry::HeroDPSDetailsEntry(Vector2 size)
    : panel(engine::AddPanel(*this, "ContainerBox1", {0, 0, size.x, size.y})),
      portrait(engine::AddIcon(*this, "", {size.y - 6, size.y - 6}, {3, 3})),
      portraitFrame(engine::AddPanel(*this, "UI_CharacterScreen_CharacterBox", {0, 0, size.y, size.y})),
      nameTip(*portrait, ToolTipPosition::Below),
      base(AddColumn(size.y, (size.x - size.y) / 2)),
      average(AddColumn(size.y + (size.x - size.y) / 2, (size.x - size.y) / 2))
{
    panel->SetMouseEnabled(false);
    // The frame covers the portrait, and would otherwise take the pointer from the portrait's tip.
    portraitFrame->SetMouseEnabled(false);
}

HeroDPSDetailsEntry::Column HeroDPSDetailsEntry::AddColumn(float x, float width)
{
    constexpr float textTop = 8, shareWidth = 56;
    const Column column{
        New<CountingText>(), engine::AddLabel(*this, "", "Verdana11", {.at = {x + width - shareWidth, textTop + 2}})};
    column.amount->SetTextAreaWidth(width - shareWidth);
    column.amount->SetText("--", "Zhavarr16", "center");
    column.amount->SetPosition({x, textTop});
    column.amount->SetMouseEnabled(false);
    addChild(column.amount);
    return column;
}

void HeroDPSDetailsEntry::Init(Hero& shown)
{
    // Only a pointer is kept, so the hero must outlive his use here.
    hero = &shown;
    portrait->SetGraphicByID(shown.PortraitGraphic());
    nameTip.SetText(shown.Def().Name());
}

engine::Drawable& HeroDPSDetailsEntry::Portrait() const
{
    return *portrait;
}

void HeroDPSDetailsEntry::UpdateDPSNumbers(const DamageFigures& party, const DamageFigures& highest, bool animate)
{
    const DamageFigures own = DamageFigures::Of(*hero);
    const bool isAlive = hero->Alive();
    portrait->SetTint(isAlive ? Color::White : dead);
    for (const Column* const column : {&base, &average})
        column->amount->BaseColor = isAlive ? Color::White : dead;
    // Animated updates with an unchanged figure leave a running count alone; the exchange
    // remembers the new figure in either case.
    if (std::exchange(shownBase, own.Base) != own.Base || !animate)
        base.amount->SetValue(own.Base, animate);
    if (own.Average)
        average.amount->SetValue(*own.Average, false);
    else
        average.amount->SetText("--");
    // A dead hero gets no party figure, which makes ShowShare write "0%".
    ShowShare(base, own.Base, isAlive ? std::optional(party.Base) : std::nullopt);
    ShowShare(average, own.Average, isAlive ? party.Average : std::nullopt);
    // Leading in either figure is enough, and heroes who tie both lead. Zero never leads, even if
    // it is the highest.
    const bool leads = (own.Base > 0 && own.Base >= highest.Base)
        || (own.Average.value_or(0) > 0 && *own.Average >= highest.Average.value_or(0));
    panel->gotoAndStop(leads ? 2 : 0); // in the colour of good things
    portraitFrame->gotoAndStop(leads ? 1 : 0);
}

void HeroDPSDetailsEntry::ShowShare(const Column& column, std::optional<Quad> amount, std::optional<Quad> ofParty)
{
    std::string share = "0%";
    // The test for a positive total also prevents a division by zero. 25 of 200 gives "(12.5%)".
    if (amount && ofParty && *ofParty > 0)
        share = base::Concat(
            "(", engine::Utils::FormatNumber(static_cast<double>(*amount / *ofParty * 100), "0.0"), "%)");
    engine::ChangeText(*column.share, share);
}

}
