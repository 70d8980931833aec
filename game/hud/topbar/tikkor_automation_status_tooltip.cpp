/*
 * Fills and arranges a tooltip about one automation core: its formation, its reset area, its buffs
 * and its level. Init copies the core's state into the nodes and Layout then places them from top
 * to bottom, each position built on the one before, so Layout must follow every Init. Formation
 * saves may not be loaded yet; Init then asks for them once, and the answer runs Init and Layout
 * again and moves the box up if it has outgrown the screen. The core is kept as a plain pointer
 * for that second pass, so it must outlive the request.
 */
#include "game/hud/topbar/tikkor_automation_status_tooltip.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/dialogs/formation_save/formation_save_preview_portrait.h"
#include "game/game_text.h"
#include "game/hud/topbar/tikkor_tooltip_buff_item.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/party/instance_summary.h"
#include "game/user/party/user_instance_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float padding = 15, lineGap = 10, sectionGap = 25, gap = 5;
constexpr std::int32_t pictureWidth = 200, pictureHeight = 100, barHeight = 16;
constexpr float off = 0.6f; // alpha of what doesn't work
const Color grey = Color::FromHex(0xb3b3b3);

// Measured by the text's height, so a label that wraps to more lines pushes down what is placed
// below it.
float Bottom(const engine::Drawable& text)
{
    return text.Y() + text.TextHeight();
}

// Sets the alpha in both directions, because the same nodes are used again for the next showing
// and may have been dimmed by the last one.
void SetAlphas(std::initializer_list<engine::Drawable*> nodes, bool enabled)
{
    for (engine::Drawable* const node : nodes)
        node->SetAlpha(enabled ? 1 : off);
}

}

TikkorAutomationStatusTooltip::TikkorAutomationStatusTooltip(UserInstanceFormationSaveHandler& saves)
    : saves(saves),
      background(engine::AddPanel(*this, "ContainerBox1")),
      title(engine::AddLabel(*this,
          game::Text("TIKKORAUTOMATIONSTATUSTOOLTIP_CURRENT_TIKKOR_TEXT"_sym, "Current Tikkor Automation Setup"),
          "Zhavarr16")),
      subtitle(engine::AddLabel(*this,
          engine::IsConsole() ? "" : game::Text("TIKKORAUTOMATIONSTATUSTOOLTIP_TAP_TO_TEXT"_sym, "Tap to modify"),
          "Zhavarr10", {.color = grey})),
      line(engine::AddGraphic(*this, "WeeklyChallenge_Swipe")),
      formation(AddSection(game::Text("formation_word"_sym, "Formation"))),
      reset(AddSection(game::Text("auto_reset_area"_sym, "Auto Reset Area") + " - ")),
      buffs(AddSection(game::Text("buffs"_sym, "Buffs"))),
      formationPicture(New<FormationSavePreviewPortrait>(false)),
      formationName(engine::AddLabel(*this, "", "Verdana12")),
      formationFamiliars(engine::AddLabel(*this, "", "Verdana12")),
      noFormation(engine::AddLabel(*this,
          game::Text(
              "TIKKORAUTOCONFIGFORMATIONPANEL_NO_FORMATION_TEXT"_sym, "No formation set for the selected campaign."),
          "Verdana12", {.width = pictureWidth, .align = "center"})),
      areaText(engine::AddLabel(*this, "", "Zhavarr14", {.color = {0, 1, 0, 1}})),
      moreBuffs(engine::AddLabel(*this, "", "Zhavarr10", {.color = grey})),
      levelBar(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar")),
      note(engine::AddLabel(*this,
          game::Text("cores_provide_max_7_days"_sym, "Cores provide a maximum of 7 days offline progression."),
          "Zhavarr10", {.width = 240, .align = "center", .color = grey}))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    formationName->IsCheckedText = true;
    // The picture and the bar are made with New and not by one of the engine::Add helpers, so they
    // have to be attached by hand.
    addChild(formationPicture);
    addChild(levelBar);
    levelBar->SetTextOffsetY(-2);
}

// --- Contents

TikkorAutomationStatusTooltip::Section TikkorAutomationStatusTooltip::AddSection(std::string name)
{
    // The state label starts empty; ShowState gives it its word and colour at each Init.
    return {engine::AddLabel(*this, name, "Zhavarr14"), engine::AddLabel(*this, "", "Zhavarr12")};
}

void TikkorAutomationStatusTooltip::ShowState(const Section& section, bool enabled)
{
    engine::ChangeText(*section.State,
        enabled ? game::Text("ENABLED_TEXT"_sym, "Enabled") : game::Text("DISABLED_TEXT"_sym, "Disabled"));
    section.State->SetTint(enabled ? Color{0, 1, 0, 1} : UIConstants::RedText);
}

