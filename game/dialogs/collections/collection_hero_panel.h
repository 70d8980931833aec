/*
 * Declares the page of a single hero, which stays bound to him for its whole life. Its owner
 * passes in fresh progress through ShowProgress and a size through Layout; the rest is private and
 * runs from these two, from the constructor or from the lists' callbacks. The widgets are only
 * forward declared, so code that creates or uses them needs their own headers.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class Checkmark;
class FeatListing;
class HeroInfoEquipmentBox;
class HeroSummaryHandler;
class ListFrame;
class MultiStageFireBar;
class ProgressRings;
class SimpleSquare;
class SkinListing;

// A hero with what he wears, his skins, which he tries on, and his feats.
class CollectionHeroPanel : public engine::Drawable
{
public:
    explicit CollectionHeroPanel(Hero& hero);
    void ShowProgress(const HeroSummaryHandler& progress);
    void Layout(std::int32_t width, std::int32_t height);

private:
    template <class TData, class TClip>
    struct Section { // a list below its title
        Ref<engine::ConsoleScrollWindow<TData, TClip>> list;
        Ref<ListFrame> frame;
        Ref<engine::Drawable> title;
        Ref<Checkmark> checkmark; // all are there
        // Set by Layout and read whenever a tile is filled.
        Vector2 tileSize;
    };
    template <class TData, class TClip>
    Section<TData, TClip> AddSection(std::string_view title);

    void AddDetails();
    void ShowDetails();
    void ShowFigure(std::int32_t graphicID);
    // Not const, unlike FillFeat, because it binds the tile's click to TryOn, which changes the
    // figure.
    void FillSkin(SkinListing& tile, HeroSkinDef* const& skin);
    void TryOn(HeroSkinDef& skin);
    void FillFeat(FeatListing& row, HeroFeatDef* const& feat) const;
    void LayoutHero(const Rect& area);
    void LayoutDetails(const Rect& area);
    void ShowSkins();
    void ShowFeats();

    // Held by reference, so he has to outlive the panel.
    Hero& hero;
    Ref<ProgressRings> rings;
    Ref<engine::Drawable> background;
    Ref<SimpleSquare> portrait;
    Ref<engine::Drawable> figureMask;
    Ref<engine::Drawable> figure;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> details; // the parent of the texts and bars about him, and of his equipment
    Ref<engine::Drawable> detailsTitle;
    Ref<engine::Drawable> itemLevel;
    Ref<engine::Drawable> rarityCaption;
    Ref<MultiStageFireBar> rarityBar;
    Ref<engine::Drawable> highestLevel;
    Ref<engine::Drawable> equipmentTitle;
    // Index i holds slot i + 1, and the rows are stacked in this order.
    std::array<Ref<HeroInfoEquipmentBox>, 6> equipment;
    Section<HeroSkinDef*, SkinListing> skins;
    Section<HeroFeatDef*, FeatListing> feats;
};

}
