/*
 * Fills the first part of a hero's page: his scores and portrait card, facts and two attacks, and
 * a column with the swaps on offer. Init takes the hero, fills all of it and subscribes to the
 * battle's events, which afterwards refill only the facts or the attacks. Clear ends that.
 * FillSwaps decides what can be swapped, and ShowOffers highlights it while the prompts are shown.
 * Layout places fixed blocks and gives extra width to the attacks.
 */
#include "game/console/panels/heroes/console_valdrun_info_stats_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/crit_info.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_selector_row.h"
#include "game/console/panels/heroes/console_hero_display_box.h"
#include "game/console/panels/heroes/console_hero_info_stats_display.h"
#include "game/console/panels/heroes/console_hero_portrait.h"
#include "game/console/panels/heroes/console_valdrun_info_attack_display.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/dialogs/hero/hero_skin_selector_dialog.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_redistribute_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr std::int32_t naturalWidth = 1282; // what a wider screen has beyond it goes to the attacks
constexpr float top = 9, bodyHeight = 540, promptsY = 562, sectionHeight = 566;
constexpr float scoresX = 9, scoresWidth = 62, cardX = 81, cardWidth = 340, attacksX = 431, attacksWidth = 495;
constexpr float attackY = 192, attackHeight = 173, attackStep = 183;
constexpr float factsX = 459, factStep = 228, factsY = 22, factRow = 52, arrowSize = 22, arrowGap = 6;
constexpr float swapsX = 935, swapsWidth = 340, frameInset = 10, labelHeight = 22;
constexpr float seatedHeight = 88, skinsY = 120, skinsHeight = 398, skinStep = 77.5f;
constexpr std::int32_t rowWidth = 320, seatedRowHeight = 72, skinRowHeight = 68, promptIcon = 34;

// The usual look first, then what chooses by itself, then the others.
std::int32_t PlaceOf(const HeroSkinDef& skin)
{
    // The negative places put these before the others as long as IDs aren't negative. The default
    // skin and those with IDs 12 and 7 come out as default, 7, 12.
    return skin.IsDefaultSkin() ? -3 : skin.IsRandomSkin() ? -2 : skin.IsRandomSkinWithDefault() ? -1 : skin.ID;
}

}

ConsoleValdrunInfoStatsPanel::ConsoleValdrunInfoStatsPanel()
    : scores(New<ConsoleHeroInfoStatsDisplay>()),
      card(New<ConsoleHeroDisplayBox>()),
      attack(New<ConsoleValdrunInfoAttackDisplay>()),
      ultimate(New<ConsoleValdrunInfoAttackDisplay>()),
      swaps(New<engine::Drawable>()),
      seated(New<ConsoleSelectorRow>()),
      availability(New<engine::ConsoleButton>()),
      redistribution(New<engine::ConsoleButton>())
{
    // The seated hero's row is missing here because it belongs to the swaps, and moves with them.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{scores, card, attack, ultimate, swaps, availability, redistribution})
        addChild(part);
    // Two in a row, so the sixth lies at 459 + 228 = 687 and 22 + 2 * 52 = 126. The number is
    // settled here once, and FillFacts goes by it.
    for (std::int32_t i = 0; i < (CritInfo::Instance().IsCritEnabled() ? 6 : 4); ++i) {
        const Vector2 at{factsX + float(i % 2) * factStep, factsY + float(i / 2) * factRow};
        engine::AddIcon(*this, "ConsoleModalSectionArrow", {arrowSize, arrowSize}, at)->SetTint(ConsoleLook::Arrow);
        facts.push_back(engine::AddLabel(*this, "", "Zhavarr20", {.at = at + Vector2{arrowSize + arrowGap, -2}}));
    }

    // The frames go in before the rows that are to lie on them.
    AddFrame(game::Text("CONSOLEVALDRUNINFOSWAPPANEL_SWAP_VALDRUN_TEXT"_sym, "Swap Valdrun"), 0, seatedHeight);
    AddFrame(game::Text("CONSOLEVALDRUNINFOSWAPSKINPANEL_SWAP_SKIN_TEXT"_sym, "Swap Skin"), skinsY, skinsHeight);
    swaps->addChild(seated);
    seated->Layout(rowWidth, seatedRowHeight);
    // Centred in its frame: 22 + (88 - 72) / 2 = 30.
    seated->SetPosition({frameInset, labelHeight + (seatedHeight - seatedRowHeight) / 2});
    for (std::size_t i = 0; i < skinRows.size(); ++i) {
        const Vector2 at{frameInset, skinsY + labelHeight + frameInset + skinStep * float(i)};
        // An empty card in the same place as the row; FillSwaps shows one or the other.
        noSkins[i] = engine::AddPanel(*swaps, "ConsoleCard", {at.x, at.y, skinRowHeight, skinRowHeight});
        noSkins[i]->SetSequence(2);
        skinRows[i] = New<ConsoleSelectorRow>();
        skinRows[i]->SetPosition(at);
        swaps->addChild(skinRows[i]);
    }
    // This text is the same for every hero, so it is set once; that of the redistribution depends
    // on the offer and is set in Init.
    availability->Init(engine::ConsoleButtonData(GamepadButton::RightTrigger,
        "$ " + game::Text("show_skin_availability"_sym, "Show skin availability"), "Zhavarr20", promptIcon));
}

