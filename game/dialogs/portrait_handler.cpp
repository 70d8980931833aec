/*
 * Follows one hero and redraws his portrait, effect overlays and feat icon as his events arrive.
 * Init subscribes to those events and ClearHero unsubscribes, so the hero pointer and the
 * subscriptions change together. Overlay nodes and the icon are children of the holder, with the
 * icon above the overlays. Whether the icon shows is worked out again after each Init and each
 * overlay event, by trying the waiting feats on the hero.
 */
#include "game/dialogs/portrait_handler.h"

#include "engine/display/graphic_factory.h"
#include "engine/display/node/drawable.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/hud/bottombar/unbaked.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t featUnblockIconID = 19220;
constexpr std::size_t mostFeatsTried = 12; // every choice of them is tested

}

PortraitHandler::PortraitHandler(engine::Drawable& portrait, engine::Drawable& holder,
    Callback<void(engine::Drawable&)> positionOverlay, Callback<void(Hero&, engine::GraphicDef*)> setHeroGraphic,
    Callback<void(engine::Drawable&)> positionFeatIcon)
    : portrait(portrait),
      holder(holder),
      positionOverlay(std::move(positionOverlay)),
      setHeroGraphic(std::move(setHeroGraphic)),
      positionFeatIcon(std::move(positionFeatIcon))
{
}

void PortraitHandler::Init(QuellaneGameInstance* of, Hero* to)
{
    // For the same hero the subscriptions stay; adding them again would double them. His graphic
    // is set again only if the console portrait setting has changed since it was last set.
    if (to == hero) {
        if (usingConsolePortraits != GameSettings::Instance().UseConsolePortraits)
            SetHeroGraphic();
        RemoveOverlays();
        AddOverlays();
    } else {
        // This has to come before hero is replaced, as it unsubscribes from the former one.
        ClearHero();
        party = of;
        hero = to;
        // Removing overlays takes away nodes only, so grey left by the former hero is reset here.
        portrait.SetGreyscale(false);
        if (hero) {
            SetHeroGraphic();
            hero->OnHeroPortraitGraphicChanged.Add(Bind<&PortraitHandler::SetHeroGraphic>(this));
            hero->OnAddEffectOverlay.Add(Bind<&PortraitHandler::OverlayAdded>(this));
            hero->OnRemoveEffectOverlay.Add(Bind<&PortraitHandler::OverlayRemoved>(this));
            AddOverlays();
        }
    }
    UpdateFeatUnblockIcon();
}

void PortraitHandler::ClearHero(bool removeGraphic)
{
    RemoveOverlays();
    if (featUnblockIcon)
        featUnblockIcon->RemoveFromParent();
    // Each Remove names the same object and method as its Add in Init; a handler added there needs
    // its counterpart here.
    if (Hero* const former = std::exchange(hero, nullptr)) {
        former->OnHeroPortraitGraphicChanged.Remove(Bind<&PortraitHandler::SetHeroGraphic>(this));
        former->OnAddEffectOverlay.Remove(Bind<&PortraitHandler::OverlayAdded>(this));
        former->OnRemoveEffectOverlay.Remove(Bind<&PortraitHandler::OverlayRemoved>(this));
    }
    if (removeGraphic)
        portrait.ClearSprite();
}

void PortraitHandler::SetHeroGraphic()
{
    // Noted even without a hero or callback, because Init compares against it.
    usingConsolePortraits = GameSettings::Instance().UseConsolePortraits;
    if (!hero || !setHeroGraphic)
        return;
    // The callback gets null when the hero shows his definition's own portrait, and the other
    // graphic otherwise.
    const std::int32_t shown = hero->HeroPortraitGraphic();
    setHeroGraphic(*hero,
        shown == hero->Def().PortraitGraphic ? nullptr : engine::GraphicFactory::Instance().GetGraphicDefByID(shown));
}

void PortraitHandler::Layout(Callback<void(engine::Drawable&)> overlay, Callback<void(engine::Drawable&)> icon)
{
    // Callbacks passed in serve for this call only; overlays added later are placed by the stored
    // one again.
    for (const Ref<engine::Drawable>& node : overlays)
        (overlay ? overlay : positionOverlay)(*node);
    if (featUnblockIcon && featUnblockIcon->HasParent())
        (icon ? icon : positionFeatIcon)(*featUnblockIcon);
}

// --- What effects show on it

bool PortraitHandler::ShowsHere(const OverlayGraphic& overlay) const
{
    // An overlay without an Instance shows for every party, one with an Instance only for that
    // party.
    return (int(overlay.ShowFlags) & int(OverlayShowFlags::Portrait)) != 0
        && (!overlay.Instance || overlay.Instance == party);
}

void PortraitHandler::AddOverlays()
{
    if (hero)
        for (OverlayGraphic* const overlay : hero->OverlayGraphics())
            AddOverlay(*overlay);
}

