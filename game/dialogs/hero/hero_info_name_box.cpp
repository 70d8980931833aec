/*
 * Shows a hero's name and level beside two rows of facts with captions. The constructor makes the
 * facts, Init stores the hero, subscribes to the events and fills in the texts, and each handler
 * refreshes just the part that its event concerns, once it has found that the event is about the
 * shown hero. Init places nothing itself: that is the work of Layout, which takes the width and
 * measures the texts, so it needs them filled in.
 */
#include "game/dialogs/hero/hero_info_name_box.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/crit_info.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/character_sheet_details.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/hero/hero_info_name_text_group.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

namespace
{

constexpr float sidePadding = 20, levelGap = 4, valueGap = 6;
constexpr float nameShare = 1 / 3.f, factsShare = 2 / 3.f;
constexpr float topRowBottom = 66, bottomRowBottom = 132;
const Color red = Color::FromHex(0xb8303a);

}

// Whether critical hits are shown is settled here for the life of the box. Without them critChance
// and critDamage are never made, which is why ShowCrits and Layout ask showsCrits first.
HeroInfoNameBox::HeroInfoNameBox()
    : showsCrits(CritInfo::Instance().IsCritEnabled()),
      background(engine::AddPanel(*this, "UI_CharacterScreen_NameBoxBackground")),
      name(engine::AddLabel(*this, "", "Zhavarr36", {.color = red})),
      levelLabel(engine::AddLabel(
          *this, game::Text("level_text"_sym, "LEVEL"), "Zhavarr14", {.color = HeroInfoNameTextGroup::Caption})),
      level(engine::AddLabel(*this, "", "Zhavarr16", {.color = HeroInfoNameTextGroup::Ink}))
{
    background->SetNineRect(CenterNineRect);
    // The order of these calls is the order of the facts from left to right.
    gender = AddFact(top);
    age = AddFact(top);
    alignment = AddFact(top);
    overwhelm = AddFact(top);
    // These two must come first in the lower row, as Layout skips two places there to line up the
    // rows.
    if (showsCrits) {
        critChance = AddFact(bottom);
        critDamage = AddFact(bottom);
    }
    race = AddFact(bottom);
    heroClass = AddFact(bottom);
    role = AddFact(bottom);
    affiliation = AddFact(bottom);
}

// The row keeps a plain pointer only. The returned Ref, which the constructor stores in a member,
// keeps the fact alive as long as the box.
Ref<HeroInfoNameTextGroup> HeroInfoNameBox::AddFact(std::vector<HeroInfoNameTextGroup*>& row)
{
    const auto fact = New<HeroInfoNameTextGroup>();
    addChild(fact);
    row.push_back(fact);
    return fact;
}

void HeroInfoNameBox::Init(OstvarsGameController& party, Hero& shown)
{
    hero = &shown;
    // Init runs for every hero that is shown, so it subscribes only when the party is another one;
    // otherwise each handler would be added again and again. Clear drops all subscriptions, also
    // the one to HeroLeveled that doesn't depend on the party, so that one is renewed too.
    if (controller != &party) {
        controller = &party;
        listen.Clear();
        listen(UserData::Instance().EventDispatcher().HeroLeveled, Bind<&HeroInfoNameBox::HeroLeveled>(this));
        ActiveCampaignEventDispatcher& events = party.ActiveCampaign().EventDispatcher();
        listen(events.HeroNameChanged, Bind<&HeroInfoNameBox::NameChanged>(this));
        listen(events.HeroOverwhelmThresholdChanged, Bind<&HeroInfoNameBox::OverwhelmChanged>(this));
        listen(events.CritChanged, Bind<&HeroInfoNameBox::CritChanged>(this));
        listen(events.HeroTagsChanged, Bind<&HeroInfoNameBox::TagsChanged>(this));
    }
    ShowName();
    ShowLevel();
    ShowCrits();
    ShowAlignment();
    ShowOverwhelm();
    overwhelm->SetToolTip(game::Text("overwhelm_tooltip"_sym,
        "This Valdrun becomes Overwhelmed when they are being attacked by $overwhelmAmount or more enemies at once. An "
        "Overwhelmed Valdrun takes more damage from all enemies, based on the number of enemies attacking them.",
        {{"$overwhelmAmount", hero->Overwhelm()}}));
    ShowCharacter();
}

void HeroInfoNameBox::ShowName()
{
    // The large font is set first, since the name may still have the small one and has to be
    // measured in the large. At a width of 900 the name may take 900 / 3 - 20 = 280; a wider one
    // gets the smaller font.
    name->SetText(hero->Def().Name(), "Zhavarr36");
    if (name->TextWidth() > float(width) * nameShare - sidePadding)
        name->SetText(hero->Def().Name(), "Zhavarr26");
}

void HeroInfoNameBox::ShowLevel()
{
    engine::ChangeText(*level, engine::Utils::FormatNumber(std::int64_t(hero->Level())));
}

void HeroInfoNameBox::ShowCrits()
{
    if (!showsCrits)
        return;
    critChance->SetText(base::Concat(engine::Utils::FormatBigNumber(hero->CritChancePercent()), "%"),
        base::ToUpper(game::Text("crit_chance"_sym, "Crit Chance")));
    critDamage->SetText(base::Concat(engine::Utils::FormatBigNumber(hero->CritDamagePercent()), "%"),
        base::ToUpper(game::Text("crit_damage"_sym, "Crit Damage")));
}

