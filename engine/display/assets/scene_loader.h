#pragma once

#include "engine/display/assets/graphic_loader_json.h"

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
class SceneLoaderJSON : public GraphicLoaderJSON
{
protected:
    bool ReadJSON(const base::Json& scene) override;
};

}
