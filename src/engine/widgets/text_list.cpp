#include "engine/widgets/text_list.h"

#include <ranges>

#include "engine/base/text.h"

namespace engine {

void TextList::Add(const std::string& line) {
    constexpr size_t Most = 100;
    m_Lines.push_back(line);
    if (m_Lines.size() > Most) m_Lines.pop_front();
    if (!Shown) return;

    TextMeasures measures = Shown->Measures();
    float room = measures.MostLines > 0 ? measures.LineHeight() * float(measures.MostLines) : INFINITY;
    auto first = m_Lines.end();
    while (first != m_Lines.begin()) {
        room -= std::max(measures.LineHeight(), measures.SizeOf(*std::prev(first)).y);
        // The newest line shows in any case.
        if (room < 0 && first != m_Lines.end()) break;
        --first;
    }
    Shown->SetText(Join(std::ranges::subrange(first, m_Lines.end()), "\n"));
}

}  // namespace engine