void TikkorAutomationStatusTooltip::Init(TikkorCoreData& shown, std::int32_t most)
{
    // Both values are stored before the request below, because FormationsLoaded reads them to run
    // Init again.
    core = &shown;
    maxBuffs = most;
    // The exchange sets the flag before the request goes out, and it is still set while
    // FormationsLoaded calls Init. That nested call therefore can't send another request, even if
    // the lookup still lacks the campaign.
    if (!saves.TikkorFormationLookup().Contains(saves.FormationCampaignID())
        && !std::exchange(askedForFormations, true))
        saves.FillAllSaveData(Bind<&TikkorAutomationStatusTooltip::FormationsLoaded>(this), false);
    ShowFormation();
    engine::ChangeText(*areaText, base::Concat(core->TargetArea()));
    ShowBuffs(most);

    ShowState(formation, core->CanLoadFormation());
    ShowState(reset, core->CanAutoReset());
    ShowState(buffs, core->CanAutoBuff());
    // Dimming comes after ShowFormation and ShowBuffs because ShowBuffs creates new items, which
    // would otherwise keep their full alpha. Each group follows its own task: a core may reset
    // areas and yet not load formations.
    SetAlphas({formationPicture.Get(), formationName, formationFamiliars, noFormation}, core->CanLoadFormation());
    SetAlphas({areaText.Get()}, core->CanAutoReset());
    SetAlphas({moreBuffs.Get()}, core->CanAutoBuff());
    for (TikkorTooltipBuffItem* const item : buffItems)
        SetAlphas({item}, core->CanAutoBuff());

    const LevelInfo level = core->GetLevelInfo();
    // At the highest level the bar is drawn full whatever progress the core reports, and the text
    // names no level number.
    levelBar->UpdateBar(level.IsMaxLevel ? 1 : level.ProgressPercent, false);
    levelBar->OverrideText(level.IsMaxLevel
            ? game::Text("tooltip_text_max_level"_sym, "Max Level")
            : game::Text("hero_list_item_level"_sym, "Lvl $(amount)", {{"$(amount)", level.Level}}),
        "Verdana12");
}

void TikkorAutomationStatusTooltip::FormationsLoaded(bool success)
{
    const std::int32_t least = engine::IsConsole() ? PromptRoom : 20; // between it and the lower edge
    // Contents first, then the layout, as the found formation changes which nodes count. The
    // current width is passed as the minimum, so the box can't become narrower under the player's
    // eyes.
    Init(*core, maxBuffs);
    Layout(width);
    // The box only ever moves up. On a screen 720 high, a box of 400 with 20 to spare may start at
    // 300 at the lowest: from 350 it goes to 300, from 100 it stays. A box too tall for the screen
    // starts at 0.
    const std::int32_t lowest = engine::EngineSettings::Instance().ScreenHeight - height - least;
    SetY(std::min(Y(), float(std::max(lowest, 0)))); // it has grown while it is shown
    askedForFormations = success; // else ask again at the next showing
}

void TikkorAutomationStatusTooltip::ShowFormation()
{
    // The picture with its two labels and the "no formation" text exclude each other; Layout later
    // reads the name's visibility to tell which of them is shown.
    const bool found = FindFormation();
    for (engine::Drawable* const node :
        {static_cast<engine::Drawable*>(formationPicture), formationName.Get(), formationFamiliars.Get()})
        node->SetVisible(found);
    noFormation->SetVisible(!found);
}

// The save that the core loads in the campaign of its party.
bool TikkorAutomationStatusTooltip::FindFormation()
{
    const UserInstanceData* const party = UserData::Instance().GetInstanceData(core->InstanceID);
    const std::int32_t campaign = party ? party->GetInstanceSummary().FormationCampaignID : -1;
    // All three lookups must succeed: the core's chosen save, the campaign's formation places and
    // its list of saves. The last two can be missing until the request made in Init is answered,
    // and the tooltip says "no formation" until then.
    const std::int32_t* const saveID = core->FormationSaves.Find(campaign);
    const Ref<TikkorFormationData>* const places = saves.TikkorFormationLookup().Find(campaign);
    const auto* const all = saves.FormationSavesByCampaign().Find(campaign);
    if (!saveID || !places || !all)
        return false;
    const auto save = std::ranges::find_if(*all, [&](const FormationSaveV2Def* one) { return one->SaveID == *saveID; });
    // The core can hold the ID of a save that is not in the list; this counts as no formation.
    if (save == all->end())
        return false;
    formationPicture->Init(nullptr, (*save)->Formation, 0, (*places)->Formation);
    // The picture is laid out here, before the tooltip's own Layout asks for its bounds to centre
    // it.
    formationPicture->Layout(pictureWidth, pictureHeight);
    engine::ChangeText(*formationName, engine::Drawable::WithoutMarkup((*save)->Name));
    engine::ChangeText(*formationFamiliars,
        base::Concat((*save)->GetFamiliarCount(), " / ", UserData::Instance().FamiliarHandler().FamiliarsByID().Count(),
            " ", game::Text("TIKKORAUTOMATIONSTATUSTOOLTIP_FAMILIARS_TEXT"_sym, "Familiars")));
    return true;
}

