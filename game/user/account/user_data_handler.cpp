/*
 * Gives handlers empty hooks, so that one overrides just what it needs, and keeps a handler's
 * failure while saving to itself. Save() has to run before Saved(), which picks the hook by the
 * flag that Save() left.
 */
#include "game/user/account/user_data_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"

namespace game
{

void UserDataHandler::ReadData(const Json&) { }
void UserDataHandler::Setup() { }
void UserDataHandler::InitActive() { }
void UserDataHandler::ResetActive() { }
void UserDataHandler::Update(float, bool) { }
void UserDataHandler::AddSaveData(Json&, bool) { }
void UserDataHandler::SaveFailed() { }
void UserDataHandler::SaveFinished(const Json&) { }
void UserDataHandler::ResetData(bool) { }
void UserDataHandler::InstanceActivated(QuellaneGameInstance&) { }
void UserDataHandler::InstanceDeactivated(QuellaneGameInstance&) { }

void UserDataHandler::Save(Json& save, bool includeAll)
{
    // Failure is assumed until AddSaveData has returned. If it is cut short, the flag stays set,
    // and Saved() calls SaveFailed even when the server took the rest.
    hasFailed = true;
    engine::EnterFrameManager::Instance().Guarded([&] {
        AddSaveData(save, includeAll);
        hasFailed = false;
    });
}

void UserDataHandler::Saved(const Json& answer)
{
    if (hasFailed)
        SaveFailed();
    else
        SaveFinished(answer);
}

std::int64_t UserDataHandler::GetFieldValue(Symbol name) const
{
    base::Log::Error(base::Concat(ClassName(), " has no field ", name.Text()));
    return 0;
}

void UserDataHandler::SetFieldValue(Symbol name, std::int64_t)
{
    base::Log::Error(base::Concat(ClassName(), " has no field ", name.Text()));
}

}
