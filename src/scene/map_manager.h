#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "assets/handle_param.h"
#include "engine/base/ordered_map.h"
#include "engine/base/round.h"
#include "engine/maths/shapes.h"
#include "engine/objects/scene_object.h"
#include "models/look/combined_materials.h"
#include "scene/content/walk_grid.h"

class AgentMonster;
class AgentPlayer;
namespace engine {
class Material;
}

// Who may change the sky; a clip of the main player goes before a script.
enum class SkyUser { Clip, Script };

// What the map of the current scene tells and does: where one can walk, which NPC turns to the player, the sky, the
// map's picture. One manager serves the whole run.
class CMapManager : public engine::Referable, public CombinedMaterials {
    template <class T>
    using Ref = engine::Ref<T>;
    using Vector3 = engine::Vector3;
    using SceneObject = engine::SceneObject;

 public:
    // A cell of the walk grid.
    struct CMovePathPoint {
        int PosX = 0, PosZ = 0;

        void Log() const;
    };
    using SetMapIconAfter = engine::Callback<>;

    CMapManager();
    ~CMapManager();

    // When the scene is released.
    void ClearData();
    Ref<AgentPlayer> AgentMain();

    // Reads the scene's walk grid, which the host then fills over several frames. Until that is done, and in a scene
    // without a grid, everything can be passed.
    engine::Routine SetSceneMovePoint(Ref<engine::Component> host);
    engine::Routine ReadZone(engine::Rect rect, float gridSize);
    bool IsArrayIndex(int nX, int nY) const;
    bool IsCanPassCurrentPosition(int nX, int nZ) const;
    bool IsCanPassCurrentPosition(const Vector3& position) const;
    // Looks for a walkable cell at the position and around it; the target is written only when there is one.
    bool IsCurrentPositionMove(const Vector3& position, Vector3& target) const;
    // Pulls a last corner that can't be walked on back along the path.
    void PullEndBack(std::vector<Vector3>& corners) const;
    // The same for paths of the main player, who may be in the air. Returns the list that it has changed.
    std::vector<Vector3>& SetNewPosition(std::vector<Vector3>& corners);

    void SetReflectSceneID();
    bool IsReflectScene() const;
    // In the scene with reflections the terrain's layer takes the place of the given one.
    void SetReflectLayer(const Ref<SceneObject>& current, int iLayer) const;

    // The NPC next to the main player turns to face him.
    void SetNPCMove();
    // A walk that ends at an NPC stops at talking distance.
    void SetAutoPathStopDistance();

    // Loads a picture into the icon's widget, and then calls the function.
    void SetMapIcon(const std::string& strMapResourePath, const std::string& strMaskPath,
                    const Ref<SceneObject>& objectMapParent, const Ref<SceneObject>& objectMapIcon,
                    const engine::Callback<>& OverEvent);
    void SetOverEvent(const engine::Callback<>& OverEvent) { AfterSetMapIcon = OverEvent; }
    void SetIconInfo(const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param);
    // Loads a picture of the map and keeps it until the scene is released. The minimap and the world map may show the
    // same one, so neither can give it back by itself.
    void LoadMapPicture(const std::string& path, const LoadResObjHandle& done,
                        const std::shared_ptr<CHandleParam>& param);
    // Gives the material to the minimap on the object.
    void SetMatrialInfo(const Ref<engine::Object>& loaded, const engine::Value& material);

    // Shows another sky than the scene's own. Everyone takes back only his own, with an empty path.
    void TakeSky(SkyUser user, const std::string& path);
    // The same for scripts.
    void SetSkyBox(const std::string& strMapResourePath) { TakeSky(SkyUser::Script, strMapResourePath); }
    void SetDefaultSkyBox() { TakeSky(SkyUser::Script, ""); }
    void SetMateral(const Ref<engine::Object>& loaded, const std::shared_ptr<CHandleParam>& param);

    // The camera's distance, carried from scene to scene; -1 for none.
    float SceneCameraDistance = -1;
    SetMapIconAfter AfterSetMapIcon;

 private:
    void ForgetWalkGrid();
    bool TouchesWalkableCell(const Vector3& position) const;
    void ReleaseLoadedAssets();
    void ShowSky();
    // The answer comes only while this scene lasts. An asset that comes later is given back, unless the next scene has
    // it too.
    void LoadForScene(const std::string& path, const LoadResObjHandle& done,
                      const std::shared_ptr<CHandleParam>& param);
    // The NPC that may turn and has the point within its talking distance. Of several it is the one to whom the
    // player's way leads.
    Ref<AgentMonster> FindTurningNpc(const AgentPlayer& player, const Vector3& point, bool onGround) const;

    GridInfo m_GridInfo;
    std::optional<WalkGrid> m_ArrayAllMovePoint;
    bool m_bExecuteFinish = false;
    // The routine that fills the grid, until the grid is forgotten.
    engine::Round m_Filling{this};

    engine::Round m_Scene{this};

    int m_iReflectSceneID = -1;
    // The paths of the skies that are wanted; the first one is shown.
    std::map<SkyUser, std::string> m_WantedSkies;
    // The scene's own sky, while another one is wanted.
    Ref<engine::Material> m_MatSkyBox;
    // Assets by their path, which are given back with the scene.
    engine::OrderedMap<std::string, Ref<engine::Material>> m_DicDynamicMaterial;
    engine::OrderedMap<std::string, Ref<engine::Object>> m_TexSceneMaps;
};
