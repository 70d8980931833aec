#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// A composed picture: graphics at their places, with the sheet and the animations that they show.
class SceneLoader : public GraphicLoader
{
public:
    SceneLoader() : GraphicLoader({false, 1, [](ByteReader&) { return std::vector<base::Bytes>(); }}) { }

protected:
    bool Read(ByteReader& file) override;
};

// The same as JSON: it names the two files, which stand beside it.
class SceneLoaderJSON : public GraphicLoader
{
public:
    SceneLoaderJSON() : GraphicLoader({}) { }
    void LoadFromResource(std::string_view resource, bool allowUnload = false) override;

protected:
    bool Read(ByteReader&) override { return false; }
};

}
