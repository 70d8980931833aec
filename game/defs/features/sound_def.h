/*
 * Lets a data definition serve as the engine's sound effect: ReadData fills the fields, and the
 * interface's getters hand them out.
 */
#pragma once

#include "engine/core/i_sound_effect.h"
#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class SoundDef : public engine::DataDef, public engine::ISoundEffect
{
public:
    /* The qualifier is needed because this method hides the base's field of the same name. */
    std::int32_t ID() const override { return DataDef::ID; }
    const std::string& Name() const override { return name; }
    double Volume() const override { return volume; }
    base::Object& AsObject() override { return *this; }

    void ReadData(const Json& record) override;
    bool Stream = false;
    std::int32_t PackID = 0;

private:
    std::string name;
    double volume = 1;
};

}
