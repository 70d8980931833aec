/*
 * Shows a number of flying chests, launched 0.2 seconds apart, once their graphic has loaded,
 * failed or taken too long. Init comes first and tells through its callback when Start may follow;
 * from then on a timer brings the launches while Update moves the chests. Launches and finishes
 * are counted apart, since chests are still in the air after the last launch.
 */
#include "game/dialogs/multi_chest/multi_chest_spin_animation.h"

#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/multi_chest/chest_fly_animation.h"

namespace game
{

namespace
{

constexpr float patience = 5; // seconds to wait for the graphic: downloads stand still while the server is away

}

MultiChestSpinAnimation::MultiChestSpinAnimation() : loader(New<Drawable>())
{
    loader->OnGraphicLoaded.Add(Bind<&MultiChestSpinAnimation::GraphicReady>(this));
    loader->OnGraphicFailed.Add(Bind<&MultiChestSpinAnimation::GraphicReady>(this));
}

void MultiChestSpinAnimation::Init(const ChestTypeDef& type, std::int32_t amount, Callback<void()> ready)
{
    Stop();
    toLaunch = toFinish = amount;
    whenReady = std::move(ready);
    graphicID = type.GraphicID;
    if (loader->GraphicID() == graphicID)
        GraphicReady(); // also if it has failed, which isn't told again
    else {
        // The timer has to start before the load: GraphicReady may run inside LoadFromGraphicID,
        // and in the other order it would stop a timer that only starts afterwards.
        graphicTimer.Start(patience, Bind<&MultiChestSpinAnimation::GraphicReady>(this));
        loader->LoadFromGraphicID(graphicID); // may be ready at once
    }
}

void MultiChestSpinAnimation::GraphicReady()
{
    graphicTimer.Stop();
    whenReady.CallOnce();
}

void MultiChestSpinAnimation::Start()
{
    // With an amount of zero or less no chest would ever report its end, so completion is told
    // here.
    if (toLaunch > 0)
        Launch();
    else
        OnComplete();
}

void MultiChestSpinAnimation::Stop()
{
    graphicTimer.Stop();
    chestTimer.Stop();
    for (const Ref<ChestFlyAnimation>& chest : chests) {
        chest->InUse = false;
        chest->RemoveFromParent();
    }
}

void MultiChestSpinAnimation::Launch()
{
    auto free = std::ranges::find(chests, false, [](const Ref<ChestFlyAnimation>& chest) { return chest->InUse; });
    if (free == chests.end()) {
        const auto made = New<ChestFlyAnimation>(ChestFlyAnimation::Path());
        made->OnGlow = Bind(this, [this] { OnGlow(); });
        made->OnOpen = Bind(this, [this] { OnNewCards(); });
        made->OnComplete = Bind<&MultiChestSpinAnimation::ChestComplete>(this);
        free = chests.insert(chests.end(), made);
    }
    ChestFlyAnimation& chest = **free;
    chest.Init(graphicID);
    chest.InUse = true;
    addChild(&chest);
    // An amount of 3 launches at 0, 0.2 and 0.4 seconds, and then toLaunch is 0 and no timer is
    // set.
    if (--toLaunch > 0)
        chestTimer.Start(0.2f, Bind<&MultiChestSpinAnimation::Launch>(this));
}

void MultiChestSpinAnimation::ChestComplete(ChestFlyAnimation& chest)
{
    chest.InUse = false;
    chest.RemoveFromParent();
    if (--toFinish == 0)
        OnComplete();
}

void MultiChestSpinAnimation::Update(float elapsed)
{
    // A callback from a chest may lead to Launch, which can grow the vector; the copy keeps this
    // loop valid.
    for (const Ref<ChestFlyAnimation>& chest : std::vector(chests))
        if (chest->InUse)
            chest->Update(elapsed);
}

}
