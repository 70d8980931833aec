/*
 * Builds a graphic that lists the elements of a scene and loads the scene's animations and sheet
 * with two other loaders. The binary form has the elements first and then both parts embedded,
 * each after its length. The JSON form loads both parts from files first and then lists the clips.
 * Both forms put the scene name before each element's graphic name and give it to the part loaders
 * as GraphicNamePrefix.
 */
#include "engine/display/assets/scene_loader.h"

#include "base/text.h"
#include "engine/display/assets/skeletal_animation_loader.h"
#include "engine/display/assets/sprite_sheet_loader.h"
#include "platform/files/resources.h"

namespace engine
{

using namespace base::literals;
using base::Concat;

bool SceneLoader::Read(ByteReader& file)
{
    const std::string scene = file.ReadText<std::int32_t>();
    GraphicDef& graphic = AddGraphic("");
    graphic.SetName(scene);
    // The least element takes 40 bytes: type, name length, x and y with 4 each, and three doubles.
    // The scene's name counts as memory because every GraphicName repeats it.
    for (std::int32_t left = file.ReadCount(40, sizeof(SceneElementData) + scene.size()); left > 0 && !file.Failed();
        --left) {
        SceneElementData element;
        element.Type = std::int32_t(file.Read<std::uint32_t>());
        element.Name = file.ReadText<std::int32_t>();
        element.GraphicName = scene + element.Name;
        element.X = float(file.Read<std::int32_t>());
        element.Y = float(file.Read<std::int32_t>());
        element.ScaleX = float(file.Read<double>());
        element.ScaleY = float(file.Read<double>());
        element.Rotation = float(file.Read<double>());
        graphic.SceneElements.push_back(std::move(element));
    }
    const auto load = [&](GraphicLoader& part, std::string_view ending) {
        // A length beyond the end fails the file, and then the part is not loaded.
        const base::Bytes bytes = file.Take(file.Read<std::uint32_t>());
        part.GraphicNamePrefix = scene;
        if (!file.Failed())
            part.LoadFromBytes(Concat(scene, ending), std::string(bytes.begin(), bytes.end()));
    };
    // The order is that of the file, since each call takes the next bytes.
    load(*base::New<SkeletalAnimationLoader>(), "_skeletal");
    load(*base::New<SpriteSheetLoader>(), "_graphics");
    return !file.Failed();
}

bool SceneLoaderJSON::ReadJSON(const base::Json& scene)
{
    const std::string sceneName = scene.Read("name"_sym, std::string());
    // "scenes/park" gives "scenes/"; without a slash, rfind + 1 wraps to 0 and the folder is
    // empty.
    const std::string folder = name.substr(0, name.rfind('/') + 1);
    const auto load = [&](GraphicLoaderJSON& part, base::Symbol key, std::string_view ending) {
        const std::string asset = scene.Read(key, std::string());
        const auto text = platform::Resources::ReadText(folder + asset.substr(0, asset.find('.')));
        const auto file = text ? base::Json::Parse(*text) : std::nullopt;
        part.GraphicNamePrefix = sceneName;
        if (file)
            part.LoadFromJSON(Concat(sceneName, ending), *file);
        return file.has_value();
    };
    if (!load(*base::New<SkeletalAnimationLoaderJSON>(), "skeletal_asset"_sym, "_skeletal")
        || !load(*base::New<SpriteSheetLoaderJSON>(), "graphic_asset"_sym, "_graphics"))
        return false;

    GraphicDef& graphic = AddGraphic(sceneName);
    for (const base::Json& clip : scene["clips"_sym].Items()) {
        const std::string element = clip.Read("name"_sym, std::string());
        // The values follow the order of the fields in SceneElementData.
        graphic.SceneElements.push_back({clip.Read("type"_sym, 0), element, sceneName + element,
            float(clip.Read("x"_sym, 0)), float(clip.Read("y"_sym, 0)), clip.Read("sx"_sym, 0.f),
            clip.Read("sy"_sym, 0.f), clip.Read("rot"_sym, 0.f)});
    }
    return true;
}

}
