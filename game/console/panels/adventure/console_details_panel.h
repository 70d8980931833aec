#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class CampaignFormationBox;
class ConsoleAdventureRewardsPanel;
class ConsoleBulletList;
struct AdventureRow;

// The details of an adventure for a player with a gamepad, in one column. A running adventure has its picture and
// requirements, one to choose also its rewards.
class ConsoleDetailsPanel : public engine::Drawable
{
public:
    enum class About { Played, Offered };

    explicit ConsoleDetailsPanel(About);
    void Init(QuellaneGameInstance& party, AdventureDef& adventure);
    void Layout(float width);
    float Height() const override { return height; }

private:
    // Its title stands over a line, and below them what it is about.
    struct Section {
        Ref<engine::Drawable> title, line, contents;
        void Show(bool to) const;
    };

    Section AddSection(Symbol key, std::string_view english, Ref<engine::Drawable> contents);
    void Fill(ConsoleBulletList& list, std::span<const AdventureRow> rows) const;

    const About about;
    const Ref<engine::Drawable> pictureFrame;
    const Ref<engine::UniformScaledGraphic> picture;
    const std::array<Ref<engine::Drawable>, 2> flairs; // beside it
    const Ref<engine::Drawable> patron, name, freePlay, description;
    const Ref<ConsoleBulletList> requirements, objectives, restrictions;
    const Ref<ConsoleAdventureRewardsPanel> rewards;
    const Ref<CampaignFormationBox> formation;
    const Section requirementsSection, objectivesSection, restrictionsSection, rewardsSection, formationSection;
    std::string_view pendingIcon;
    float height = 0;
};

}
