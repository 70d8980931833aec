/*
 * Declares the summary of a single hero, which gives his box its look and his page its numbers.
 */
#pragma once

#include "game/battle/heroes/forward.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionHeroPanel;

// The completion of a hero's equipment, feats and skins.
class HeroSummaryHandler : public DataSummaryHandler
{
public:
    explicit HeroSummaryHandler(Hero& hero);
    Hero& GetHero() const { return hero; }

    // The line below his name.
    enum class DescriptionType { None, ReleaseDate, Slot };
    void SetDescriptionType(DescriptionType to);

    Symbol ReferenceName() const override;
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override { return {}; }
    SummaryBoxLook BoxLook() const override;

    bool Disabled() const override;
    void Refresh() override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

private:
    // Held by reference, so the hero must outlive this handler.
    Hero& hero;
    // Empty until SetDescriptionType is called; BoxLook passes it on as the subtitle.
    std::string line;
    // Does not keep the page alive; PopulateStatPanel sets it anew at each opening.
    Weak<CollectionHeroPanel> page; // the panel's, while it is shown
};

}