void ConsoleValdrunInfoStatsPanel::AddFrame(std::string_view title, float y, float frameHeight)
{
    engine::AddLabel(*swaps, title, "Verdana16", {.at = {0, y}, .color = ConsoleLook::Pale});
    engine::AddPanel(*swaps, "ConsoleCard", {0, y + labelHeight, swapsWidth, frameHeight})->SetSequence(1);
}

// --- Its hero

void ConsoleValdrunInfoStatsPanel::Init(OstvarsGameController& party, Hero& shown)
{
    // Both are set before the Fill methods, which read them, as do the events later on.
    controller = &party;
    hero = &shown;
    scores->Init(*hero);
    card->Init(*hero);
    FillFacts();
    FillAttacks();
    FillSwaps();
    availability->SetVisible(HeroSkinSelectorDialog::IsFor(*hero));
    const RedistributeDef* const offer = UserData::Instance().RedistributeHandler().GetHeroRedistribute(hero->Def().ID);
    // Without an offer the button is hidden and keeps its former text.
    redistribution->SetVisible(offer);
    if (offer)
        redistribution->Init(engine::ConsoleButtonData(GamepadButton::LeftTrigger,
            "$ " + game::Text(offer->LegendaryOnly ? "redistribute_legendary_button"_sym : "redistribute_button"_sym),
            "Zhavarr20", promptIcon));

    // Init may run again for another hero without a Clear between; without this, each event would
    // then call its method once for every Init.
    listen.Clear();
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    // Damage texts follow from the hero's DPS and from his current attacks, so all three events
    // fill both displays again. These arrange themselves, and no Layout is needed.
    for (auto* const event : {&events.DPSChanged, &events.DisplayModifiedDPSChanged})
        listen(*event, Bind<&ConsoleValdrunInfoStatsPanel::FillAttacks>(this));
    listen(events.HeroAttackChanged, Bind<&ConsoleValdrunInfoStatsPanel::FillAttacks>(this));
    listen(events.HeroOverwhelmThresholdChanged, Bind<&ConsoleValdrunInfoStatsPanel::FillFacts>(this));
    listen(events.CritChanged, Bind<&ConsoleValdrunInfoStatsPanel::FillFacts>(this));
}

void ConsoleValdrunInfoStatsPanel::Clear()
{
    // From here on no event fills this part. The hero and the controller stay set, but the next
    // Init replaces them before they are read.
    listen.Clear();
    card->Clear();
    seated->Clear();
}

void ConsoleValdrunInfoStatsPanel::FillFacts()
{
    const auto percent = [](Quad value, const std::string& word) {
        return base::Concat(engine::Utils::FormatBigNumber(value), "% ", word);
    };
    // There are always six texts, but only as many are shown as there are labels. The crit texts
    // have to stay last, because they are the ones to drop out when crits are off.
    const std::array texts{ConsoleHeroDisplayBox::AgeOf(*hero),
        base::Concat(
            hero->Overwhelm(), " ", game::Text("CONSOLEVALDRUNINFODATADISPLAY_OVERWHELM_TEXT"_sym, "Overwhelm")),
        hero->RoleString(" / ", "None"),
        hero->Def().AffiliationString(
            ", ", game::Text("CONSOLEVALDRUNINFODATADISPLAY_NO_AFFILIATION_TEXT"_sym, "No affiliation")),
        percent(hero->CritChancePercent(), game::Text("crit_chance"_sym, "Crit Chance")),
        percent(hero->CritDamagePercent(), game::Text("crit_damage"_sym, "Crit Damage"))};
    for (std::size_t i = 0; i < facts.size(); ++i)
        facts[i]->SetText(texts[i], factStep - arrowSize - 2 * arrowGap, factRow - 4,
            {"Zhavarr20", "Zhavarr18", "Zhavarr16", "Zhavarr14", "Zhavarr12"});
}

void ConsoleValdrunInfoStatsPanel::FillAttacks()
{
    attack->Init(*controller, *hero, hero->BaseAttack(), game::Text("PRIMARY_TEXT"_sym, "Primary"));
    // The definition's ultimate isn't the hero's own, which is how the display knows to show it as
    // locked.
    AttackDef* const own = hero->UltimateAttack();
    ultimate->Init(*controller, *hero, own ? own : hero->Def().UltimateAttack(), // what he will get
        game::Text("ULTIMATE_TEXT"_sym, "Ultimate"));
}

// --- Swaps and skins

