/*
 * Shows upgrade cards and reuses them. A card moves from spare to notices when shown, and
 * NoticeFinished moves it back once it reports its end. Init must come first, as without a
 * controller nothing is shown.
 */
#include "game/hud/bottombar/upgrade_notification_manager.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/hud/bottombar/new_upgrade_notification.h"

namespace game
{

namespace
{

constexpr float toScreenEdge = 10; // its corners stick out

}

UpgradeNotificationManager::UpgradeNotificationManager() = default;

void UpgradeNotificationManager::Init(OstvarsGameController& of)
{
    ClearAll();
    // Spare cards were built with the former controller, so they can't serve another one.
    if (controller != &of)
        spare.clear();
    controller = &of;
}

void UpgradeNotificationManager::ShowUpgradeNotification(
    UpgradeDef& upgrade, std::int32_t width, std::int32_t height, Vector2 nextSize, Vector2 origin)
{
    if (!controller)
        return;
    const auto key = std::int32_t(origin.x);
    for (const Ref<NewUpgradeNotification>& other : notices)
        if (std::abs(other->Key - key) <= std::int32_t(other->CardWidth()))
            other->FadeOut();

    if (spare.empty())
        spare.push_back(New<NewUpgradeNotification>(*controller));
    const Ref<NewUpgradeNotification> notice = std::move(spare.back());
    spare.pop_back();
    notices.push_back(notice);
    notice->Key = key;
    notice->OnFinished = Bind<&UpgradeNotificationManager::NoticeFinished>(this);
    notice->Init(upgrade, width, height);
    // The hero's box may be half scrolled out.
    const float most = float(engine::EngineSettings::Instance().ScreenWidth - width) - toScreenEdge;
    // On a screen 1280 wide, a card of 200 for x = 1250 would start at 1150 and is moved to 1070.
    // If both limits clash, the left margin wins.
    notice->SetX(std::max(std::min(origin.x - float(width / 2), most), toScreenEdge));
    engine::DialogManager::Instance().TooltipLayer()->addChild(notice);
    const float distance = engine::IsConsole() ? 40 : 35;
    // The card starts with its lower edge at origin.y and rises past the tooltip's height plus the
    // distance.
    notice->Show(origin.y - float(height), std::trunc(origin.y - nextSize.y - float(height) - distance));
}

void UpgradeNotificationManager::NoticeFinished(NewUpgradeNotification& notice)
{
    const auto found = std::ranges::find(notices, &notice, &Ref<NewUpgradeNotification>::Get);
    if (found == notices.end())
        return;
    notice.RemoveFromParent();
    // The reference is copied to spare before the erase, so the card stays alive throughout.
    spare.push_back(*found);
    notices.erase(found);
}

void UpgradeNotificationManager::ClearAll()
{
    // Goes through a copy, so NoticeFinished may erase from notices during the loop.
    for (const Ref<NewUpgradeNotification>& notice : std::vector(notices))
        notice->Clear();
}

}
