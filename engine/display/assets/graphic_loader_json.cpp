/*
 * Loads the pictures that a JSON file lists, then lets the derived class fill graphicDefs in
 * ReadJSON and registers them with the factory. LoadFromResource parses the text and passes it to
 * LoadFromJSON; either way the load ends in one call of Finish, which receives the result.
 */
#include "engine/display/assets/graphic_loader_json.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "platform/files/resources.h"

#include <ranges>

namespace engine
{

using namespace base::literals;

namespace
{

// Cuts at the first dot, so "hero.big.png" becomes "hero"; a name without a dot stays whole.
std::string NameOf(const base::Json& picture)
{
    const std::string file = picture.To(std::string());
    return file.substr(0, file.find('.'));
}

}

void GraphicLoaderJSON::DecodeAhead(std::string_view resource, std::size_t images)
{
    const auto text = platform::Resources::ReadText(resource);
    const auto file = text ? base::Json::Parse(*text) : std::nullopt;
    if (file)
        for (const base::Json& picture : (*file)["files"_sym].Items() | std::views::take(images))
            GraphicFactory::Instance().GetTextureManager().DecodeAhead(NameOf(picture));
}

void GraphicLoaderJSON::LoadFromResource(std::string_view resource, bool)
{
    const auto text = platform::Resources::ReadText(resource);
    const auto file = text ? base::Json::Parse(*text) : std::nullopt;
    if (file)
        return LoadFromJSON(std::string(resource), *file);
    name = resource;
    // Text that exists but cannot be parsed is a data error; only a missing resource counts as not
    // found.
    Finish(text ? GraphicLoadResult::DataError : GraphicLoadResult::NotFound);
}

void GraphicLoaderJSON::LoadFromJSON(std::string resource, const base::Json& file)
{
    name = std::move(resource);
    allowUnload = false;
    for (const base::Json& picture : file["files"_sym].Items()) {
        const auto texture = GraphicFactory::Instance().GetTextureManager().LoadTexture(NameOf(picture));
        if (!texture) {
            base::Log::Warning(base::Concat(name, ": there is no picture ", NameOf(picture)));
            return Finish(GraphicLoadResult::NotFound);
        }
        texture->SetFilter(platform::Texture::Filter::Trilinear);
        // Filled together with textures, so that an index means the same picture in both.
        pageSizes.emplace_back(texture->Width(), texture->Height());
        textures.push_back(texture);
    }
    // Needs the textures and sizes from the loop above.
    if (!ReadJSON(file))
        return Finish(GraphicLoadResult::DataError);
    AddToGraphicFactory();
    Finish(GraphicLoadResult::Success);
}

}
