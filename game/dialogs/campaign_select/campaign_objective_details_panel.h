#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class CampaignFormationBox;
class FlairContainer;
class ObjectiveRewardItem;
class UnderTitledPanel;

// One adventure in full, with a button below it: in the dialogs of the campaign map, and beside the top bar.
class CampaignObjectiveDetailsPanel : public engine::Drawable
{
public:
    CampaignObjectiveDetailsPanel();
    // From the top bar it has a frame, may become higher, and shows its button only after SetupButton.
    void Init(QuellaneGameInstance&, AdventureDef&, bool fromTopBar, std::int32_t width, std::int32_t height);
    // From the top bar the button keeps its own text.
    void SetupButton(std::string_view text, std::string_view font, Callback<void()> clicked);
    Callback<void()> OnStart; // by its button, which is there when the party may begin the adventure now
    engine::DrawableButton& StartButton() const { return *startButton; }
    std::int32_t CurrentWidth() const { return width; }
    std::int32_t CurrentHeight() const { return height; }

    // Why the party can't begin the adventure now, and what event tokens are missing. Empty: nothing is in the way.
    static std::string GetReplacementText(QuellaneGameInstance&, AdventureDef&);
    static std::string GetEventTokenText(AdventureDef&);
    static SpecialEventTokenInfo* TokenOf(const AdventureDef&); // the price; none if unknown

private:
    void StartClicked() { OnStart(); }
    void SetTitle(AdventureDef&);
    void SetRewards(AdventureDef&);
    ObjectiveRewardItem& AddRewardItem();
    void SetUpStartButton(AdventureDef&);
    void Layout();
    float LayoutTexts();
    float LayoutRewards(float top);
    void LayoutButton(float top);

    // Shown when the panel was opened from the top bar
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> gradient;
    Ref<FlairContainer> flair;

    Ref<engine::Drawable> ribbon;
    Ref<engine::Drawable> patronName;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> freePlay;
    Ref<engine::Drawable> description;
    Ref<UnderTitledPanel> requirements;
    Ref<UnderTitledPanel> objectives;
    Ref<UnderTitledPanel> restrictions;
    Ref<UnderTitledPanel> rewards;
    Ref<UnderTitledPanel> formationPanel;
    Ref<CampaignFormationBox> formation;
    std::vector<Ref<ObjectiveRewardItem>> rewardItems; // those that are shown come first
    std::size_t shownRewards = 0;
    Ref<engine::Drawable> replacementText; // in the button's place
    Ref<engine::DrawableButton> startButton;
    Ref<engine::UniformScaledGraphic> buttonIcon; // a map, or the event's token
    Ref<engine::Drawable> tokenCost;
    Ref<engine::Drawable> missingTokens;
    HoverTip rewardsTip;

    QuellaneGameInstance* party = nullptr;
    bool isFromTopBar = false;
    std::int32_t width = 0;
    std::int32_t height = 0;
};

}
