/*
 * Builds a hero's summary as rows of text and icons above a grid of two by two cells. Init keeps
 * the controller and the hero, fills the parts and subscribes to the party's events; each of those
 * events fills the parts again and lays them out at the last size. Fill sets the contents, while
 * Layout sets fonts, sizes and places from top to bottom, since the rows stand on the measured
 * heights of those above. Init doesn't lay out, so Layout has to follow it.
 */
#include "game/hud/notices/console_hero_summary_popup.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_hero_effect_display.h"
#include "game/console/console_hero_equipment_display.h"
#include "game/console/console_hero_info_damage_box_item.h"
#include "game/console/console_hero_next_upgrade_item.h"
#include "game/console/menu/console_look.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/game_text.h"
#include "game/hud/notices/console_upgrade_tip.h"

namespace game
{

namespace
{

constexpr float edge = 14, rim = ConsoleLook::FrameRim, rowWidth = 434, rowHeight = 64;

bool HasSmallScreen()
{
    return engine::EngineSettings::Instance().ScreenHeight < 1080;
}

void Place(engine::Drawable& panel, const Rect& area)
{
    panel.SetPosition(area.Position());
    panel.SetWidth(area.width);
    panel.SetHeight(area.height);
}

}

// Layout divides the height it is given by this one, so the taller base of a low screen makes rows
// and gaps smaller. A popup 550 high has a scale of 1 on a screen 1080 high, but 550 / 640, about
// 0.86, on one 800 high.
std::int32_t ConsoleHeroSummaryPopup::BaseHeight()
{
    return engine::EngineSettings::Instance().ScreenHeight < 900 ? 640 : 550;
}

ConsoleHeroSummaryPopup::ConsoleHeroSummaryPopup()
    : background(engine::AddBox(*this, {}, Color::Black)),
      border(engine::AddPanel(*this, "ConsoleDialogBorder")),
      banner(engine::AddPanel(*this, "ConsoleDialogBanner")),
      name(engine::AddLabel(*this, "", "Zhavarr26", {.align = "center", .color = {1, 1, 0.6f, 1}})),
      kind(engine::AddLabel(*this, "", "Zhavarr22", {.align = "center", .color = Color::White})),
      equipment(New<ConsoleHeroEquipmentDisplay>()),
      effectsTitle(
          engine::AddLabel(*this, game::Text("CONSOLEHEROSUMMARYPOPUP_INCOMING_BUFFS_TEXT"_sym, "Incoming Buffs"),
              "Zhavarr18", {.color = {0.5f, 0.5f, 0.5f, 1}})),
      effects(New<ConsoleHeroEffectDisplay>()),
      cellsBorder(engine::AddPanel(*this, "ConsoleBorderThin")),
      nextUpgrade(New<ConsoleHeroNextUpgradeItem>()),
      attack(New<ConsoleHeroInfoDamageBoxItem>())
{
    background->SetAlpha(0.9f);
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{equipment, effects, nextUpgrade, attack})
        addChild(part);
    // Held as UpgradeTip, whose virtual Layout leads to the arrangement for consoles.
    for (Ref<UpgradeTip>& tip : tips) {
        tip = New<ConsoleUpgradeTip>();
        addChild(tip);
    }
}

void ConsoleHeroSummaryPopup::Init(OstvarsGameController& of, Hero* shown)
{
    // Leaves before the subscriptions are touched too, so the popup goes on following the hero it
    // had.
    if (!shown || shown->IsEscort())
        return;
    controller = &of;
    hero = shown;
    Fill();
    // Drops the subscriptions of an earlier Init; otherwise one event would refresh the popup
    // several times.
    listen.Clear();
    ActiveCampaignEventDispatcher& events = controller->GameInstance().Events();
    listen(events.HeroLeveled, Bind<&ConsoleHeroSummaryPopup::Refresh>(this));
    listen(events.UpgradePurchased, Bind<&ConsoleHeroSummaryPopup::Refresh>(this));
    listen(events.DPSChanged, Bind<&ConsoleHeroSummaryPopup::Refresh>(this)); // follows a new level
}