void HeroInfoNameBox::ShowAlignment()
{
    alignment->SetText(hero->Alignment(), game::Text("alignment_text"_sym, "ALIGNMENT"));
}

void HeroInfoNameBox::ShowOverwhelm()
{
    overwhelm->SetText(base::Concat(hero->Overwhelm()), game::Text("overwhelm_text"_sym, "OVERWHELM"));
}

void HeroInfoNameBox::ShowCharacter()
{
    const HeroDef& def = hero->Def();
    const CharacterSheetDetails& details = def.CharacterDetails;
    gender->SetText(details.Gender, base::ToUpper(game::Text("GENDER_TEXT"_sym, "GENDER")));
    age->SetText(hero->StatStringFromString("age"_sym, DefQueryType::Current), game::Text("age_text"_sym, "AGE"));
    // The apostrophe after the caption is for English alone, and for more than one class.
    const bool isPlural = details.ClassCount() > 1 && GameSettings::Instance().Language() == GameLanguage::English;
    heroClass->SetText(details.Class, base::Concat(game::Text("class_text"_sym, "CLASS"), isPlural ? "'" : ""));
    race->SetText(details.Race, game::Text("race_text"_sym, "RACE"));
    // The singular caption needs exactly one role; a hero without any gets the plural too.
    role->SetText(hero->RoleString(" / ", "None"),
        hero->RoleCount() == 1 ? game::Text("role_text"_sym, "ROLE") : game::Text("roles"_sym, "ROLES"));
    affiliation->SetText(def.AffiliationString("\n", game::Text("NONE_TEXT"_sym, "None")),
        game::Text("affiliation_text"_sym, "AFFILIATION"));
    affiliation->SetToolTip(def.AffiliatedHeroesString());
}

// --- Places

void HeroInfoNameBox::Layout(std::int32_t toWidth)
{
    width = toWidth;
    const auto w = float(width);
    background->SetWidth(w);
    background->SetHeight(FixedHeight);
    // The font of the name depends on the width, so it is chosen anew before the heights below are
    // measured. Before the first Init there is no name to show.
    if (hero)
        ShowName();
    const float height = name->TextHeight() + levelGap + level->TextHeight();
    // With critical hits the lower row runs beneath the name, which therefore stays near the top.
    // Otherwise name and level are centred in the whole height.
    name->SetPosition({sidePadding, showsCrits ? sidePadding : (FixedHeight - height) / 2});
    levelLabel->SetPosition({sidePadding, name->Y() + name->TextHeight() + levelGap});
    level->SetPosition({levelLabel->X() + levelLabel->TextWidth() + valueGap,
        levelLabel->Y() + (levelLabel->TextHeight() - level->TextHeight()) / 2});

    // At a width of 900 the facts get 600 - 20 = 580 and start at 300. With critical hits the
    // lower row has six facts instead of four and takes 860, starting at 20.
    const float facts = std::floor(w * factsShare) - sidePadding;
    PlaceRow(top, w - sidePadding - facts, facts, topRowBottom);
    const float row = showsCrits ? w - 2 * sidePadding : facts;
    PlaceRow(bottom, w - sidePadding - row, row, bottomRowBottom);
    // Skipping the two facts for critical hits puts gender over race and overwhelm over
    // affiliation. The lower row must have at least two facts more than the upper, or the index
    // runs past its end.
    if (showsCrits) // the upper facts stand over the last lower ones
        for (std::size_t i = 0; i < top.size(); ++i)
            top[i]->SetX(bottom[i + 2]->X());
}

void HeroInfoNameBox::PlaceRow(std::span<HeroInfoNameTextGroup* const> row, float left, float room, float bottomEdge)
{
    // Rounded down to whole pixels, so a little may stay free on the right: 860 for six facts
    // gives 143 each and leaves 2. A row must not be empty here; the constructor gives each at
    // least four facts.
    const float each = std::floor(room / float(row.size()));
    for (HeroInfoNameTextGroup* const fact : row) {
        fact->SetWidth(each);
        fact->SetPosition({left, bottomEdge});
        left += each;
    }
}

// --- Changes

void HeroInfoNameBox::HeroLeveled(Hero& changed)
{
    if (&changed == hero)
        ShowLevel();
}

void HeroInfoNameBox::NameChanged(ActiveCampaignData&, Hero& changed)
{
    // Compares the IDs of the definitions, so another Hero object with the same definition counts
    // as well.
    if (hero && changed.Def().ID == hero->Def().ID)
        ShowName();
}

void HeroInfoNameBox::OverwhelmChanged(ActiveCampaignData&, Hero* changed)
{
    // The event may come without a hero, and then nothing is refreshed.
    if (hero && changed && changed->Def().ID == hero->Def().ID)
        ShowOverwhelm();
}

void HeroInfoNameBox::CritChanged(ActiveCampaignData&, Symbol, IEffectOwner* owner)
{
    // The event brings an effect owner instead of a Hero, so the two are matched by the address of
    // their effect keys.
    if (hero && owner && &owner->EffectKeys() == &hero->EffectKeys())
        ShowCrits();
}

void HeroInfoNameBox::TagsChanged(ActiveCampaignData&, Hero& changed)
{
    // Of all that the box shows, only the alignment is read again when tags change.
    if (hero && changed.Def().ID == hero->Def().ID)
        ShowAlignment();
}

}