void TikkorAutomationStatusTooltip::ShowBuffs(std::int32_t most)
{
    for (TikkorTooltipBuffItem* const item : buffItems)
        item->RemoveFromParent();
    buffItems.clear();
    for (const auto& [id, area] : core->Buffs) {
        // The limit counts the items made, not the entries visited: a buff that the inventory
        // lookup doesn't return is passed over and takes no place.
        if (std::ssize(buffItems) == most)
            break;
        if (BuffDef* const buff = UserData::Instance().BuffHandler().GetInventoryBuff(id, true)) {
            buffItems.push_back(New<TikkorTooltipBuffItem>(*buff, area));
            addChild(buffItems.back());
        }
    }
    // Entries are only counted as hidden once the list is full. With 9 buffs and a limit of 6 the
    // line reads "+ 3 Additional Buffs"; with 4 buffs hidden is 0 and the line is not shown.
    const auto hidden = std::ssize(buffItems) == most ? std::int32_t(core->Buffs.Count()) - most : 0;
    moreBuffs->SetVisible(hidden > 0);
    engine::ChangeText(*moreBuffs,
        base::Concat("+ ", hidden,
            hidden == 1 ? game::Text("TIKKORAUTOMATIONSTATUSTOOLTIP_ADDITIONAL_BUFF_TEXT"_sym, " Additional Buff")
                        : game::Text("TIKKORAUTOMATIONSTATUSTOOLTIP_ADDITIONAL_BUFFS_TEXT"_sym, " Additional Buffs")));
}

// --- Layout

void TikkorAutomationStatusTooltip::PlaceSection(const Section& section, float y) const
{
    section.Title->SetPosition({padding, y});
    // Aligned to the right edge, so the position depends on the current word: at width 280 a state
    // 50 wide starts at 280 - 15 - 50 = 215. ShowState must have run before.
    section.State->SetPosition({float(width) - padding - section.State->TextWidth(), y});
}

void TikkorAutomationStatusTooltip::Layout(std::int32_t minWidth)
{
    // A long translated title widens the box: with a minimum of 280 and a title of 260 it becomes
    // 290. This must come first, as everything below is centred or aligned by the width.
    width = std::max(minWidth, std::int32_t(title->TextWidth() + 2 * padding));
    const float inner = float(width) - 2 * padding;
    const auto centre
        = [this](engine::Drawable& text, float y) { text.SetPosition({(float(width) - text.TextWidth()) / 2, y}); };
    centre(*title, padding);
    centre(*subtitle, Bottom(*title));
    line->SetPosition({float(width) / 2, Bottom(*subtitle) + lineGap});

    PlaceSection(formation, line->Y() + line->Height() + lineGap);
    const float pictureY = Bottom(*formation.Title) + gap;
    // Rounded down to a whole pixel, and centred by the bounds of the formation itself and not by
    // the picture's full area.
    formationPicture->SetPosition(
        {std::floor((float(width) - formationPicture->FormationBoundsWidth()) / 2), pictureY});
    centre(*formationName, pictureY + pictureHeight + gap);
    centre(*formationFamiliars, Bottom(*formationName));
    noFormation->SetPosition({float(width - pictureWidth) / 2, pictureY});

    // The next section hangs below whichever of the two alternatives is visible; the hidden one
    // keeps its place but takes no room.
    PlaceSection(reset, Bottom(formationName->Visible() ? *formationFamiliars : *noFormation) + sectionGap);
    areaText->SetPosition({reset.Title->X() + reset.Title->TextWidth() + gap, reset.Title->Y()});

    PlaceSection(buffs, Bottom(*reset.Title) + sectionGap);
    // With no items the section ends at its state label; otherwise the items start below the
    // heading.
    float y = Bottom(buffItems.empty() ? *buffs.State : *buffs.Title);
    for (TikkorTooltipBuffItem* const item : buffItems) {
        item->Layout(std::int32_t(inner));
        item->SetPosition({padding, y + gap});
        // Each item takes a fixed row of one icon's height, whatever its text measures.
        y += gap + TikkorTooltipBuffItem::IconSize;
    }
    if (moreBuffs->Visible()) {
        centre(*moreBuffs, y + gap);
        y = Bottom(*moreBuffs);
    }

    levelBar->SetPosition({padding, y + padding});
    // The fill is inset by 3 at the left and the right, hence 6 less than the inner width.
    levelBar->SetProgressBarMaxSize({3, 3, inner - 6, 9});
    levelBar->Layout(std::int32_t(inner), barHeight);
    note->SetTextAreaWidth(inner);
    note->SetPosition({padding, levelBar->Y() + barHeight + gap});
    // The height is known only now that the last text has wrapped to its width. Callers read it
    // through BoxHeight to keep the box on the screen, so they have to do that after Layout.
    height = std::int32_t(Bottom(*note) + padding);
    background->SetWidth(float(width));
    background->SetHeight(float(height));
}

}