void ConsoleHeroSummaryPopup::Refresh()
{
    // An event that comes while the popup isn't on the screen is dropped, so the contents can be
    // old until the next Init. The hero is held weakly and may be gone by the time of an event.
    if (!HasParent() || !hero)
        return;
    Fill();
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void ConsoleHeroSummaryPopup::Fill()
{
    const CharacterSheetDetails& details = hero->Def().CharacterDetails;
    engine::ChangeText(*name, hero->Def().Name());
    engine::ChangeText(*kind, base::Concat(details.Gender, ' ', details.Race, ' ', details.Class));
    equipment->Init(hero->Loot());
    effects->Init(hero);
    nextUpgrade->Init(*controller, *hero);
    attack->Init(*controller, *hero);
    const std::vector<UpgradeTip::Choice> choices = UpgradeTip::ChoicesOf(*hero, controller->GameInstance());
    // With fewer than two choices the tips left over are hidden and keep their old contents; with
    // more than two, only the first two are shown.
    for (std::size_t i = 0; i < tips.size(); ++i) {
        tips[i]->SetVisible(i < choices.size());
        if (i < choices.size())
            tips[i]->Init(*choices[i].Upgrade, hero, choices[i].Specialization, choices[i].DependsOnPreviousSection);
    }
}

void ConsoleHeroSummaryPopup::Layout(std::int32_t width, std::int32_t height)
{
    // Kept for Refresh, which lays out again without being given a size.
    size = {float(width), float(height)};
    // At the base height the scale is 1. A popup 1100 high on a screen 1080 high has a scale of 2,
    // so gaps are 10 and the rows of equipment and effects 868 by 128.
    const float scale = size.y / float(BaseHeight()), gap = 5 * scale;
    Place(*border, {0, 0, size.x, size.y});
    ConsoleLook::FillFrame(*background, size, Color::FromHex(0x1d1430), Color::FromHex(0x1d1430));
    for (engine::Drawable* const line : {name.Get(), kind.Get()})
        line->SetTextAreaWidth(size.x);
    // Sets the same text again to change its font; the text is copied, as it comes from the label
    // that is being changed. This has to come before the banner is placed, because the banner's
    // height is made of both lines' heights with a gap above and below.
    name->SetText(std::string(name->Text()), HasSmallScreen() ? "Zhavarr22" : "Zhavarr26", "center");
    kind->SetText(std::string(kind->Text()), HasSmallScreen() ? "Zhavarr18" : "Zhavarr22", "center");
    Place(*banner, {rim, edge + gap, size.x - 2 * rim, 2 * gap + name->TextHeight() + kind->TextHeight()});
    name->SetPosition({0, banner->Y() + gap});
    kind->SetPosition({0, name->Y() + name->TextHeight()});

    const float rowLeft = (size.x - rowWidth * scale) / 2;
    equipment->Layout(rowWidth * scale, rowHeight * scale, gap);
    equipment->SetPosition({rowLeft, banner->Y() + banner->Height() + gap});
    effectsTitle->SetText(std::string(effectsTitle->Text()), HasSmallScreen() ? "Zhavarr14" : "Zhavarr18");
    effectsTitle->SetPosition({(size.x - effectsTitle->TextWidth()) / 2, equipment->Y() + rowHeight * scale + gap});
    effects->Layout(rowWidth * scale, rowHeight * scale);
    effects->SetPosition({rowLeft, effectsTitle->Y() + effectsTitle->TextHeight() + gap});
    const float top = effects->Y() + rowHeight * scale + gap;
    // The cells get the height that the rows above leave, so larger fonts or rows make them lower.
    const Rect cells{edge + gap, top, size.x - 2 * (edge + gap), size.y - top - edge - gap};
    Place(*cellsBorder, cells);
    // Takes off 2 for the border on either side and three gaps (before, between and after the
    // cells), then halves the rest. With an area 404 wide and a gap of 10, a cell is (404 - 4 -
    // 30) / 2 = 185 wide.
    const Vector2 cell = (cells.Size() - Vector2{4, 4} - Vector2{3, 3} * gap) / 2;
    const Vector2 first = cells.Position() + Vector2{2, 2} + Vector2{gap, gap};
    // Generic, since the cells hold parts of different types. Their sizes are cut to whole numbers
    // while the positions keep their fractions, so a part can be up to one unit smaller than its
    // cell.
    const auto place = [&](auto& shown, float column, float row) {
        shown.Layout(std::int32_t(cell.x), std::int32_t(cell.y));
        shown.SetPosition(first + Vector2{column * (cell.x + gap), row * (cell.y + gap)});
    };
    place(*nextUpgrade, 0, 0);
    place(*attack, 1, 0);
    place(*tips[0], 0, 1);
    place(*tips[1], 1, 1);
}

}
