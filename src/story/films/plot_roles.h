// What the clips of films carry to cast their actors.
#pragma once

#include <string>
#include <vector>

#include "engine/base/ordered_map.h"
#include "engine/sequencer/timeline.h"

// On a clip: names the actors who stand in for the player, one for each profession or the same for all.
class CPlotRoleManager final : public engine::Component {
    using Objects = std::vector<engine::Ref<engine::SceneObject>>;
    using Container = engine::Ref<engine::TimelineContainer>;

 public:
    void Awake() override;

    // The name of the container of the actor at this place of the list; empty outside it.
    std::string GetRoleModelName(int index) const;
    // The containers of the actors for all professions.
    std::vector<Container> GetPlotRoleTimelineContainers() const;
    // The container of this profession's actor; the other professions' actors go. Null where it has none.
    Container GetPlotRoleTimelineContainer(int proId);
    void SetPlotRole(int proId);

    // The actors by profession, from 1 on.
    Objects m_AllRoleGos;
    Objects m_SameRoles;
    // The children of the clip that drive the actors.
    Objects m_TimelineContainers, m_SameTimelineContainers;

 private:
    void GetTimelineContainers();
    void GetSameTimelineContainers();
};

// On an actor who stands in for the player: gives the player's figure its wings, or takes them away.
class CPlotRoleWing final : public engine::Component {
    using Model = engine::Ref<engine::SceneObject>;

 public:
    void SetWingModel(const Model& copy);
    void CreatWing(int modelID);
    void RemoveWing();

    bool m_IsShow = true;

 private:
    void OnCreatWing(const Model& wing);
    // Null without a figure, or where the figure has no such bone.
    engine::Ref<engine::Transform> WingBone() const;

    Model m_PlayerGo;
};

// On a clip: finds its effects by name.
class MovieEffectAction final : public engine::Component {
 public:
    void Awake() override;
    // The last of several objects with the name; null for none.
    engine::Ref<engine::SceneObject> GetGameObjectByName(const std::string& name) const;

    std::vector<engine::Ref<engine::SceneObject>> m_AllEffects;

 private:
    engine::OrderedMap<std::string, engine::Ref<engine::SceneObject>> m_AllEffectDic;
};
