#pragma once

#include "engine/display/forward.h"
#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Keeps a hero's portrait up to date: his looks, what effects show on it, and a mark if feats that wait could lift what
// keeps him out of the adventure. Its owner draws the portrait and places the rest, by the callbacks.
class PortraitHandler : public base::Object
{
public:
    PortraitHandler(engine::Drawable& portrait, engine::Drawable& holder,
        Callback<void(engine::Drawable&)> positionOverlay,
        Callback<void(Hero&, engine::GraphicDef* other)> setHeroGraphic = {}, // none: the definition's portrait
        Callback<void(engine::Drawable&)> positionFeatIcon = {});
    // Follows the hero until the next one or ClearHero.
    void Init(QuellaneGameInstance*, Hero*);
    void ClearHero(bool removeGraphic = false);
    void SetHeroGraphic();
    void Layout(Callback<void(engine::Drawable&)> overlay = {}, Callback<void(engine::Drawable&)> icon = {});

private:
    void AddOverlays();
    void AddOverlay(OverlayGraphic&);
    void RemoveOverlays();
    void OverlayAdded(OverlayGraphic&);
    void OverlayRemoved(OverlayGraphic&);
    bool ShowsHere(const OverlayGraphic&) const;
    void UpdateFeatUnblockIcon();
    bool ShouldShowFeatUnblockIcon() const;

    engine::Drawable& portrait; // this and the holder belong to the owner
    engine::Drawable& holder;
    Callback<void(engine::Drawable&)> positionOverlay;
    Callback<void(Hero&, engine::GraphicDef*)> setHeroGraphic;
    Callback<void(engine::Drawable&)> positionFeatIcon;
    std::vector<Ref<engine::Drawable>> overlays;
    Ref<engine::Drawable> featUnblockIcon; // made when it first shows
    bool usingConsolePortraits = false;
    QuellaneGameInstance* party = nullptr;
    Hero* hero = nullptr;
};

}
