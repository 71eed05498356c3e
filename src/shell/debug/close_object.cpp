/*
 * Takes a snapshot of the tree once, in Start, and then moves its entries between two stacks:
 * SetFalse takes from the stack of objects still on, SetTrue gives back from the stack of those
 * switched off. Update only decides whether the buttons are visible, and OnOverlay draws them and
 * calls the two methods. Objects created after Start are not in the snapshot.
 */
#include "shell/debug/close_object.h"

#include <algorithm>

#include "engine/input/screen.h"

void CCloseObject::Start() {
    ClearData();
    GetAllTrans("", Placement());
    GetAllGeneration();
    PushAllTrans();
}

void CCloseObject::ClearData() {
    m_AllTrans.clear();
    m_StackAllTrans.clear();
    m_StackDelTrans.clear();
    m_log.clear();
}

// Walks depth first and leaves out the starting object itself. A child A with a child B gives "/A"
// and then "/A/B".
void CCloseObject::GetAllTrans(const std::string& path, const engine::Transform& parent) {
    for (int i = 0; i < parent.ChildCount(); ++i) {
        const engine::Transform& child = *parent.Child(i);
        const std::string childPath = path + "/" + child.Name();
        m_AllTrans.push_back({&child.Host(), childPath});
        GetAllTrans(childPath, child);
    }
}

void CCloseObject::GetAllGeneration() {
    for (Node& node : m_AllTrans) node.Generation = GetGeneration(node.Object->Placement());
}

int CCloseObject::GetGeneration(const engine::Transform& parent) {
    int generation = 0;
    for (int i = 0; i < parent.ChildCount(); ++i)
        generation = std::max(generation, GetGeneration(*parent.Child(i)) + 1);
    return generation;
}

void CCloseObject::PushAllTrans() {
    m_StackAllTrans = m_AllTrans;
    // Highest first, because SetFalse takes from the back; equal heights keep their tree order.
    // For A with children B and C, and D below C, the heights are A 2, B 0, C 1, D 0. The stack
    // becomes A, C, B, D, so D goes first, then B, C and A.
    std::ranges::stable_sort(m_StackAllTrans, std::greater(), &Node::Generation);
}

void CCloseObject::Update() {
    constexpr float HoldingTime = 5;
    const auto& input = engine::Single<engine::Input>();
    auto held = [&](size_t fingers, float& time) {
        // The number must match exactly, so eight fingers don't count towards closing.
        if (input.Touches().size() != fingers) return false;
        time += engine::App::Get().Clock.Delta();
        if (!(time > HoldingTime)) return false;
        time = 0;
        return true;
    };
    if (held(8, m_fOpenTime)) m_bOpenTestUI = true;
    if (held(7, m_fCloseTime)) m_bOpenTestUI = false;
    if (input.WentDown(engine::Key::F2)) m_bOpenTestUI = !m_bOpenTestUI;
}

void CCloseObject::OnOverlay(engine::DebugOverlay& overlay) {
    const auto& screen = engine::Single<engine::Screen>();
    const float width = float(screen.Width), height = float(screen.Height);
    // Turns fractions of the screen into pixels: on 1000 by 600, place(0.85, 0, 0.15, 0.1) is a
    // box at 850, 0 of 150 by 60.
    auto place = [&](float x, float y, float w, float h) {
        return engine::Rect{x * width, y * height, w * width, h * height};
    };
    size_t fingers = engine::Single<engine::Input>().Touches().size();
    overlay.Label(fmt::format("当前手指数量::::{}", fingers), place(0, 0.85f, 0.3f, 0.15f));
    if (!m_bOpenTestUI) return;
    if (overlay.Button("点击删除1个对象", place(0, 0, 0.15f, 0.1f))) SetFalse();
    if (overlay.Button("点击添加1个对象", place(0.85f, 0, 0.15f, 0.1f))) SetTrue();
    overlay.Label(m_log, place(0.7f, 0.85f, 0.3f, 0.15f));
}

void CCloseObject::SetFalse() {
    if (m_StackAllTrans.empty()) return;
    Node node = std::move(m_StackAllTrans.back());
    m_StackAllTrans.pop_back();
    // Such an entry is dropped from both stacks, so SetTrue can't switch on an object that was
    // already off before.
    if (!node.Object || !node.Object->Active()) return;
    node.Object->SetActive(false);
    m_log = "关闭" + node.Path + "\n";
    m_StackDelTrans.push_back(std::move(node));
}

void CCloseObject::SetTrue() {
    if (m_StackDelTrans.empty()) return;
    Node node = std::move(m_StackDelTrans.back());
    m_StackDelTrans.pop_back();
    if (!node.Object) return;
    m_log = "打开" + node.Path + "\n";
    node.Object->SetActive(true);
    // Back on top, so the next SetFalse takes this same object again.
    m_StackAllTrans.push_back(std::move(node));
}
