/*
 * Hands out achievement boxes and headers from two shared pools and takes them back, so that lists
 * can reuse rows.
 */
#include "game/dialogs/collections/achievement_row.h"

#include "engine/foundation/object_pool.h"
#include "game/dialogs/collections/achievement_box.h"
#include "game/dialogs/collections/achievement_header.h"

namespace game
{

using Boxes = engine::SharedPool<AchievementBox>;
using Headers = engine::SharedPool<AchievementHeader>;

Ref<AchievementBox> AchievementRow::LendBox(AchievementDef& achievement, Vector2 size)
{
    const Ref<AchievementBox> box = Boxes::Instance().GetNextObject();
    box->Init(achievement);
    box->Layout(size.x, size.y);
    return box;
}

Ref<AchievementHeader> AchievementRow::LendHeader()
{
    return Headers::Instance().GetNextObject();
}

void AchievementRow::Return(AchievementRow* row)
{
    // Tells the two kinds apart. What is not a box is taken for a header, so a third kind would
    // need its own branch and pool here.
    if (auto* const box = dynamic_cast<AchievementBox*>(row))
        Boxes::Instance().ReturnObject(box);
    else
        Headers::Instance().ReturnObject(static_cast<AchievementHeader*>(row));
}

}
