#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class CampaignSummaryHandler;
class RewardItemBox;
class SimpleSquare;
class SummaryBoxItem;
class TitledGroupLabel;
class VariantBox;

// An adventure with its variants, journal and monsters. Until it is completed it is a riddle.
class CampaignAdventureEntry : public engine::Drawable, public engine::IGamepadElement
{
public:
    CampaignAdventureEntry();
    base::Object& AsObject() override { return *this; }
    void Init(AdventureDef& adventure, CampaignSummaryHandler& campaign);
    void Layout(std::int32_t width, std::int32_t height);
    Callback<void(DataSummaryHandler&)> OnOpen; // opens the campaign's journal or monsters

    bool LeadsTo(const DataSummaryHandler& page) const; // its journal or its monsters
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowTexts(const AdventureDef& adventure, bool isComplete);
    void ShowVariants(const AdventureDef& adventure, const CampaignSummaryHandler& campaign, bool isComplete);
    void ShowReward(const AdventureDef& adventure, const CampaignSummaryHandler& campaign);
    void ShowPage(SummaryBoxItem& box, HoverTip& tip, DataSummaryHandler& page);

    Ref<SimpleSquare> background;
    Ref<VariantBox> picture;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> highestArea;
    Ref<RewardItemBox> reward;
    Ref<engine::UniformScaledGraphic> variantStar; // the reward is a variant's
    Ref<SummaryBoxItem> journal;
    Ref<SummaryBoxItem> monsters;
    std::array<Ref<VariantBox>, 3> variants;
    Ref<TitledGroupLabel> variantsTitle;
    Ref<engine::ConsoleButton> journalPrompt; // while it is selected
    Ref<engine::ConsoleButton> monstersPrompt;
    HoverTip journalTip; // why they are locked
    HoverTip monstersTip;
};

}