void ConsoleValdrunInfoStatsPanel::FillSwaps()
{
    const std::string swap = game::Text("swap"_sym, "Swap");
    // Asked again for each hero, and needed by ShowOffers at the end.
    canSwap = !controller->GameInstance().HeroHandler().GetSwapHeroes(*hero).empty();
    ShowHeroIn(*seated, controller->GameInstance(), *hero, "[Y] " + swap);
    seated->Layout(rowWidth, seatedRowHeight);

    skins = HeroSkinSelectorDialog::GetSkins(hero->Def());
    // A random choice needs something to choose from, so such entries go when the hero has no
    // unlocked skins.
    const bool hasAny = !UserData::Instance().HeroHandler().GetUnlockedHeroSkins(hero->Def().ID).IsEmpty();
    std::erase_if(skins,
        [&](const Ref<HeroSkinDef>& skin) { return !skin->IsSkinUnlocked() || (skin->IsAnyRandomSkin() && !hasAny); });
    std::ranges::sort(skins, {}, [](const Ref<HeroSkinDef>& skin) { return PlaceOf(*skin); });
    // The current skin moves to the front and the others keep their cycle, so that swapping again
    // and again passes through all of them: default, 7, 12 with 7 worn becomes 7, 12, default.
    // When none is current the order stays.
    const auto current = std::ranges::find_if(skins, [&](const auto& skin) { return hero->IsCurrentSkin(*skin); });
    std::ranges::rotate(skins, current == skins.end() ? skins.begin() : current);
    for (std::size_t i = 0; i < skinRows.size(); ++i) {
        // Skins beyond the last row aren't shown, but come up as the list rotates.
        const bool hasSkin = i < skins.size();
        skinRows[i]->SetVisible(hasSkin);
        noSkins[i]->SetVisible(!hasSkin);
        if (!hasSkin)
            continue;
        // Row 0 is the current skin and row 1 the next, which is the one X puts on.
        skinRows[i]->Init({.GraphicID = skins[i]->PortraitGraphic(),
            .Name = skins[i]->Name,
            .Amount = i == 0 ? game::Text("SELECTED_TEXT"_sym, "Selected") : "",
            .Prompt = i == 1 ? "[X] " + swap : ""});
        skinRows[i]->Layout(rowWidth, skinRowHeight);
    }
    // Comes last, as it needs canSwap and the new list of skins.
    ShowOffers();
}

HeroSkinDef* ConsoleValdrunInfoStatsPanel::NextSkin() const
{
    // Null when there is nothing to change to. The skin belongs to the list, which the next
    // FillSwaps replaces.
    return skins.size() > 1 && HeroSkinSelectorDialog::IsFor(*hero) ? skins[1].Get() : nullptr;
}

void ConsoleValdrunInfoStatsPanel::ShowPrompts(bool to)
{
    // Does nothing when the state is the same, so it may be called as often as one likes.
    if (std::exchange(showsPrompts, to) != to)
        ShowOffers();
}

void ConsoleValdrunInfoStatsPanel::ShowOffers()
{
    using State = ConsoleSelectorRow::State;
    // A row lights up only when its button would do something; the state says nothing about where
    // the gamepad's selection is.
    seated->SetState(showsPrompts && canSwap ? State::Selected : State::Plain);
    skinRows[1]->SetState(showsPrompts && NextSkin() ? State::Selected : State::Plain);
}

// --- Places

void ConsoleValdrunInfoStatsPanel::Layout(std::int32_t width)
{
    // A page of 1400 has 118 to spare: the attacks grow from 495 to 613 and the swaps move from
    // 935 to 1053. A page narrower than 1282 shrinks nothing.
    const auto extra = float(std::max(0, width - naturalWidth));
    scores->Layout(std::int32_t(scoresWidth), std::int32_t(bodyHeight), 1);
    scores->SetPosition({scoresX, top});
    card->Layout(std::int32_t(cardWidth), std::int32_t(bodyHeight), 1);
    card->SetPosition({cardX, top});
    attack->Layout(attacksWidth + extra, attackHeight);
    attack->SetPosition({attacksX, attackY});
    ultimate->Layout(attacksWidth + extra, attackHeight);
    // Leaves 10 between the two: the first ends at 192 + 173 = 365 and this one starts at 375.
    ultimate->SetPosition({attacksX, attackY + attackStep});
    swaps->SetPosition({swapsX + extra, top - 2});
    // The width depends on the prompt's text, so Init has to come before Layout. One that is 100
    // wide below the swaps goes to 935 + 170 - 50 = 1055.
    const auto centre = [](engine::ConsoleButton& prompt, float middle) {
        prompt.SetPosition({std::floor(middle - prompt.Width() / 2), promptsY});
    };
    centre(*availability, swapsX + extra + swapsWidth / 2);
    centre(*redistribution, cardX + cardWidth / 2);
    // Fixed, since all blocks have set heights and long texts shrink to fit.
    height = sectionHeight;
}

}
