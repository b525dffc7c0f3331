#include "game/World/BlockTiles.h"

BlockTiles::BlockTiles(const Json& catalogue) {
    for (const auto& [type, frames] : catalogue.items())
        frames.get_to(frames_[static_cast<LayerType>(std::stoi(type))]);
}

const std::string* BlockTiles::getTile(LayerType type, std::string_view key) const {
    const auto frames = frames_.find(type);
    if (frames == frames_.end()) return nullptr;
    const auto frame = frames->second.find(key);
    return frame == frames->second.end() ? nullptr : &frame->second;
}

std::vector<Matrix<const std::string*>> visibleTiles(const BlockTiles& tiles,
                                                     const std::vector<GridLayer>& layers) {
    std::vector<Matrix<const std::string*>> result;
    for (const GridLayer& layer : layers) {
        auto& matrix = result.emplace_back();
        for (size_t row = 0; row < layer.map.size(); ++row) {
            auto& frames = matrix.emplace_back();
            for (size_t column = 0; column < layer.map[row].size(); ++column) {
                const std::string* frame = tiles.getTile(layer.type, layer.map[row][column]);
                frames.push_back(frame);
                const bool coversBefore = frame && frame->find("_mid") != std::string::npos;
                for (size_t below = 0; coversBefore && below + 1 < result.size(); ++below)
                    result[below][row][column] = nullptr;
            }
        }
    }
    return result;
}
