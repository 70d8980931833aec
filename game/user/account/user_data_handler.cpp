#include "game/user/account/user_data_handler.h"

#include "base/log.h"
#include "base/text.h"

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