void PortraitHandler::AddOverlay(OverlayGraphic& overlay)
{
    if (!ShowsHere(overlay))
        return;
    // Such an overlay only tints the portrait and gets no node, even if it has a Def.
    if (overlay.GreyscalePortrait) {
        portrait.SetGreyscale(true);
        return;
    }
    if (!overlay.Def)
        return;
    const auto node = New<engine::Drawable>(overlay.Def);
    positionOverlay(*node);
    node->SetMouseEnabled(false);
    // The new node takes the icon's index and so pushes the icon up, which keeps the icon on top.
    const bool belowIcon = featUnblockIcon && featUnblockIcon->HasParent();
    holder.addChildAt(node, belowIcon ? holder.getChildIndex(featUnblockIcon) : -1);
    overlays.push_back(node);
}

void PortraitHandler::RemoveOverlays()
{
    for (const Ref<engine::Drawable>& node : std::exchange(overlays, {}))
        node->RemoveFromParent();
}

void PortraitHandler::OverlayAdded(OverlayGraphic& overlay)
{
    // Lives to the end of the method, so it covers the icon's change as well as the overlay's.
    const Unbaked changing(holder);
    AddOverlay(overlay);
    UpdateFeatUnblockIcon();
}

void PortraitHandler::OverlayRemoved(OverlayGraphic& overlay)
{
    const Unbaked changing(holder);
    if (ShowsHere(overlay) && overlay.GreyscalePortrait)
        portrait.SetGreyscale(false);
    else if (ShowsHere(overlay) && overlay.Def) {
        // Nodes are matched by graphic. If two effects show the same one, only the first node goes
        // and the other stays.
        const auto shown = std::ranges::find_if(
            overlays, [&](const Ref<engine::Drawable>& node) { return node->Graphic() == overlay.Def; });
        if (shown != overlays.end()) {
            (*shown)->RemoveFromParent();
            overlays.erase(shown);
        }
    }
    UpdateFeatUnblockIcon();
}

// --- Feats that would let the hero in

void PortraitHandler::UpdateFeatUnblockIcon()
{
    if (!ShouldShowFeatUnblockIcon()) {
        if (featUnblockIcon)
            featUnblockIcon->RemoveFromParent();
        return;
    }
    if (!featUnblockIcon) {
        featUnblockIcon = New<engine::Drawable>(featUnblockIconID);
        featUnblockIcon->SetMouseEnabled(false);
    }
    positionFeatIcon(*featUnblockIcon);
    holder.addChild(featUnblockIcon);
}

// True if the hero is blocked by the active campaign's stat rules and some set of his unlocked,
// unassigned feats would lift that. Without a hero, an active party or rules it is false.
bool PortraitHandler::ShouldShowFeatUnblockIcon() const
{
    QuellaneGameInstance* const active = hero ? Game::Instance().ActiveValdrunsInstance() : nullptr;
    const GameRules* const rules = active ? active->GetActiveCampaignData().CurrentRules() : nullptr;
    if (!rules || !rules->IsHeroBlockedByStatRestrictionRules(hero))
        return false;
    const UserFeatHandler& feats = UserData::Instance().FeatHandler();
    std::vector<ASIInfo> candidates;
    for (const HeroFeatDef* const feat : feats.GetHeroUnlockedFeats(hero->Def().ID))
        if (const std::optional<ASIInfo> raise = feat->GetASIInfo();
            raise && !feats.IsFeatAssigned(*feat) && candidates.size() < mostFeatsTried)
            candidates.push_back(*raise);

    const std::array abilityScores{"str"_sym, "dex"_sym, "con"_sym, "int"_sym, "wis"_sym, "cha"_sym};
    bool unblocks = false;
    // Each bit of chosen stands for one candidate: 5, binary 101, takes the first and the third.
    // Starting at 1 skips the empty set, and without candidates the loop doesn't run. Twelve
    // candidates make at most 4095 sets, and the first that works ends the search.
    for (std::uint32_t chosen = 1; chosen < 1u << candidates.size() && !unblocks; ++chosen) {
        std::array<std::optional<std::int32_t>, abilityScores.size()> scores;
        for (std::size_t score = 0; score < scores.size(); ++score) {
            std::int32_t bonus = 0;
            for (std::size_t i = 0; i < candidates.size(); ++i)
                if ((chosen >> i & 1) != 0 && candidates[i].StatName == abilityScores[score])
                    bonus += candidates[i].Amount;
            // Bonuses to one score add up: 13 with feats of 1 and 2 becomes 16. Scores without a
            // bonus stay empty.
            if (bonus != 0)
                scores[score] = hero->StatFromString(abilityScores[score]) + bonus;
        }
        hero->OverrideAbilityScores(scores);
        unblocks = !rules->IsHeroBlockedByStatRestrictionRules(hero);
        // The trial changes the real hero, so it is undone in each pass, before the next one reads
        // his scores and before anybody else sees them.
        hero->ClearAbilityScoreOverrides();
    }
    return unblocks;
}

}
