/*
 * Builds one hero's page: rings for his progress, a masked and animated figure, his equipment, and
 * lists of his skins and feats. The constructor makes the nodes once, ShowProgress fills in what
 * changes with play, and Layout sizes everything and then fills the lists. The lists come last
 * because each takes its tile size along with its items, and that size is known only once its
 * frame has a column. They call back into FillSkin and FillFeat for their tiles, and a click on a
 * skin reaches TryOn, which changes the figure.
 */
#include "game/dialogs/collections/collection_hero_panel.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/ortho_camera.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/equipment_figures.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/multi_stage_fire_bar.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/collections/summaries/feat_listing.h"
#include "game/dialogs/collections/summaries/hero_summary_handler.h"
#include "game/dialogs/collections/summaries/skin_listing.h"
#include "game/dialogs/hero/hero_feats_display.h"
#include "game/dialogs/hero/hero_info_equipment_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float heroShare = 0.45f, skinsShare = 0.3f; // of the width; the feats take the rest
constexpr std::int32_t figureMaskLayer = 71;
// Sizes on a large screen. Small screens scale them down.
constexpr float gap = 24, padding = 20, headHeight = 48, checkSize = 32;
// This gap and rarityBarSize are used inside the details node, which is scaled as a whole, so they
// are not multiplied by the scale themselves.
constexpr float betweenRows = 4; // of equipment
constexpr float leastSkinWidth = 140, skinHeight = 230, featHeight = 96;
constexpr float figureScale = 2.6f, floorHeight = 64;
constexpr float tallestFigure = 175; // before it is scaled
constexpr Vector2 rarityBarSize{128, 24};
constexpr float rim = 4; // of the portrait, around the figure
constexpr float rarityShare = 0.35f; // of the fill's colour
constexpr float leastHeightForEffects = 1080; // of the screen, in its own pixels: below it they are too small to read

}

// The list is handed to its frame, while frame, title and checkmark become children of the panel.
// The caller still has to bind a fill function to the list, and tileSize has no use until Layout
// sets it. As the template is defined here, other source files cannot instantiate it.
template <class TData, class TClip>
CollectionHeroPanel::Section<TData, TClip> CollectionHeroPanel::AddSection(std::string_view title)
{
    Section<TData, TClip> section;
    section.list = New<engine::ConsoleScrollWindow<TData, TClip>>();
    section.frame = New<ListFrame>(*section.list);
    addChild(section.frame);
    section.title = engine::AddLabel(*this, title, "Zhavarr28", {.outlined = true});
    section.checkmark = New<Checkmark>(std::int32_t(checkSize));
    addChild(section.checkmark);
    return section;
}

// The Drawable base is complete before the members are, so the background can attach to the panel
// here already. It thus comes before the rings and the portrait among the children.
CollectionHeroPanel::CollectionHeroPanel(Hero& hero)
    : hero(hero),
      rings(New<ProgressRings>()),
      background(engine::AddPanel(*this, "BGStandard")),
      portrait(New<SimpleSquare>()),
      figureMask(New<engine::Drawable>()),
      figure(New<engine::Drawable>()),
      details(New<engine::Drawable>()),
      rarityBar(New<MultiStageFireBar>())
{
    IsGamepadTraversible = true;
    addChild(rings);
    rings->Add("epics_unlocked"_sym, game::Text("collections_hero_epic_desc"_sym, "Epic Equipment Gained"));
    rings->Add(
        "legendaries_unlocked"_sym, game::Text("collections_hero_legendary_desc"_sym, "Legendary Equipment Crafted"));
    rings->Add("feats_unlocked"_sym, game::Text("collections_hero_feat_desc"_sym, "Feats Unlocked"));
    rings->Add("skins_unlocked"_sym, game::Text("collections_hero_skin_desc"_sym, "Skins Unlocked"));

    addChild(portrait);
    // Mask and figure are children of the portrait, so LayoutHero places them relative to its
    // corner. The name belongs to the panel and is placed in the panel's coordinates.
    portrait->AddBelowLine(*figureMask);
    portrait->AddBelowLine(*figure);
    figureMask->SetMask(figureMaskLayer);
    figure->SetMaskedBy(figureMask);
    figure->UseRealTime = true;
    figure->SetMouseEnabled(false);
    name
        = engine::AddLabel(*this, base::ToUpper(hero.Def().Name()), "Zhavarr36", {.align = "center", .outlined = true});
    AddDetails();

    skins = AddSection<HeroSkinDef*, SkinListing>(game::Text("collections_hero_skins_title"_sym, "SKINS"));
    skins.list->LendFromPool(Bind<&CollectionHeroPanel::FillSkin>(this));
    feats = AddSection<HeroFeatDef*, FeatListing>(game::Text("collections_hero_feats_title"_sym, "FEATS"));
    feats.list->LendFromPool(Bind<&CollectionHeroPanel::FillFeat>(this));
}

