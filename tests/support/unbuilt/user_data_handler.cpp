/*
 * Gives data handlers a base that does nothing at each stage, from reading and setup to saving,
 * resetting and party changes.
 */
#include "game/user/account/user_data_handler.h"

#include "game/user/account/user_data.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT UserDataHandler::UserDataHandler(UserData&) { }
UNBUILT UserData& UserDataHandler::ParentUser() const
{
    // The constructor does not keep the user it is given, so the parent is the global one.
    return UserData::Instance();
}
UNBUILT void UserDataHandler::ReadData(const Json&) { }
UNBUILT void UserDataHandler::Setup() { }
UNBUILT void UserDataHandler::InitActive() { }
UNBUILT void UserDataHandler::ResetActive() { }
UNBUILT void UserDataHandler::Update(float, bool) { }
// The save data is left as it came.
UNBUILT void UserDataHandler::AddSaveData(Json&, bool) { }
UNBUILT void UserDataHandler::SaveFinished(const Json&) { }
UNBUILT void UserDataHandler::ResetData(bool) { }
UNBUILT void UserDataHandler::InstanceActivated(QuellaneGameInstance&) { }
UNBUILT void UserDataHandler::InstanceDeactivated(QuellaneGameInstance&) { }

}
