#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
template <class TData, class TClip>
class ScrollWindow;
}

namespace game
{

// Where the party plays next. For now a plain list of all adventures that are open, in front of a map.
class CampaignMapDialog : public engine::Dialog
{
public:
    explicit CampaignMapDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, UserInstanceObjectiveHandler& objectives, Callback<void()> onClose,
        bool allowClose);
    void ShowExtraDialogs(bool showTimeGates, bool showTrials); // and converts a currency if it must be
    UserInstanceObjectiveHandler* ObjectiveHandler() const { return objectives; }
    const Callback<void()>& OnClose() const { return onClose; } // as given to Show

private:
    using Window = engine::ScrollWindow<AdventureDef*, engine::Drawable>;
    using Campaigns = std::vector<Ref<CampaignDef>>;

    void AddMap();
    void Loaded(const Campaigns& loaded);
    Ref<engine::Drawable> MakeRow(AdventureDef* adventure);
    void RowLeft(engine::Drawable*) { }
    void CloseClicked();
    void BlessingsClicked();
    void AdventureStarted() { Hide(); }

    Ref<GenericDialogBackground> frame;
    Ref<engine::Drawable> message;
    Ref<Window> adventures;
    Campaigns campaigns; // with the account's progress; they own the adventures
    OstvarsGameController* controller = nullptr;
    UserInstanceObjectiveHandler* objectives = nullptr;
    Callback<void()> onClose;
};

}
