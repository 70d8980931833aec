#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class TextField;
}

namespace game
{

// The rewards for invited friends, how long they last, and a field for the next one's address. Invitations end with the
// promotion, rewards later.
class RecruitPanel : public engine::Drawable
{
public:
    explicit RecruitPanel(float width);
    void Init(ReferralRewardDef& programme, MarketingPromotionDef* promotion);
    void SetReferralsLeft(std::int32_t count);
    void Update();
    void Deactivate(); // ends typing
    float Height() const override { return height; }
    static bool IsAddress(std::string_view text);
    // The reward's condition, or nothing.
    static std::string ConditionText(const ReferralRewardDef& programme, std::int32_t reward);

    Callback<void(const std::string& email)> OnInvite;

private:
    bool IsRecruiting() const;
    void Layout();
    void InvitePlayer();

    const float width;
    float height = 0;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> emailLabel;
    Ref<engine::TextField> email;
    Ref<engine::DrawableButton> send;
    Ref<engine::Drawable> forCode;
    Ref<engine::Drawable> forProgress;
    Ref<engine::Drawable> countDown;
    Ref<engine::Drawable> referralsLeft;
    Ref<ReferralRewardDef> programme;
    Ref<MarketingPromotionDef> promotion; // or none
    std::string shownTime;
    bool wasRecruiting = false;
};

}
