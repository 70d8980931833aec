#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChestExplosionEffects;

// A chest that drops and bursts open, with what an account's chest holds or with loot that is known already. Its
// graphic has two sequences: the closed chest, and the opening, which drops it until frame 6, bursts on frame 24 and
// gleams from 32 on.
class Chest : public engine::Drawable
{
public:
    Chest();

    // One of these before each opening. An empty graphic is that of the type; with loot it stays as it is.
    void Init(QuellaneGameInstance* party, ChestLootList loot, std::string_view graphic, std::int32_t count);
    void Init(QuellaneGameInstance* party, ChestTypeDef&, std::string_view graphic, std::int32_t count);
    void Init(QuellaneGameInstance* party, ChestPack&, std::string_view graphic, std::int32_t count);

    void DropAndOpen(Vector2 target);
    void StartOpenChest(); // opens the chest in its present place
    void MakeOpenChestCall();
    enum class Drop : bool { Play, Skip };
    void StartOpenAnimation(Drop drop); // once the graphic has loaded
    void CloseChest(Callback<void()> done);

    struct Movement {
        std::optional<Vector2> from; // otherwise from its present place
        float scale = 1; // at its end
        float seconds = 0;
        bool isDirect = false; // at a constant speed
    };
    // In a hop. Ignored while it moves.
    void MoveTo(Vector2 to, const Movement&, Callback<void()> done = {});
    void SlideTo(float y, Callback<void()> done = {});
    void Stop(); // moving and closing; their callbacks aren't called

    Callback<void(const ChestLootList&)> OnDataAcquired; // with an empty list if the server gave nothing
    Callback<void()> OnExplosionStarted;
    Callback<void()> OnExplosionMidWay; // the time for cards
    Callback<void()> OnAnimationCompleted;

    engine::Drawable& ChestGraphic() const { return *graphic; }
    QuellaneGameInstance* GameInstance() const { return party; }
    std::int32_t NumItems() const;

private:
    void Begin(QuellaneGameInstance* party, ChestTypeDef*, ChestPack*, std::int32_t count);
    void StopWaiting();
    void GraphicLoaded();
    void GraphicFailed();
    void GraphicCameLate();
    void BurstFrameReached();
    void GleamOn();
    void Explode();
    void Exploded();
    void HopDown(float toY, float seconds, engine::SimpleTween::TweenFunction curve);
    void Moved();
    void HasClosed();

    Ref<engine::Drawable> graphic;
    QuellaneGameInstance* party = nullptr;
    ChestTypeDef* type = nullptr;
    Ref<ChestPack> pack;
    std::optional<ChestLootList> loot;
    std::int32_t numToOpen = 1;

    Ref<ChestExplosionEffects> explosion;
    bool waitsForGraphic = false;
    engine::SimpleTimer graphicTimer;
    Drop askedDrop{};
    bool hasBurst = false;

    engine::SimpleTween slide;
    engine::SimpleTween moveX;
    engine::SimpleTween moveY;
    engine::SimpleTween scaling;
    engine::CountWaiter movement;
    Callback<void()> whenMoved;
    Callback<void()> whenClosed;
    bool moving = false;
};

}
