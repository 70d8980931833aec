#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
template <class TData, class TClip>
class ScrollWindow;
}

namespace game
{

class TrialsDPSBreakdown;
class TrialsDetails;
class TrialsHealthBar;
class TrialsMessages;
class TrialsPreviousCampaignDisplay;
class TrialsRoleMarker;
class TrialsSupplies;

// A campaign that runs: the map of the mountain with everybody's place, and round it all that counts.
class TrialsCampaignPanel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    TrialsCampaignPanel();
    base::Object& AsObject() override { return *this; }
    Callback<void()> OnStartClicked; // the adventure of the player's trial

    void Init(TrialsCampaignDef& of);
    void Clear(); // the panel no longer follows the campaign
    void Layout(std::int32_t width, std::int32_t height);
    TrialsMessages& Messages() const { return *messages; }

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override; // the way to the player's trial, or none
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Refill();
    void ShowName();
    void ShowRules();
    void ShowRoles();
    void ShowPoints(ToolTipData& data) const;
    void DamageChanged();
    void ShowPrevious();
    void DPSChanged();
    void ShowTodayLeft();
    void ShowWeekLeft();
    void StartClicked() { OnStartClicked(); }
    void ShowResults(TrialsCampaignDef& ended);

    void PlaceUpperLeft();
    float PlaceRules(float top, float room); // returns their height
    void PlaceBottom();

    Ref<engine::Drawable> above; // these three fill the room around the picture
    Ref<engine::Drawable> beside;
    Ref<engine::Drawable> below;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<ParticleSystem> smoke;
    Ref<engine::Drawable> nameFrame;
    Ref<engine::UniformScaledGraphic> banner;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> difficulty;

    Ref<engine::Drawable> left; // day, rules and breakdown; shrinks where there is little room
    Ref<engine::Drawable> rulesFrame;
    Ref<engine::Drawable> day;
    Ref<BulletList> rules;
    Ref<engine::ScrollWindow<std::int32_t, BulletList>> rulesWindow; // of one entry: rules that need more room
    Ref<TrialsDPSBreakdown> breakdown;
    Ref<engine::UniformScaledGraphic> warningIcon;
    Ref<engine::Drawable> warning; // warns that the player's day is over

    Ref<TrialsSupplies> supplies;
    struct Clock {
        Ref<engine::Drawable> frame;
        Ref<engine::UniformScaledGraphic> icon;
        Ref<engine::Drawable> text;
    };
    std::array<Clock, 2> clocks; // of the day and of the week

    Ref<engine::Drawable> bossFrame;
    Ref<engine::UniformScaledGraphic> pointsIcon;
    Ref<engine::Drawable> points;
    Ref<engine::Drawable> pointsName;
    Ref<engine::Drawable> pointsArea; // all three, for the pointer
    Ref<TrialsDetails> pointsDetails; // of the tooltip
    HoverTip pointsTip;
    Ref<TrialsHealthBar> health;
    Ref<engine::Drawable> partyTotal;

    Ref<TrialsMessages> messages;
    Ref<TrialsPreviousCampaignDisplay> previous;
    Dictionary<TrialsRoleDef*, Ref<TrialsRoleMarker>> markers;
    TrialsCampaignDef* campaign = nullptr;
    base::Subscriptions news;
    Vector2 size; // of the last layout
    Rect field; // the picture's width, and all of the height: in a high window the picture leaves room for the panels
};

}
