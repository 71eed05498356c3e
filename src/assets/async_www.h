#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/network/request.h"
#include "engine/objects/component.h"

// One request of a small file or a page. The component's object lives as long as the request is under way.
class CAsyncWWW final : public engine::Component {
 public:
    using Answer = engine::Request::Answer;
    using Form = engine::Request::Form;

    // Posts the form if there is one. The answer comes after a failure too: the request has the error's text then.
    static void WhenDone(const std::string& url, const Answer& callback, const std::optional<Form>& form = {});
    static void WhenDone(const std::shared_ptr<engine::Request>& www, const Answer& callback);

    void Start() override;

 private:
    engine::Routine Wait();

    std::shared_ptr<engine::Request> m_WWW;
    Answer m_Callback;
};
