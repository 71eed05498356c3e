#pragma once

#include <optional>
#include <string>

#include <fmt/format.h>

#include "engine/base/ordered_map.h"
#include "engine/widgets/debug_overlay.h"
#include "scene/content/walk_grid.h"

class CFallCube;
namespace engine {
class Camera;
}

// The editor of a scene's walk grid. It drops a cube on every cell of a rectangle, lets the user flip cells by clicking
// them, and writes and reads the scene's data file.
class CubeCreator final : public engine::OverlayComponent {
    using Object = engine::Ref<engine::SceneObject>;

 public:
    void Start() override;
    void Update() override;
    void OnOverlay(engine::DebugOverlay& overlay) override;

    void OnCameraClick(const Object& go);
    void OnCameraScroll(const Object& go, float delta);
    void OnCameraDrag(const Object& go, engine::Vector2 delta);

    engine::Routine CreateCube(engine::Rect rect, float gridSize);
    // Saves the grid.
    engine::Routine CreateData();
    void LoadData();
    engine::Routine RecoverCube(GridInfo grid);
    // Does nothing until a grid has been saved or loaded.
    void ClearCubes();

    // A cube has found no ground: the cells around it are blocked too.
    void DestroyFinish(const Object& go, int index, float fTime);
    void SetRedCube(int Index);
    static size_t GetByteNum(int xnum, int znum) { return (size_t(xnum) * size_t(znum) + 7) / 8; }
    // The binary digits of the number, the highest first.
    static std::string DtoB(int d) { return fmt::format("{:b}", d); }

    Object m_CubeTemplate;
    // The cubes fall from this height.
    float m_HeightY = 0;
    float m_GridSize = 1;
    // On the ground: its y is the world's z.
    engine::Rect m_Rect;

 private:
    engine::Ref<CFallCube> PutCube(engine::SceneObject& cube, float gridSize, int id, bool walkable);
    void SetCubeState(int Index);
    GridInfo GridOfCubes() const;

    engine::Ref<engine::Camera> m_Camera;
    std::string m_FilePath;
    GridInfo m_GridInfo;
    // The cubes by their id, which counts row after row.
    engine::OrderedMap<int, engine::Ref<CFallCube>> m_FallCubes;
    // Where the pointer was, while the middle button is down.
    std::optional<engine::Vector2> m_PanningFrom;
};
