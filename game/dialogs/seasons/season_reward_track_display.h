#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class SeasonRewardTrackItem;
struct SeasonRewardTrackItemData;

// The rewards of a season by level, in pages.
class SeasonRewardTrackDisplay : public engine::Drawable
{
public:
    enum class Track : bool { Normal, Bonus };

    SeasonRewardTrackDisplay();
    void Init(std::int32_t seasonID, Track track); // opens at the first reward that isn't claimed
    void Layout(float width, float height);
    void Clear();
    void Refresh(); // page and selection stay
    void Select(std::int32_t rewardID); // shows the reward's page; nothing if there is no such reward
    std::int32_t SelectedReward() const { return selectedReward; } // 0 for none
    Callback<void(const SeasonRewardDef&)> OnSelected;

    engine::GamepadElements GetAllGamepadElements() const;
    engine::IGamepadElement* GetDefaultGamepadElement() const; // the selected reward, or one to claim
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick);
    void TurnPage(bool right);

private:
    std::vector<const SeasonRewardDef*> FindRewards() const;
    Ref<SeasonRewardTrackItem> LendColumn(const SeasonRewardTrackItemData& rewards);
    void ReturnColumn(SeasonRewardTrackItem* column);
    void Clicked(const SeasonRewardDef& reward);
    void ShowSelected();
    const SeasonRewardTrackItemData* FindFirstUnclaimed() const; // none if all are
    void ShowFirstUnclaimed();

    Ref<engine::Carousel<SeasonRewardTrackItemData, SeasonRewardTrackItem>> pages;
    std::vector<Ref<engine::ConsoleButton>> triggers; // in place of the arrows on consoles
    std::vector<SeasonRewardTrackItemData> levels; // ascending
    std::int32_t seasonID = 0;
    Track track{};
    std::int32_t selectedReward = 0;
    Vector2 size;
};

}