// Everything here hangs below one node, so LayoutDetails can scale it in a single step. The two
// labels without text get theirs in ShowDetails.
void CollectionHeroPanel::AddDetails()
{
    addChild(details);
    detailsTitle = engine::AddLabel(*details, game::Text("collections_hero_details_desc"_sym, "Details:"), "Zhavarr20");
    equipmentTitle
        = engine::AddLabel(*details, game::Text("collections_hero_equipment_desc"_sym, "Equipment:"), "Zhavarr20");
    itemLevel = engine::AddLabel(*details, "", "Verdana15", {.color = CollectionColors::BoxItemHighlightBlue});
    rarityCaption
        = engine::AddLabel(*details, game::Text("collections_hero_avg_rarity_desc"_sym, "Average Equipment Rarity:"),
            "Verdana15", {.color = CollectionColors::BoxItemHighlightBlue});
    details->addChild(rarityBar);
    highestLevel = engine::AddLabel(*details, "", "Verdana15", {.color = CollectionColors::BoxItemHighlightBlue});
    for (Ref<HeroInfoEquipmentBox>& box : equipment) {
        box = New<HeroInfoEquipmentBox>();
        box->OffersCrafting = false;
        details->addChild(box);
    }
}

void CollectionHeroPanel::ShowProgress(const HeroSummaryHandler& progress)
{
    rings->Update(progress, true); // what can only be bought counts in any case
    // Counts on the same basis as the rings, hence the same flag. 7 of 7 earns the checkmark and 6
    // of 7 does not. Without the test for a total above 0, a hero with nothing to collect would
    // earn it with 0 of 0, and an unknown stat counts as incomplete.
    const auto isComplete = [&](Symbol stat) {
        const CompletionSummaryData* const known = progress.GetProgressStat(stat, true);
        return known && known->Total > 0 && known->Completed == known->Total;
    };
    skins.checkmark->SetVisible(isComplete("skins_unlocked"_sym));
    feats.checkmark->SetVisible(isComplete("feats_unlocked"_sym));
    ShowFigure(hero.Def().GraphicXL()); // a skin that was tried on goes
    ShowDetails();
}

// The battle goes on behind the collections, so his level may have risen since the page opened.
void CollectionHeroPanel::ShowDetails()
{
    // The portrait is tinted by the minimum rarity he wears, while the bar further down shows the
    // average, so the two may differ.
    const Color rarity = UIConstants::RarityColors::GetRarityColor(std::int32_t(hero.GetHeroMinLootRarity()));
    portrait->SetBorderColour(rarity);
    portrait->SetFillColour(Lerp(CollectionColors::BoxFillTeal, rarity, rarityShare), CollectionColors::Deep);
    engine::ChangeText(*itemLevel, DataSummaryUtils::AverageItemLevelText(hero.GetAverageILevels()));
    Hero* const heroes[]{&hero};
    rarityBar->SetRarity(float(EquipmentFigures(heroes).AverageRarity));
    const std::int32_t highest = UserData::Instance().StatHandler().HighestValdrunLevel(hero.Def().ID);
    engine::ChangeText(*highestLevel,
        game::Text("collections_hero_highest_level_desc"_sym, "Highest Level Reached: $level",
            {{"$level", WithColor(CollectionColors::TextOrange, base::Concat(highest))}}));
    const engine::OrthoCamera* const camera = engine::EngineSettings::Instance().Default2DCamera;
    // Slots count from 1, so box 0 shows slot 1 and box 5 shows slot 6. Without a camera the
    // screen's height is unknown and the effects stay off.
    for (std::size_t i = 0; i < equipment.size(); ++i) {
        equipment[i]->ShowsEffect = camera && camera->PixelSize().y >= leastHeightForEffects;
        equipment[i]->Init(hero.GetLootBySlotID(std::int32_t(i) + 1), hero);
    }
}

