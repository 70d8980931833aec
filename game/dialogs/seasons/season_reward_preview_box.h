#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class SeasonRewardGraphic;
class SeasonRewardGround;
class SeasonRewardStateIcon;

struct SeasonRewardPreviewLook {
    std::string Note; // over the name
    bool ShowName = false;
    bool ShowRequirements = false; // why it can't be had yet
    bool ShowPreviewCoreButton = false;
    bool IsOpenOnCampaignMap = false; // from there no shop can be opened
    bool Compact = false;
};

// A large card of one reward.
class SeasonRewardPreviewBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    SeasonRewardPreviewBox();
    base::Object& AsObject() override { return *this; }
    void Init(const SeasonRewardDef* reward, const SeasonRewardPreviewLook& look = {}); // none: the empty card
    void Clear();
    void Layout(float width, float height);
    const SeasonRewardDef* Reward() const { return reward; }
    Callback<void()> OnClick; // without it, it takes no clicks

    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override { return back; } // the glow reaches further

private:
    struct Requirement {
        Ref<SeasonRewardStateIcon> icon;
        Ref<engine::Drawable> text;
    };

    void ShowRequirements(bool mayOpenShop);
    void AddRequirement(std::string_view text, std::int32_t state);
    void OpenShop();
    TikkorCoreDef* FindCore() const; // that the reward brings, or none
    void PreviewCore();

    Ref<SeasonRewardGround> ground;
    Ref<engine::Drawable> back; // of the empty card
    Ref<engine::UniformScaledGraphic> backMark;
    Ref<SeasonRewardGraphic> graphic;
    Ref<engine::Drawable> note;
    Ref<engine::Drawable> name;
    Ref<SeasonRewardStateIcon> repeatable;
    Ref<engine::DrawableButton> coreButton;
    Ref<engine::Drawable> requirementsGround;
    std::vector<Requirement> requirements;
    Ref<engine::DrawableButton> shopButton; // for those that need the pass
    Ref<engine::Drawable> light; // while it can be clicked
    const SeasonRewardDef* reward = nullptr;
    bool isCompact = false;
    Vector2 size;
};

}
