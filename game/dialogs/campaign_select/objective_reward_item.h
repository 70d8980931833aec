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

struct RewardItemLook {
    std::string AmountFont; // empty: the one for its kind
    float IconSize = 60;
    float TextWidth = 120;
    bool AmountOnRight = false;
    bool AmountUnknown = false;
};

// A reward of an adventure: its picture, and the amount or name below it or at its right.
class ObjectiveRewardItem : public engine::Drawable
{
public:
    ObjectiveRewardItem();
    void Init(AdventureRewardData& reward, QuellaneGameInstance* party, const RewardItemLook& look = {});
    void Init(CampaignDef& campaign, const RewardItemLook& look = {}); // the campaign's favor
    void Layout(float height = 0); // 0: as high as it likes
    void SetCheckmarkVisible(bool visible);
    void SetNoReward(bool crossed);
    float Width() const override { return size.x * ScaleX(); }
    float Height() const override { return size.y * ScaleY(); }

private:
    struct Contents;

    static Contents Describe(const AdventureRewardData& reward, QuellaneGameInstance* party, bool amountUnknown);
    void Show(const Contents& contents, const RewardItemLook& look);
    void ShowRequiredArea(std::string_view area);

    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> areaBackground;
    Ref<engine::Drawable> areaText; // the area that the party has yet to reach
    Ref<engine::Drawable> checkmark;
    Ref<engine::Drawable> cross;
    bool amountOnRight = false;
    Vector2 size;
};

}