// --- The figure

void CollectionHeroPanel::ShowFigure(std::int32_t graphicID)
{
    // The walk sequence comes from the hero even when the graphic is that of a skin, so a skin's
    // graphic has to share his frame layout. It restarts from frame 0 after each change.
    figure->LoadFromGraphicID(graphicID);
    figure->SetSequence(hero.Def().AnimationFrames.Walk());
    figure->gotoAndPlay(0);
}

// The figure's current graphic is the only record of what is tried on. With his own graphic 100
// and a skin of 250, the first click shows 250 and a second on the same tile goes back to 100,
// while a click on another skin switches straight to that one.
void CollectionHeroPanel::TryOn(HeroSkinDef& skin)
{
    const std::int32_t own = hero.Def().GraphicXL();
    ShowFigure(figure->GraphicID() == skin.XLGraphicID() ? own : skin.XLGraphicID());
}

// --- Lists

void CollectionHeroPanel::ShowSkins()
{
    std::vector<HeroSkinDef*> shown;
    for (HeroSkinDef* const skin : OstvarsGameDataSet::Instance().GetHeroSkinDefsByHeroID(hero.Def().ID))
        if (skin->BaseGraphicID() > 0 && !skin->ShowOnlyIfOwned())
            shown.push_back(skin);
    skins.list->SetItems(shown, std::int32_t(skins.tileSize.x), std::int32_t(skins.tileSize.y));
}

// Tiles come from a pool and may have shown another skin before, so content, click handler and
// size are all set again on each call.
void CollectionHeroPanel::FillSkin(SkinListing& tile, HeroSkinDef* const& skin)
{
    tile.Init(*skin);
    tile.OnClick = Bind<&CollectionHeroPanel::TryOn>(this);
    tile.Layout(skins.tileSize.x, skins.tileSize.y);
}

void CollectionHeroPanel::ShowFeats()
{
    const UserFeatHandler& user = UserData::Instance().FeatHandler();
    std::vector<HeroFeatDef*> shown = user.GetHeroUnlockedFeats(hero.Def().ID);
    // Unlocked feats go in first and the sort is stable, so where SortFeats finds two feats equal,
    // the unlocked one stays ahead of the locked one. An ordinary sort would give no such promise.
    std::ranges::copy(user.GetHeroLockedFeats(hero.Def().ID), std::back_inserter(shown));
    std::ranges::stable_sort(
        shown, [](const HeroFeatDef* a, const HeroFeatDef* b) { return HeroFeatsDisplay::SortFeats(*a, *b) < 0; });
    feats.list->SetItems(shown, std::int32_t(feats.tileSize.x), std::int32_t(feats.tileSize.y));
}

void CollectionHeroPanel::FillFeat(FeatListing& row, HeroFeatDef* const& feat) const
{
    row.Init(*feat);
    row.Layout(feats.tileSize.x, feats.tileSize.y);
}

// --- Layout

void CollectionHeroPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float scale = DataSummaryUtils::ElementScale(1), space = std::floor(gap * scale);
    Rect area = rings->Layout(width, height);
    const float room = area.width - 2 * space;
    // Cuts a column off the left of the remaining area and moves the area past it and a gap, so
    // the order of the calls is the order on screen. With 1648 pixels at full scale, two gaps of
    // 24 leave a room of 1600, and the columns become 720, 480 and 400 wide.
    const auto cut = [&](float part) {
        const Rect column{area.x, area.y, std::floor(part), area.height};
        area.x += column.width + space;
        return column;
    };
    LayoutHero(cut(heroShare * room));
    skins.tileSize
        = {skins.frame->Layout(cut(skinsShare * room), leastSkinWidth, headHeight), std::floor(skinHeight * scale)};
    feats.tileSize = {
        feats.frame->Layout(cut((1 - heroShare - skinsShare) * room), 0, headHeight), std::floor(featHeight * scale)};
    const auto placeTitle = [&](const auto& section) {
        DataSummaryUtils::ScaleFont(*section.title, "Zhavarr28");
        section.checkmark->SetSize(std::int32_t(checkSize * scale));
        section.frame->PlaceInHead(engine::Row(space / 2, {section.title, section.checkmark}));
    };
    placeTitle(skins);
    placeTitle(feats);
    ShowSkins();
    ShowFeats();
}

void CollectionHeroPanel::LayoutHero(const Rect& area)
{
    const float scale = DataSummaryUtils::ElementScale(1), edge = std::floor(padding * scale);
    background->SetPosition(area.Position());
    background->SetWidth(area.width);
    background->SetHeight(area.height);

    // In a column of 720 at full scale the portrait is 302 wide. With paddings of 20 at both edges
    // and between the two, 358 remain for the details.
    const Rect box{area.x + edge, area.y + edge, std::floor(area.width * 0.42f), area.height - 2 * edge};
    portrait->SetSize(std::int32_t(box.width), std::int32_t(box.height));
    portrait->SetPosition(box.Position());
    figureMask->Sprite().SetAsBox(std::int32_t(box.width - 2 * rim), std::int32_t(box.height - 2 * rim), Color::White);
    figureMask->SetPosition({rim, rim});
    // The name has to be fitted before the figure is scaled, since the height of the font that was
    // chosen decides how much room is left below it.
    name->SetTextAreaWidth(box.width - 2 * edge);
    name->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr36")));
    name->SetPosition({box.x + edge, box.y + edge});
    // The figure stands on a line above the lower edge and must not reach the name. At full scale,
    // a box 500 high with a name of 40 has its floor at 436 and 376 left, so the scale drops from
    // 2.6 to about 2.15. A box 800 high leaves 676 and keeps 2.6.
    const float floor = box.height - floorHeight * scale, belowName = floor - edge - name->TextHeight();
    figure->SetScale(std::min(figureScale * scale, belowName / tallestFigure));
    figure->SetPosition({std::floor(box.width / 2), floor});

    const float left = box.x + box.width + edge;
    LayoutDetails({left, box.y, area.x + area.width - edge - left, box.height});
}

// Drawn at full size, then scaled, like the equipment of the hero sheet.
void CollectionHeroPanel::LayoutDetails(const Rect& area)
{
    // The node's scale shrinks what is laid out here, so widths and heights are divided by it
    // first: at a scale of 0.5, an area 358 wide offers 716 units.
    const float scale = DataSummaryUtils::ElementScale(1), room = area.width / scale;
    details->SetScale(scale);
    details->SetPosition(area.Position());
    rarityBar->Layout(std::int32_t(rarityBarSize.x), std::int32_t(rarityBarSize.y));
    const engine::Arrangement texts = engine::Column(
        6, {detailsTitle, itemLevel, engine::Row(8, {rarityCaption, rarityBar}), highestLevel, equipmentTitle});
    const float top = texts.PlaceAt({}).y + 6;
    // Six rows have only five gaps between them, so one gap is added before dividing. With a
    // height of 760 and a top of 160, the step is 604 / 6, about 100.7, and a row is 96 high
    // unless FixedHeight is less. The last row starts at 663 and ends at 759. Where FixedHeight
    // limits the rows, the step stays and the gaps grow.
    const float step = (area.height / scale - top + betweenRows) / float(equipment.size());
    const std::int32_t rowHeight = std::min(std::int32_t(step - betweenRows), HeroInfoEquipmentBox::FixedHeight);
    for (std::size_t i = 0; i < equipment.size(); ++i) {
        equipment[i]->Layout(std::int32_t(room), rowHeight);
        equipment[i]->SetPosition({0, std::floor(top + float(i) * step)});
    }
}

}
